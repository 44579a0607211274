// Fingerprints: capture on a card reader, search, download and deletion.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

// The condition of a fingerprint capture on a card reader.
struct RemoteCaptureFingerDataCond : IInboundData {
    int32_t fingerNo = 0, readerID = 0;
    JSON_NAME("CaptureFingerDataCond")
    JSON_RECORD(RemoteCaptureFingerDataCond, fingerNo, readerID)
};

// One fingerprint with its card and person.
struct FingerCfg : IInboundData {
    std::string cardNo;
    int32_t fingerPrintId = 0, fingerType = 0;
    std::string fingerData, employeeNo, leaderFP, enableCardReader;
    bool readerRecognition = false;
    JSON_NAME("FingerCfg")
    JSON_RECORD(FingerCfg, cardNo, fingerPrintId, fingerType, fingerData, employeeNo, leaderFP, enableCardReader,
        readerRecognition)
};

struct FingerPrintConfig : IInboundData {
    protocol::FingerCfg FingerCfg;
    JSON_NAME("FingerPrintCfg")
    JSON_RECORD(FingerPrintConfig, FingerCfg)
};

// One page of a search result.
struct FingerPrintSearch : IInboundData {
    std::string searchID, responseStatusStrg;
    int32_t numOfMatches = 0, totalMatches = 0;
    std::vector<FingerCfg> FingerPrintList;
    JSON_NAME("FingerPrintInfo")
    JSON_RECORD(FingerPrintSearch, searchID, responseStatusStrg, numOfMatches, totalMatches, FingerPrintList)
};

struct FingerStatus : IInboundData {
    int32_t id = 0, cardReaderRecvStatus = 0;
    std::string errorMsg;
    JSON_NAME("Status")
    JSON_RECORD(FingerStatus, id, cardReaderRecvStatus, errorMsg)
};

struct FingerPrintProgress : IInboundData {
    std::vector<FingerStatus> StatusList;
    int32_t totalStatus = 0;
    JSON_NAME("FingerPrintStatus")
    JSON_RECORD(FingerPrintProgress, StatusList, totalStatus)
};

struct FingerPrintDeleteProcess : IInboundData {
    std::string status;
    JSON_NAME("FingerPrintDeleteProcess")
    JSON_RECORD(FingerPrintDeleteProcess, status)
};

} // namespace protocol
