#include "Site/HostDisk.h"
#include "Site/Site.h"
#include <QDateTime>
#include <QDir>
#include <QLocale>
#include <QStandardPaths>
#include <QTextBoundaryFinder>
#include <cerrno>
#include <mutex>
#include <set>

namespace site {

static std::string FindFolder(const char* setting, QStandardPaths::StandardLocation location)
{
    QString folder = Site::Instance()->Setting(setting).toString();
    if (folder.isEmpty()) folder = QStandardPaths::writableLocation(location) + "/Quorvex"; // where people look
    static std::mutex s_mutex;
    // The disk is asked once: the GUI thread comes here, too. Threads may still come when the program ends.
    static auto& made = *new std::set<QString>;
    std::lock_guard lock(s_mutex);
    if (!made.count(folder) && QDir().mkpath(folder)) made.insert(folder);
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

static std::string MakeName(const std::string& text)
{
    const int longest = 200; // bytes: a file's name has 255, and a time and numbers follow
    const QString name = QString::fromStdString(Fundo::StringUtil::StringReplaceInvalidChar(text)).left(longest + 2);
    QTextBoundaryFinder end(QTextBoundaryFinder::Grapheme, name);
    end.toEnd();
    while (name.left(end.position()).toUtf8().size() > longest) end.toPreviousBoundary();
    return name.left(end.position()).toStdString();
}

std::string CreateCaptureFile(
    const std::string& name, int64_t time, const std::string& ending, const std::string& folder)
{
    const std::string start = MakeName(name)
        + QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(time), ", yyyy-MM-dd HH.mm.ss").toStdString();
    return CreateFile(
        folder, [&](int number) { return start + (number > 1 ? ' ' + std::to_string(number) : "") + ending; });
}

std::string CreateRecordFile(const std::string& name, const std::string& ending)
{
    const std::string start = MakeName(name) + '_';
    return CreateFile(GetCaptureFolder(), [&](int number) { return start + std::to_string(number) + ending; });
}

} // namespace site
