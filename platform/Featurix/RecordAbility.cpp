/*
 * Answers what a device can record and mask from the recorder that the site holds for it. Both
 * calls go through Ask, which finds the device, applies the call to it and yields no recorder when
 * either step fails.
 */
#include "Featurix/RecordAbility.h"
#include "Site/Recordings.h"
#include "Site/Site.h"

namespace Featurix {

static std::optional<site::Recorder> Ask(const char* call, uint32_t& error, int userID)
{
    auto* const site = site::Site::Instance();
    const std::string id = site->FindLogin(userID);
    if (id.empty() ? site::Site::Fail({50, 7}) : site->Apply(call, id)) return site->Get<site::Recorder>(id);
    // error is written only on failure, so callers must go by the result and not by error.
    error = uint32_t(site::Site::LastDeviceError().code);
    return {};
}

bool RecordAbility::GetRecordAbility(RecordAbility& ability, uint32_t& error, int userID)
{
    const auto recorder = Ask("GetRecordAbility", error, userID);
    if (!recorder) return false;
    // This replaces the whole record, with an empty list of resolutions, so a record that is used
    // again doesn't collect them twice.
    ability = {
        recorder->tags, !recorder->transcodings.empty(), recorder->lineCrossingSearch, recorder->intrusionSearch, {}};
    for (const site::Transcoding& transcoding : recorder->transcodings)
        ability.convertResolutions.push_back({transcoding.code, transcoding.name, transcoding.frameRates,
            transcoding.bitRates, !transcoding.bitRates.empty(), 32, 4096, 1024});
    return true;
}

bool PrivacyAbility::GetRecordPrivacyAbility(PrivacyAbility& ability, uint32_t& error, int userID)
{
    const auto recorder = Ask("GetRecordPrivacyAbility", error, userID);
    if (recorder) ability = {recorder->privacyMask};
    return recorder.has_value();
}

} // namespace Featurix
