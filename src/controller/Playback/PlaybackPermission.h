#pragma once
#include "Panelstore/Panelstore.h"

namespace KestPlayWindow {

// What the user may do with a camera's records. The host tells of a refusal, if it is asked to.
class CPlaybackPermission {
public:
    static bool CheckCapturePermission(const std::string& cameraID, QWidget* parent, bool tell)
    {
        return Check(3, cameraID, parent, tell);
    }
    static bool CheckRemotePlaybackPermission(const std::string& cameraID, QWidget* parent, bool tell)
    {
        return Check(5, cameraID, parent, tell);
    }
    static bool CheckSoundPermission(const std::string& cameraID, QWidget* parent, bool tell)
    {
        return Check(6, cameraID, parent, tell);
    }
    static bool CheckRemoteDownloadPermission(const std::string& cameraID, QWidget* parent, bool tell)
    {
        return Check(7, cameraID, parent, tell);
    }
    static bool CheckRemoteDownloadPermission(const kest7310::IElement* element, QWidget* parent, bool tell)
    {
        return element && Check(7, element->GetID(), parent, tell);
    }
    static bool CheckClipPermission(const std::string& cameraID, QWidget* parent, bool tell)
    {
        return Check(8, cameraID, parent, tell);
    }
    static bool CheckPrivacyMaskPermission(const std::string& cameraID, QWidget* parent, bool tell)
    {
        return Check(10, cameraID, parent, tell);
    }

private:
    static bool Check(int right, const std::string& cameraID, QWidget* parent, bool tell)
    {
        using namespace Panelstore;
        auto* rights = KestGUIToolkit::CObjectSingleton<CPermissionManager>::Instance();
        return !cameraID.empty()
            && rights->verityResPermission(2, right, cameraID, parent, tell ? ShowMessage : NotShow);
    }
};

} // namespace KestPlayWindow
