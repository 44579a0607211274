#include "Site/HttpAccess.h"
#include "Site/Tree.h"

namespace site {

ElementDeviceRecord DeviceState::Describe() const
{
    ElementDeviceRecord record;
    record.deviceID = data.id;
    record.category = data.category;
    record.reverseMode = data.reverseMode;
    record.deviceType = data.type;
    record.serialNo = data.serialNo;
    record.linkType = data.linkType;
    record.address = data.address;
    record.accessMode = data.accessMode;
    const HttpAccess access = Site::Instance()->Get<HttpAccess>(data.id);
    record.userName = access.user;
    record.password = access.password;
    return record;
}

namespace {

struct Task final : ElementOf<kest7310::ITask> {
    using ElementOf::ElementOf;
    TaskDownloadFileRecord GetTaskRecord() const override
    {
        TaskDownloadFileRecord record;
        record.deviceID = m_channel.deviceID;
        record.deviceName = m_device->data.name;
        record.taskID = m_channel.id;
        record.name = m_channel.name;
        return record;
    }
};

struct AnalyzeChannel final : ElementOf<kest7310::IAnalyzeChannel> {
    using ElementOf::ElementOf;
    std::string GetTaskID() const override { return m_channel.taskID; }
};

} // namespace

std::shared_ptr<Element> MakeElement(
    const Channel& channel, const std::string& groupName, std::shared_ptr<const DeviceState> device)
{
    switch (channel.type) {
    case kest7310::AudioElement:
        return std::make_shared<ElementOf<kest7310::IAudioInput>>(channel, groupName, std::move(device));
    case kest7310::TaskElement: return std::make_shared<Task>(channel, groupName, std::move(device));
    case kest7310::AnalyzeChannelElement:
        return std::make_shared<AnalyzeChannel>(channel, groupName, std::move(device));
    default: return std::make_shared<Camera>(channel, groupName, std::move(device));
    }
}

} // namespace site
