#include "ui/PTZ/PtzRoad.h"
#include "Device/DeviceKinds.h"
#include "Device/Panorama.h"
#include "Featurix/PtzAbility.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PtzBinding.h"

PtzRoad::ByCamera& PtzRoad::All()
{
    static auto* const roads = new ByCamera; // calls to a camera that hangs outlast the program's end
    return *roads;
}

static PtzRoad::ByCamera::key_type KeyOf(const kest7310::ICamera& camera) // another one may lie where it was removed
{
    return {&camera, camera.GetID()};
}

PtzRoad& PtzRoad::To(const kest7310::ICamera& camera) { return All()[KeyOf(camera)]; }

bool PtzRoad::IsFixed(const kest7310::ICamera& camera)
{
    const kest7310::CameraDeviceData owner = camera.GetDeviceData();
    if (device::IsAccessOrIntercom(owner.category) || owner.linkType == device::doorGateway) return true;
    if (camera.GetChannelData().channelKind == device::zeroChannel) return true;
    Featurix::PTZAbility ability;
    Featurix::PTZAbility::GetCachedAbility(ability, owner.serialNo, owner.version, camera.GetChannelNo());
    return ability.isFixed && !device::IsPanorama(camera); // a panorama's view turns
}

PtzRoad::Axes PtzRoad::AxesOf(uint32_t command)
{
    return command >= PtzCommand::Up      ? PanAndTilt
        : command <= PtzCommand::ZoomOut  ? Zoom
        : command <= PtzCommand::FocusFar ? Focus
                                          : Iris;
}

bool PtzRoad::CanLink(const kest7310::ICamera& camera)
{
    const auto road = All().find(KeyOf(camera));
    return road == All().end() || road->second.canLink;
}

void PtzRoad::Enqueue(std::function<void()> begin)
{
    m_waiting.push_back(std::move(begin));
    SendNext();
    TellWhetherBusy();
}

void PtzRoad::Answered()
{
    --m_unanswered;
    SendNext();
    TellWhetherBusy();
}

void PtzRoad::Sent()
{
    ++m_unanswered;
    TellWhetherBusy();
}

void PtzRoad::TellWhetherBusy()
{
    if (std::exchange(m_wasBusy, IsBusy()) != IsBusy()) emit CPTZWndSyncManager::Instance()->BusyChanged(this);
}

void PtzRoad::SendNext()
{
    while (!m_unanswered && !m_waiting.empty()) {
        const auto begin = std::move(m_waiting.front());
        m_waiting.pop_front();
        begin();
    }
}

void PtzRoad::Ask(std::function<bool()> ask)
{
    m_questions.push_back(std::move(ask));
    AskNext();
}

void PtzRoad::Told()
{
    --m_untold;
    AskNext();
}

void PtzRoad::AskNext()
{
    const int most = 5; // what the camera can do, and what runs there
    while (m_untold < most && !m_questions.empty()) {
        const auto ask = std::move(m_questions.front());
        m_questions.pop_front();
        m_untold += ask();
    }
}
