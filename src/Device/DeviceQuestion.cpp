/*
 * Passes questions through Linkspan to a device and unpacks the replies. Both functions block
 * until the request is over and return nothing if it fails, so an empty answer stays distinct from
 * none.
 */
#include "Device/DeviceQuestion.h"
#include "Linkspan/Linkspan.h"
#include <QByteArray>

namespace device {

std::optional<protocol::KorvaPassThroughRsp> Ask(const std::string& deviceID, const Question& question)
{
    protocol::KorvaPassThroughReq request;
    request.requestUrl = question.line;
    request.inBuffer = question.body;
    request.recvTimeOut = question.timeOut;
    protocol::KorvaPassThroughRspData reply;
    if (!linkspan::CDataStatisticsComm::korvaRequest(deviceID, reply, request)) return {};
    return std::move(reply.korvaPassThroughRsp);
}

std::optional<std::string> CallSdk(const std::string& deviceID, const protocol::NetsdkPassThroughReq& request)
{
    protocol::NetsdkPassThroughRspData reply;
    if (!linkspan::CDataStatisticsComm::qxNetSDKrequest(deviceID, reply, request)) return {};
    // The reply carries the SDK's bytes as Base64 text. The decoded string may contain zero bytes:
    // use its size, not c_str().
    return QByteArray::fromBase64(QByteArray::fromStdString(reply.netsdkPassThroughRsp.outBuffer)).toStdString();
}

} // namespace device
