/*
 * Reads a camera's rules and motion area from JSON, and tells whether a step breaks a rule.
 * Percentages become fractions here, the unit in which IsBroken takes its step.
 */
#include "Site/Intelligence.h"
#include "Site/JsonNode.h"

namespace site {

static QPolygonF ReadPoints(const JsonNode& node, int least) // x, y, x, y … in percent of the picture
{
    std::vector<double> numbers;
    for (const JsonNode& item : node.Items()) numbers.push_back(item.Number(0) / 100.);
    // Two points need four numbers; an odd count leaves an x without its y.
    if (numbers.size() % 2 || int(numbers.size()) < 2 * least) node.Fail("not a list of points");
    QPolygonF points;
    for (size_t i = 0; i < numbers.size(); i += 2) points << QPointF(numbers[i], numbers[i + 1]);
    return points;
}

bool IsBroken(const SmartRule& rule, const QLineF& step)
{
    const QPolygonF& points = rule.points;
    const bool isArea = points.size() > 2;
    // Ending inside is enough, wherever the step began; the sides below catch steps that pass
    // right through.
    if (isArea && points.containsPoint(step.p2(), Qt::OddEvenFill)) return true;
    for (int i = 0; i < (isArea ? points.size() : 1); ++i) {
        const QLineF side(points[i], points[(i + 1) % points.size()]);
        if (side.intersects(step, nullptr) == QLineF::BoundedIntersection) return true;
    }
    return false;
}

Intelligence ReadIntelligence(const JsonNode& node)
{
    Intelligence intelligence;
    for (const JsonNode& rule : node["rules"].Items())
        intelligence.rules.push_back({rule["name"].Identifier(), ReadPoints(rule["points"], 2)});
    intelligence.measuresExhaust = node["exhaust"].Flag(false);
    // A triangle 0,0, 50,0, 0,40 becomes a rectangle of 0.5 by 0.4.
    if (node["motion"].IsThere()) intelligence.motionArea = ReadPoints(node["motion"], 2).boundingRect();
    return intelligence;
}

} // namespace site
