/*
 * Makes a grey picture in which each pixel is a temperature, and reads temperatures back from it.
 * Update lays warm figures over a still, cold place; Measure reduces a rule's pixels to lowest,
 * highest and average, and RuleBlock packs those results into bytes. ToGrey and Celsius are the
 * two directions of one scale and have to change together. Update has to run before Get returns
 * anything to measure.
 */
#include "Livecast/HeatPicture.h"
#include <QPainter>
#include <QtEndian>
#include <cmath>
#include <numeric>

namespace Livecast {

constexpr QSize sensor(384, 216);
constexpr double coldest = -10, step = .4;

// 20 degrees become 75. Whatever lies below -10 or above 92 ends at 0 or 255.
static int ToGrey(double celsius) { return std::clamp(int(std::lround((celsius - coldest) / step)), 0, 255); }

HeatPicture::HeatPicture(const std::string& cameraID, const std::string& name)
    : m_seed(qHash(QByteArray::fromStdString(cameraID))), m_place(FindPlace(QString::fromStdString(name), m_seed))
{
}

// Skin is warmer than clothes. Of a car, the engine is hot, the rest as warm as the road.
static QImage PaintWarmth(const Figure& figure, QSize size)
{
    // Alpha isn't multiplied into this format, so the grey can be replaced while soft edges stay.
    QImage image = PaintFigure(figure, size, 0).convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < image.height(); ++y) {
        auto* pixels = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int x = 0; x < image.width(); ++x) {
            const double light = qGray(pixels[x]) / 255.;
            const double fromEngine = std::hypot((x + .5) / image.width() - .5, (y + .5) / image.height() - .6) / .25;
            // At the engine's centre a dark car has 79 degrees, a quarter of the picture away
            // about 40. A person has 30 to 38.
            const double celsius =
                figure.isCar ? 17 + 5 * light + 62 * std::exp(-fromEngine * fromEngine) : 30 + 8 * light;
            const int grey = ToGrey(celsius);
            pixels[x] = qRgba(grey, grey, grey, qAlpha(pixels[x]));
        }
    }
    return image;
}

QRegion HeatPicture::Update(const QDateTime& now)
{
    if (m_cold.isNull()) {
        m_cold = QImage(QString(":/Livecast/%1.jpg").arg(m_place.file))
                     .scaled(sensor, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
                     .convertToFormat(QImage::Format_RGB32);
        for (int y = 0; y < m_cold.height(); ++y) {
            auto* pixels = reinterpret_cast<QRgb*>(m_cold.scanLine(y));
            for (int x = 0; x < m_cold.width(); ++x) {
                const int grey = ToGrey(3 + 21 * qGray(pixels[x]) / 255.);
                pixels[x] = qRgb(grey, grey, grey);
            }
        }
        // The first call reports the whole sensor as changed, by way of before.
        m_warm = m_cold.rect();
    }
    const QRegion before = std::exchange(m_warm, {});
    // A fresh copy makes last time's figures vanish, and leaves alone whoever still shares the
    // last picture.
    m_heat = m_cold.copy();
    QPainter painter(&m_heat);
    for (const Figure& figure : FindFigures(m_place, m_seed, double(now.toMSecsSinceEpoch()) / 1000)) {
        const QRect area = QTransform::fromScale(sensor.width(), sensor.height()).mapRect(figure.area).toRect();
        if (area.isEmpty() || !area.intersects(m_heat.rect())) continue;
        painter.drawImage(area.topLeft(), PaintWarmth(figure, area.size()));
        m_warm += area;
    }
    m_warm &= m_heat.rect();
    return before + m_warm;
}

double ToUnit(double celsius, int unit)
{
    // 20 degrees Celsius are 68 Fahrenheit for unit 1 and 293.15 Kelvin for unit 2; any other unit
    // stays Celsius.
    return unit == 1 ? celsius * 1.8 + 32 : unit == 2 ? celsius + 273.15 : celsius;
}

static double Celsius(const QImage& heat, int x, int y) { return coldest + step * qBlue(heat.pixel(x, y)); }

double TemperatureAt(const QImage& heat, QPointF point)
{
    // A point at 1.0 would give column 384, one too many; it is held at 383.
    return Celsius(heat, std::clamp(int(point.x() * heat.width()), 0, heat.width() - 1),
        std::clamp(int(point.y() * heat.height()), 0, heat.height() - 1));
}

Mediora::TemperatureData Measure(const QImage& heat, const site::HeatRule& rule, int unit)
{
    std::vector<double> values;
    if (rule.kind == site::HeatRule::Area) {
        // Places are in thousandths of the picture: 500 across is column 192.
        const QPolygonF places =
            QTransform::fromScale(heat.width() / 1000., heat.height() / 1000.).map(QPolygonF(rule.places));
        for (const QRect& row : QRegion(places.toPolygon()) & heat.rect())
            for (int y = row.top(); y <= row.bottom(); ++y)
                for (int x = row.left(); x <= row.right(); ++x) values.push_back(Celsius(heat, x, y));
    } else {
        const QPointF from = QPointF(rule.places.first()) / 1000, to = QPointF(rule.places.last()) / 1000;
        const int count = rule.kind == site::HeatRule::Line ? 200 : 1;
        // A line is read at 200 places from its start, the last one half a percent short of its
        // end. A point takes its first place alone.
        for (int i = 0; i < count; ++i) values.push_back(TemperatureAt(heat, from + (to - from) * i / count));
    }
    Mediora::TemperatureData data;
    data.unit = unit;
    data.ruleType = rule.kind;
    if (values.empty()) return data;
    data.valid = 1;
    const auto [lowest, highest] = std::minmax_element(values.begin(), values.end());
    const double average = std::accumulate(values.begin(), values.end(), 0.) / double(values.size());
    data.min = float(ToUnit(*lowest, unit));
    data.max = float(ToUnit(*highest, unit));
    data.average = float(ToUnit(average, unit));
    // Taken after the conversion, so that Fahrenheit's 32 cancels out: 20 and 30 degrees Celsius
    // differ by 18.
    data.difference = data.max - data.min;
    data.current = float(ToUnit(values[0], unit));
    return data;
}

std::string RuleBlock(const QImage& heat, const site::Thermometry& thermometry)
{
    // 21 rules end at 116 + 21 * 208 = 4484, within the 8540 bytes, and 16 places end at 204,
    // within a rule's 208.
    constexpr size_t unitAt = 40, countAt = 71, rulesAt = 116, ruleSize = 208, mostRules = 21, mostPlaces = 16;
    std::string block(8540, '\0');
    // The type of the value decides how many bytes are written, hence the casts.
    const auto write = [&block](size_t at, auto value) { qToLittleEndian(value, &block[at]); };
    const size_t count = std::min(thermometry.rules.size(), mostRules);
    write(unitAt, uint32_t(thermometry.unit));
    block[countAt] = char(count);
    for (size_t i = 0; i < count; ++i) {
        const site::HeatRule& rule = thermometry.rules[i];
        const Mediora::TemperatureData data = Measure(heat, rule, thermometry.unit);
        const size_t at = rulesAt + i * ruleSize, places = std::min(size_t(rule.places.size()), mostPlaces);
        write(at, uint32_t(rule.kind));
        write(at + 40, data.min);
        write(at + 44, data.max);
        write(at + 48, rule.kind == site::HeatRule::Point ? data.current : data.average);
        write(at + 52, data.difference);
        write(at + 72, int32_t(places));
        for (size_t k = 0; k < places; ++k) {
            write(at + 76 + 8 * k, int32_t(rule.places[int(k)].x()));
            write(at + 80 + 8 * k, int32_t(rule.places[int(k)].y()));
        }
    }
    return block;
}

} // namespace Livecast
