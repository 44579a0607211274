/*
 * Opens a recorded film, tells its time range and saves pictures from it. StartPlay puts the
 * reader into m_film, on which the other calls depend: without it the times are 0 and a snapshot
 * fails. The runtime errors of the film library are caught here and become a log line, a last
 * error and false.
 */
#include "Mediora/PlayLocalFile.h"
#include "Fundo/Fundo.h"
#include "Mediora/Film.h"
#include <QBuffer>
#include <QFile>
#include <system_error>

namespace Mediora {

static bool Fail(const std::string& path, const char* reason, int code)
{
    FUNDO_LOG(Warn, "%s: %s", path.c_str(), reason);
    Fundo::Error::SetLastError({54, code});
    return false;
}

CPlayLocalFile::CPlayLocalFile() = default;
CPlayLocalFile::~CPlayLocalFile() = default;

// The simulated records are not encrypted: the key has no effect.
bool CPlayLocalFile::StartPlay(const std::string& path, HWND, const std::string&)
{
    // First, so that a failed start leaves no earlier film open.
    StopPlay();
    try {
        m_film = FilmLibrary::Instance().Read(path);
        return true;
    } catch (const std::system_error& reason) {
        // std::system_error is a std::runtime_error, so it has to be caught first to get its own
        // code.
        return Fail(path, reason.what(), 3);
    } catch (const std::runtime_error& reason) {
        return Fail(path, reason.what(), 16);
    }
}

void CPlayLocalFile::StopPlay() { m_film.reset(); }
int64_t CPlayLocalFile::GetBegTime() const { return m_film ? m_film->GetBegin() : 0; }
int64_t CPlayLocalFile::GetEndTime() const { return m_film ? m_film->GetEnd() : 0; }

bool CPlayLocalFile::SnapshotByCBFunc(const std::string& picturePath, int type)
{
    if (!m_film) return Fail(picturePath, "no record is open", 2);
    try {
        // Reading moves on: each snapshot takes the picture after the last one's.
        const QImage picture = m_film->ReadPicture();
        if (picture.isNull()) return Fail(picturePath, "the record has no picture", 16);
        QBuffer whole; // first: who encodes into a file doesn't notice that the disk takes only a part
        picture.save(&whole, type ? "BMP" : "JPEG", 90);
        QFile file(QString::fromStdString(picturePath));
        // Unbuffered, so that a full disk shows in the result of write.
        if (file.open(QIODevice::WriteOnly | QIODevice::Unbuffered) && file.write(whole.data()) == whole.size())
            return true;
        file.remove();
        return Fail(picturePath, "the picture can't be written", 3);
    } catch (const std::runtime_error& reason) {
        return Fail(picturePath, reason.what(), 16);
    }
}

} // namespace Mediora
