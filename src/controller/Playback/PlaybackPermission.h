#pragma once
#include "Panelstore/Panelstore.h"

namespace KestPlayWindow {

// What the user may do with a camera's records. The host tells of a refusal, if it is asked to.
class CPlaybackPermission {
public:
    using ID = const std::string&; // of the camera
    static bool CheckCapturePermission(ID id, QWidget* parent, bool tell) { return Check(3, id, parent, tell); }
    static bool CheckRemotePlaybackPermission(ID id, QWidget* parent, bool tell) { return Check(5, id, parent, tell); }
    static bool CheckSoundPermission(ID id, QWidget* parent, bool tell) { return Check(6, id, parent, tell); }
    static bool CheckRemoteDownloadPermission(ID id, QWidget* parent, bool tell) { return Check(7, id, parent, tell); }
    static bool CheckClipPermission(ID id, QWidget* parent, bool tell) { return Check(8, id, parent, tell); }
    static bool CheckPrivacyMaskPermission(ID id, QWidget* parent, bool tell) { return Check(10, id, parent, tell); }

private:
    static bool Check(int right, ID id, QWidget* parent, bool tell)
    {
        auto* rights = KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::Instance();
        return rights->verityResPermission(2, right, id, parent, tell ? Panelstore::ShowMessage : Panelstore::NotShow);
    }
};

} // namespace KestPlayWindow
