/*
 * Reads the rules and the motion area of a camera from its JSON node, with points as fractions of
 * the picture.
 */
#include "Site/Intelligence.h"
#include "Site/JsonNode.h"

namespace site {

// The list 10, 20, 50, 80 gives (0.1, 0.2) and (0.5, 0.8). An odd count or fewer than the least
// number of points fails.
static QPolygonF ReadPoints(const JsonNode& node, int least) // x, y, x, y … in percent of the picture
{
    std::vector<double> numbers;
    for (const JsonNode& item : node.Items()) numbers.push_back(item.Number(0) / 100.);
    if (numbers.size() % 2 || int(numbers.size()) < 2 * least) node.Fail("not a list of points");
    QPolygonF points;
    for (size_t i = 0; i < numbers.size(); i += 2) points << QPointF(numbers[i], numbers[i + 1]);
    return points;
}

Intelligence ReadIntelligence(const JsonNode& node)
{
    Intelligence intelligence;
    for (const JsonNode& rule : node["rules"].Items())
        intelligence.rules.push_back({rule["name"].Identifier(), ReadPoints(rule["points"], 2)});
    // Two opposite corners are enough, as only the bounding rectangle is kept.
    if (node["motion"].IsThere()) intelligence.motionArea = ReadPoints(node["motion"], 2).boundingRect();
    return intelligence;
}

} // namespace site
