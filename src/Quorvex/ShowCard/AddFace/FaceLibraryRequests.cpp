#include "Quorvex/ShowCard/AddFace/FaceLibraryRequests.h"
#include "Device/DeviceQuestion.h"
#include "QXNetSDK/QXNetSDK.h"
#include <QByteArray>

namespace quorvex {
namespace {

const uint32_t notSupported = device::notSupported.code;

std::string Segment(const std::string& id) // of a path
{
    return QByteArray::fromStdString(id).toPercentEncoding().toStdString();
}
std::string PicturePath(const std::string& libraryID, const std::string& pictureID)
{
    return "/Korva/Intelligent/FDLib/" + Segment(libraryID) + "/picture/" + Segment(pictureID);
}

struct Request {
    const char* name;
    std::string line, body;
};
std::optional<protocol::KorvaPassThroughRsp> Send(const Request& request, const std::string& deviceID)
{
    const auto reply = device::Ask(deviceID, {request.line, request.body});
    if (!reply)
        FUNDO_LOG(Debug, "failure to CCapabilityApp::%s, userID = [%s], error code = [%u]", request.name,
            deviceID.c_str(), NET_DVR_GetLastError());
    return reply;
}

template <class Record>
bool Get(const Request& request, Record& record, uint32_t& errorCode, const std::string& deviceID)
{
    const auto reply = Send(request, deviceID);
    record = Record(reply ? reply->outBuffer : std::string());
    errorCode = reply ? 0 : notSupported;
    return reply.has_value();
}

} // namespace

// Lines that end with an identifier have no line break.

bool GetFaceDataLibraryCapability(
    Featurix::FaceDataLibraryCap& capability, uint32_t& errorCode, const std::string& deviceID)
{
    return Get({__func__, "GET /Korva/Intelligent/FDLib/capabilities\r\n", {}}, capability, errorCode, deviceID);
}

bool GetFaceDataLibraryCfg(Featurix::FaceDataLibraryCfg& list, uint32_t& errorCode, const std::string& deviceID)
{
    return Get({__func__, "GET /Korva/Intelligent/FDLib\r\n", {}}, list, errorCode, deviceID);
}

bool GetPersonnalInfoExtendListCfg(
    Featurix::PersonnalInfoExtendListConfig& fields, uint32_t& errorCode, const std::string& deviceID)
{
    return Get({__func__, "GET /Korva/Intelligent/faceContrast/personInfoExtend\r\n", {}}, fields, errorCode, deviceID);
}

bool GetPersonInfoExtendByLib(const std::string& libraryID, Featurix::PersonnalInfoExtendListConfig& fields,
    uint32_t& errorCode, const std::string& deviceID)
{
    const Request request{
        __func__, "GET /Korva/Intelligent/faceContrast/personInfoExtend/FDID/" + Segment(libraryID), {}};
    if (!Get(request, fields, errorCode, deviceID)) errorCode = uint32_t(Fundo::Error::GetLastError().code);
    else if (!fields.valid) errorCode = notSupported;
    return fields.valid;
}

bool GetCityCodeCapability(Featurix::CityCodeCapability& cities, uint32_t& errorCode, const std::string& deviceID)
{
    return Get({__func__, "GET /Korva/System/cityCode?format=json\r\n", {}}, cities, errorCode, deviceID);
}

bool GetFaceDataRecordConfig(Featurix::FaceDataRecordCfg& person, uint32_t& errorCode, const std::string& libraryID,
    const std::string& pictureID, const std::string& deviceID)
{
    return Get({__func__, "GET " + PicturePath(libraryID, pictureID), {}}, person, errorCode, deviceID);
}

bool DeleteFaceDataRecord(
    uint32_t& errorCode, const std::string& libraryID, const std::string& pictureID, const std::string& deviceID)
{
    errorCode = 0;
    if (libraryID.empty() || pictureID.empty()) return false; // the path would name a whole library, or all
    const auto reply = Send({__func__, "DELETE " + PicturePath(libraryID, pictureID), {}}, deviceID);
    return reply && reply->statusBuffer.empty();
}

bool SearchFaceDataRecord(const Featurix::FaceDataRecordCfg& person, uint32_t& errorCode, const std::string& deviceID)
{
    const bool isAnswered =
        Send({__func__, "POST /Korva/Intelligent/FDLib/FDSearch\r\n", Featurix::FaceDataRecordCfg::StructToXML(person)},
            deviceID)
            .has_value();
    errorCode = isAnswered ? 0 : NET_DVR_GetLastError();
    return isAnswered;
}

} // namespace quorvex
