// Whoever is seen by a thermal camera: skin and clothes glow in its picture, colder things don't.
#pragma once
#include <QImage>

inline bool glowsAt(const QImage& picture, const QPoint& place) // and around it
{
    const auto glows = [&](int right, int down) {
        const QColor colour = picture.pixelColor(place + QPoint(right, down));
        return colour.red() > 210 && colour.green() > 80 && colour.blue() < 120;
    };
    return glows(-5, 0) && glows(5, 0) && glows(0, -5) && glows(0, 5) && glows(0, 0);
}
inline QPoint findGlow(const QImage& picture) // below the texts; null: nobody is there
{
    for (int y = picture.height() / 9; y < picture.height() * 8 / 9; y += 3)
        for (int x = 30; x < picture.width() - 30; x += 3)
            if (glowsAt(picture, {x, y})) return {x, y};
    return {};
}
