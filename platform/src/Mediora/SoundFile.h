#pragma once
#include <QFile>
#include <vector>

namespace Mediora {

class SoundFile { // WAV, one channel of 16 bits; whole after each write, whatever happens next
public:
    bool Open(const std::string& path, int samplesASecond); // replaces what is there
    bool Write(const std::vector<int16_t>& samples); // false: the disk is full, and the file ends with the last write
    void Rest() { m_file.close(); }                  // until the next write
    std::string GetPath() const { return m_file.fileName().toStdString(); }

private:
    bool WriteHeader();

    QFile m_file;
    int m_samplesASecond = 0;
    qint64 m_size = 0; // of the samples, in bytes
};

} // namespace Mediora
