// The user's rights, as the host's widgets ask for them.
#pragma once
#include "KestGUIToolkit/Singletons.h"
#include <QWidget>
#include <string>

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

} // namespace Panelstore

template <>
QPointer<Panelstore::CPermissionManager> KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::s_object;
