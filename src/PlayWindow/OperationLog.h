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

// Notes what the user did with an analysis task or a microphone.
inline void WriteElementLog(kest7310::OperationLogStruct::LogType type, kest7310::LocalLog::ElementType elementType,
    const kest7310::IElement& element)
{
    Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()->writeOperationLog(type, element.GetDeviceID(),
        kest7310::Device::DeviceCategory(element.GetDeviceRecord().category), element.GetParentName(),
        element.GetName(), elementType, element.GetID(), {}, {}, {});
}

} // namespace KestPlayWindow
