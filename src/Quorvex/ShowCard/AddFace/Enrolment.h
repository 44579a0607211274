// What a device accepts for a new face, and the upload of one. These functions wait for the device: they are for the
// background and know no widget.
#pragma once
#include "Featurix/FaceLibrary.h"
#include "Fundo/Fundo.h"
#include <QString>
#include <atomic>
#include <chrono>

namespace quorvex {

using CustomFields = std::vector<Featurix::PersonInfoExtendCfg>;

struct EnrolmentOptions {
    bool canEnrol = false; // else nothing below holds
    QString obstacle;      // tells the user why not
    Featurix::FaceDataLibraryCap capability;
    std::vector<Featurix::FDLibBaseCfg> libraries; // those that take persons, at least one
    Featurix::CityCodeCapability cities;           // not valid: those of the built-in table
    bool idNumberWithoutType = false;
};
EnrolmentOptions FetchEnrolmentOptions(const std::string& deviceID);
CustomFields FetchCustomFields(const std::string& deviceID, const std::string& libraryID);

struct FaceUpload {
    std::string deviceID, libraryID;
    std::string picture; // its bytes
    Featurix::FaceDataRecordCfg person;
};
struct UploadOutcome {
    bool isAdded = false;
    Fundo::Error::ErrorCode error; // of the exchange
    static constexpr int32_t Unknown = 4;
    int32_t state = 1; // the device's word on the picture; Unknown also when the connection broke meanwhile
};
// Ends in any case: a device that takes longer than the limit is told to give up.
UploadOutcome UploadFace(const FaceUpload& face, const std::atomic<bool>& isCancelled,
    std::chrono::milliseconds limit = std::chrono::minutes(2));
QString GetUploadStateText(int32_t state); // empty when there is none

} // namespace quorvex
