// What can be asked of a device about its face libraries. Each function waits for the answer, at most 30 seconds, and
// is for the background. True: the device has answered; whether its record could be read is in the record's valid.
#pragma once
#include "Featurix/FaceLibrary.h"

namespace quorvex {

bool GetFaceDataLibraryCapability(
    Featurix::FaceDataLibraryCap& capability, uint32_t& errorCode, const std::string& deviceID);
bool GetFaceDataLibraryCfg(Featurix::FaceDataLibraryCfg& libraries, uint32_t& errorCode, const std::string& deviceID);
bool GetPersonnalInfoExtendListCfg(
    Featurix::PersonnalInfoExtendListConfig& fields, uint32_t& errorCode, const std::string& deviceID);
bool GetPersonInfoExtendByLib(const std::string& libraryID, Featurix::PersonnalInfoExtendListConfig& fields,
    uint32_t& errorCode, const std::string& deviceID); // false also when the record is not valid
bool GetCityCodeCapability(Featurix::CityCodeCapability& cities, uint32_t& errorCode, const std::string& deviceID);

bool GetFaceDataRecordConfig(Featurix::FaceDataRecordCfg& person, uint32_t& errorCode, const std::string& libraryID,
    const std::string& pictureID, const std::string& deviceID);
bool DeleteFaceDataRecord(uint32_t& errorCode, const std::string& libraryID, const std::string& pictureID,
    const std::string& deviceID); // false also when the device refuses
bool SearchFaceDataRecord(const Featurix::FaceDataRecordCfg& person, uint32_t& errorCode, const std::string& deviceID);

} // namespace quorvex
