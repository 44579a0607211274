/*
 * Checks a stream key by comparing digests: the caller sends an id and a digest, and the digest is
 * worked out again here from that id and the key the site has for the device. Ask comes first in
 * both calls and sets error, to 0 if the device answers.
 */
#include "Featurix/StreamKeyCheck.h"
#include "Livecast/StreamKeys.h"
#include "Site/LiveStream.h"
#include "Site/Site.h"

namespace Featurix {

static bool Ask(const char* call, int userID, uint32_t& error)
{
    const std::string deviceID = site::Site::Instance()->FindLogin(userID);
    const bool isAnswered =
        deviceID.empty() ? site::Site::Fail({50, 7}) : site::Site::Instance()->Apply(call, deviceID);
    error = isAnswered ? 0 : uint32_t(site::Site::LastDeviceError().code);
    return isAnswered;
}

bool ConfigCapXML::GetCheckInfoCfg(NetworkCap& ability, uint32_t& error, int userID)
{
    ability.supportCheckInfo = Ask("GetCheckInfoCfg", userID, error);
    return ability.supportCheckInfo;
}

bool ConfigCapXML::SetCheckInfoCfg(const CheckInfoCfg& info, ResponseStatus&, uint32_t& error, int userID)
{
    if (!Ask("SetCheckInfoCfg", userID, error)) return false;
    site::Site* const site = site::Site::Instance();
    std::string digest;
    // Only the first 32 characters of the id count: a GUID of 36 loses its last 4, and a shorter
    // id is taken whole.
    Livecast::SHAEncrypt(digest, info.id.substr(0, 32) + site->Get<site::LiveStream>(site->FindLogin(userID)).key, 1);
    if (digest == info.digest) return true;
    error = 1111;
    return site::Site::Fail({50, int32_t(error)});
}

} // namespace Featurix
