#include "Hubrix/Hubrix.h"
#include "Site/Element.h"

namespace hubrix {
namespace {

struct GroupElement final : site::Observed<kest7310::IElement> {
    explicit GroupElement(const site::Group& source) : group(source) {}
    int32_t GetType() const override { return 0; }
    std::string GetID() const override { return group.id; }
    std::string GetName() const override { return group.name; }
    std::string GetParentID() const override { return {}; }
    std::string GetParentName() const override { return {}; }
    std::string GetDeviceID() const override { return {}; }
    ElementDeviceRecord GetDeviceRecord() const override { return {}; }
    CameraChannelRecord GetChannelRecord() const override { return {}; }
    PlaybackFileRecord GetPlaybackFileRecord() const override { return {}; }

    const site::Group group;
};

// The site's elements live until the program ends and always tell their present state: sharing one is as good as a
// copy.
std::shared_ptr<kest7310::IElement> Share(kest7310::IElement* element)
{
    return {element, [](auto*) {}};
}

} // namespace

kest7310::IElement* CGroupManagerDeletage::FindElement(const std::string& elementID)
{
    return site::Site::Instance()->FindElement(elementID);
}

std::shared_ptr<kest7310::IElement> CGroupManagerDeletage::CreateElementCopy(
    const std::string& groupID, const std::string& elementID)
{
    kest7310::IElement* element = FindElement(elementID);
    return element && element->GetParentID() == groupID ? Share(element) : nullptr;
}

std::vector<std::shared_ptr<kest7310::IElement>> CGroupManagerDeletage::CreateAllElementCopys(
    const std::string& groupID)
{
    std::vector<std::shared_ptr<kest7310::IElement>> elements;
    for (kest7310::ICamera* camera : site::Site::Instance()->Cameras(groupID)) elements.push_back(Share(camera));
    return elements;
}

std::shared_ptr<kest7310::IElement> CGroupManagerDeletage::CreateGroupCopy(const std::string& groupID)
{
    for (const site::Group& group : site::Site::Instance()->Groups())
        if (group.id == groupID) return std::make_shared<GroupElement>(group);
    return nullptr;
}

int CDeviceUserIDManager::getDeviceUserID(const std::string& deviceID) const
{
    return site::Site::Instance()->GetLogin(deviceID);
}

} // namespace hubrix

template <> hubrix::CConfigMgr* Fundo::CSingleton<hubrix::CConfigMgr>::Instance()
{
    static hubrix::CConfigMgr config;
    return &config;
}

template <> hubrix::CDeviceUserIDManager* Fundo::CSingleton<hubrix::CDeviceUserIDManager>::Instance()
{
    static hubrix::CDeviceUserIDManager logins;
    return &logins;
}
