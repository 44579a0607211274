// The HTTP interface of the recorders. Each has a real server on this machine, with a digest login, that sends whole
// records as MP4 files: "GET /Korva/ContentMgmt/download?playbackURI=…", or the same address in the body of a POST.
#pragma once
#include <cstdint>
#include <string>

namespace kest7310 {
struct ICamera;
}

namespace site {

class JsonNode;

// What a device keeps of it. Orders for its replies are faults: "HttpConnect" is not answered, "HttpLogin" refused,
// "HttpRequest" answered by an error page; "HttpTransfer", asked after every 64 KB, breaks off.
struct HttpAccess {
    std::string user, password;
    bool isMapped = false;   // behind a router, which gives the server another port
    bool tellsLength = true; // of a record
    std::string file;        // sent in place of each record; empty: the record is made when it is asked for
};
HttpAccess ReadHttpAccess(const JsonNode& node); // throws std::runtime_error with the place and the reason

int OpenHttpPort(const std::string& deviceID); // of its server, which the first call starts; 0 when there is none
// As the device tells it of a record. Times in seconds since 1970.
std::string PlaybackAddress(const kest7310::ICamera& camera, int64_t begin, int64_t end);

} // namespace site
