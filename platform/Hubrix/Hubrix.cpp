/*
 * Finds a group's elements among the site's cameras and holds the one config manager, built at its
 * first use.
 */
#include "Hubrix/Hubrix.h"
#include "Site/Site.h"

namespace hubrix {

kest7310::IElement* CGroupManagerDeletage::FindElement(const std::string& elementID)
{
    return site::Site::Instance()->FindCamera(elementID);
}

} // namespace hubrix

template <> hubrix::CConfigMgr* Fundo::CSingleton<hubrix::CConfigMgr>::Instance()
{
    static hubrix::CConfigMgr config;
    return &config;
}
