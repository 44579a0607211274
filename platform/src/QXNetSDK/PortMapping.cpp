// The ports through which a device is reached: its own, or those of a router in front of it.
#include "QXNetSDK/QXNetSDK.h"
#include "Rewindo/RecordServer.h"
#include "Site/HttpAccess.h"
#include "Site/Site.h"
#include <cstring>

bool NET_DVR_GetUpnpNatState(int userID, void* state)
{
    site::Site* const site = site::Site::Instance();
    const std::string deviceID = site->FindLogin(userID);
    if (!site->Apply("NET_DVR_GetUpnpNatState", deviceID)) return false;
    const int port = Rewindo::OpenHttpPort(deviceID);
    if (!port) return site::Site::Fail(site::notSupported);

    NET_DVR_UPNP_NAT_STATE mapping{};
    mapping.ports[0].internalPort = uint16_t(port);
    mapping.ports[2].internalPort = 554;
    if (site->Get<site::HttpAccess>(deviceID).isMapped) {
        mapping.ports[0] = {1, 80, uint16_t(port), 3, {}};
        mapping.ports[2] = {1, 554, 10554, 3, {}};
        for (const site::Device& device : site->Devices())
            if (device.id == deviceID)
                for (NET_DVR_UPNP_PORT& each : mapping.ports)
                    device.address.copy(each.externalAddress, sizeof each.externalAddress - 1);
    }
    std::memcpy(state, &mapping, sizeof mapping);
    return true;
}
