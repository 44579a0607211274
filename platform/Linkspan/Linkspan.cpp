/*
 * Answers requests that are passed through to a device, from what the site knows of it. Text
 * requests are matched against a list of known request lines, whose handlers write the reply; of
 * the binary ones, a single configuration block is served. Both apply the call to the device first
 * and fail if it can't be reached.
 */
#include "Linkspan/Linkspan.h"
#include "Linkspan/KorvaAnswers.h"
#include "Site/Site.h"
#include <QRegularExpression>
#include <thread>

namespace linkspan {

static const Fundo::Error::ErrorCode noAnswer{50, 10}, notSupported{50, 23};

static void Answer(KorvaCall& call, const std::string& line, protocol::KorvaPassThroughRsp& reply)
{
    for (const KorvaAnswer& known : FaceLibraryAnswers()) {
        const QString pattern = QRegularExpression::escape(known.line).replace("\\*", "([^/?\\s]+)");
        const auto match = QRegularExpression("\\A" + pattern + "(?:\r\n)?\\z").match(QString::fromStdString(line));
        if (!match.hasMatch()) continue;
        // Names are decoded only after the match, so an encoded slash within a name doesn't split
        // it.
        for (int i = 1; i <= match.lastCapturedIndex(); ++i)
            call.names.push_back(QByteArray::fromPercentEncoding(match.captured(i).toUtf8()).toStdString());
        known.answer(call, reply);
        // The first line that fits wins, so the order of the list matters.
        return;
    }
    reply.statusBuffer = "unknown request";
}

bool CDataStatisticsComm::korvaRequest(
    const std::string& deviceID, protocol::KorvaPassThroughRspData& reply, const protocol::KorvaPassThroughReq& request)
{
    int delay = 0;
    const bool isReached = site::Site::Instance()->Apply("korvaRequest", deviceID, &delay);
    // The calling thread waits as long as the device would take, but no longer than the caller
    // allows: a delay of 3000 with a limit of 1000 sleeps 1000 and then fails with noAnswer. This
    // goes before the check whether the device was reached.
    std::this_thread::sleep_for(std::chrono::milliseconds(std::min(delay, request.recvTimeOut)));
    if (delay > request.recvTimeOut) return site::Site::Fail(noAnswer);
    if (!isReached) return false;

    KorvaCall call{deviceID, {}, request.inBuffer};
    // A fresh reply keeps nothing from an earlier call.
    reply.korvaPassThroughRsp = protocol::KorvaPassThroughRsp();
    Answer(call, request.requestUrl, reply.korvaPassThroughRsp);
    return true;
}

bool CDataStatisticsComm::qxNetSDKrequest(const std::string& deviceID, protocol::NetsdkPassThroughRspData& reply,
    const protocol::NetsdkPassThroughReq& request)
{
    const int command = 1100, size = 180; // the one block that is asked for in this way
    if (!site::Site::Instance()->Apply("qxNetSDKrequest", deviceID)) return false;
    if (request.func != "NET_DVR_GetDVRConfig" || request.command != command || request.outBufferLen < size)
        return site::Site::Fail(notSupported);

    std::string block = site::Site::Instance()->Block(deviceID, command, 0);
    // A block that the site doesn't have is answered with 180 zero bytes.
    if (block.empty()) block.resize(size);
    reply.netsdkPassThroughRsp = protocol::NetsdkPassThroughRsp();
    // The block is binary, so it travels as text: 180 bytes become 240 characters.
    reply.netsdkPassThroughRsp.outBuffer = QByteArray::fromStdString(block).toBase64().toStdString();
    reply.netsdkPassThroughRsp.outBufferEncoding = "base64";
    return true;
}

} // namespace linkspan
