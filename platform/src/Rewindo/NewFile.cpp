#include "Rewindo/NewFile.h"
#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

namespace Rewindo {

static fs::path Hide(const fs::path& path) { return path.parent_path() / ("." + path.filename().string() + ".part"); }

static bool Lock(int file) // false: a client that has just started took it for a leftover, and removed it
{
    flock(file, LOCK_EX); // waits while it is removed; some drives can't: there nothing is ever taken for a leftover
    struct stat info {};
    return fstat(file, &info) == 0 && info.st_nlink > 0;
}

static fs::path AddNumber(fs::path path, int number) // 0: none
{
    if (number) path.replace_filename(path.stem().string() + '-' + std::to_string(number) + path.extension().string());
    return path;
}

static int Make(const fs::path& path) // a descriptor; -1: it is there, or can't be made
{
    return open(path.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0666);
}

NewFile::~NewFile()
{
    std::error_code ignored;
    if (!m_path.empty() && !m_isFinished) fs::remove(Hide(m_path), ignored);
    if (m_lock >= 0) close(m_lock);
}

bool NewFile::Create(const std::string& wanted)
{
    std::error_code ignored;
    fs::create_directories(fs::path(wanted).parent_path(), ignored); // somebody may have deleted it
    for (int number = 0; number < 10000; ++number) {
        const fs::path path = AddNumber(wanted, number);
        const int file = Make(Hide(path));
        if (file < 0 && errno == EEXIST) continue;
        if (file < 0) return false;
        const bool isOurs = Lock(file);
        if (isOurs && !fs::exists(path)) {
            m_lock = file;
            m_path = path.string();
            return true;
        }
        if (isOurs) fs::remove(Hide(path), ignored);
        close(file);
    }
    return false;
}

std::string NewFile::Hidden() const { return Hide(m_path).string(); }

bool NewFile::IsThere() const
{
    std::error_code ignored;
    return fs::exists(Hidden(), ignored);
}

static std::string RestMark() // at the end of the file: whose it is
{
    char host[65] = {}, text[128];
    gethostname(host, sizeof host - 1);
    return {text, size_t(std::snprintf(text, sizeof text, "\nwaits for client %010d on %-64s", int(getpid()), host))};
}

void NewFile::Rest()
{
    if (m_lock < 0) return;
    const std::string mark = RestMark();
    const off_t end = lseek(m_lock, 0, SEEK_END);
    if (write(m_lock, mark.data(), mark.size()) == ssize_t(mark.size())) close(std::exchange(m_lock, -1));
    else ftruncate(m_lock, end); // the disk is full: it stays locked
}

bool NewFile::GoOn()
{
    if (m_lock >= 0) return IsThere();
    m_lock = open(Hide(m_path).c_str(), O_RDWR | O_CLOEXEC);
    const std::string mark = RestMark();
    std::string found(mark.size(), ' ');
    const off_t end = lseek(m_lock, 0, SEEK_END) - off_t(mark.size());
    if (pread(m_lock, found.data(), found.size(), end) > 0 && found == mark && Lock(m_lock))
        return ftruncate(m_lock, end) == 0;
    if (m_lock >= 0) close(std::exchange(m_lock, -1));
    m_path.clear(); // what is there now is another's, and isn't removed
    return false;
}

bool NewFile::Finish()
{
    fs::path path = m_path;
    int place = Make(path);
    for (int number = 1; place < 0; ++number) { // somebody who hides nothing may have come first
        if (errno != EEXIST) return false;
        path = AddNumber(m_path, number);
        place = Make(path);
    }
    close(place);
    std::error_code error, ignored;
    fs::rename(Hide(m_path), path, error); // over the empty one, which is ours
    if (error) fs::remove(path, ignored);
    else m_path = path.string();
    m_isFinished = !error;
    if (m_isFinished) close(std::exchange(m_lock, -1)); // whoever deletes the file gets its room
    return m_isFinished;
}

} // namespace Rewindo
