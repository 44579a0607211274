// Opens a picture that has come from outside, as a JPEG, PNG or BMP only: others may keep their reader busy for ever,
// or have it show files of this computer.
#pragma once
#include <QBuffer>
#include <QImageReader>

namespace quorvex {

class PictureReader {
public:
    explicit PictureReader(const std::string& bytes); // the bytes are not copied
    QImageReader* operator->() { return &m_reader; }  // of no picture when there is none, or one that is too large
    QSize Size() const;                               // the reader tells a negative height when a BMP begins at the top

private:
    QByteArray m_bytes;
    QBuffer m_buffer;
    QImageReader m_reader;
};

} // namespace quorvex
