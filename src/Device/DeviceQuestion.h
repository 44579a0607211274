// Questions to devices: over their HTTP API, by a request line and a body, and over their SDK. All of them wait for the
// device: they are for the background. Nothing as the answer: the last error tells why.
#pragma once
#include "Device/Errors.h"
#include "JSONStruct/PassThrough/PassThrough.h"
#include <optional>

namespace device {

struct Question {
    std::string line, body; // the request line, with a line end if the device wants one
    int timeOut = 30000;    // ms
};
std::optional<protocol::KorvaPassThroughRsp> Ask(const std::string& deviceID, const Question& question);
std::optional<std::string> CallSdk(const std::string& deviceID, const protocol::NetsdkPassThroughReq& request); // bytes

} // namespace device
