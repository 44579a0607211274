// Requests to the devices. A call waits until the device has answered, on any thread. False: the last error is set.
#pragma once
#include "JSONStruct/Alarm/PictureUpload.h"
#include "JSONStruct/Device/ResourceInfo.h"
#include "JSONStruct/PassThrough/PassThrough.h"

namespace linkspan {

struct CDataStatisticsComm {
    // The HTTP API: the line requestUrl and the body inBuffer; waits at most recvTimeOut milliseconds. The reply is in
    // korvaPassThroughRsp: outBuffer holds its body, statusBuffer why the device refused; empty when it didn't.
    static bool korvaRequest(const std::string& deviceID, protocol::KorvaPassThroughRspData& reply,
        const protocol::KorvaPassThroughReq& request);
    // The function of the device SDK that func names; its output is Base64 in netsdkPassThroughRsp.outBuffer.
    static bool qxNetSDKrequest(const std::string& deviceID, protocol::NetsdkPassThroughRspData& reply,
        const protocol::NetsdkPassThroughReq& request);
    // One exchange of a batched upload (command 9005). Sets batchID, which the next exchange carries as its guid. The
    // results come with the last exchange.
    static bool uploadToFaceLibSDKRequest(bool& finished, std::string& batchID, const std::string& deviceID,
        std::vector<protocol::UploadResult>& results, const protocol::BatchPassThroughReq& request);
};
struct CDeviceDownloadsComm { // pictures that a device has kept, by the URL that it told
    static bool request(
        std::string& data, std::string& contentType, const std::string& deviceID, const std::string& url);
};
struct CGetChannelInfoComm { // (17, 4514): the device no longer has the channel
    static bool request(protocol::ChannelInfoData& reply, const std::string& deviceID, const std::string& channelID);
};

} // namespace linkspan
