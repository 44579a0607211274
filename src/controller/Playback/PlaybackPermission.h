#pragma once
#include "PlayWindow/Rights.h"

namespace KestPlayWindow {

// What the user may do with a camera's records. The host tells of a refusal, if it is asked to.
class CPlaybackPermission {
public:
    using ID = const std::string&; // of the camera
    static bool CheckCapturePermission(ID id, QWidget* parent, bool tell)
    {
        return HasRight(id, Right::Capture, parent, tell);
    }
    static bool CheckRemotePlaybackPermission(ID id, QWidget* parent, bool tell)
    {
        return HasRight(id, Right::RemotePlayback, parent, tell);
    }
    static bool CheckSoundPermission(ID id, QWidget* parent, bool tell)
    {
        return HasRight(id, Right::Sound, parent, tell);
    }
    static bool CheckRemoteDownloadPermission(ID id, QWidget* parent, bool tell)
    {
        return HasRight(id, Right::RemoteDownload, parent, tell);
    }
    static bool CheckClipPermission(ID id, QWidget* parent, bool tell)
    {
        return HasRight(id, Right::Clip, parent, tell);
    }
    static bool CheckPrivacyMaskPermission(ID id, QWidget* parent, bool tell)
    {
        return HasRight(id, Right::PrivacyMask, parent, tell);
    }
};

} // namespace KestPlayWindow
