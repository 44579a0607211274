#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QByteArray>
#include <QRect>
#include <algorithm>
#include <cmath>

namespace quorvex {

// The pixels that a rectangle frames in a picture of that size. Rectangles come from devices as they are: one that
// frames nothing stands for the whole picture.
inline QRect CutOut(QSize picture, const protocol::PictureRect& rect)
{
    const auto cut = [](int length, double from, double share, int& begin, int& end) {
        const double start = std::trunc(length * from), stop = start + std::trunc(length * share);
        if (!(start < length && stop > 0 && stop > start)) return false; // also when one is not a number
        begin = int(std::max(start, 0.0));
        end = int(std::min(stop, double(length)));
        return true;
    };
    int left = 0, right = 0, top = 0, bottom = 0;
    if (!cut(picture.width(), rect.x, rect.width, left, right)) return {QPoint(), picture};
    if (!cut(picture.height(), rect.y, rect.height, top, bottom)) return {QPoint(), picture};
    return {left, top, right - left, bottom - top};
}

// What a rectangle frames, as a JPEG; none when it can't be read. When that is all of it, these are the picture's own
// bytes, which aren't copied. It may take a second: not on the GUI thread.
QByteArray CutOutJpeg(const std::string& picture, const protocol::PictureRect& rect);

} // namespace quorvex
