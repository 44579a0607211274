/*
 * Compares a digest sent by a client with one made from the stream key of the device.
 * SetCheckInfoCfg changes no setting: it returns true when both are equal, else error 1111.
 */
#include "Featurix/StreamKeyCheck.h"
#include "Featurix/Ask.h"
#include "Livecast/StreamKeys.h"
#include "Site/LiveStream.h"

namespace Featurix {

bool ConfigCapXML::GetCheckInfoCfg(NetworkCap& ability, uint32_t& error, int userID)
{
    ability.supportCheckInfo = !Ask("GetCheckInfoCfg", userID, error).empty();
    return ability.supportCheckInfo;
}

bool ConfigCapXML::SetCheckInfoCfg(const CheckInfoCfg& info, ResponseStatus&, uint32_t& error, int userID)
{
    const std::string deviceID = Ask("SetCheckInfoCfg", userID, error);
    if (deviceID.empty()) return false;
    const std::string key = site::Site::Instance()->Get<site::LiveStream>(deviceID).key;
    std::string digest;
    // At most 32 characters of the ID count; a shorter one is taken whole.
    Livecast::SHAEncrypt(digest, info.id.substr(0, 32) + key, 1);
    if (digest == info.digest) return true;
    error = 1111;
    return site::Site::Fail({50, int32_t(error)});
}

} // namespace Featurix
