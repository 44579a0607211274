#include "Quorvex/Pictures/CutOut.h"
#include "Quorvex/Pictures/PictureReader.h"

QByteArray quorvex::CutOutJpeg(const std::string& picture, const protocol::PictureRect& rect)
{
    const QByteArray bytes = QByteArray::fromRawData(picture.data(), int(picture.size()));
    if (rect.IsEmpty()) return bytes;
    PictureReader reader(picture);
    const QSize size = reader.Size();
    const QRect part = CutOut(size, rect);
    if (size.isValid() && part.size() == size) return bytes;
    reader->setClipRect(part); // a large scene is neither decoded to its end nor kept as a whole
    QByteArray cut;
    QBuffer target(&cut);
    reader->read().save(&target, "JPG", 50);
    return cut;
}
