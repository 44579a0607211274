#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Quorvex/PersonFrequency/DeviceTime.h"
#include <QByteArray>

namespace quorvex {

using device::Question;
using Featurix::LFPDSearchTaskResult;

static bool MakesSense(const LFPDSearchTaskResult& page) { return !page.status.empty(); }
static bool MakesSense(const Captures& captures) { return captures.progress >= 0 && captures.progress <= 100; }

template <class Result> static std::optional<Result> Ask(const std::string& deviceID, const Question& question)
{
    const auto reply = device::Ask(deviceID, question);
    if (!reply) return {};
    Result result;
    if (result.Parse(reply->outBuffer) && MakesSense(result)) return result;
    Fundo::Error::SetLastError(device::senselessAnswer);
    return {};
}

static Question Post(const std::string& what, const std::string& body)
{
    return {"POST /Korva/SDT/LFPD/searchTask/" + what + "?format=json\r\n", body, 40000};
}

std::optional<LFPDSearchTaskResult> SearchTask(
    const std::string& deviceID, const Featurix::LFPDSearchTaskDescription& page)
{
    auto found = Ask<LFPDSearchTaskResult>(deviceID, Post("result", page.CreatJsonParser(page)));
    if (found)
        for (HFPDSearchTaskInfo& person : found->items) person.time = FormatLFPDTime(person.time);
    return found;
}

bool IsFinished(const LFPDSearchTaskResult& page)
{
    return page.status == "OK" || page.status == "MORE" || page.status == "NO MATCH";
}

// From the numbers of the device SDK, in which captures name their channel, to those of the cameras.
static bool TranslateChannel(const std::string& deviceID, std::string& channel)
{
    bool isNumber = false;
    protocol::NetsdkPassThroughReq request;
    request.func = "NET_DVR_SDKChannelToKorva";
    request.resourceNo = QByteArray::fromStdString(channel).toInt(&isNumber);
    if (!isNumber) {
        Fundo::Error::SetLastError(device::notSupported);
        return false;
    }
    request.condBuffer = QByteArray("false").toBase64().toStdString();
    const auto answer = device::CallSdk(deviceID, request);
    if (answer) channel = *answer;
    return answer.has_value();
}

static std::optional<Captures> AskForCaptures(const std::string& deviceID, const Question& question)
{
    auto captures = Ask<Captures>(deviceID, question);
    if (!captures || captures->progress < 100) return captures;
    for (HFPDRecordDataInfo& capture : captures->items) {
        capture.time = FormatLFPDTime(capture.time);
        if (TranslateChannel(deviceID, capture.channel)) continue;
        const device::Error error = Fundo::Error::GetLastError();
        if (error == device::unreachable || error == device::noAnswer) return {};
        capture.channel = "-1"; // the camera is gone, the visit was
    }
    return captures;
}

std::optional<Captures> SearchRecordData(const std::string& deviceID, const Featurix::LFPDDetailDescription& person)
{
    return AskForCaptures(deviceID, Post("result/recordData", person.CreatJsonParser(person)));
}

std::optional<Captures> SearchRecordData(const std::string& deviceID, const std::string& recordDataIndex)
{
    if (recordDataIndex.empty()) { // the alarm names none
        Captures none;
        none.progress = 100;
        return none;
    }
    const QByteArray segment = QByteArray::fromStdString(recordDataIndex).toPercentEncoding("=+:@,;");
    const Question question{
        "GET /Korva/SDT/HFPD/searchTask/result/recordData/" + segment.toStdString() + "?format=json\r\n", {}};
    return AskForCaptures(deviceID, question);
}

} // namespace quorvex
