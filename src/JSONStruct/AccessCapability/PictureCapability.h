// What an access-control device accepts for snapshots and for its other pictures.
#pragma once
#include "JSONStruct/AccessCapability/SharedCapability.h"
#include "JSONStruct/CapabilityValue.h"

namespace protocol {

// ---- Snapshots

struct ResolutionE : IInboundData {
    std::string resolutionName;
    // Starts at 0, as an int32_t without a value would be indeterminate. A 0 therefore doesn't
    // tell whether the device has sent an index.
    int32_t index = 0;
    JSON_NAME("ResolutionE")
    JSON_RECORD(ResolutionE, resolutionName, index)
};

// Used twice: for manual capture and, further below, in JpegParam. A change to it affects both.
JSON_OPTION(PicQuality, "picQuality")

struct ManualCapture : IInboundData {
    // One entry for each resolution; empty if none has been read.
    std::vector<ResolutionE> ResolutionEntry;
    PicQuality picQuality;
    JSON_NAME("ManualCapture")
    JSON_RECORD(ManualCapture, ResolutionEntry, picQuality)
};

struct JpegCaptureAbility : IInboundData {
    // False until read, so a device that says nothing counts as one without snapshots.
    bool isSupportSnapshot = false;
    // Text, unlike the index of a resolution: convert it before comparing it with a channel
    // number.
    std::string channelNO;
    protocol::ManualCapture ManualCapture;
    JSON_NAME("JpegCaptureAbility")
    JSON_RECORD(JpegCaptureAbility, isSupportSnapshot, channelNO, ManualCapture)
};

JSON_RANGE(RelatedDriveWay, "relatedDriveWay")
JSON_RANGE(SnapTimes, "snapTimes")
JSON_RANGE(SnapWaitTime, "snapWaitTime")
JSON_RANGE(IntervalTime, "intervalTime")

struct IntervalTimeList : IInboundData {
    // A number beside a single intervalTime: the one range stands for the whole list, so there is
    // nothing here to loop over.
    int32_t size = 0;
    IntervalTime intervalTime;
    JSON_NAME("IntervalTimeList")
    JSON_RECORD(IntervalTimeList, size, intervalTime)
};

JSON_OPTION(PicSize, "picSize")

struct JpegParam : IInboundData {
    PicSize picSize;
    PicQuality picQuality;
    JSON_NAME("JpegParam")
    JSON_RECORD(JpegParam, picSize, picQuality)
};

// Combines the simple limits with two nested records, which are held by value and so must be
// defined first.
struct ContinuousShootCfg : IInboundData {
    Enabled enabled;
    RelatedDriveWay relatedDriveWay;
    SnapTimes snapTimes;
    SnapWaitTime snapWaitTime;
    // Qualified because the member takes the name of its type.
    protocol::IntervalTimeList IntervalTimeList;
    protocol::JpegParam JpegParam;
    JSON_NAME("ContinuousShootCfg")
    JSON_RECORD(ContinuousShootCfg, enabled, relatedDriveWay, snapTimes, snapWaitTime, IntervalTimeList, JpegParam)
};

// ---- Picture settings

JSON_OPTION(EnableUp, "enableUp")
JSON_OPTION(EnableDel, "enableDel")
JSON_RANGE(UseType, "useType")
JSON_RANGE(Sequence, "sequence")
JSON_RANGE(SourWidth, "sourWidth")
JSON_RANGE(SourHeight, "sourHeight")

struct BasemapCfg : IInboundData {
    // Width and height have separate ranges; neither limits the other here.
    SourWidth sourWidth;
    SourHeight sourHeight;
    JSON_NAME("BasemapCfg")
    JSON_RECORD(BasemapCfg, sourWidth, sourHeight)
};

struct PictureCfg : IInboundData {
    // Uploading and deleting are separate options, so test each on its own.
    EnableUp enableUp;
    EnableDel enableDel;
    UseType useType;
    Sequence sequence;
    protocol::BasemapCfg BasemapCfg;
    JSON_NAME("PictureCfg")
    JSON_RECORD(PictureCfg, enableUp, enableDel, useType, sequence, BasemapCfg)
};

} // namespace protocol
