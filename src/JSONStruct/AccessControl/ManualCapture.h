// Pictures that are taken on command.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

struct ManualCaptureParam : IInboundData {
    int32_t pictureSize = 0, pictureQuality = 0;
    JSON_NAME("manualCaptureParam")
    JSON_RECORD(ManualCaptureParam, pictureSize, pictureQuality)
};

// A manual capture on a channel.
struct PictureCondition : IInboundData {
    int32_t channelNo = 0;
    ManualCaptureParam manualCaptureParam;
    std::string picturePath;
    JSON_NAME("pictureCondition")
    JSON_RECORD(PictureCondition, channelNo, manualCaptureParam, picturePath)
};

// For access-control devices.
struct AcsManualCaptureParam : IInboundData {
    int32_t pictureSize = 0, pictureQuality = 0;
    JSON_NAME("acsManualCaptureParam")
    JSON_RECORD(AcsManualCaptureParam, pictureSize, pictureQuality)
};

} // namespace protocol
