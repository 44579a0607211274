/*
 * Reads a camera's measuring rules, shielded places and room for points from JSON; what users add
 * later keeps its defaults.
 */
#include "Site/Thermometry.h"
#include "Site/JsonNode.h"

namespace site {

static QPolygon ReadPlaces(const JsonNode& node) // [[x, y], ...]
{
    QPolygon places;
    for (const JsonNode& item : node.Items()) {
        const std::vector<JsonNode> place = item.Items();
        // Fail has to throw, as the next line reads both coordinates.
        if (place.size() != 2) item.Fail("not a place");
        places << QPoint(place[0].Number(0), place[1].Number(0));
    }
    // So each rule and each shielded place has at least one point.
    if (places.isEmpty()) node.Fail("no places");
    return places;
}

Thermometry ReadThermometry(const JsonNode& node)
{
    Thermometry thermometry;
    thermometry.unit = node["unit"].Number(0);
    for (const JsonNode& item : node["rules"].Items()) {
        const QPolygon places = ReadPlaces(item);
        // The number of places decides the kind: one is a point, two are a line, three or more an
        // area.
        thermometry.rules.push_back({places.size() == 1 ? HeatRule::Point
                : places.size() == 2                    ? HeatRule::Line
                                                        : HeatRule::Area,
            places});
    }
    for (const JsonNode& item : node["shielded"].Items()) thermometry.shielded.push_back(ReadPlaces(item));
    thermometry.room = size_t(node["room"].Number(10));
    thermometry.isSounding = node["sounding"].Flag(false);
    return thermometry;
}

} // namespace site
