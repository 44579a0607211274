#include "Quorvex/ShowCard/AddFace/Enrolment.h"
#include "Device/DeviceKinds.h"
#include "Device/DeviceQuestion.h"
#include "Hubrix/Hubrix.h"
#include "Linkspan/Linkspan.h"
#include "Panelstore/Messages.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Quorvex/ShowCard/AddFace/FaceLibraryRequests.h"
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QtEndian>
#include <algorithm>
#include <thread>

namespace quorvex {
namespace {

std::string Base64(const char* bytes, size_t size)
{
    return QByteArray::fromRawData(bytes, int(size)).toBase64().toStdString();
}

bool TakesIDNumberWithoutType(const std::string& deviceID) // some models do
{
    protocol::NetsdkPassThroughReq request;
    request.func = "NET_DVR_GetDVRConfig";
    request.command = 1100;
    request.outBufferLen = 180;
    const std::string block = device::CallSdk(deviceID, request).value_or(std::string());
    const int offset = 172;
    if (int(block.size()) < offset + 2 || int(block.size()) > request.outBufferLen) return false;
    const int model = qFromLittleEndian<uint16_t>(block.data() + offset);
    return model >= 151 && model <= 200;
}

QString Obstacle(const char* text) { return QCoreApplication::translate("quorvex::CAddFaceWnd", text); }

QString DescribeSilence() // by the last error
{
    const device::Error error = Fundo::Error::GetLastError();
    if (error == device::notSupported) return Obstacle("NoFacePictureLibrary");
    const QString text = Panelstore::CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code);
    return text.isEmpty() ? Obstacle("GettingFacePictureLibraryFailed") : text;
}

// Returns why the device takes no face; empty: it takes one.
QString FindLibraries(const std::string& deviceID, EnrolmentOptions& options)
{
    Fundo::Error::SetLastError(device::senselessAnswer); // stays when there is an answer that can't be read
    uint32_t errorCode;                                  // the last error tells more
    Featurix::FaceDataLibraryCap& capability = options.capability;
    if (!GetFaceDataLibraryCapability(capability, errorCode, deviceID) || !capability.valid) return DescribeSilence();
    Featurix::FaceDataLibraryCfg all;
    if (capability.supportFaceLib && (!GetFaceDataLibraryCfg(all, errorCode, deviceID) || !all.valid))
        return DescribeSilence();
    std::copy_if(all.libraries.begin(), all.libraries.end(), std::back_inserter(options.libraries),
        [](const Featurix::FDLibBaseCfg& library) { return library.type != "stranger"; });
    return options.libraries.empty() ? Obstacle("NoFacePictureLibrary") : QString();
}

protocol::BatchPassThroughReq FirstRequest(const FaceUpload& face)
{
    NET_DVR_FACELIB_COND library{};
    library.size = qToLittleEndian(uint32_t(sizeof library));
    face.libraryID.copy(library.libraryID, sizeof library.libraryID);

    protocol::SendParamIn item;
    item.sendData = Base64(face.picture.data(), face.picture.size());
    item.picType = 1;
    item.sendAppendData = Featurix::FaceDataRecordCfg::StructToXML(face.person);
    const protocol::JsonTree message(cJSON_CreateObject());
    cJSON_AddItemToObject(message.get(), item.jsonName(), item.toJson());

    protocol::BatchPassThroughReq request;
    request.command = 9005;
    request.condBuffer = Base64(reinterpret_cast<const char*>(&library), sizeof library);
    request.condBufferEncoding = "base64";
    request.batchSendDataList.emplace_back().inBuffer = protocol::JsonText(message.get());
    return request;
}

// Asks until the device has finished. Empty: it failed or took too long, the last error is set.
std::optional<std::vector<protocol::UploadResult>> RunBatch(
    const FaceUpload& face, const std::atomic<bool>& isCancelled, std::chrono::milliseconds limit, bool& hasPicture)
{
    const std::chrono::milliseconds pause(200); // spares the device
    const QDeadlineTimer deadline(limit);
    protocol::BatchPassThroughReq request = FirstRequest(face);
    std::vector<protocol::UploadResult> results;
    std::string batchID;
    bool isFinished = false, isLate = false;
    while (!isFinished && !isLate) {
        isLate = deadline.hasExpired();
        request.guid = batchID;
        request.cancel = isCancelled || isLate;
        if (!linkspan::CDataStatisticsComm::uploadToFaceLibSDKRequest(
                isFinished, batchID, face.deviceID, results, request)) {
            const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
            FUNDO_LOG(Error, "CDataStatisticsComm::request failed, error code: [%d-%d]", error.module, error.code);
            if (error == device::noAnswer || error == device::senselessAnswer) hasPicture = true; // for all we know
            const bool isAskedAgain = error == device::noAnswer && !batchID.empty() && !request.cancel;
            if (!isAskedAgain) return {};
        }
        request.batchSendDataList.clear(); // the picture travels once
        hasPicture = true;
        if (!isFinished) std::this_thread::sleep_for(pause);
    }
    hasPicture = false; // whatever has become of it is known
    if (isLate && results.empty()) {
        Fundo::Error::SetLastError(device::noAnswer);
        return {};
    }
    return results;
}

} // namespace

EnrolmentOptions FetchEnrolmentOptions(const std::string& deviceID)
{
    EnrolmentOptions options;
    options.obstacle = FindLibraries(deviceID, options);
    options.canEnrol = options.obstacle.isEmpty();
    if (!options.canEnrol) return options;

    options.idNumberWithoutType = TakesIDNumberWithoutType(deviceID);
    if (Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language != host::chinese) // else it has no places
        options.capability.supportProvince = options.capability.supportCity = false;
    uint32_t errorCode; // whatever else the device doesn't tell, the form does without
    if (options.capability.supportProvince || options.capability.supportCity)
        GetCityCodeCapability(options.cities, errorCode, deviceID);
    return options;
}

CustomFields FetchCustomFields(const std::string& deviceID, const std::string& libraryID)
{
    Featurix::PersonnalInfoExtendListConfig list;
    uint32_t errorCode; // without an answer the form does without them
    if (!GetPersonInfoExtendByLib(libraryID, list, errorCode, deviceID))
        GetPersonnalInfoExtendListCfg(list, errorCode, deviceID); // of all libraries at once
    return list.fields;
}

UploadOutcome UploadFace(const FaceUpload& face, const std::atomic<bool>& isCancelled, std::chrono::milliseconds limit)
{
    UploadOutcome outcome;
    if (face.picture.empty() || isCancelled) return outcome; // the device has heard of nothing yet

    bool mayBeAdded = false;
    const auto results = RunBatch(face, isCancelled, limit, mayBeAdded);
    if (mayBeAdded) outcome.state = UploadOutcome::Unknown;
    if (!results) outcome.error = Fundo::Error::GetLastError();
    else if (!results->empty()) {
        outcome.state = results->front().uploadState;
        outcome.isAdded = outcome.state == 1;
        FUNDO_LOG(Info, outcome.isAdded ? "iState Success  ----- [%d]" : "iState failed  ----- [%d]", outcome.state);
    }
    if (!outcome.isAdded && !isCancelled)
        FUNDO_LOG(Error, "GetFaceToLibRes failed, error code: [%d-%d]", outcome.error.module, outcome.error.code);
    return outcome;
}

QString GetUploadStateText(int32_t state)
{
    static constexpr struct {
        int32_t state;
        const char* text;
    } texts[] = {
        {3, "UploadingFailed"},
        {4, "NetworkDisconnectedUnknownStatus"},
        {6, "HDDError"},
        {8, "TheCapacityOfDiskIsNotEnough"},
        {9, "DeciceInadequateResources"},
        {10, "NoMoreFacePicturesCanBeAdded"},
        {11, "ThePictureIsOversize"},
        {15, "InvalidPictureFormat"},
        {19, "InvalidFileFormat"},
        {22, "NoMoreFacePicturesCanBeAdded"},
        {26, "InvalidName"},
        {27, "TheImportedPictureResolutionIsInvalid"},
        {28, "AnalysisTargetNumberExceedsTheUpperLimit"},
        {29, "NoTargetIsRecognized"},
        {30, "PictureRecognitionFailed"},
        {31, "AnalysisEngineIsAbnormal"},
        {32, "PictureRecognitionFailed"},
        {33, "FaceClose-upModelingFailed"},
    };
    for (const auto& known : texts)
        if (known.state == state)
            return QCoreApplication::translate("quorvex::CInportFaceDataRecordThread", known.text);
    return {};
}

} // namespace quorvex
