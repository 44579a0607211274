#include "Fundo/HttpRequest.h"
#include "Fundo/Fundo.h"
#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <curl/curl.h>
#include <memory>
#include <strings.h>
#include <unistd.h>

namespace Fundo::libcurlUtil {
namespace {

constexpr Error::ErrorCode diskFull{4, 112}, aborted{4, 1}, refusedLogin{50, 1}, noConnection{50, 7}, notFound{50, 9},
    noAnswer{50, 10}, refused{50, 17}, notWritten{54, 3};

struct Transfer {
    libcurlRequestParam& param;
    CURL* const curl;
    std::FILE* const file;
    const int64_t before;  // bytes that the file had
    int64_t from = 0;      // where the reply begins in the file
    int64_t whole = -1;    // size of the record, when a reply to a part tells it
    bool hasBegun = false; // the file is where the reply goes on
    bool isPage = false;   // about an error, whatever the status says
    bool isFileBroken = false;

    long Status() const
    {
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        return status;
    }
    bool Begin(const std::string& text) // with the first bytes of the body
    {
        if (Status() == 206 && from != before) return false; // not what was asked for
        const size_t first = text.find_first_not_of(" \t\r\n\xEF\xBB\xBF");
        isPage = from == 0 && first != std::string::npos && (text[first] == '<' || text[first] == '{');
        if (isPage) return false;                                      // what is there stays
        hasBegun = Status() == 206 || ftruncate(fileno(file), 0) == 0; // the device has begun anew
        isFileBroken = !hasBegun;
        return hasBegun;
    }
};

size_t ReadHeader(char* line, size_t size, size_t count, void* transfer)
{
    auto& self = *static_cast<Transfer*>(transfer);
    const std::string text(line, size * count);
    const std::string name = "Content-Range: bytes ";
    if (text.compare(0, 5, "HTTP/") == 0) self.from = 0;
    if (strncasecmp(text.c_str(), name.c_str(), name.size()) == 0) {
        long long first = 0, last = 0, whole = -1; // "5-9/10", or "*/10" when nothing is left
        const char* range = text.c_str() + name.size();
        if (std::sscanf(range, "%lld-%lld/%lld", &first, &last, &whole) == 0) std::sscanf(range, "*/%lld", &whole);
        self.from = first;
        self.whole = whole;
    }
    return size * count;
}

size_t ReadBody(char* data, size_t size, size_t count, void* transfer)
{
    auto& self = *static_cast<Transfer*>(transfer);
    if (self.Status() / 100 != 2) return size * count; // a page about an error
    if (!self.hasBegun && !self.Begin({data, std::min<size_t>(size * count, 100)})) return 0;
    const size_t written = std::fwrite(data, 1, size * count, self.file);
    self.isFileBroken = written < size * count;
    return written;
}

int TellProgress(void* transfer, curl_off_t total, curl_off_t now, curl_off_t uploadTotal, curl_off_t uploadNow)
{
    const auto& self = *static_cast<Transfer*>(transfer);
    const bool isRecord = self.hasBegun; // and no page about an error
    const double before = isRecord ? double(self.from) : 0;
    return self.param.progress(self.param.userData, isRecord && total ? before + double(total) : 0,
               isRecord ? before + double(now) : 0, double(uploadTotal), double(uploadNow))
        != 0;
}

Error::ErrorCode Judge(const Transfer& transfer, CURLcode result)
{
    const long status = transfer.Status();
    if (transfer.isFileBroken) return diskFull;
    if (transfer.isPage) return refused;
    if (result == CURLE_ABORTED_BY_CALLBACK) return aborted;
    if (result == CURLE_COULDNT_CONNECT || result == CURLE_COULDNT_RESOLVE_HOST) return noConnection;
    if (result != CURLE_OK) return noAnswer;
    if (status == 416 && transfer.whole == transfer.before) return {}; // nothing was missing
    if (status / 100 == 2) return {};
    return status == 401 ? refusedLogin : status == 404 ? notFound : refused;
}

// As curl_easy_perform, but it looks 50 times a second whether to abort: whoever stops a download waits for that.
CURLcode Perform(CURL* curl)
{
    const std::unique_ptr<CURLM, CURLMcode (*)(CURLM*)> loop(curl_multi_init(), curl_multi_cleanup);
    curl_multi_add_handle(loop.get(), curl);
    for (int running = 1; running && curl_multi_perform(loop.get(), &running) == CURLM_OK;)
        if (running) curl_multi_poll(loop.get(), nullptr, 0, 20, nullptr);
    int left = 0;
    const CURLMsg* end = curl_multi_info_read(loop.get(), &left);
    const CURLcode result = end ? end->data.result : CURLE_FAILED_INIT;
    curl_multi_remove_handle(loop.get(), curl);
    return result;
}

} // namespace
} // namespace Fundo::libcurlUtil

using namespace Fundo::libcurlUtil;

extern "C" bool SendHttpRequest(libcurlRequestParam& param)
{
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT); // once, before the first handle
    static_cast<void>(ready);
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    std::FILE* const file = std::fopen(param.file.c_str(), "ab");
    if (!file) {
        Fundo::Error::SetLastError(errno == ENOSPC ? diskFull : notWritten);
        return false;
    }
    std::fseek(file, 0, SEEK_END);
    Transfer transfer{param, curl.get(), file, std::ftell(file)};

    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
    const std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers(
        curl_slist_append(nullptr, param.header.c_str()), curl_slist_free_all);
    const std::string range = std::to_string(transfer.before) + "-";
    set(CURLOPT_URL, param.url.c_str());
    set(CURLOPT_PROXY, ""); // devices are near
    set(CURLOPT_HTTPHEADER, headers.get());
    set(CURLOPT_HTTPAUTH, long(CURLAUTH_DIGEST));
    set(CURLOPT_USERNAME, param.user.c_str());
    set(CURLOPT_PASSWORD, param.password.c_str());
    if (param.method == 1) {
        set(CURLOPT_POSTFIELDSIZE, long(param.body.size()));
        set(CURLOPT_POSTFIELDS, param.body.c_str());
    }
    if (transfer.before) set(CURLOPT_RANGE, range.c_str());
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, 10L);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L); // bytes a second, for so many seconds: the device is silent
    set(CURLOPT_LOW_SPEED_TIME, 30L);
    set(CURLOPT_BUFFERSIZE, 512L * 1024);
    set(CURLOPT_HEADERFUNCTION, ReadHeader);
    set(CURLOPT_HEADERDATA, &transfer);
    set(CURLOPT_WRITEFUNCTION, ReadBody);
    set(CURLOPT_WRITEDATA, &transfer);
    set(CURLOPT_NOPROGRESS, param.progress ? 0L : 1L);
    set(CURLOPT_XFERINFOFUNCTION, TellProgress);
    set(CURLOPT_XFERINFODATA, &transfer);

    const CURLcode result = Perform(curl.get());
    transfer.isFileBroken |= std::fclose(file) != 0;
    const Fundo::Error::ErrorCode error = Judge(transfer, result);
    if (!error.module) return true;
    Fundo::Error::SetLastError(error);
    return false;
}
