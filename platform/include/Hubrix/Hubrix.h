// The host's common logic: its configuration and the elements of the site.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"

namespace hubrix {

struct CConfigMgr {
    int32_t language = 1;    // 1: Chinese; 13 and 34 are written from right to left
    int32_t edition = 0;     // 0: the holders of play windows get names of their own
    int32_t skinVariant = 0; // 4: "VZ" stands in the names of the holders; any other: "JQ"
};

struct CGroupManagerDeletage : kest7310::IElementManager { // any number of instances
    kest7310::IElement* FindElement(const std::string& elementID) override;
    // Empty when unknown, or when the element is in another group.
    std::shared_ptr<kest7310::IElement> CreateElementCopy(const std::string& groupID, const std::string& elementID);
    std::vector<std::shared_ptr<kest7310::IElement>> CreateAllElementCopys(const std::string& groupID);
    std::shared_ptr<kest7310::IElement> CreateGroupCopy(const std::string& groupID);
};

struct CDeviceManagerDelegate { // any number of instances; what they hand out tells how it was then
    std::shared_ptr<kest7310::IDevice> createDeviceCopy(const std::string& deviceID); // empty when unknown
    bool createAllAlarmOutputCopys(
        std::vector<std::shared_ptr<kest7310::IAlarmOutput>>& outputs, const std::string& deviceID);
    // Finds an output by the texts of a notice, also one that was removed. Empty when unknown.
    std::shared_ptr<kest7310::IAlarmOutput> createAlarmOutputCopy(
        const std::string& deviceID, const std::string& resourceText2, const std::string& resourceText1);
};

struct CDeviceUserIDManager {                               // through Fundo::CSingleton
    int getDeviceUserID(const std::string& deviceID) const; // login handle; -1: unknown or not logged in
};

} // namespace hubrix

template <> hubrix::CConfigMgr* Fundo::CSingleton<hubrix::CConfigMgr>::Instance();
template <> hubrix::CDeviceUserIDManager* Fundo::CSingleton<hubrix::CDeviceUserIDManager>::Instance();
