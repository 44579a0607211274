#include "Site/HostDisk.h"
#include "Site/Site.h"
#include <QDateTime>
#include <QDir>
#include <QStandardPaths>
#include <cerrno>
#include <mutex>
#include <set>

namespace site {

static std::string FindFolder(const char* setting, QStandardPaths::StandardLocation location)
{
    QString folder = Site::Instance()->Setting(setting).toString();
    if (folder.isEmpty()) folder = QStandardPaths::writableLocation(location) + "/Quorvex"; // where people look
    static std::mutex s_mutex;
    static std::set<QString> s_made; // the disk is asked once: the GUI thread comes here, too
    std::lock_guard lock(s_mutex);
    if (!s_made.count(folder) && QDir().mkpath(folder)) s_made.insert(folder);
    return QDir::cleanPath(folder).toStdString() + '/';
}

std::string GetCaptureFolder() { return FindFolder("captureFolder", QStandardPaths::PicturesLocation); }
std::string GetDownloadFolder() { return FindFolder("downloadFolder", QStandardPaths::DownloadLocation); }

bool IsDiskFull(const std::string& folder)
{
    if (Site::Instance()->Setting("diskFull").toBool()) return true;
    const uint64_t needed = 64 << 20;
    uint64_t total = 0, free = 0; // of a folder that can't be reached, room isn't what is missing
    return Fundo::DiskDriveUtil::GetLocalDriveSpace(folder, total, free) == 0 && free < needed;
}

// The first of the names, counted from 1, that no file has.
static std::string CreateFile(const std::string& folder, const std::function<std::string(int number)>& name)
{
    QDir().mkpath(QString::fromStdString(folder)); // somebody may have deleted it
    for (int number = 1;; ++number) {
        const std::string path = folder + name(number);
        if (std::FILE* file = std::fopen(path.c_str(), "wx")) {
            std::fclose(file);
            return path;
        }
        if (errno != EEXIST) return {};
    }
}

std::string CreateCaptureFile(
    const std::string& name, int64_t time, const std::string& ending, const std::string& folder)
{
    const std::string start = Fundo::StringUtil::StringReplaceInvalidChar(name)
        + QDateTime::fromMSecsSinceEpoch(time).toString(" yyyy-MM-dd HH-mm-ss").toStdString();
    return CreateFile(
        folder, [&](int number) { return start + (number > 1 ? ' ' + std::to_string(number) : "") + ending; });
}

std::string CreateRecordFile(const std::string& name, const std::string& ending)
{
    const std::string start = Fundo::StringUtil::StringReplaceInvalidChar(name) + '_';
    return CreateFile(GetCaptureFolder(), [&](int number) { return start + std::to_string(number) + ending; });
}

} // namespace site
