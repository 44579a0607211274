#include "Rewindo/NewFile.h"
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

namespace fs = std::filesystem;

namespace Rewindo {

static fs::path Hide(const fs::path& path) { return path.parent_path() / ("." + path.filename().string()); }

NewFile::~NewFile()
{
    std::error_code ignored;
    if (!m_path.empty() && !m_isFinished) fs::remove(Hide(m_path), ignored);
}

bool NewFile::Create(const std::string& wanted)
{
    for (int number = 0; number < 10000; ++number) {
        fs::path path = wanted;
        if (number)
            path.replace_filename(path.stem().string() + '-' + std::to_string(number) + path.extension().string());
        const int file = open(Hide(path).c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0666);
        if (file < 0 && errno == EEXIST) continue;
        if (file < 0) return false;
        close(file);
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
    std::error_code error;
    fs::rename(Hide(m_path), m_path, error);
    m_isFinished = !error;
    return m_isFinished;
}

} // namespace Rewindo
