// What comes in the place of a JPEG.
#include "Quorvex/Pictures/PictureReader.h"
#include "Support/EncodedPicture.h"
#include <QTest>

using quorvex::PictureReader;

static std::string jpeg(int width, int height) // of 40 x 30 pixels, whatever it tells
{
    std::string bytes = encode(plain({40, 30}, Qt::red), "JPG");
    // FF C0 starts the frame header; two bytes of length and one of precision follow, so the
    // height begins at offset 5, then the width, both with the high byte first. 4000 x 3000
    // becomes 0B B8 0F A0.
    const size_t frame = bytes.find("\xFF\xC0");
    const char size[] = {char(height >> 8), char(height), char(width >> 8), char(width)};
    return bytes.replace(frame + 5, sizeof size, size, sizeof size);
}

static std::string bmp(int width, int height) // the same
{
    std::string bytes = encode(plain({40, 30}, Qt::red), "BMP");
    const int32_t size[] = {width, height};
    // The width stands at offset 18 and the height right after it, each in four bytes. A negative
    // height tells that the rows begin at the top.
    return bytes.replace(18, sizeof size, reinterpret_cast<const char*>(size), sizeof size);
}

class PictureReaderTest : public QObject {
    Q_OBJECT

private slots:
    void onlyWhatCamerasSend()
    {
        const std::string svg = "<svg xmlns='http://www.w3.org/2000/svg' width='40' height='30'/>";
        // The length is given because the bytes contain zeros, at which a plain C string would
        // end.
        const std::string gif("GIF89a\1\0\1\0\x80\0\0\0\0\0\xFF\xFF\xFF,\0\0\0\0\1\0\1\0\0\2\2D\1\0;", 35);
        // Without these two checks a refusal below could merely mean that Qt has no plugin for the
        // format.
        QVERIFY2(!QImage::fromData(QByteArray::fromStdString(svg)).isNull(), "Qt would read it");
        QVERIFY2(!QImage::fromData(QByteArray::fromStdString(gif)).isNull(), "Qt would read it");
        // An empty size means that the picture must be refused. 8000 x 5100 pixels of 4 bytes are
        // 163 MB: as a BMP that is refused, as a JPEG it is read.
        const struct {
            const char* name;
            std::string bytes;
            QSize size;
        } cases[] = {
            {"JPEG", jpeg(40, 30), {40, 30}},
            {"PNG", encode(plain({40, 30}, Qt::red), "PNG"), {40, 30}},
            {"BMP", bmp(40, 30), {40, 30}},
            {"BMP that begins at the top", bmp(40, -30), {40, 30}},
            {"BMP that would take 1 GB", bmp(20000, -20000), {}},
            {"BMP that would take 160 MB", bmp(8000, 5100), {}},
            {"JPEG of that size", jpeg(8000, 5100), {8000, 5100}},
            {"SVG", svg, {}},
            {"SVG that begins as a JPEG", "\xFF\xD8\xFF" + svg, {}},
            {"GIF", gif, {}},
            {"XPM", encode(plain({40, 30}, Qt::red), "XPM"), {}},
            {"JPEG that tells less than it has", jpeg(20, 20), {20, 20}},
            {"JPEG that tells more than it has", jpeg(4000, 3000), {4000, 3000}},
            {"JPEG that would take 17 GB", jpeg(65500, 65500), {}},
            {"JPEG without a size", jpeg(0, 0), {}},
            {"nothing", "", {}},
        };
        for (const auto& c : cases) {
            // A null QImage has the size 0 x 0, while the {} in the table is -1 x -1, hence the
            // translation.
            QVERIFY2(PictureReader(c.bytes)->read().size() == (c.size.isEmpty() ? QSize(0, 0) : c.size), c.name);
            // QSize(0, 0) counts as valid, so Size() must give a negative side for what is
            // refused.
            QVERIFY2(PictureReader(c.bytes).Size().isValid() == !c.size.isEmpty(), c.name);
        }
    }
};

QTEST_GUILESS_MAIN(PictureReaderTest)
#include "PictureReaderTest.moc"
