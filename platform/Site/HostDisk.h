// The disk of the host's computer, where pictures, records and downloads go.
#pragma once
#include <cstdint>
#include <string>

namespace site {

// Both end with "/" and exist, if they can be made. The settings "captureFolder" and "downloadFolder" name others.
std::string GetCaptureFolder();
std::string GetDownloadFolder();
bool IsDiskFull(const std::string& folder = GetCaptureFolder()); // so it is, or the setting "diskFull" says so

// Makes an empty file in the capture folder: the name, "_", a number that no other file of this program has, and the
// ending. Empty: it can't be made.
std::string CreateCaptureFile(const std::string& name, const std::string& ending);
std::string CreateCaptureFile(const std::string& name, int64_t time, const std::string& ending); // in ms since 1970

} // namespace site
