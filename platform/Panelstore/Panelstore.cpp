#include "Panelstore/Panelstore.h"
#include "KestGUIToolkit/ItemDataRole.h"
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

CLogicModel::CLogicModel(QObject* parent) : QStandardItemModel(parent) {}

QModelIndex CLogicModel::GetElementIndexByElementID(const std::string& elementID) const
{
    const QModelIndexList found = match(index(0, 0), KestGUIToolkit::ElementIDRole, QString::fromStdString(elementID),
        1, Qt::MatchExactly | Qt::MatchCaseSensitive | Qt::MatchRecursive);
    return found.value(0);
}

kest7310::IElement* CLogicModel::FindElementByElementID(const std::string& elementID) const
{
    return site::Site::Instance()->FindCamera(elementID);
}

} // namespace Panelstore

template <>
QPointer<Panelstore::CPermissionManager> KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::s_object{};
