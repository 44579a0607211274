/*
 * Answers what the platform asks of devices: Korva requests, SDK commands, pictures and channel
 * information. Each entry point first passes Site::Apply and gives up if that refuses the call. A
 * Korva request is noted, then answered with the text ordered for its line or, without one, by the
 * first matching entry of the answer tables. The other calls build their replies from the blocks,
 * pictures and cameras that the Site holds.
 */
#include "Linkspan/Linkspan.h"
#include "Linkspan/KorvaAnswers.h"
#include "Site/KorvaApi.h"
#include "Site/Site.h"
#include <QBuffer>
#include <QImage>
#include <QRegularExpression>
#include <optional>
#include <thread>

namespace linkspan {

static const Fundo::Error::ErrorCode notFound{50, 9}, noAnswer{50, 10};

// Notes the request, and returns the answer that was ordered for it.
static std::optional<std::string> Note(
    const std::string& deviceID, const protocol::KorvaPassThroughReq& request, const std::string& line)
{
    std::optional<std::string> ordered;
    site::Site::Instance()->Change<site::KorvaApi>(deviceID, [&](site::KorvaApi& api) {
        api.requests.push_back(request);
        // The 1001st request drops the oldest 500, so the list stays bounded and the latest 501
        // remain.
        if (api.requests.size() > 1000) api.requests.erase(api.requests.begin(), api.requests.begin() + 500);
        const auto found = api.answers.find(line);
        if (found != api.answers.end()) ordered = found->second;
    });
    return ordered;
}

// Tries the tables in order, and the first entry that fits the whole line answers. If none fits,
// outBuffer stays untouched and only the status tells of it.
static void Answer(KorvaCall& call, const std::string& line, protocol::KorvaPassThroughRsp& reply)
{
    for (const auto family : {FaceLibraryAnswers, VisitorAnswers})
        for (const KorvaAnswer& known : family()) {
            // Escaping makes the dots and question marks of the line literal, and turns * into \*,
            // which is then replaced by a group. The group stops at a slash, a question mark or a
            // space, so one * stands for a single part of the path.
            const QString pattern = QRegularExpression::escape(known.line).replace("\\*", "([^/?\\s]+)");
            const auto match = QRegularExpression("\\A" + pattern + "\\z").match(QString::fromStdString(line));
            if (!match.hasMatch()) continue;
            // Group 0 is the whole match, so the names begin at 1. They are decoded after
            // matching: "a%2Fb" is still one part of the path and arrives as "a/b".
            for (int i = 1; i <= match.lastCapturedIndex(); ++i)
                call.names.push_back(QByteArray::fromPercentEncoding(match.captured(i).toUtf8()).toStdString());
            known.answer(call, reply);
            return;
        }
    reply.statusBuffer = "unknown request";
}

bool CDataStatisticsComm::korvaRequest(
    const std::string& deviceID, protocol::KorvaPassThroughRspData& reply, const protocol::KorvaPassThroughReq& request)
{
    const std::string& url = request.requestUrl;
    // Tables and ordered answers are compared with the exact line, so a break at its end would
    // keep it from being found.
    const std::string line = url.substr(0, url.find_last_not_of("\r\n") + 1); // some end with a line break
    int delay = 0;
    const bool isReached = site::Site::Instance()->Apply("korvaRequest", deviceID, &delay, line);
    // Waits no longer than the caller would: a delay of 5000 with a timeout of 3000 sleeps 3000 ms
    // and then fails with noAnswer. A delay equal to the timeout still gets its answer.
    std::this_thread::sleep_for(std::chrono::milliseconds(std::min(delay, request.recvTimeOut)));
    // Comes before the check of isReached, so a refusal that is slower than the timeout is seen as
    // no answer.
    if (delay > request.recvTimeOut) return site::Site::Fail(noAnswer);
    if (!isReached) return false;

    reply.korvaPassThroughRsp = protocol::KorvaPassThroughRsp();
    KorvaCall call{deviceID, {}, request.inBuffer};
    // The request is noted in both cases, but one that timed out or was refused doesn't get this
    // far.
    if (const auto ordered = Note(deviceID, request, line)) reply.korvaPassThroughRsp.outBuffer = *ordered;
    else Answer(call, line, reply.korvaPassThroughRsp);
    return true;
}

static std::string TellModel(const std::string& deviceID, const protocol::NetsdkPassThroughReq& request)
{
    const int command = 1100, size = 180; // the one block that is asked for in this way
    // An empty result means failure to qxNetSDKrequest, here for another command or for a buffer
    // too small for the block.
    if (request.command != command || request.outBufferLen < size) return {};
    const std::string block = site::Site::Instance()->Block(deviceID, command, 0);
    // A device without a block of its own still answers, with zeros in the full size.
    return block.empty() ? std::string(size, '\0') : block;
}

static std::string TranslateChannel(const std::string& deviceID, const protocol::NetsdkPassThroughReq& request)
{
    // Camera channels count from 1, so FirstSdkChannel becomes 1 and the number after it 2.
    const int channel = request.resourceNo - site::FirstSdkChannel + 1;
    return site::Site::Instance()->FindCamera(deviceID, channel) ? std::to_string(channel) : std::string();
}

bool CDataStatisticsComm::qxNetSDKrequest(const std::string& deviceID, protocol::NetsdkPassThroughRspData& reply,
    const protocol::NetsdkPassThroughReq& request)
{
    if (!site::Site::Instance()->Apply("qxNetSDKrequest", deviceID)) return false;
    std::string output;
    if (request.func == "NET_DVR_GetDVRConfig") output = TellModel(deviceID, request);
    if (request.func == "NET_DVR_SDKChannelToKorva") output = TranslateChannel(deviceID, request);
    // Catches an unknown function as well as a helper that had nothing to tell, since both leave
    // the output empty.
    if (output.empty()) return site::Site::Fail(site::notSupported);
    reply.netsdkPassThroughRsp = protocol::NetsdkPassThroughRsp();
    reply.netsdkPassThroughRsp.outBuffer = QByteArray::fromStdString(output).toBase64().toStdString();
    reply.netsdkPassThroughRsp.outBufferEncoding = "base64";
    return true;
}

static std::string Mirror(const std::string& picture)
{
    // Flips left and right only, and encodes the result anew as JPEG with quality 84.
    QBuffer mirrored;
    QImage::fromData(QByteArray::fromStdString(picture)).mirrored(true, false).save(&mirrored, "JPEG", 84);
    return mirrored.data().toStdString();
}

bool CDeviceDownloadsComm::request(
    std::string& data, std::string& contentType, const std::string& deviceID, const std::string& url)
{
    site::Site* const site = site::Site::Instance();
    if (!site->Apply("CDeviceDownloadsComm", deviceID, nullptr, url)) return false;
    const QString name = QString::fromStdString(url);
    // The picture is looked up by what stands before the question mark: "a.jpg?mirrored" finds
    // "a.jpg", and the ending then decides about the mirroring.
    const std::string picture = site->Picture(name.section('?', 0, 0).toStdString());
    if (picture.empty()) return site::Site::Fail(notFound);
    data = name.endsWith("?mirrored") ? Mirror(picture) : picture;
    contentType = "image/jpeg";
    return true;
}

bool CGetChannelInfoComm::request(
    protocol::ChannelInfoData& reply, const std::string& deviceID, const std::string& channelID)
{
    // Applied to the channel and not to the device, unlike the other calls here.
    if (!site::Site::Instance()->Apply("CGetChannelInfoComm", channelID)) return false;
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(channelID);
    if (!camera || camera->GetDeviceID() != deviceID) return site::Site::Fail(site::elementGone); // it went meanwhile
    const CameraDoorRecord door = camera->GetDoorRecord();
    // Starts from an empty record, so nothing from an earlier use of the reply is left in it.
    protocol::ChannelInfo& channel = reply.channelInfo = protocol::ChannelInfo();
    channel.name = camera->GetName();
    channel.no = camera->GetChannelNo();
    channel.enable = camera->IsEnabled();
    channel.online = camera->IsOnline();
    channel.relatedDoorGUID = door.pointKey;
    channel.relatedDoorGroupGUID = door.groupKey;
    return true;
}

} // namespace linkspan
