/*
 * Wraps an image as an alarm picture: PNG bytes made in memory, under a fixed guid.
 */
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QBuffer>
#include <QImage>

inline protocol::AlarmPictureInfo encoded(const QImage& image)
{
    QBuffer png;
    image.save(&png, "PNG");
    protocol::AlarmPictureInfo picture;
    picture.guid = "picture";
    picture.picBinary->data = png.data().toStdString();
    return picture;
}
