// What a thermal camera keeps: the rules that its device measures by, and the points that users have added.
#pragma once
#include <QPolygon>
#include <deque>
#include <string>
#include <vector>

namespace site {

class JsonNode;

struct HeatRule {
    enum Kind { Area = 1, Line = 2, Point = 3 } kind = Area;
    QPolygon places; // in thousandths of the picture
};
struct MeasuringPoint {
    int id = 0;         // from 1
    float x = 0, y = 0; // fractions of the picture
};

struct Thermometry {
    int unit = 0;                   // 0 Celsius, 1 Fahrenheit, 2 Kelvin
    std::vector<HeatRule> rules;    // at most 21
    std::vector<QPolygon> shielded; // where no fire is reported
    std::vector<MeasuringPoint> points;
    size_t room = 10;        // for points
    int readers = 0;         // data streams of the points; the last one takes them with it
    int interval = 1000;     // milliseconds from one report on the points to the next
    bool isSounding = false; // its detector raises an alarm, until somebody silences it

    // To order broken data: each is sent once, as it is, in place of true values of the rules and of the points.
    std::deque<std::string> ruleBlocks, pointRecords;
};
Thermometry ReadThermometry(const JsonNode& node); // throws std::runtime_error with the place and the reason

} // namespace site
