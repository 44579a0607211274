#include "Panelstore/Panelstore.h"
#include "Panelstore/Messages.h"
#include "Site/Site.h"

namespace Panelstore {

CPermissionManager::CPermissionManager(QObject* parent) : QObject(parent) {}

bool CPermissionManager::verityResPermission(
    int module, int right, const std::string& resourceID, QWidget* parent, ShowNoPrivilegeWay way)
{
    if (resourceID.empty()) return false;
    const bool allowed = site::Site::Instance()->HasRight(module, right, resourceID);
    if (!allowed && way == ShowMessage)
        KestGUIToolkit::CUiSingleton<CInformationMgr>::Instance()->ShowInformationAtScreenRightBottom(
            tr("TheUserHasNoPermission"), parent, false, false, false);
    return allowed;
}

} // namespace Panelstore

template <>
QPointer<Panelstore::CPermissionManager> KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::s_object{};
