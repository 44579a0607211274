// Pictures as alarms bring them.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include <QBuffer>
#include <QImage>

inline QImage plain(QSize size, const QColor& colour)
{
    QImage image(size, QImage::Format_RGB32);
    image.fill(colour);
    return image;
}
// The writer opens the buffer itself. PNG keeps every pixel as it was; a lossy format such as JPG
// doesn't. If saving fails before anything is written, the result is empty.
inline std::string encode(const QImage& image, const char* format = "PNG")
{
    QBuffer bytes;
    image.save(&bytes, format);
    return bytes.data().toStdString();
}
inline std::shared_ptr<protocol::PicBinary> binary(const std::string& bytes)
{
    auto picture = std::make_shared<protocol::PicBinary>();
    picture->data = bytes;
    return picture;
}
// All pictures made here share one guid, so it can't tell them apart.
inline protocol::AlarmPictureInfo encoded(const QImage& image)
{
    protocol::AlarmPictureInfo picture;
    picture.guid = "picture";
    picture.picBinary = binary(encode(image));
    return picture;
}
