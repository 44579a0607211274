/*
 * Turns the raw data of a thermal camera into rules with places and values, finds the rule at a
 * place of the picture and writes temperatures as text. Receive hands each block to
 * ProcessThermometricData, which replaces the stored one under a mutex. GetRules parses the stored
 * block anew at each call, and MeasureByRule searches the result. TellTemperature is independent
 * of the store: it shows what its caller's measure function returns.
 */
#include "PlayWindow/ThermometricData.h"
#include "KestGUIToolkit/ToolTip.h"
#include "QXNetSDK/Thermometry.h"
#include <QCoreApplication>
#include <QLineF>
#include <QMouseEvent>
#include <QTimer>
#include <QtEndian>
#include <algorithm>
#include <cmath>

namespace KestPlayWindow {

using Mediora::TemperatureData;

enum Kind { Area = 1, Line, Point }; // TemperatureData::ruleType

// (0, 0) counts as not set, and NaN fails the range tests, so neither is added; (0, 0.5) is.
static void AddPlace(QPolygonF& places, double x, double y)
{
    const bool isSet = x != 0 || y != 0, isInPicture = x >= 0 && x <= 1 && y >= 0 && y <= 1;
    if (isSet && isInPicture) places += QPointF(x, y);
}

// One value that isn't finite spoils the whole set, and five zeros count as nothing measured.
static void Validate(TemperatureData& data)
{
    const float values[]{data.max, data.min, data.average, data.difference, data.current};
    const auto isNumber = [](float value) { return std::isfinite(value); };
    const auto isSet = [](float value) { return value != 0; };
    data.valid = std::all_of(std::begin(values), std::end(values), isNumber)
        && std::any_of(std::begin(values), std::end(values), isSet);
}

MeasuringRules ReadRules(const std::string& block)
{
    constexpr size_t unitAt = 40, countAt = 71, rulesAt = 116, ruleSize = 208;
    constexpr int mostRules = 21, mostPlaces = 16;
    // The offsets are those of packed data and the block is only a string, so numbers are read
    // bytewise instead of through a cast pointer.
    const auto number = [&block](size_t at) { return qFromLittleEndian<int32_t>(&block[at]); };
    const auto value = [&block](size_t at) { return qFromLittleEndian<float>(&block[at]); };
    MeasuringRules rules;
    for (int i = 0; i < mostRules; ++i) {
        const size_t at = rulesAt + size_t(i) * ruleSize;
        // This test guards all reads of the block. The least that passes is 116 + 208 = 324 bytes,
        // which covers the unit and the count before the records; the last of 16 places ends 204
        // bytes into its record.
        if (at + ruleSize > block.size()) break;
        MeasuringRule rule;
        rule.id = i;
        rule.data.unit = number(unitAt);
        rule.data.ruleType = number(at);
        // A point has its only value where the other kinds have their average.
        if (rule.data.ruleType == Point) rule.data.current = value(at + 48);
        else {
            rule.data.min = value(at + 40);
            rule.data.max = value(at + 44);
            rule.data.average = value(at + 48);
            if (rule.data.ruleType != Line) rule.data.difference = value(at + 52);
        }
        Validate(rule.data);
        // A broken count must not lead out of the record: -1 becomes 0, and 500 becomes 16.
        const size_t places = size_t(std::clamp(number(at + 72), 0, mostPlaces));
        // Places come in thousandths: 250 becomes 0.25.
        for (size_t k = 0; k < places; ++k)
            AddPlace(rule.places, number(at + 76 + 8 * k) / 1000., number(at + 80 + 8 * k) / 1000.);
        // Skipped records don't count towards the total below, but keep their number: with a count
        // of 2 and places only in records 0 and 3, the ids are 0 and 3.
        if (rule.places.isEmpty()) continue;
        rules.push_back(std::move(rule));
        // A count of 0 is never met, since one rule is held by now; then all records with places
        // are taken.
        if (rules.size() == uint8_t(block[countAt])) break; // what follows is left from earlier ones
    }
    return rules;
}

// Unlike in a block, the coordinates are taken as fractions already. The result may be without
// places, which FindRule can't take.
MeasuringRule ReadPoint(const NET_SDK_MANUAL_THERMOMETRY& record)
{
    MeasuringRule point;
    point.id = record.ruleID;
    point.data.unit = record.unit;
    if (record.ruleType == 0) {
        point.data.ruleType = Point;
        point.data.current = record.pointTemperature;
        AddPlace(point.places, record.point.x, record.point.y);
    } else {
        point.data.ruleType = record.ruleType == 1 ? Area : Line;
        point.data.max = record.maxTemperature;
        point.data.min = record.minTemperature;
        point.data.average = record.averageTemperature;
        point.data.difference = record.temperatureDifference;
        // The device's count is limited to what the array holds.
        const size_t places = std::min<size_t>(record.regionPoints, std::size(record.region));
        for (size_t i = 0; i < places; ++i) AddPlace(point.places, record.region[i].x, record.region[i].y);
    }
    Validate(point.data);
    return point;
}

// Projects the place onto the line and stays between its ends. For a line from (0, 0) to (10, 0)
// and the place (13, 4), 130 / 100 is cut to 1, so the distance is 5, to the end. A line without
// length is a point, and the division is left out.
static double FindDistance(const QPointF& place, const QLineF& line)
{
    const QPointF way = line.p2() - line.p1(), toPlace = place - line.p1();
    const double length = QPointF::dotProduct(way, way);
    const double nearest = length > 0 ? qBound(0., QPointF::dotProduct(toPlace, way) / length, 1.) : 0;
    return QLineF(place, line.pointAt(nearest)).length();
}

// The result points into rules and lasts only as long as they stay unchanged.
const MeasuringRule* FindRule(const MeasuringRules& rules, const QPointF& place, const QSizeF& picture, int reach)
{
    // Reach is in pixels, so distances must be too: on a picture 640 wide, 0.005 beside a point is
    // 3.2 pixels and meets it, 0.01 is 6.4 and doesn't. Areas need no distance and are tested in
    // fractions.
    const auto toPixels = [&picture](const QPointF& at) {
        return QPointF(at.x() * picture.width(), at.y() * picture.height());
    };
    const auto found = std::find_if(rules.begin(), rules.end(), [&](const MeasuringRule& rule) {
        if (rule.places.size() > 2) return rule.places.containsPoint(place, Qt::WindingFill);
        // Each rule needs at least one place here. With a single one, first and last are the same.
        const QLineF line(toPixels(rule.places.first()), toPixels(rule.places.last()));
        return FindDistance(toPixels(place), line) <= reach;
    });
    return found == rules.end() ? nullptr : &*found;
}

static QString Translate(const char* key)
{
    return QCoreApplication::translate("KestPlayWindow::CBasePlaybackDisplayWnd", key); // it has all of them
}

static QString Write(float value, int unit)
{
    static const char* const units[]{"DegreeC", "DegreeF", "xYyCxaTr"};
    const double rounded = std::round(double(value) * 10) / 10 + 0.; // no "-0.0"
    // The unit comes from the device: an unknown one leaves the number bare instead of reading
    // past the array.
    const bool isKnown = unit >= 0 && unit < int(std::size(units));
    return QString::number(rounded, 'f', 1) + (isKnown ? Translate(units[unit]) : QString());
}

QString DescribeTemperature(const TemperatureData& data)
{
    const auto line = [&data](const char* key, float value) { return Translate(key).arg(Write(value, data.unit)); };
    if (data.ruleType == Point) return line("CurrentTemperature%1", data.current);
    QStringList lines{line("AverageTemperature%1", data.average), line("MaxTemperature%1", data.max),
        line("MinTemperature%1", data.min)};
    if (data.ruleType != Line) lines += line("TemperatureDifference%1", data.difference);
    return lines.join('\n');
}

QString GetRuleText(const TemperatureData& data)
{
    if (!data.valid || data.ruleType == Line) return {};
    return Write(data.ruleType == Point ? data.current : data.max, data.unit);
}

void TellTemperature(
    QWidget* window, const QEvent& event, const std::function<TemperatureData(const QPoint& at)>& measure)
{
    if (event.type() != QEvent::MouseButtonPress && event.type() != QEvent::MouseButtonRelease) return;
    const auto& click = static_cast<const QMouseEvent&>(event);
    if (click.button() != Qt::LeftButton || !window->rect().contains(click.pos())) return;
    // Qt takes a tip away with each press and release, and once more for each widget that hears of it.
    QTimer::singleShot(0, window, [=, at = click.pos()] {
        // By now the event is gone, so its position and the measure function were copied. With the
        // window as its context, the timer doesn't fire once the window is deleted.
        const TemperatureData data = measure(at);
        if (data.valid) KestGUIToolkit::CToolTip::ShowText(window->mapToGlobal(at), DescribeTemperature(data), window);
    });
}

} // namespace KestPlayWindow

// The pointer must have been registered as a CThermometricData*, and the object must outlive the
// registration.
void CThermometricData::Receive(int, AdditionDataInfo* block, void* data)
{
    if (block && block->data && data)
        static_cast<CThermometricData*>(data)->ProcessThermometricData(block->data, block->size);
}

void CThermometricData::ProcessThermometricData(const char* block, int size)
{
    const int largest = 8540;
    std::lock_guard lock(m_newest->mutex);
    // A negative size leaves an empty block, in which ReadRules finds no rules.
    m_newest->block.assign(block, size_t(std::clamp(size, 0, largest)));
}

KestPlayWindow::MeasuringRules CThermometricData::GetRules() const
{
    std::lock_guard lock(m_newest->mutex);
    return KestPlayWindow::ReadRules(m_newest->block);
}

Mediora::TemperatureData CThermometricData::MeasureByRule(const QSize& picture, const QPointF& place) const
{
    // Held in a variable because rule points into it; the data is copied out before it goes.
    const KestPlayWindow::MeasuringRules rules = GetRules();
    const KestPlayWindow::MeasuringRule* rule = KestPlayWindow::FindRule(rules, place, picture);
    return rule ? rule->data : Mediora::TemperatureData();
}
