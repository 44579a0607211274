// Groups of resources, and the status of access and consumption groups.
#pragma once
#include "JSONStruct/Record.h"

namespace protocol {

// ---- Import into a group

// The resources of one kind.
struct ResourceImport : ILPCData {
    int32_t type = 0;
    std::vector<std::string> guidList;
    JSON_RECORD(ResourceImport, type, guidList)
};

struct DeviceImport : ILPCData {
    std::string guid;
    std::vector<ResourceImport> resourceImportList;
    JSON_RECORD(DeviceImport, guid, resourceImportList)
};

struct ImportGroupRequestData : ILPCData {
    std::string groupGuid;
    std::vector<DeviceImport> deviceImportList;
    JSON_NAME("importGroup")
    JSON_RECORD(ImportGroupRequestData, groupGuid, deviceImportList)
};

struct ResourceImportResult : ILPCData {
    std::string guid, elementGuid, code;
    JSON_RECORD(ResourceImportResult, guid, elementGuid, code)
};

struct DeviceImportResult : ILPCData {
    std::string guid, code;
    std::vector<ResourceImportResult> resourceImportResultList;
    JSON_RECORD(DeviceImportResult, guid, code, resourceImportResultList)
};

struct ImportGroupResponseData : ILPCData {
    std::vector<DeviceImportResult> deviceImportResultList;
    JSON_NAME("importGroup")
    JSON_RECORD(ImportGroupResponseData, deviceImportResultList)
};

// ---- Status

struct AccessGroupStatusDownloadRequestData : ILPCData {
    std::vector<std::string> accessGroupGuidList;
    bool download = false;
    JSON_NAME("accessGroupStatusDownload")
    JSON_RECORD(AccessGroupStatusDownloadRequestData, accessGroupGuidList, download)
};

struct ConsumpGroupStatusDownloadRequestData : ILPCData {
    std::vector<std::string> accessGroupGuidList;
    bool download = false;
    JSON_NAME("consumpGroupStatusDownload")
    JSON_RECORD(ConsumpGroupStatusDownloadRequestData, accessGroupGuidList, download)
};

struct AccessGroupStatusChangedRequestData : ILPCData {
    std::vector<std::string> groupGuidList;
    int32_t operationType = 0;
    bool show = false;
    JSON_NAME("accessGroupStatusChanged")
    JSON_RECORD(AccessGroupStatusChangedRequestData, groupGuidList, operationType, show)
};

} // namespace protocol
