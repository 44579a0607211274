// Files from the HTTP interface of a device.
#pragma once
#include <cstdint>
#include <string>

namespace Fundo::libcurlUtil {

// Returns 1 to abort; called 50 times a second at least. The total is 0 while the device has not told it.
using ProgressFunc = int64_t (*)(void* user, double total, double now, double uploadTotal, double uploadNow);

struct libcurlRequestParam {
    int method = 0;                    // 0 GET, 1 POST
    std::string body, header, address; // header: one line
    int port = 80;
    std::string user, password; // digest login
    int64_t reserved = 0;
    std::string file, url;
    void* userData = nullptr;
    ProgressFunc progress = nullptr;
    void* reserved1 = nullptr;
    void* reserved2 = nullptr;
};

// Waits for the reply and writes its body into the file. What the file has already is what a former attempt has left:
// only the rest is asked for. True: the device has agreed, and the file is complete and closed. An error page never
// gets into it.
bool libcurlRequest(libcurlRequestParam& param);

} // namespace Fundo::libcurlUtil
