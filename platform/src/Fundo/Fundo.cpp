#include "Fundo/Fundo.h"
#include <cstdio>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <random>

namespace Fundo {

std::string UTF8ToLocal(const std::string& text) { return text; }
std::string LocalToUTF8(const std::string& text) { return text; }

static thread_local Error::ErrorCode lastError;
Error::ErrorCode Error::GetLastError() { return lastError; }
void Error::SetLastError(const ErrorCode& error) { lastError = error; }

// Puts another text in the place of every invalid character and of every left double quotation mark, also of one that
// only comes about when a character inside it goes.
template <class IsInvalid> static std::string Replace(const std::string& text, IsInvalid isInvalid, const char* by)
{
    const std::string quote = "\u201C";
    std::string valid;
    const auto endsWithQuote = [&] {
        return valid.size() >= quote.size() && !valid.compare(valid.size() - quote.size(), quote.size(), quote);
    };
    for (const char c : text) {
        valid += c;
        const size_t length = isInvalid(c) ? 1 : endsWithQuote() ? quote.size() : 0;
        if (length) valid.replace(valid.size() - length, length, by);
    }
    return valid;
}

std::string StringUtil::StringEraseInvalidChar(const std::string& text)
{
    const auto isInvalid = [](char c) { return c && std::strchr("/:*?<>|", c); };
    return Replace(text, isInvalid, "");
}

std::string StringUtil::StringReplaceInvalidChar(const std::string& text)
{
    if (text.find_first_not_of(". ") == std::string::npos) return "_"; // it may stand for another folder
    const auto isInvalid = [](char c) { return uint8_t(c) < ' ' || std::strchr("/:*?<>|\\\"\x7F", c); };
    std::string valid = Replace(text, isInvalid, "_");
    if (valid[0] == '.') valid[0] = '_'; // else the file is hidden
    return valid;
}

std::string GuidUtil::CreateGuid()
{
    std::random_device random;
    const auto part = [&random] { return unsigned(random() & 0xFFFF); };
    char guid[37];
    std::snprintf(guid, sizeof guid, "%04x%04x-%04x-4%03x-%04x-%04x%04x%04x", part(), part(), part(), part() & 0xFFF,
        0x8000 | (part() & 0x3FFF), part(), part(), part());
    return guid;
}

std::string TimeUtil::TimeT2StrShortDatetime(int64_t time)
{
    const std::time_t seconds = time;
    std::tm parts{};
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y%m%d%H%M%S", localtime_r(&seconds, &parts))};
}

int DiskDriveUtil::GetLocalDriveSpace(const std::string& path, uint64_t& totalBytes, uint64_t& freeBytes)
{
    std::error_code error;
    const std::filesystem::space_info space = std::filesystem::space(path, error);
    if (error) return -1;
    totalBytes = space.capacity;
    freeBytes = space.available; // what the user may take
    return 0;
}

} // namespace Fundo
