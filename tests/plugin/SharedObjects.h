// The objects of the play-window library that exist once in a process: whoever adds one adds it here.
#pragma once
#include "PlayWindow/InBackground.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/PublicSignalManager.h"
#include "PlayWindow/RecorderClocks.h"
#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"
#include "controller/LiveView/DeviceCfgManager.h"
#include "controller/LiveView/GetDeviceRecordStateManager.h"
#include "controller/LiveView/StreamPlayWindowAlarmListener.h"
#include "controller/Playback/PlaybackAbilityManager.h"
#include "logical/DownloadInterface.h"
#include "ui/LiveView/SirensAndLights.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PtzQueue.h"
#include <map>

// Collects the address of each listed object under a readable name, so that two modules can
// compare what they find. As an inline function in a header it is compiled into the program and
// into the plug-in alike, and each copy asks the singletons from its own side. Equal addresses
// then mean that both sides use one object.
inline std::map<std::string, void*> FindSharedObjects()
{
    using namespace KestPlayWindow;
    using KestGUIToolkit::CObjectSingleton;
    // Names have to differ, because a map drops a second entry with the same key and that object
    // would go unchecked. PtzQueue::All() returns a reference, so its address is taken.
    return {
        {"host context", Fundo::CSingleton<CPlayWndHostContext>::Instance()},
        {"signal manager", CObjectSingleton<CPublicSignalManager>::Instance()},
        {"device pool", DevicePool::Instance()},
        {"clocks of recorders", RecorderClocks::Instance()},
        {"panels of a camera", CPTZWndSyncManager::Instance()},
        {"orders to cameras", &PtzQueue::All()},
        {"players that play backwards", KestGUIToolkit::CUiSingleton<CPlaybackAbilityManager>::Instance()},
        {"media filer", Fundo::CSingleton<MediaFiler>::Instance()},
        {"downloads", Fundo::CSingleton<DownloadInterface>::Instance()},
        {"door commands", Fundo::CSingleton<CDeviceCfgManager>::Instance()},
        {"record states", KestGUIToolkit::CUiSingleton<CGetDeviceRecordStateManager>::Instance()},
        {"alarms of cameras", Fundo::CSingleton<CStreamPlayWindowAlarmListener>::Instance()},
        {"sirens and lights", SirensAndLights::Instance()},
        {"voice talk", CObjectSingleton<CCameraVoiceTalkController>::Instance()},
    };
}
