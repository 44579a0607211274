// What recorders can do with their records. Queries wait for the device; false: error is that of the device SDK.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Featurix {

struct VideoResolutionEntryOfPlayConvert { // a size that records can be transcoded to
    int32_t code = 0;
    std::string name;
    std::vector<int32_t> frameRates, bitRates; // codes
    bool hasBitRateList = false;               // false: any rate from min to max, in kbit/s
    int32_t minBitRate = 0, maxBitRate = 0, defaultBitRate = 0;
};
struct RecordAbility {
    bool supportTag = false, supportConvertPlayback = false, supportLineCrossingSearch = false,
         supportIntrusionSearch = false;
    std::vector<VideoResolutionEntryOfPlayConvert> convertResolutions;
    bool option = false; // for hosts that know what the recorder means by it
    static bool GetRecordAbility(RecordAbility& ability, uint32_t& error, int userID);
};
struct PrivacyAbility { // whether a recorder can show what a camera's privacy mask hides
    bool supported = false;
    static bool GetRecordPrivacyAbility(PrivacyAbility& ability, uint32_t& error, int userID);
};

} // namespace Featurix
