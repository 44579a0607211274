#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Quorvex/PersonFrequency/DeviceTime.h"
#include <QByteArray>

namespace quorvex {

using device::Question;
using Featurix::HFPDSearchFaceResult;
using Featurix::LFPDSearchTaskResult;
using Captures = std::vector<HFPDRecordDataInfo>;

static bool IsComplete(const LFPDSearchTaskResult& page)
{
    return page.status == "OK" || page.status == "MORE" || page.status == "NO MATCH";
}
static bool IsComplete(const HFPDSearchFaceResult& captures) { return captures.progress == 100; }

template <class Result>
static std::optional<Result> Ask(const std::string& deviceID, const Question& question, const Patience& patience)
{
    return device::AskPatiently<Result>(
        deviceID, question, patience, [](const Result& result) { return IsComplete(result); });
}

static Question Post(const std::string& what, const std::string& body)
{
    return {"POST /Korva/SDT/LFPD/searchTask/" + what + "?format=json\r\n", body, 40000};
}

std::optional<LFPDSearchTaskResult> SearchTask(
    const std::string& deviceID, const Featurix::LFPDSearchTaskDescription& page, const Patience& patience)
{
    return Ask<LFPDSearchTaskResult>(deviceID, Post("result", page.CreatJsonParser(page)), patience);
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

enum class UnknownChannel { Fail, Skip };

static std::optional<Captures> AskForCaptures(
    const std::string& deviceID, const Question& question, const Patience& patience, UnknownChannel unknownChannel)
{
    const auto result = Ask<HFPDSearchFaceResult>(deviceID, question, patience);
    if (!result) return {};
    Captures captures;
    for (HFPDRecordDataInfo capture : result->items) {
        capture.time = FormatLFPDTime(capture.time);
        if (TranslateChannel(deviceID, capture.channel)) captures.push_back(std::move(capture));
        else if (unknownChannel == UnknownChannel::Fail) return {};
    }
    return captures;
}

std::optional<std::vector<LFPDRecordDataInfo>> SearchRecordData(
    const std::string& deviceID, const Featurix::LFPDDetailDescription& person, const Patience& patience)
{
    return AskForCaptures(
        deviceID, Post("result/recordData", person.CreatJsonParser(person)), patience, UnknownChannel::Fail);
}

std::optional<std::vector<HFPDRecordDataInfo>> SearchRecordData(
    const std::string& deviceID, const std::string& recordDataIndex, const Patience& patience)
{
    if (recordDataIndex.empty()) return Captures(); // the alarm names none
    const QByteArray segment = QByteArray::fromStdString(recordDataIndex).toPercentEncoding("=+:@,;");
    const Question question{
        "GET /Korva/SDT/HFPD/searchTask/result/recordData/" + segment.toStdString() + "?format=json\r\n", {}};
    return AskForCaptures(deviceID, question, patience, UnknownChannel::Skip);
}

} // namespace quorvex
