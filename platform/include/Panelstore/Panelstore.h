// The user's rights, as the host's widgets ask for them.
#pragma once
#include "KestGUIToolkit/Singletons.h"
#include <QWidget>
#include <string>

namespace Panelstore {

enum CItemType { CameraItem = 2 };                        // what an identifier names
enum ShowNoPrivilegeWay { NotShow = 0, ShowMessage = 1 }; // whether the user is told of a refusal

class CPermissionManager : public QObject {
    Q_OBJECT

public:
    explicit CPermissionManager(QObject* parent = nullptr);
    // Module 2: 1 live view, 2 steering, 3 capture, 4 recording, 6 sound. False also for an empty identifier.
    bool verityResPermission(
        int module, int right, const std::string& resourceID, QWidget* parent, ShowNoPrivilegeWay way);
    // A right of the user, whatever the resource. (1, 1): sending mails.
    bool verityFunPermission(int module, int right, QWidget* parent, ShowNoPrivilegeWay way);

private:
    static bool Verify(int module, int right, const std::string& resourceID, QWidget* parent, ShowNoPrivilegeWay way);
};

} // namespace Panelstore

template <>
QPointer<Panelstore::CPermissionManager> KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::s_object;
