// What the host's libraries take over from the window system.
#pragma once
#include <QColor>
#include <qwindowdefs.h>

class QPainter;

using HWND = WId; // native handle of a widget

using COLORREF = uint32_t; // 0x00BBGGRR
inline QColor ColorFromRef(COLORREF color) { return QColor(color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF); }
inline COLORREF RefFromColor(const QColor& color)
{
    return COLORREF(color.red() | color.green() << 8 | color.blue() << 16);
}

struct DeviceContext { // a picture that is being drawn
    QPainter* painter; // its origin is the picture's top left
    int width, height; // as it is shown, in pixels
};
using HDC = DeviceContext*; // valid during the draw callback only
