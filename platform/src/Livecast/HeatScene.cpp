/*
 * Shows in colours what the heat sensor measures, with marks over it, and hands temperatures to
 * users of the stream. Paint sets the order: measure, fetch the rules, keep the picture for
 * GetTemperature, send the rules, and only then colour and mark, so that all of it tells of the
 * same moment. Only warm areas are coloured again; m_painted gathers what the marks have covered,
 * so that the next picture wipes them. m_mutex guards m_heat, which GetTemperature reads while
 * Paint may replace it.
 */
#include "Livecast/HeatScene.h"
#include "Livecast/PlayPort.h"
#include "Site/Host.h"
#include "Site/Site.h"
#include <QPainter>
#include <QPainterPath>
#include <array>

namespace Livecast {

HeatScene::HeatScene(const std::string& cameraID, const std::string& name)
    : Scene(cameraID, name, {0, 0, 1, 1}), m_sensor(cameraID, name)
{
}

void HeatScene::ShowMarks(int marks, bool on)
{
    m_factor = site::SizeFactor();
    if (on) m_marks |= marks;
    else m_marks &= ~marks;
}

static bool IsAt(const site::HeatRule& rule, QPointF place, QSizeF size)
{
    if (rule.kind == site::HeatRule::Area) return QPolygonF(rule.places).containsPoint(place * 1000, Qt::WindingFill);
    // A line or point is tested in pixels, so the reach is the same at any size.
    const QTransform toPixels = QTransform::fromScale(size.width() / 1000, size.height() / 1000);
    const int reach = 5; // pixels
    QPainterPath path, around;
    path.addPolygon(toPixels.map(QPolygonF(rule.places)));
    around.addEllipse(toPixels.map(place * 1000), reach, reach);
    // A rule of a single point has no line to cross, so its own place is tested too.
    return around.intersects(path) || around.contains(path.elementAt(0));
}

bool HeatScene::GetTemperature(QPointF place, QSizeF size, Mediora::TemperatureData& data) const
{
    const auto thermometry = site::Site::Instance()->Get<site::Thermometry>(m_cameraID);
    // A place that belongs to a rule gets no temperature of its own.
    for (const site::HeatRule& rule : thermometry.rules)
        if (IsAt(rule, place, size)) return false;
    std::lock_guard lock(m_mutex);
    if (m_heat.isNull()) return false;
    data = Measure(m_heat, {site::HeatRule::Point, QPolygon({(place * 1000).toPoint()})}, thermometry.unit);
    return true;
}

void HeatScene::SetReceiver(int port, Receiver::Function receiver, void* user)
{
    m_port = port;
    m_receiver.Set(receiver, user);
    // Set last, so that port and receiver are in place when the flag is seen; the next picture
    // then sends without waiting.
    m_isReceiverNew = true;
}

HeatScene* FindHeat(const PlayPort* port, const std::string& elementID, const char* call)
{
    auto* scene = port ? dynamic_cast<HeatScene*>(port->scene.get()) : nullptr;
    if (!scene) site::Site::Fail(site::notSupported);
    // Without a call name the scene is returned unasked. It still belongs to the port.
    return scene && (!call || site::Site::Instance()->ApplyHere(call, elementID)) ? scene : nullptr;
}

void HeatScene::SendRules(const QDateTime& now)
{
    if (!m_receiver.IsSet()) return;
    // At most five sends a second, apart from a new receiver's first. The absolute value keeps a
    // clock that was set back from stopping them.
    const bool isDue = m_isReceiverNew.exchange(false) || std::abs(m_sent.msecsTo(now)) >= 200;
    if (!isDue) return;
    m_sent = now;
    std::string block;
    // Blocks that wait in the memory go out first, one at a time, in place of a measured one.
    site::Site::Instance()->Change<site::Thermometry>(m_cameraID, [&](site::Thermometry& kept) {
        if (kept.ruleBlocks.empty()) return;
        block = kept.ruleBlocks.front();
        kept.ruleBlocks.pop_front();
    });
    if (block.empty()) block = RuleBlock(m_sensor.Get(), m_thermometry);
    AdditionDataInfo info{0, int32_t(block.size()), block.data()};
    m_receiver(m_port, &info);
}

static const std::array<QRgb, 256>& Colours() // by the sensor's grey
{
    static const auto colours = [] {
        QImage bar(256, 1, QImage::Format_RGB32);
        QLinearGradient gradient(0, 0, 256, 0);
        // Seven of the ten stops lie between 40 and 124, that is 6 to 39.6 degrees, where ground
        // and people are.
        const std::pair<int, const char*> stops[] = {{0, "#04030C"}, {40, "#170B33"}, {60, "#3A1466"}, {78, "#6A1E86"},
            {94, "#B23168"}, {104, "#E86A35"}, {114, "#F9A825"}, {124, "#FDDC5C"}, {160, "#FFF6C2"}, {255, "#FFFFFF"}};
        for (const auto& [grey, colour] : stops) gradient.setColorAt(grey / 255., QColor(colour));
        QPainter(&bar).fillRect(bar.rect(), gradient);
        std::array<QRgb, 256> table;
        for (int i = 0; i < 256; ++i) table[size_t(i)] = bar.pixel(i, 0);
        return table;
    }();
    return colours;
}

QRegion HeatScene::Paint(QSize size, const QDateTime& now)
{
    Look(now);
    const QRegion warm = m_sensor.Update(now);
    const QImage& heat = m_sensor.Get();
    m_thermometry = site::Site::Instance()->Get<site::Thermometry>(m_cameraID);
    {
        std::lock_guard lock(m_mutex);
        // Shares the pixels and doesn't copy them, so the lock is short; Update writes to a new
        // picture each time.
        m_heat = heat;
    }
    SendRules(now);

    // The greys last only until the loop below: the first update reports the whole sensor.
    if (m_colours.isNull()) m_colours = heat;
    for (const QRect& area : warm)
        for (int y = area.top(); y <= area.bottom(); ++y)
            for (int x = area.left(); x <= area.right(); ++x)
                m_colours.setPixel(x, y, Colours()[size_t(qBlue(heat.pixel(x, y)))]);

    // Last time's marks have to be wiped, so their areas are drawn again as well.
    QRegion changed = std::exchange(m_painted, {});
    if (m_picture.size() != size) {
        m_picture = QImage(size, QImage::Format_RGB32);
        changed = m_picture.rect();
    }
    const double pixel = double(size.width()) / heat.width(), pixelHeight = double(size.height()) / heat.height();
    // At a width of 1920 a sensor pixel is 5 wide: an area 20 wide from column 10 becomes one 110
    // wide from 45.
    for (const QRect& area : warm) // its edge runs into the pixels beside it
        changed +=
            QTransform::fromScale(pixel, pixelHeight).mapRect(QRectF(area).adjusted(-1, -1, 1, 1)).toAlignedRect();
    changed &= m_picture.rect();

    QPainter painter(&m_picture);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    // The whole picture is given, so that the scale stays the same everywhere, but only the
    // changed areas are drawn.
    painter.setClipRegion(changed);
    painter.drawImage(m_picture.rect(), m_colours);
    painter.setClipping(false);
    PaintMarks(painter);
    PaintSurroundings(painter, now);
    PaintTexts(painter, now);
    return changed + m_painted;
}

// The hottest pixel, and the area around it that is too hot.
static std::pair<QPoint, QRect> FindFire(const QImage& heat)
{
    constexpr int tooHot = 150; // 50 degrees Celsius
    QPoint hottest;
    for (int y = 0; y < heat.height(); ++y)
        for (int x = 0; x < heat.width(); ++x)
            if (qBlue(heat.pixel(x, y)) > qBlue(heat.pixel(hottest))) hottest = {x, y};
    // Lines beyond the sensor are empty and so never hot, which stops the growth at its edge.
    const auto isHot = [&heat](const QRect& line) {
        const QRect seen = line & heat.rect();
        for (int y = seen.top(); y <= seen.bottom(); ++y)
            for (int x = seen.left(); x <= seen.right(); ++x)
                if (qBlue(heat.pixel(x, y)) >= tooHot) return true;
        return false;
    };
    if (!isHot({hottest, QSize(1, 1)})) return {hottest, {}};
    QRect area(hottest, QSize(1, 1));
    // Each side moves by one while the line beside it has a hot pixel; a round that moves nothing
    // ends it. If columns 10 to 12 of one row are hot and 11 is hottest, the second round is the
    // last.
    for (QRect last; last != area;) {
        last = area;
        if (isHot({area.left() - 1, area.top(), 1, area.height()})) area.setLeft(area.left() - 1);
        if (isHot({area.right() + 1, area.top(), 1, area.height()})) area.setRight(area.right() + 1);
        if (isHot({area.left(), area.top() - 1, area.width(), 1})) area.setTop(area.top() - 1);
        if (isHot({area.left(), area.bottom() + 1, area.width(), 1})) area.setBottom(area.bottom() + 1);
    }
    return {hottest, area};
}

void HeatScene::PaintMarks(QPainter& painter)
{
    painter.setRenderHint(QPainter::Antialiasing);
    // Read once, so that all marks of one picture follow the same setting.
    const int marks = m_marks, unit = m_thermometry.unit;
    const auto name = [unit](double value) {
        return QString::number(value, 'f', 1) + (unit == 1 ? " °F" : unit == 2 ? " K" : " °C");
    };
    const QTransform fractions = QTransform::fromScale(.001, .001);
    if (marks & Rules)
        for (const site::HeatRule& rule : m_thermometry.rules) {
            const Mediora::TemperatureData data = Measure(m_sensor.Get(), rule, unit);
            PaintMark(painter, fractions.map(QPolygonF(rule.places)), name(data.max));
        }
    if (marks & Shielded)
        for (const QPolygon& area : m_thermometry.shielded) PaintMark(painter, fractions.map(QPolygonF(area)));
    if (marks & (FireRegion | HottestPlace | FireTarget)) {
        const auto [hottest, fire] = FindFire(m_sensor.Get());
        const QTransform pixels = QTransform::fromScale(1. / m_sensor.Get().width(), 1. / m_sensor.Get().height());
        // The middle of the pixel: column 100 becomes 100.5 / 384, from which TemperatureAt finds
        // the same pixel again.
        const QPointF place = pixels.map(QPointF(hottest) + QPointF(.5, .5));
        if (marks & FireRegion && !fire.isEmpty()) PaintMark(painter, pixels.map(QPolygonF(QRectF(fire))));
        if (marks & FireTarget && !fire.isEmpty())
            PaintMark(painter, pixels.map(QPolygonF(QRectF(fire).adjusted(-8, -8, 8, 8))));
        if (marks & HottestPlace)
            PaintMark(painter, {{place}}, name(ToUnit(TemperatureAt(m_sensor.Get(), place), unit)));
    }
    if (m_thermometry.isSounding) PaintText(painter, "ALARM", Qt::AlignHCenter | Qt::AlignTop);
}

void HeatScene::PaintMark(QPainter& painter, QPolygonF places, const QString& text)
{
    const int factor = m_factor;
    places = QTransform::fromScale(m_picture.width(), m_picture.height()).map(places);
    QPainterPath path;
    if (places.size() == 1) { // an open cross
        // Arms from 4 to 12 pixels, times the factor, leave the place itself visible.
        for (const QPointF& way : {QPointF(1, 0), QPointF(-1, 0), QPointF(0, 1), QPointF(0, -1)}) {
            path.moveTo(places[0] + way * 4 * factor);
            path.lineTo(places[0] + way * 12 * factor);
        }
    } else {
        path.addPolygon(places);
        if (places.size() > 2) path.closeSubpath();
    }
    painter.strokePath(path, QPen(QColor(12, 14, 17, 153), 5 * factor));
    painter.strokePath(path, QPen(Qt::white, 2 * factor));
    // Half of the stroke lies outside the path, hence the margin; what isn't added here would not
    // be wiped.
    m_painted += path.boundingRect().adjusted(-6, -6, 6, 6).toAlignedRect();
    if (text.isEmpty()) return;

    QFont font("Roboto");
    font.setPixelSize(13 * factor);
    painter.setFont(font);
    QRect plate = QFontMetrics(font).boundingRect(text).adjusted(-5 * factor, -3 * factor, 5 * factor, 3 * factor);
    plate.moveTopLeft(path.boundingRect().bottomRight().toPoint() + QPoint(4, -plate.height()));
    // A plate that would leave the picture on the right is pushed back in.
    plate.moveRight(std::min(plate.right(), m_picture.width() - 1));
    painter.fillRect(plate, QColor(12, 14, 17, 204));
    painter.setPen(Qt::white);
    painter.drawText(plate, Qt::AlignCenter, text);
    m_painted += plate.adjusted(0, 0, 1, 1);
}

} // namespace Livecast
