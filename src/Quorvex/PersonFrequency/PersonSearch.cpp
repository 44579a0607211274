#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Fundo/Fundo.h"
#include "Linkspan/Linkspan.h"
#include "Quorvex/Public/DeviceTime.h"
#include <QByteArray>
#include <thread>

namespace quorvex {

using Featurix::HFPDSearchFaceResult;
using Featurix::LFPDSearchTaskResult;
using protocol::KorvaPassThroughReq;
using Captures = std::vector<HFPDRecordDataInfo>;

static const Fundo::Error::ErrorCode cancelled{14, 1606}, noAnswer{50, 10}, notSupported{50, 23};

static bool IsComplete(const LFPDSearchTaskResult& page)
{
    return page.status == "OK" || page.status == "MORE" || page.status == "NO MATCH";
}
static bool IsComplete(const HFPDSearchFaceResult& captures) { return captures.progress == 100; }

// Repeats the question until the answer is complete.
template <class Result> static std::optional<Result> Ask(
    const std::string& deviceID, const KorvaPassThroughReq& request, const Patience& patience)
{
    const auto end = std::chrono::steady_clock::now() + patience.limit;
    while (!patience.isCancelled) {
        protocol::KorvaPassThroughRspData reply;
        if (!linkspan::CDataStatisticsComm::korvaRequest(deviceID, reply, request)) return {};
        Result result(reply.korvaPassThroughRsp.outBuffer);
        if (IsComplete(result)) return result;
        if (std::chrono::steady_clock::now() + patience.pause > end) {
            Fundo::Error::SetLastError(noAnswer);
            return {};
        }
        std::this_thread::sleep_for(patience.pause);
    }
    Fundo::Error::SetLastError(cancelled);
    return {};
}

static KorvaPassThroughReq Post(const std::string& what, const std::string& body)
{
    KorvaPassThroughReq request;
    request.requestUrl = "POST /Korva/SDT/LFPD/searchTask/" + what + "?format=json\r\n";
    request.inBuffer = body;
    request.recvTimeOut = 40000;
    return request;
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
        Fundo::Error::SetLastError(notSupported);
        return false;
    }
    request.condBuffer = QByteArray("false").toBase64().toStdString();
    protocol::NetsdkPassThroughRspData reply;
    if (!linkspan::CDataStatisticsComm::qxNetSDKrequest(deviceID, reply, request)) return false;
    channel = QByteArray::fromBase64(QByteArray::fromStdString(reply.netsdkPassThroughRsp.outBuffer)).toStdString();
    return true;
}

enum class UnknownChannel { Fail, Skip };

static std::optional<Captures> AskForCaptures(const std::string& deviceID, const KorvaPassThroughReq& request,
    const Patience& patience, UnknownChannel unknownChannel)
{
    const auto result = Ask<HFPDSearchFaceResult>(deviceID, request, patience);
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
    KorvaPassThroughReq request;
    request.requestUrl =
        "GET /Korva/SDT/HFPD/searchTask/result/recordData/" + segment.toStdString() + "?format=json\r\n";
    request.recvTimeOut = 30000;
    return AskForCaptures(deviceID, request, patience, UnknownChannel::Skip);
}

} // namespace quorvex
