/*
 * Finds out whether the playing camera can follow people and whether it does so now, and switches
 * it. UpdateTrackMenu asks in the background and hands the answer to the menu; Act, Switch and
 * OnSwitched carry out an order, and a camera that refuses because it is zoomed in can be zoomed
 * out and ordered again. m_question belongs to the reading and m_order to the switching, and both
 * end when the preview stops.
 */
#include "ui/LiveView/Pane/PaneTracking.h"
#include "Device/DeviceBlock.h"
#include "Device/Errors.h"
#include "Featurix/PtzAbility.h"
#include "PlayWindow/OneByOne.h"
#include "PlayWindow/Question.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/DeviceCfgManager.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PtzQueue.h"
#include <cstring>

using KestPlayWindow::CLiveViewEvent;
using KestPlayWindow::InBackground;

static const int trackingSwitch = 4; // in its block

// These wait for the device.
static bool IsSupported(int login, int channel, const std::string& serialNo, const std::string& version)
{
    Featurix::EventAbility ability;
    uint32_t error = 0;
    // A stored answer saves the request to the device.
    if (Featurix::EventAbility::GetTrackAbility(ability.track, serialNo, version, channel))
        return ability.track.supported;
    const bool isKnown = Featurix::EventAbility::GetEventAbility(ability, error, login, channel);
    // A device that doesn't know the request has answered as well, so its no is stored. Other
    // errors aren't, and the next call asks again.
    if (isKnown || int(error) == device::notSupported.code)
        Featurix::EventAbility::SaveTrackAbility(ability.track, serialNo, version, channel);
    return ability.track.supported;
}

static void ZoomOut(int login, int channel)
{
    device::ChangeBlock(login, channel, device::zoomBlock, [](std::string& bytes) {
        const uint16_t whole = 1;
        std::memcpy(&bytes[6], &whole, sizeof whole);
    });
}

PaneTracking::PaneTracking(PlayPane& pane) : PanePart(pane)
{
    const CLiveViewController* preview = pane.ui.preview;
    connect(preview, &CLiveViewController::SignalUpdateLiveViewState, this, [=](const CLiveViewEvent& event) {
        const kest7310::ICamera* camera = preview->GetPreviewCamera();
        if (camera && event.GetState() == CLiveViewEvent::Playing) UpdateTrackMenu(*camera);
    });
    connect(CPTZWndSyncManager::Instance(), &CPTZWndSyncManager::BusyChanged, this,
        [=](const PtzQueue* queue) { // a hand at the panel ends it
            // Nothing is asked while the entry says off, for then there is nothing that a hand
            // could end. The state is read once the queue of this very camera has become idle.
            const kest7310::ICamera* camera = m_isSupported && Follows() ? preview->GetPreviewCamera() : nullptr;
            if (camera && queue == &PtzQueue::To(*camera) && !queue->IsBusy()) UpdateTrackMenu(*camera);
        });
}

void PaneTracking::MenuOpens(const kest7310::ICamera& camera)
{
    m_pane.ui.liveMenu->SetActionVisible(CLiveViewMenuMgr::AutoTracking, m_isSupported);
    UpdateTrackMenu(camera); // a hand at the panel ends it; or the first answer was lost
}

void PaneTracking::PreviewStops()
{
    // The next camera counts as unable until its own answer comes. An order still under way finds
    // its picture gone in OnSwitched.
    m_isSupported = false;
    m_question.End();
    m_order.End();
}

void PaneTracking::UpdateTrackMenu(const kest7310::ICamera& camera)
{
    const kest7310::CameraDeviceData device = camera.GetDeviceData();
    InBackground(
        m_question.Renew(),
        [login = camera.GetUserID(0), channel = camera.GetChannelNo(), serialNo = device.serialNo,
            version = device.version] {
            if (!IsSupported(login, channel, serialNo, version)) return std::pair(false, Unknown);
            const std::string bytes = device::ReadBlock(login, channel, device::trackingBlock);
            // An empty block means that the state couldn't be read: the entry is shown, but keeps
            // the state it had. Any value other than 0 counts as On.
            return std::pair(true, bytes.empty() ? Unknown : bytes[trackingSwitch] ? On : Off);
        },
        [this](const std::pair<bool, State>& answer) {
            m_isSupported = answer.first;
            onShowTrackEnableResult(answer.second);
        });
}

void PaneTracking::onShowTrackEnableResult(State state)
{
    m_pane.ui.liveMenu->SetActionVisible(CLiveViewMenuMgr::AutoTracking, m_isSupported);
    if (state != Unknown) m_pane.ui.liveMenu->SetAutoTrackingState(state == Off);
}

bool PaneTracking::Follows() const
{
    const QAction* entry = m_pane.ui.liveMenu->GetAction(CLiveViewMenuMgr::AutoTracking);
    return entry && KestPlayWindow::ActionSet::IsOn(*entry);
}

bool PaneTracking::Act(int entry, const EntryDetails&)
{
    if (entry != CLiveViewMenuMgr::AutoTracking) return false;
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    // The order is the opposite of what the entry says. While another one waits, the choice is
    // taken without effect.
    if (camera && !m_order.IsWaiting()) Switch(*camera, !Follows(), false);
    return true;
}

void PaneTracking::Switch(const kest7310::ICamera& camera, bool on, bool zoomsOut)
{
    InBackground(this,
        KestPlayWindow::OneByOne(camera.GetID(),
            [login = camera.GetUserID(0), channel = camera.GetChannelNo(), on, zoomsOut] {
                // Both steps share one task, so the zoom is changed before the switch is sent.
                if (zoomsOut) ZoomOut(login, channel);
                return device::ChangeBlock(
                    login, channel, device::trackingBlock, [on](std::string& bytes) { bytes[trackingSwitch] = on; });
            }),
        [this, &camera, on, picture = QPointer<QObject>(m_order.Renew())](bool isDone) {
            OnSwitched(camera, !isDone ? Unknown : on ? On : Off, picture);
        });
}

void PaneTracking::OnSwitched(const kest7310::ICamera& camera, State state, const QPointer<QObject>& picture)
{
    // If a switch from Off is refused, the entry still says Off and listeners get Off. Once the
    // picture is gone the entry may speak of another camera, so they get Unknown.
    const State now = state != Unknown || !picture ? state : Follows() ? On : Off; // refused: as it was
    KestPlayWindow::CallOnGui([now] { // whoever hears of it may close the window
        emit Fundo::CSingleton<KestPlayWindow::CDeviceCfgManager>::Instance()->SignalTrackEnableFinished(now);
    });
    if (picture) m_question.End();                                                      // it was asked before
    else if (m_pane.ui.preview->GetPreviewCamera() == &camera) UpdateTrackMenu(camera); // it has started again
    if (picture && state != Unknown) onShowTrackEnableResult(state);
    if (picture && state == Unknown && Fundo::Error::GetLastError() == device::zoomedIn) {
        const auto answer = question::Ask(m_pane.Frame(), CLiveViewController::tr("Information"),
            CLiveViewController::tr("TheCurrentMultiplierqbFOgRhi"), QObject::tr("Zoom out"));
        // The picture may have ended while the question was open, so it is checked again before
        // the camera is used. The return matters too: Switch has just renewed m_order, and the End
        // below would cut off the new order.
        if (picture && answer == question::Yes) return Switch(camera, true, true);
    } else if (state == Unknown) {
        KestPlayWindow::TellFailure(m_pane.Frame(), camera, m_pane.Text("OperationFailed"));
    }
    if (picture) m_order.End(); // not before: a second choice would ask the user twice
}
