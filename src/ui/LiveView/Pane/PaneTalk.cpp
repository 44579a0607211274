/*
 * Starts and ends two-way audio from one play window and shows its state in the menu and the hover
 * bar. The talk controller is a singleton, so each pane listens to its signals and draws its state
 * anew, whoever caused the change. Two kinds of talk start at once; the one beside the camera
 * first asks the device for its voice channels in the background. Until the answer comes, m_asked
 * holds the number of that choice, and resetting it to -1 withdraws the request.
 */
#include "ui/LiveView/Pane/PaneTalk.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "Featurix/Intercom.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PanePlayback.h"
#include "ui/LiveView/StreamPlayStateBar.h"

using KestPlayWindow::CLiveViewEvent;
using KestPlayWindow::HasRight;
using KestPlayWindow::Right;
using TalkController = CCameraVoiceTalkController;

// Which menu entry stands for which kind of talk. Act looks up the kind here, and the same rows
// set the state of the entries, so a new kind needs a row for both.
static const struct {
    CLiveViewMenuMgr::LiveViewActionType entry;
    TalkController::Kind kind;
} s_entries[] = {
    {CLiveViewMenuMgr::StartAudio, TalkController::ToDevice},
    {CLiveViewMenuMgr::StartIPTwoWayAudio, TalkController::ToCamera},
    {CLiveViewMenuMgr::ChannelVoiceTalk, TalkController::BesideCamera},
};

PaneTalk::PaneTalk(PlayPane& pane, PaneHover& hover, PanePlayback& playback)
    : PanePart(pane), m_hover(hover), m_playback(playback),
      m_talks(*KestGUIToolkit::CObjectSingleton<TalkController>::Instance())
{
    for (const auto signal :
        {&TalkController::SignalCameraVoiceTalkStateChanged, &TalkController::SignalIPCameraVoiceTalkStateChanged,
            &TalkController::SignalAnalogChannelVoiceTalkStateChanged})
        connect(&m_talks, signal, this, [this] { OnUpdateVoiceTalkState(); });
    connect(pane.ui.preview, &CLiveViewController::SignalUpdateLiveViewState, this,
        [this](const CLiveViewEvent& event) { OnUpdate(event); });
}

bool PaneTalk::Act(int entry, const EntryDetails& details)
{
    const auto* found =
        std::find_if(std::begin(s_entries), std::end(s_entries), [=](const auto& each) { return each.entry == entry; });
    if (found == std::end(s_entries)) return false;
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    if (!camera) return true;
    const bool isBeside = found->kind == TalkController::BesideCamera;
    // Any of these entries withdraws a request that still waits. If it is the same entry again,
    // and no later choice was made elsewhere, that is all the user wants: the second click cancels
    // instead of asking anew.
    const bool isAsked = m_talks.IsLastChoice(std::exchange(m_asked, -1)) && isBeside;
    const bool ends = isAsked || m_talks.IsTalkingWith(*camera, found->kind);
    // The right is needed to begin, not to end, so a talk can be stopped even after the right was
    // taken away.
    const bool begins = !ends && HasRight(camera->GetID(), Right::TwoWayAudio, m_pane.Frame());
    if (ends) m_talks.StopVoiceTalk(*camera);
    else if (begins && isBeside) StartBeside(*camera);
    else if (begins) Start(*camera, found->kind, details.voiceChannel);
    OnUpdateVoiceTalkState();
    // Last, because the window may be gone after a call to the playback part.
    if (begins) m_playback.GiveUpSearch();
    return true;
}

void PaneTalk::Start(const kest7310::ICamera& camera, Kind kind, int voiceChannel, bool pausesDetection)
{
    m_talks.StartVoiceTalk(TalkController::Describe(
        camera, kind, voiceChannel, m_pane.ui.preview->GetPlinqSession(), m_pane.Frame(), pausesDetection));
}

void PaneTalk::StartBeside(const kest7310::ICamera& camera)
{
    // The number marks this request, so that its answer can be told from that of an earlier or
    // later one.
    m_asked = m_talks.Choose();
    KestPlayWindow::InBackground(
        this,
        [login = camera.GetUserID(0), channel = camera.GetChannelData().sdkChannel] {
            Featurix::CSingleVideoInputChannelNode input;
            Fundo::Error::SetLastError({}); // it stays so when the device has answered
            return input.GetSingleVideoInputCfg(login, channel) ? input.voiceChannels : std::vector<int32_t>();
        },
        [this, &camera, choice = m_asked](const std::vector<int32_t>& voiceChannels) {
            // A late answer is dropped if this pane has withdrawn the request or another choice
            // has followed. This test must stay ahead of any use of the camera, which is held by
            // reference: PreviewStops resets m_asked before the camera can change.
            if (m_asked != choice || !m_talks.IsLastChoice(choice)) return;
            m_asked = -1;
            // The first channel is taken: of 3 and 4 the talk uses 3. An empty list has two
            // causes, told apart by the error: none set means the device answered but offers no
            // channel, any other means that asking failed.
            if (!voiceChannels.empty()) Start(camera, TalkController::BesideCamera, voiceChannels.front());
            else if (Fundo::Error::GetLastError() == device::Error())
                KestPlayWindow::TellFailure(m_pane.Frame(), camera, QObject::tr("DeviceNotSupportediDbsFCJu"));
            else KestPlayWindow::TellFailure(m_pane.Frame(), camera, TalkController::tr("FailedToEnableVoiceTalk"));
            OnUpdateVoiceTalkState();
        });
}

void PaneTalk::StartAnalogVoiceTalk(int voiceChannel)
{
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    if (!camera || !HasRight(camera->GetID(), Right::TwoWayAudio, m_pane.Frame())) return;
    // A running talk, even one of another window, is not replaced here; the user is told and has
    // to end it first.
    if (m_talks.IsTalking())
        return KestPlayWindow::Messages()->ShowInfoAtRightBottomANDAddEvent(
            m_pane.Text("TheDeviceIsUnderTwo-wayAudio"), m_pane.Frame());
    Start(*camera, TalkController::ToDevice, voiceChannel, true);
    OnUpdateVoiceTalkState();
    m_playback.GiveUpSearch();
}

void PaneTalk::StopVoiceTalk()
{
    m_talks.StopCurrentVoiceTalk();
    OnUpdateVoiceTalkState();
}

void PaneTalk::PreviewStops()
{
    // Withdraws a waiting request, too. Otherwise its answer would open the microphone for a
    // picture that is no longer seen.
    m_asked = -1;
    m_talks.OnPreviewStops(m_pane.Frame());
}

void PaneTalk::OnUpdate(const CLiveViewEvent& event)
{
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    const int state = event.GetState();
    // Passed on before the camera is compared, so this exception reaches the controller even when
    // this window shows another camera or none.
    if (state == CLiveViewEvent::VoiceTalkException && event.GetSecondErrorCode() == 0)
        return m_talks.NotifyVoiceTalkException(event.GetCameraID());
    if (!camera || camera->GetID() != event.GetCameraID()) return; // the former one's talk has ended with it
    // A lost stream ends the session of the talk just for devices reached through the cloud; with
    // other access modes the talk is left as it is.
    const bool isSessionLost = state == CLiveViewEvent::Lost && camera->GetDeviceData().accessMode == device::cloud;
    if (isSessionLost) m_talks.OnSessionLost(*camera);
    else if (state == CLiveViewEvent::TwoWayAudioFailed) m_talks.StopVoiceTalk(*camera); // PaneLive tells why
}

void PaneTalk::OnUpdateVoiceTalkState()
{
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    const auto isTalking = [&](Kind kind) {
        // Waiting for the device's answer already counts as talking beside the camera, so the
        // entry looks switched on and can be used to cancel.
        return (m_talks.IsLastChoice(m_asked) && kind == TalkController::BesideCamera)
            || (camera && m_talks.IsTalkingWith(*camera, kind));
    };
    for (const auto& [entry, kind] : s_entries) m_pane.ui.liveMenu->SetTalkState(entry, isTalking(kind));
    const int channels = camera ? camera->GetDeviceData().voiceChannelCount : 0, unlikely = 100;
    // No channels are offered during a talk with the device, as one is in use. A count above 100
    // is not believed and becomes 2: 8 gives 8 entries, 255 gives 2.
    m_pane.ui.liveMenu->BuildChannelMenu(isTalking(TalkController::ToDevice) ? 0 : channels > unlikely ? 2 : channels);
    // The bar shows a talk that is open, not one that is still being asked for.
    m_hover.SetState(CStreamPlayStateBar::Talk, camera && m_talks.IsOpen(*camera));
}
