/*
 * Renders the widget into an image and returns the smallest rectangle around the pixels that equal
 * an opaque colour exactly, empty without a match.
 */
#pragma once
#include <QWidget>

// Where a widget shows a colour.
inline QRect area(QWidget& widget, QRgb colour)
{
    const QImage image = widget.grab().toImage().convertToFormat(QImage::Format_RGB32);
    QRegion region;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (image.pixel(x, y) == colour) region += QRect(x, y, 1, 1);
    return region.boundingRect();
}
