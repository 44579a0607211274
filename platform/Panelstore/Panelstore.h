// The host's UI data: rights, and the model of groups and cameras.
#pragma once
#include "Kest7310/Kest7310.h"
#include "KestGUIToolkit/Singletons.h"
#include <QStandardItemModel>
#include <QWidget>

namespace Panelstore {

enum ShowNoPrivilegeWay { NotShow = 0, ShowMessage = 1 }; // of a refusal

class CPermissionManager : public QObject {
    Q_OBJECT

public:
    explicit CPermissionManager(QObject* parent = nullptr);
    // Module 2: 1 live view. False also for an empty identifier.
    bool verityResPermission(
        int module, int right, const std::string& resourceID, QWidget* parent, ShowNoPrivilegeWay way);
};

class CLogicModel : public QStandardItemModel { // the site's groups with their elements
    Q_OBJECT

public:
    explicit CLogicModel(QObject* parent = nullptr);
    QModelIndex GetElementIndexByElementID(const std::string& elementID) const;     // invalid when it has no row
    kest7310::IElement* FindElementByElementID(const std::string& elementID) const; // null when unknown
};

} // namespace Panelstore

template <>
QPointer<Panelstore::CPermissionManager> KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::s_object;
