#include "Hubstore/Hubstore.h"
#include "Site/Site.h"

hubstore::IAIWidget::IAIWidget(QWidget* parent) : QWidget(parent) {}

std::string hubstore::CDeviceInfoManger::getGroupCameraName(
    const std::string& channelNo, const std::string& deviceID) const
{
    const auto* camera = site::Site::Instance()->FindCamera(deviceID, std::atoi(channelNo.c_str()));
    return camera ? camera->GetName() : std::string();
}

template <> hubstore::CDeviceInfoManger* Fundo::CSingleton<hubstore::CDeviceInfoManger>::Instance()
{
    static hubstore::CDeviceInfoManger* const manager = new hubstore::CDeviceInfoManger;
    return manager;
}

template <> hubstore::AlarmTransfer* Fundo::CSingleton<hubstore::AlarmTransfer>::Instance()
{
    static hubstore::AlarmTransfer* const transfer = new hubstore::AlarmTransfer;
    return transfer;
}
