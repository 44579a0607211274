// Faces: capture on a card reader, check of pictures, face data, face libraries and searches in them.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

// The condition of a face capture on a card reader.
struct RemoteCaptureFaceDataCond : IInboundData {
    bool captureInfrared = false;
    std::string dataType;
    int32_t readerID = 0;
    JSON_NAME("CaptureFaceDataCond")
    JSON_RECORD(RemoteCaptureFaceDataCond, captureInfrared, dataType, readerID)
};

// One picture to be checked.
struct CheckPictureCfg : IInboundData {
    int32_t pictureNo = 0;
    std::string pictureBuffer;
    JSON_NAME("checkPictureCfg")
    JSON_RECORD(CheckPictureCfg, pictureNo, bulky(pictureBuffer))
};

struct CheckFaceCfg : IInboundData {
    std::vector<CheckPictureCfg> checkPictureCfgList;
    JSON_NAME("CheckFaceCfg")
    JSON_RECORD(CheckFaceCfg, checkPictureCfgList)
};

struct CheckPictureStatus : IInboundData {
    int32_t pictureNo = 0;
    std::string checkStatus;
    JSON_NAME("CheckPictureStatus")
    JSON_RECORD(CheckPictureStatus, pictureNo, checkStatus)
};

// The face data of one card.
struct FaceParamDVR : IInboundData {
    std::string cardNo;
    int32_t faceId = 0, faceDataType = 0;
    std::string faceData;
    JSON_NAME("FaceParamDVR")
    JSON_RECORD(FaceParamDVR, cardNo, faceId, faceDataType, bulky(faceData))
};

struct FaceParamConfig : IInboundData {
    protocol::FaceParamDVR FaceParamDVR;
    JSON_NAME("FaceParamConfig")
    JSON_RECORD(FaceParamConfig, FaceParamDVR)
};

// A face library.
struct FDLib : IInboundData {
    std::string FDID, faceLibType, name, customInfo;
    JSON_NAME("FDLib")
    JSON_RECORD(FDLib, FDID, faceLibType, name, customInfo)
};

// Names a face picture.
struct FPID : IInboundData { std::string value; JSON_NAME("FPID") JSON_RECORD(FPID, value) };

// Searches the face pictures of a person.
struct SearchFaceByPer : IInboundData {
    int32_t searchResultPosition = 0, maxResults = 0;
    std::string faceLibType, FDID, FPID;
    bool EnabledGDPR = false;
    JSON_NAME("SearchFaceByPer")
    JSON_RECORD(SearchFaceByPer, searchResultPosition, maxResults, faceLibType, FDID, FPID, unrecorded(EnabledGDPR))
    std::string toJsonText() const { return JsonText(JsonTree(toJson()).get()); }
};

} // namespace protocol
