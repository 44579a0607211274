// What a camera finds in its picture by itself.
#pragma once
#include <QLineF>
#include <QPolygonF>
#include <string>
#include <vector>

namespace site {

class JsonNode;

struct SmartRule {
    std::string name;
    QPolygonF points; // fractions of the picture; two: a line not to be crossed, more: an area not to be entered
};
// Whether somebody breaks it whose feet have just gone so, as fractions of the picture.
bool IsBroken(const SmartRule& rule, const QLineF& step);

struct Intelligence { // of a camera
    std::vector<SmartRule> rules;
    QRectF motionArea; // where it watches for motion, as fractions of the picture; empty: nowhere
    bool measuresExhaust = false;
    bool isBroken = false; // it sends targets that make no sense, far too many of them
};
Intelligence ReadIntelligence(const JsonNode& node); // throws std::runtime_error with the place and the reason

} // namespace site
