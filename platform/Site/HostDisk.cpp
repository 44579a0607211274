/*
 * Finds and makes the folder for captures, tells whether its disk is full and creates new files in
 * it. The other two functions get the folder from GetCaptureFolder, which makes it when needed.
 */
#include "Site/HostDisk.h"
#include "Site/Site.h"
#include <QDir>
#include <QStandardPaths>
#include <atomic>
#include <cerrno>
#include <mutex>

namespace site {

std::string GetCaptureFolder()
{
    QString folder = Site::Instance()->Setting("captureFolder").toString();
    if (folder.isEmpty()) folder = QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/capture";
    static std::mutex s_mutex;
    static QString s_made; // the disk is asked once: the GUI thread comes here, too
    std::lock_guard lock(s_mutex);
    // A failure is not remembered, so the next call tries again.
    if (s_made != folder && QDir().mkpath(folder)) s_made = folder;
    return QDir::cleanPath(folder).toStdString() + '/';
}

bool IsDiskFull()
{
    if (Site::Instance()->Setting("diskFull").toBool()) return true;
    // 64 MiB. A disk that can't be asked counts as full.
    const uint64_t needed = 64 << 20;
    uint64_t total = 0, free = 0;
    return Fundo::DiskDriveUtil::GetLocalDriveSpace(GetCaptureFolder(), total, free) != 0 || free < needed;
}

std::string CreateCaptureFile(const std::string& name, const std::string& ending)
{
    static std::atomic<int> s_number{0};
    const std::string start = GetCaptureFolder() + Fundo::StringUtil::StringReplaceInvalidChar(name) + '_';
    // "x" refuses a file that exists, so files of earlier runs are skipped and not overwritten.
    // Any other error ends the loop.
    do {
        const std::string path = start + std::to_string(++s_number) + ending;
        if (std::FILE* file = std::fopen(path.c_str(), "wx")) {
            std::fclose(file);
            return path;
        }
    } while (errno == EEXIST);
    return {};
}

} // namespace site
