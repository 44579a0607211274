// What devices are asked about the persons they have seen seldom (LFPD) or often (HFPD), and what they tell.
#pragma once
#include "Featurix/Record.h"
#include "JSONStruct/Alarm/Picture.h"
#include <vector>

namespace Featurix {

struct LFPDSearchTaskDescription { // asks for some of the persons that a task has found
    FEATURIX_RECORD(LFPDSearchTaskDescription)
    std::string facelibDataIndex;
    int32_t resultPosition = 0, maxResults = 0;
    std::string CreatJsonParser(const LFPDSearchTaskDescription& description) const; // the body of the request
};
struct LFPDSearchTaskResult {
    FEATURIX_RECORD(LFPDSearchTaskResult)
    std::string status;       // "OK", "MORE" when others follow, "NO MATCH"
    int32_t totalMatches = 0; // persons that the task has found
    struct Item {
        int32_t frequency = 0;
        std::string time, picUrl, name, sex, phone, detailKey1, detailKey2; // the time of the last capture
    };
    std::vector<Item> items;
};

struct LFPDDetailDescription { // asks for the captures of one person
    FEATURIX_RECORD(LFPDDetailDescription)
    std::string facelibDataIndex, detailKey1, detailKey2;
    std::string CreatJsonParser(const LFPDDetailDescription& description) const;
};
struct LFPDSearchFaceResult {
    FEATURIX_RECORD(LFPDSearchFaceResult)
    int32_t progress = 0; // 100: the device has gathered all captures; -1: it tells no progress
    struct Item {
        std::string time, channel; // the channel as the device SDK counts it
        std::string age, gender, glasses, smile, mask, expression, beard;
        std::string facePicUrl, bigPicUrl; // the big picture shows the whole scene
        protocol::PictureRect faceRect;    // in the scene
    };
    std::vector<Item> items;
};
using HFPDSearchFaceResult = LFPDSearchFaceResult;

} // namespace Featurix
