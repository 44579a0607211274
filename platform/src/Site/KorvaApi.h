// The HTTP API of a device: what it was asked, and what it is to answer.
#pragma once
#include "JSONStruct/PassThrough/PassThrough.h"
#include <map>

namespace site {

struct KorvaApi {
    // Bodies by request line, "GET /Korva/...", in place of what the device would answer by itself.
    std::map<std::string, std::string> answers;
    std::vector<protocol::KorvaPassThroughReq> requests; // all that have arrived, the oldest first
};

} // namespace site
