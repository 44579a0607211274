#include "Rewindo/NewFile.h"
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

namespace fs = std::filesystem;

namespace Rewindo {

static fs::path Hide(const fs::path& path) { return path.parent_path() / ("." + path.filename().string()); }

static fs::path AddNumber(fs::path path, int number) // 0: none
{
    if (number) path.replace_filename(path.stem().string() + '-' + std::to_string(number) + path.extension().string());
    return path;
}

static bool Make(const fs::path& path) // false: it is there, or can't be made
{
    const int file = open(path.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0666);
    return file >= 0 && close(file) == 0;
}

NewFile::~NewFile()
{
    std::error_code ignored;
    if (!m_path.empty() && !m_isFinished) fs::remove(Hide(m_path), ignored);
}

bool NewFile::Create(const std::string& wanted)
{
    for (int number = 0; number < 10000; ++number) {
        const fs::path path = AddNumber(wanted, number);
        if (!Make(Hide(path))) {
            if (errno == EEXIST) continue;
            return false;
        }
        m_path = path.string();
        if (!fs::exists(path)) return true;
        fs::remove(Hide(path));
        m_path.clear();
    }
    return false;
}

std::string NewFile::Hidden() const { return Hide(m_path).string(); }

bool NewFile::Finish()
{
    fs::path path = m_path;
    for (int number = 1; !Make(path); ++number) { // somebody who hides nothing may have come first
        if (errno != EEXIST) return false;
        path = AddNumber(m_path, number);
    }
    std::error_code error, ignored;
    fs::rename(Hide(m_path), path, error); // over the empty one, which is ours
    if (error) fs::remove(path, ignored);
    else m_path = path.string();
    m_isFinished = !error;
    return m_isFinished;
}

} // namespace Rewindo
