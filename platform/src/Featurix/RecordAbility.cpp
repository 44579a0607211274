/*
 * Answers what a recorder can do with its recordings, from the Recorder record of the site. Both
 * questions get the device's ID from Ask first; an empty one ends them with false and leaves the
 * ability as it was.
 */
#include "Featurix/RecordAbility.h"
#include "Featurix/Ask.h"
#include "Site/Recordings.h"

namespace Featurix {

bool RecordAbility::GetRecordAbility(RecordAbility& ability, uint32_t& error, int userID)
{
    const std::string deviceID = Ask("GetRecordAbility", userID, error);
    if (deviceID.empty()) return false;
    const site::Recorder recorder = site::Site::Instance()->Get<site::Recorder>(deviceID);
    // This replaces the whole ability, so the list below starts empty and doesn't double when the
    // same object is filled twice.
    ability = {
        recorder.tags, !recorder.transcodings.empty(), recorder.lineCrossingSearch, recorder.intrusionSearch, {}};
    for (const site::Transcoding& transcoding : recorder.transcodings)
        ability.convertResolutions.push_back({transcoding.code, transcoding.name, transcoding.frameRates,
            transcoding.bitRates, !transcoding.bitRates.empty(), 32, 4096, 1024});
    return true;
}

bool PrivacyAbility::GetRecordPrivacyAbility(PrivacyAbility& ability, uint32_t& error, int userID)
{
    const std::string deviceID = Ask("GetRecordPrivacyAbility", userID, error);
    if (deviceID.empty()) return false;
    ability.supported = site::Site::Instance()->Get<site::Recorder>(deviceID).privacyMask;
    return true;
}

} // namespace Featurix
