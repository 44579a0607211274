#pragma once
#include "Windows/Windows.h"
#include <QMetaType>
#include <string>
#include <utility>
#include <vector>

namespace Mediora {

struct Sharp { // a shape over a picture
    // 0 open line, 1 rectangle by two corners, 2 closed polygon, 3 ellipse in a rectangle, 7 text, 9 cross
    int32_t kind = 0;
    bool fill = false;
    COLORREF color = 0;
    std::vector<std::pair<int, int>> points; // places in the widget, in pixels
    int32_t lineWidth = 1;
    bool visible = true;
    std::string text;
    bool hasText = false;
};

} // namespace Mediora
Q_DECLARE_METATYPE(Mediora::Sharp) // makes QVector<Mediora::Sharp> known, too
