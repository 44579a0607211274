// Who may fetch records from a recorder over HTTP, and how it names them.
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

constexpr char httpTimeFormat[] = "yyyyMMdd'T'HHmmss'Z'"; // of UTC, in addresses
// As the device tells it of a record. Times in seconds since 1970.
std::string PlaybackAddress(const kest7310::ICamera& camera, int64_t begin, int64_t end);

} // namespace site
