#pragma once
#include "Panelstore/Messages.h"

namespace KestPlayWindow {

// Notes what the user did with a camera. The device's record comes along because fetching it anew can take a while.
inline void WriteCameraLog(kest7310::OperationLogStruct::LogType type, const kest7310::CameraDeviceData& device,
    const kest7310::ICamera& camera)
{
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLog(type, device.deviceID,
        device.category, camera.GetParentName(), camera.GetName(), kest7310::LocalLog::Camera, camera.GetID(), {}, {},
        {});
}

inline void WriteTaskLog(kest7310::OperationLogStruct::LogType type, const kest7310::ITask& task) // the same
{
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLog(type, task.GetDeviceID(),
        kest7310::Device::DeviceCategory(task.GetDeviceRecord().category), task.GetParentName(), task.GetName(),
        kest7310::LocalLog::Task, task.GetID(), {}, {}, {});
}

} // namespace KestPlayWindow
