// What a thermal camera measures at a moment: a temperature for each pixel of its sensor.
#pragma once
#include "Livecast/Traffic.h"
#include "Mediora/Thermometry.h"
#include "Site/Thermometry.h"
#include <QDateTime>
#include <QRegion>

namespace Livecast {

class HeatPicture { // used by one thread
public:
    HeatPicture(const std::string& cameraID, const std::string& name);

    QRegion Update(const QDateTime& now);        // tells what has changed
    const QImage& Get() const { return m_heat; } // grey: a step is 0.4 degrees Celsius, from -10

private:
    const uint m_seed;
    const Place& m_place;
    QImage m_cold, m_heat;
    QRegion m_warm;
};

double ToUnit(double celsius, int unit);
double TemperatureAt(const QImage& heat, QPointF point); // degrees Celsius; the point is in fractions
Mediora::TemperatureData Measure(const QImage& heat, const site::HeatRule& rule, int unit);
std::string RuleBlock(const QImage& heat, const site::Thermometry& thermometry); // as streams carry it

} // namespace Livecast
