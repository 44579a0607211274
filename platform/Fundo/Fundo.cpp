/*
 * Supplies the small platform services the program leans on: text conversion, which changes
 * nothing here, a last error, cleaning of names for files, and the space on a drive.
 */
#include "Fundo/Fundo.h"
#include <cstring>
#include <filesystem>

namespace Fundo {

std::string UTF8ToLocal(const std::string& text) { return text; }
std::string LocalToUTF8(const std::string& text) { return text; }

// Each thread has its own, so an error must be read on the thread that set it.
static thread_local Error::ErrorCode lastError;
Error::ErrorCode Error::GetLastError() { return lastError; }
void Error::SetLastError(const ErrorCode& error) { lastError = error; }

std::string StringUtil::StringEraseInvalidChar(const std::string& text)
{
    std::string valid = text;
    // Each round erases one match and searches again from the start, until none is left: "a/b:c"
    // becomes "abc".
    for (const std::string invalid : {"/", ":", "*", "?", "<", ">", "|", "\u201C"})
        for (size_t at; (at = valid.find(invalid)) != std::string::npos;) valid.erase(at, invalid.size());
    return valid;
}

std::string StringUtil::StringReplaceInvalidChar(const std::string& text)
{
    if (text.find_first_not_of(". ") == std::string::npos) return "_"; // it may stand for another folder
    std::string valid = text;
    const std::string quote = "\u201C";
    // The quote takes several bytes in UTF-8, so it is replaced as a whole before the loop over
    // single bytes.
    for (size_t at = 0; (at = valid.find(quote, at)) != std::string::npos;) valid.replace(at, quote.size(), "_");
    for (char& c : valid)
        if (uint8_t(c) < ' ' || std::strchr("/:*?<>|\\\"\x7F", c)) c = '_';
    return valid;
}

int DiskDriveUtil::GetLocalDriveSpace(const std::string& path, uint64_t& totalBytes, uint64_t& freeBytes)
{
    std::error_code error;
    const std::filesystem::space_info space = std::filesystem::space(path, error);
    // On failure both outputs keep their old values.
    if (error) return -1;
    totalBytes = space.capacity;
    freeBytes = space.available; // what the user may take
    return 0;
}

} // namespace Fundo
