/*
 * Checks a stream key by a challenge: the device gets a fresh random ID and a digest of that ID
 * with the key, never the key itself.
 */
#include "Device/StreamKey.h"
#include "Featurix/StreamKeyCheck.h"
#include "Livecast/StreamKeys.h"
#include "QXNetSDK/QXNetSDK.h"

namespace device {

bool IsStreamKeyRejected(kest7310::UserID login, const std::string& key)
{
    using Featurix::ConfigCapXML;
    Featurix::NetworkCap ability;
    uint32_t error = 0;
    if (!ConfigCapXML::GetCheckInfoCfg(ability, error, login) || !ability.supportCheckInfo) return false;

    Featurix::CheckInfoCfg challenge{Fundo::GuidUtil::CreateGuid(), {}};
    const int sha256 = 1, wrongKey = 1111;
    if (!Livecast::SHAEncrypt(challenge.digest, challenge.id.substr(0, 32) + key, sha256)) return false;
    Featurix::ResponseStatus status;
    // Only this error code means a wrong key; any other failure, such as a lost connection, gives
    // false.
    return !ConfigCapXML::SetCheckInfoCfg(challenge, status, error, login) && NET_DVR_GetLastError() == wrongKey;
}

} // namespace device
