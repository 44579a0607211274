// Whether a camera's privacy mask hides all of a picture, or of the first picture of a film.
#pragma once
#include "Mediora/PlayLocalFile.h"
#include <QImage>
#include <QTemporaryDir>

inline bool isHidden(const std::string& path)
{
    const QTemporaryDir folder;
    QString picture = QString::fromStdString(path);
    if (picture.endsWith(".mp4")) {
        picture = folder.filePath("first.jpg");
        Mediora::CPlayLocalFile film;
        if (!film.StartPlay(path, 0, {}) || !film.SnapshotByCBFunc(picture.toStdString(), 0)) return false;
    }
    const QImage small = QImage(picture).scaled(32, 18);
    int darkest = 255, brightest = 0;
    for (int place = 0; place < small.width() * small.height(); ++place) {
        const int grey = qGray(small.pixel(place % small.width(), place / small.width()));
        darkest = qMin(darkest, grey);
        brightest = qMax(brightest, grey);
    }
    return !small.isNull() && brightest - darkest < 10;
}
