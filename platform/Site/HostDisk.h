// The disk of the host's computer, where pictures and records go.
#pragma once
#include <string>

namespace site {

std::string
GetCaptureFolder(); // ends with "/" and exists, if it can be made; the setting "captureFolder" names another
bool IsDiskFull();  // so it is, or the setting "diskFull" says so

// Makes an empty file in that folder: the name, "_", a number that no other file of this program has, and the ending.
// Empty: it can't be made.
std::string CreateCaptureFile(const std::string& name, const std::string& ending);

} // namespace site
