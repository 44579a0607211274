#include "Panelstore/Panelstore.h"
#include "Panelstore/Messages.h"
#include "Site/Site.h"

namespace Panelstore {

CPermissionManager::CPermissionManager(QObject* parent) : QObject(parent) {}

bool CPermissionManager::verityResPermission(
    int module, int right, const std::string& resourceID, QWidget* parent, ShowNoPrivilegeWay way)
{
    return !resourceID.empty() && Verify(module, right, resourceID, parent, way);
}

bool CPermissionManager::verityFunPermission(int module, int right, QWidget* parent, ShowNoPrivilegeWay way)
{
    return Verify(module, right, {}, parent, way);
}

bool CPermissionManager::Verify(
    int module, int right, const std::string& resourceID, QWidget* parent, ShowNoPrivilegeWay way)
{
    const bool allowed = site::Site::Instance()->HasRight(module, right, resourceID);
    if (!allowed && way == ShowMessage)
        KestGUIToolkit::CUiSingleton<CInformationMgr>::Instance()->ShowInformationAtScreenRightBottom(
            tr("TheUserHasNoPermission"), parent, false, false, false);
    return allowed;
}

} // namespace Panelstore

template <>
QPointer<Panelstore::CPermissionManager> KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::s_object{};
