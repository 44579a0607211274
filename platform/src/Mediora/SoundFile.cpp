/*
 * Writes 16-bit sound into a WAV file whose header is renewed after each write. Write puts the
 * samples behind those already there, and WriteHeader then records the new m_size; until then the
 * old header still describes a whole file.
 */
#include "Mediora/SoundFile.h"
#include <QDataStream>

namespace Mediora {

constexpr int soundHeaderSize = 44;

bool SoundFile::Open(const std::string& path, int samplesASecond)
{
    m_file.setFileName(QString::fromStdString(path));
    m_samplesASecond = samplesASecond;
    return m_file.open(QIODevice::WriteOnly | QIODevice::Unbuffered) && WriteHeader();
}

bool SoundFile::WriteHeader()
{
    QByteArray header;
    QDataStream stream(&header, QIODevice::WriteOnly);
    stream.setByteOrder(QDataStream::LittleEndian);
    const auto text = [&](const char* letters) { stream.writeRawData(letters, 4); };
    text("RIFF");
    // Counts what follows this field: 1600 bytes of samples give 1636.
    stream << quint32(m_size + soundHeaderSize - 8);
    text("WAVE");
    text("fmt ");
    const quint32 rate = quint32(m_samplesASecond);
    stream << quint32(16) << quint16(1) << quint16(1) << rate << rate * 2 << quint16(2) << quint16(16);
    text("data");
    stream << quint32(m_size);
    return m_file.seek(0) && m_file.write(header) == soundHeaderSize;
}

bool SoundFile::Write(const std::vector<int16_t>& samples)
{
    // After Rest. WriteOnly alone would empty the file.
    if (!m_file.isOpen() && !m_file.open(QIODevice::ReadWrite | QIODevice::Unbuffered)) return false;
    const qint64 size = qint64(samples.size() * sizeof(int16_t));
    const bool isWritten = m_file.seek(soundHeaderSize + m_size)
        && m_file.write(reinterpret_cast<const char*>(samples.data()), size) == size;
    // Only a complete block counts; a partial one is cut off again.
    if (isWritten) m_size += size;
    else m_file.resize(soundHeaderSize + m_size);
    return WriteHeader() && isWritten;
}

} // namespace Mediora
