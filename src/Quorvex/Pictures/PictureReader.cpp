#include "Quorvex/Pictures/PictureReader.h"
#include <algorithm>
#include <climits>

namespace quorvex {

static QByteArray FindFormat(const QByteArray& bytes)
{
    static constexpr struct {
        const char *beginning, *format;
    } formats[] = {{"\xFF\xD8\xFF", "jpeg"}, {"\x89PNG\r\n\x1A\n", "png"}, {"BM", "bmp"}};
    for (const auto& known : formats)
        if (bytes.startsWith(known.beginning)) return known.format;
    return {};
}

PictureReader::PictureReader(const std::string& bytes)
    : m_bytes(QByteArray::fromRawData(bytes.data(), int(bytes.size()))), m_buffer(&m_bytes)
{
    const QByteArray format = FindFormat(m_bytes);
    if (format.isEmpty()) return;
    m_reader.setAutoDetectImageFormat(false);
    m_reader.setDecideFormatFromContent(false);
    m_reader.setFormat(format);
    m_reader.setDevice(&m_buffer);

    // Pixels: no camera takes more, and they would fill the memory. Only a JPEG can be decoded smaller than it is.
    const qint64 most = format == "jpeg" ? 200'000'000 : 40'000'000;
    const QSize size = Size();
    if (qint64(size.width()) * size.height() > most) m_reader.setDevice(nullptr);
}

QSize PictureReader::Size() const
{
    const QSize size = m_reader.size();
    return {size.width(), size.height() < 0 ? -std::max(size.height(), -INT_MAX) : size.height()};
}

} // namespace quorvex
