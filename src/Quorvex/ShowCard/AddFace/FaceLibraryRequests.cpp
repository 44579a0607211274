#include "Quorvex/ShowCard/AddFace/FaceLibraryRequests.h"
#include "Fundo/Fundo.h"
#include "Linkspan/Linkspan.h"
#include "QXNetSDK/QXNetSDK.h"
#include <QByteArray>

namespace quorvex {
namespace {

const uint32_t notSupported = 23;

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
bool Send(const Request& request, const std::string& deviceID, protocol::KorvaPassThroughRsp& reply)
{
    protocol::KorvaPassThroughReq message;
    message.requestUrl = request.line;
    message.inBuffer = request.body;
    message.recvTimeOut = 30000;
    protocol::KorvaPassThroughRspData answer;
    if (!linkspan::CDataStatisticsComm::korvaRequest(deviceID, answer, message)) {
        FUNDO_LOG(Debug, "failure to CCapabilityApp::%s, userID = [%s], error code = [%u]", request.name,
            deviceID.c_str(), NET_DVR_GetLastError());
        return false;
    }
    reply = answer.korvaPassThroughRsp;
    return true;
}

template <class Record>
bool Get(const Request& request, Record& record, uint32_t& errorCode, const std::string& deviceID)
{
    protocol::KorvaPassThroughRsp reply;
    const bool isAnswered = Send(request, deviceID, reply);
    record = Record(reply.outBuffer);
    errorCode = isAnswered ? 0 : notSupported;
    return isAnswered;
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
    protocol::KorvaPassThroughRsp reply;
    return Send({__func__, "DELETE " + PicturePath(libraryID, pictureID), {}}, deviceID, reply)
        && reply.statusBuffer.empty();
}

bool SearchFaceDataRecord(const Featurix::FaceDataRecordCfg& person, uint32_t& errorCode, const std::string& deviceID)
{
    protocol::KorvaPassThroughRsp reply;
    const bool isAnswered =
        Send({__func__, "POST /Korva/Intelligent/FDLib/FDSearch\r\n", Featurix::FaceDataRecordCfg::StructToXML(person)},
            deviceID, reply);
    errorCode = isAnswered ? 0 : NET_DVR_GetLastError();
    return isAnswered;
}

} // namespace quorvex
