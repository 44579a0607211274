// What devices tell of their face libraries, and a person as they take it.
#pragma once
#include "Featurix/Record.h"
#include <map>
#include <vector>

namespace Featurix {

struct FaceDataLibraryCap {
    FEATURIX_RECORD(FaceDataLibraryCap)
    bool supportFaceLib = false;
    bool supportName = false, supportPhone = false, supportIDNumber = false, supportSex = false, supportIDType = false,
         supportBirthDate = false, supportProvince = false, supportCity = false, supportCustom = false;
    int32_t nameMaxLength = 0, phoneMaxLength = 0, idNumberMinLength = 0, idNumberMaxLength = 0; // 0: not given
    std::vector<std::string> idTypes; // codes of the kinds of identity papers
};
struct FDLibBaseCfg {
    FEATURIX_RECORD(FDLibBaseCfg)
    std::string id, name, type; // type "stranger": takes no persons
};
struct FaceDataLibraryCfg {
    FEATURIX_RECORD(FaceDataLibraryCfg)
    std::vector<FDLibBaseCfg> libraries;
};
struct PersonInfoExtendCfg { // a field of the user's own
    FEATURIX_RECORD(PersonInfoExtendCfg)
    int32_t id = 0; // 1 to 4
    bool enabled = false;
    std::string name, value;
};
struct PersonnalInfoExtendListConfig {
    FEATURIX_RECORD(PersonnalInfoExtendListConfig)
    std::vector<PersonInfoExtendCfg> fields;
};
struct CityCodeCapability {
    FEATURIX_RECORD(CityCodeCapability)
    struct Province {
        std::string name;
        std::map<std::string, std::string> cities; // names by codes
    };
    std::map<std::string, Province> provinces; // by code
};
struct FaceDataRecordCfg { // a person
    FEATURIX_RECORD(FaceDataRecordCfg)
    std::string name;
    bool hasIDNumber = false;
    std::string idNumber;
    bool hasPhone = false;
    std::string phone;
    std::string sex, birthDate, province, city, idType;
    std::vector<PersonInfoExtendCfg> custom;
    // The texts that a user types arrive escaped and are written as they are.
    static std::string StructToXML(const FaceDataRecordCfg& person);
};

} // namespace Featurix
