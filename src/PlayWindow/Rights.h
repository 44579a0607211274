// May the user do this? The host knows.
#pragma once
#include "Panelstore/Panelstore.h"

namespace KestPlayWindow {

// The hundreds are the host's module, the rest is its number of the right in there.
enum class Right {
    Mail = 101, // of the user, whatever the resource
    LiveView = 201,
    Steering = 202,
    Capture = 203,
    Recording = 204,
    RemotePlayback = 205,
    Sound = 206,
    RemoteDownload = 207,
    Clip = 208,
    TwoWayAudio = 209,
    PrivacyMask = 210,
    WiredAlarmOutput = 216,
    AlarmOutputs = 600, // of a device, whatever their kind
};

constexpr int ModuleOf(Right right) { return int(right) / 100; }
constexpr int NumberOf(Right right) { return int(right) % 100; }

// The resource is a camera, a microphone, a task or a device; without one there is only the right to mail. On the GUI
// thread.
inline bool HasRight(const std::string& resourceID, Right right, QWidget* window, bool tellsRefusal = true)
{
    auto* rights = KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::Instance();
    const auto way = tellsRefusal ? Panelstore::ShowMessage : Panelstore::NotShow;
    if (right == Right::Mail) return rights->verityFunPermission(ModuleOf(right), NumberOf(right), window, way);
    return rights->verityResPermission(ModuleOf(right), NumberOf(right), resourceID, window, way);
}

} // namespace KestPlayWindow
