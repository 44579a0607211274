// The HTTP interface of the recorders. Each has a real server on this machine, with a digest login, that sends whole
// records as MP4 files: "GET /Korva/ContentMgmt/download?playbackURI=…", or the same address in the body of a POST.
#pragma once
#include <string>

namespace Rewindo {

int OpenHttpPort(const std::string& deviceID); // of its server, which the first call starts; 0 when there is none

} // namespace Rewindo
