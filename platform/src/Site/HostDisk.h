// The disk of the host's computer, where pictures, records and downloads go.
#pragma once
#include "Fundo/Fundo.h"
#include <cstdint>
#include <string>

namespace site {

// Told with a record whose file somebody has deleted: it goes on in another.
inline constexpr Fundo::Error::ErrorCode fileLost{54, 3};

// Both end with "/" and exist, if they can be made. The settings "captureFolder" and "downloadFolder" name others.
std::string GetCaptureFolder();
std::string GetDownloadFolder();
bool IsDiskFull(const std::string& folder = GetCaptureFolder()); // so it is, or the setting "diskFull" says so

// Makes an empty file that nobody else has, also not another program: "NAME yyyy-MM-dd HH-mm-ss" with the ending, and a
// number before it when that is taken. A long name is cut. The time is in ms since 1970. Empty: it can't be made.
std::string CreateCaptureFile(
    const std::string& name, int64_t time, const std::string& ending, const std::string& folder = GetCaptureFolder());
// The same with the name "NAME_NUMBER", as records and clips have it: whoever files them adds their times.
std::string CreateRecordFile(const std::string& name, const std::string& ending);

} // namespace site
