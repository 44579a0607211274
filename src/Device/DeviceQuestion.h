// Questions to devices: over their HTTP API, by a request line and a body, and over their SDK. All of them wait for the
// device: they are for the background. Nothing as the answer: the last error tells why.
#pragma once
#include "Device/Errors.h"
#include "JSONStruct/PassThrough/PassThrough.h"
#include <atomic>
#include <chrono>
#include <optional>
#include <thread>

namespace device {

struct Question {
    std::string line, body; // the line with its end, if the device wants one
    int timeOut = 30000;    // ms
};
std::optional<protocol::KorvaPassThroughRsp> Ask(const std::string& deviceID, const Question& question);
std::optional<std::string> CallSdk(const std::string& deviceID, const protocol::NetsdkPassThroughReq& request); // bytes

struct Patience { // with a device that is not ready
    const std::atomic<bool>& isCancelled;
    std::chrono::milliseconds pause = std::chrono::seconds(1); // between two questions
    std::chrono::milliseconds limit = std::chrono::minutes(1);
};

// Repeats the question until the answer is complete.
template <class Record, class IsComplete> std::optional<Record> AskPatiently(
    const std::string& deviceID, const Question& question, const Patience& patience, IsComplete isComplete)
{
    const auto end = std::chrono::steady_clock::now() + patience.limit;
    while (!patience.isCancelled) {
        const auto reply = Ask(deviceID, question);
        if (!reply) return {};
        Record record(reply->outBuffer);
        if (isComplete(record)) return record;
        if (std::chrono::steady_clock::now() + patience.pause > end) {
            Fundo::Error::SetLastError(noAnswer);
            return {};
        }
        std::this_thread::sleep_for(patience.pause);
    }
    Fundo::Error::SetLastError(cancelled);
    return {};
}

} // namespace device
