// What the simulated devices answer over their HTTP API. Each family of requests has a file with a table of its own.
#pragma once
#include "JSONStruct/PassThrough/PassThrough.h"

namespace linkspan {

struct KorvaCall {
    std::string deviceID;
    std::vector<std::string> names; // what stood for each * of the line
    std::string body;
};
struct KorvaAnswer {
    const char* line; // of the request, * for a name in the path
    void (*answer)(const KorvaCall& call, protocol::KorvaPassThroughRsp& reply);
};

std::vector<KorvaAnswer> FaceLibraryAnswers();
std::vector<KorvaAnswer> VisitorAnswers();

} // namespace linkspan
