#include "Fundo/Fundo.h"

namespace Fundo {

std::string UTF8ToLocal(const std::string& text) { return text; }

static thread_local Error::ErrorCode lastError;
Error::ErrorCode Error::GetLastError() { return lastError; }
void Error::SetLastError(const ErrorCode& error) { lastError = error; }

std::string StringUtil::StringEraseInvalidChar(const std::string& text)
{
    std::string valid = text;
    for (const std::string invalid : {"/", ":", "*", "?", "<", ">", "|", "\u201C"})
        for (size_t at; (at = valid.find(invalid)) != std::string::npos;) valid.erase(at, invalid.size());
    return valid;
}

} // namespace Fundo
