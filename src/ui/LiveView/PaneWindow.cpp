/*
 * Joins a play window's host to the parts in m_body. Calls from the host go on to a part or to a
 * controller, while signals of the widgets and controllers arrive at slots here or leave again as
 * signals of the window. Questions about its state are answered from the parts, ui.source and
 * showsPast, which picks the live picture or the past. Ending or starting a picture may destroy
 * the window, so several methods hold a QPointer and test it before they go on.
 */
#include "ui/LiveView/PaneWindow.h"
#include "Device/Errors.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/PanoramaSteps.h"
#include "QXNetSDK/PtzRecords.h"
#include "controller/LiveView/StreamPlayWindowAlarmListener.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/Pane/PaneCover.h"
#include "ui/LiveView/Pane/PaneDoors.h"
#include "ui/LiveView/Pane/PaneDrag.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneLive.h"
#include "ui/LiveView/Pane/PaneMarks.h"
#include "ui/LiveView/Pane/PaneMenus.h"
#include "ui/LiveView/Pane/PanePlayback.h"
#include "ui/LiveView/Pane/PanePtz.h"
#include "ui/LiveView/Pane/PaneTalk.h"
#include "ui/LiveView/Pane/PaneThermometry.h"
#include "ui/LiveView/Pane/PaneZeroChannel.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QApplication>
#include <QLabel>
#include <QPushButton>

// A queued connection copies its arguments and finds their types by name, so each string must
// match the spelling in the signal's signature. Registering again with the next window changes
// nothing.
static void RegisterChoices() // by the names that signals have for them: hosts may queue those
{
    qRegisterMetaType<CLiveViewController::CycleState>("CLiveViewController::CycleState");
    qRegisterMetaType<CLiveViewMenuMgr::LiveViewActionType>("CLiveViewMenuMgr::LiveViewActionType");
    qRegisterMetaType<CLiveViewMenuMgr::CheckActionType>("CLiveViewMenuMgr::CheckActionType");
    qRegisterMetaType<Panelstore::CItemType>("Panelstore::CItemType");
}

// Members are built in the order of the header, so m_body must stay declared ahead of the pointers
// that Find takes from it.
PaneWindow::PaneWindow(const PaneTraits& traits, const LiveActions& liveActions, const PlaybackActions& playbackActions,
    CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
    bool withPlayback)
    : QFrame(parent), PlayPane(traits),
      m_body(*this, liveViewPlugin, liveActions, playbackPlugin, playbackActions, withPlayback),
      m_hover(m_body.Find<PaneHover>()), m_menus(m_body.Find<PaneMenus>()), m_ptz(m_body.Find<PanePtz>()),
      m_live(m_body.Find<PaneLive>()), m_playback(m_body.Find<PanePlayback>()), m_doors(m_body.Find<PaneDoors>()),
      m_drag(m_body.Find<PaneDrag>()), m_talk(m_body.Find<PaneTalk>()), m_zeroChannel(m_body.Find<PaneZeroChannel>())
{
    RegisterChoices();
    setObjectName("m_pStreamPlayWindow_NotSelected");
    connect(ui.close, &QPushButton::clicked, this, &PaneWindow::OnCloseBtnClicked);
    // The window listens to its own signal: Continue() emits it, the host can hear it, and the
    // same emission starts the picture again.
    connect(this, &PaneWindow::signalBtnToPlay, this, &PaneWindow::onPlinqContinuePlay);
    connect(this, &PaneWindow::customContextMenuRequested, this, &PaneWindow::OnShowMenu);
    using Menu = CLiveViewMenuMgr;
    connect(ui.liveMenu, &Menu::SignalLiveViewActionTriggered, this, &PaneWindow::OnLiveViewActionTriggered);
    connect(ui.liveMenu, &Menu::siganlStreamTyperActionTriggered, this, &PaneWindow::onStreamTypeActionTriggered);
    using Gestures = COnScreenPtzController;
    connect(ui.gestures, &Gestures::SignalEZoomCtrl, this, &PaneWindow::OnEZoomControl);
    connect(ui.gestures, &Gestures::SignalDrawDigitalZoom, ui.preview, &CLiveViewController::OnDrawDigitalZoom);
    Hear(*ui.preview);
    connect(ui.preview, &CLiveViewController::SignalUpdateCycleState, this, &PaneWindow::SignalUpdateSingalCycleState);
}

// showsPast may be set only while ui.playback exists, since the pointer is followed here without a
// test. IsClipping doesn't ask showsPast and tests the pointer instead.
KestPlayWindow::SeenStream& PlayPane::GetSeen() const
{
    if (showsPast) return ui.playback->GetPlayer();
    return *ui.source;
}

// Call it once for each source: a second call would connect again and deliver each signal twice.
void PaneWindow::Hear(const PreviewController& source)
{
    connect(&source, &PreviewController::SignalUpdateLiveViewState, this, &PaneWindow::OnUpdateLiveViewState);
    connect(&source, &PreviewController::SignalShowErrorInfo, this, &PaneWindow::OnShowErrorInfo);
    connect(&source, &PreviewController::signalPlaySucceed, this, &PaneWindow::signalPlayResult);
    using Source = PreviewController;
    connect(&source, &Source::SignalRecordFinishFileState, this, &PaneWindow::SignalRecordFinishFileState);
}

// Qt also asks for the next focus when the focused widget hides or is disabled. Then the frame
// takes the focus itself and returns true; a plain Tab goes on to QFrame. isAncestorOf gives false
// for null, so focus isn't followed when nothing has it.
bool PaneWindow::focusNextPrevChild(bool next)
{
    const QWidget* focus = QApplication::focusWidget();
    const bool isLost = isVisible() && isAncestorOf(focus) && !(focus->isVisible() && focus->isEnabled());
    if (isLost) setFocus(Qt::ActiveWindowFocusReason); // it is back, as it was
    return isLost || QFrame::focusNextPrevChild(next);
}

void PaneWindow::SetGroupWidgets(const QList<QWidget*>& widgets) { m_drag->SetGroupWidgets(widgets); }
void PaneWindow::SetShowToolBarOnHover(bool isAllowed) { m_hover->SetShowToolBarOnHover(isAllowed); }
void PaneWindow::SetDisplayScale(int mode) { m_hover->SetDisplayScale(mode); }
void PaneWindow::SetPTZControlWnd(CPTZControlWnd* panel) { m_body.Tell(&PanePart::SetPTZControlWnd, panel); }

void PaneWindow::SetSelected(bool selected)
{
    if (selected) m_hover->Select();
    else isSteered = false; // the panel turns none of its views
}

bool PaneWindow::StartPreview(const std::string& elementID, int streamType, bool)
{
    return m_live->StartPreview(elementID, streamType);
}

bool PaneWindow::StartTurns(const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds)
{
    return m_live->StartCycle(cameraIDs, streamTypes, seconds);
}

bool PaneWindow::InsertCycleCamera(const std::string& cameraID, int streamType)
{
    return m_live->MaySee(cameraID) && ui.preview->InsertCycleCamera(cameraID, streamType);
}

bool PaneWindow::TemporaryPreview(const std::string& cameraID, int streamType)
{
    if (!m_live->MaySee(cameraID)) return false;
    // The start may end with the window deleted, and the failure path below still reads ui.
    const QPointer<QFrame> window = this;
    if (ui.preview->TemporaryPreview(cameraID, streamType)) return true;
    const kest7310::IElement* camera = window ? ui.preview->FindElement(cameraID) : nullptr;
    if (camera && ui.preview->IsCycling() && !ui.preview->GetPreviewCamera()) // its turn stays without a picture
        ui.title->SetTitleText(QString::fromStdString(camera->GetName()));
    return false;
}

bool PaneWindow::IsCameraInCycle(const std::string& cameraID) const
{
    // A copy is kept, because begin and end from two calls would belong to two different lists.
    const auto cameras = GetPreviewCycleQueue();
    return std::any_of(cameras.begin(), cameras.end(), [&](const auto* camera) { return camera->GetID() == cameraID; });
}

void PaneWindow::StopPreview() { m_live->CloseByHost(); }
void PaneWindow::StopCamera(const std::string& elementID) { m_live->StopCamera(elementID); }
kest7310::ICamera* PaneWindow::GetPreviewCamera() const { return ui.preview->GetPreviewCamera(); }

// Null when nothing runs. For a window of kind Task the source's element only tells that something
// runs; the result is then what was chosen, looked up by its ID.
kest7310::IElement* PaneWindow::GetShownElement() const
{
    kest7310::IElement* element = ui.source->GetElement();
    return element && kind == PaneKind::Task ? ui.source->FindElement(GetWantedCamera()) : element;
}

kest7310::IElement* PaneWindow::GetPastElement() const { return m_playback->GetShown(); }

bool PaneWindow::IsInstantPlaybacking() const
{
    return showsPast && ui.playback->IsPlaying() && !ui.playback->GetPlayer().IsReversePlaybacking();
}

bool PaneWindow::LooksBackAt(const std::string& elementID) const
{
    // Null stands for no camera and matches nothing, so the shown or the sought past may be
    // missing.
    const auto isIt = [&](const kest7310::IElement* past) { return past && past->GetID() == elementID; };
    return isIt(m_playback->GetShown()) || isIt(m_playback->GetSought());
}

bool PaneWindow::IsInUse() const
{
    return m_body.GetUses() & (PanePart::Recording | PanePart::Talking | PanePart::Typing);
}

bool PaneWindow::IsClipping() const { return ui.playback && ui.playback->GetPlayer().IsClips(); }

bool PaneWindow::IsOccupied() const
{
    // & binds tighter than ||, so this reads: in use, or one of the two further bits is set.
    return IsInUse() || m_body.GetUses() & (PanePart::LookingBack | PanePart::Zoomed);
}

bool PaneWindow::IsCovered() const { return m_live->IsCovered(); }
bool PaneWindow::WaitsForUser() const { return m_live->WaitsForUser(); }
bool PaneWindow::AsksForPast() const { return m_body.Find<PaneCover>()->AsksForPast(); }
// All four must hold. A window whose camera has failed shows no picture, yet isn't free while its
// wanted camera is kept.
bool PaneWindow::IsFree() const
{
    const bool looksBack = m_playback->GetUses() & PanePart::LookingBack;
    return !ui.source->GetElement() && !looksBack && GetWantedCamera().empty() && !WaitsForUser();
}

// The order of the tests decides: a covered window that records gives 4, while a covered one that
// only looks back gives 1, since IsCovered is asked before IsOccupied. A plain live picture gives
// 2, a zoomed one 3.
int PaneWindow::CountLoss() const
{
    if (IsFree()) return 0;
    if (IsInUse()) return 4;
    if (IsCovered()) return 1;
    return IsOccupied() ? 3 : 2;
}

std::string PaneWindow::GetWantedCamera() const { return m_live->GetWantedCamera(); }
void PaneWindow::StartAnalogVoiceTalk(int voiceChannel) { m_talk->StartAnalogVoiceTalk(voiceChannel); }
bool PaneWindow::EndMouseMode() { return m_ptz->EndMouseMode(); }
void PaneWindow::ScaleZeroChannel(int x, int y) { m_zeroChannel->Scale({x, y}); }

void PaneWindow::StartInstantPlayback(kest7310::IElement* element, int secondsBack)
{
    m_playback->StartInstantPlayback(element, secondsBack);
}

// Whole seconds are passed: 10:00:05.900 starts from 10:00:05. They count from the epoch in UTC,
// so the time zone held in the QDateTime is already allowed for.
void PaneWindow::StartPlaybackFrom(kest7310::ICamera* camera, const QDateTime& time)
{
    m_playback->StartPlaybackFrom(camera, time.toSecsSinceEpoch());
}

void PaneWindow::StartInstantPlaybackAt(kest7310::ICamera* camera, int seconds, const QDateTime& reference)
{
    m_playback->StartInstantPlaybackAt(camera, seconds, reference.toSecsSinceEpoch());
}

void PaneWindow::DownloadInstantPlaybackFiles(const std::string& component) { m_playback->Download(component); }

// With false, the notice about the clip is left out and the playback part gets the same false. The
// cover's GiveUpPast runs in both cases.
void PaneWindow::ReturnToLiveView(bool stopPlayback)
{
    if (stopPlayback) m_live->TellClipEnds(tr("The live picture is back"));
    m_body.Find<PaneCover>()->GiveUpPast();
    m_playback->ReturnToLiveView(stopPlayback);
}

void PaneWindow::SetReturnToLiveViewOnFailure(bool returns) { m_playback->SetReturnToLiveViewOnFailure(returns); }

void PaneWindow::ClearHostPlugins()
{
    for (PreviewController* source : findChildren<PreviewController*>()) source->ForgetPlugin();
    m_playback->ForgetPlugin();
}

int PaneWindow::DoLiveViewAction(int action)
{
    if (action == CLiveViewMenuMgr::Screenshot) return ui.source->CaptureToFile();
    // For an action other than StartRecording the left side is already true, so nothing runs and
    // the result is 1.
    return action != CLiveViewMenuMgr::StartRecording || ui.source->SwitchRecord();
}

int PaneWindow::DoPlaybackAction(int action)
{
    using Past = KestPlayWindow::PlaybackMenuParam;
    if (action == Past::Screenshot && showsPast) return ui.playback->GetPlayer().Capture();
    if (action == Past::Recording && showsPast) return ui.playback->GetPlayer().SwitchClips();
    if (action == Past::SwitchToLiveView) m_playback->ReturnToLiveView(true);
    return 1;
}

void PaneWindow::Do3DPosition(const tagKB3DPTZCONTROL* frame, bool stop) { m_ptz->Do3DPosition(frame, stop); }

bool PaneWindow::StopVoiceTalkIfTalking()
{
    m_talk->StopVoiceTalk();
    return true;
}

// A window without turns is done once its playback has stopped. With turns, a past that is still
// shown stays in view and only the controller behind it stops; otherwise the preview is closed.
void PaneWindow::StopPlaybackAndLog()
{
    const QPointer<QFrame> window = this;
    m_playback->StopPlayback();
    if (!window || !ui.preview->IsCycling()) return;
    if (showsPast) ui.preview->StopLiveView();
    else StopPreview();
}

void PaneWindow::ForgetRememberedCamera() { m_playback->ForgetRememberedCamera(); }

std::string PaneWindow::GetFirstPreviewCameraId() const
{
    const std::list<kest7310::ICamera*> cameras = GetPreviewCycleQueue();
    return cameras.empty() ? std::string() : cameras.front()->GetID();
}

QRect PaneWindow::GetDisplayRect() const { return ui.live->geometry(); }

bool PaneWindow::StartPreviewInWindow(kest7310::ICamera* camera, HWND window, int streamType)
{
    return camera && m_live->StartPreview(camera->GetID(), streamType, window);
}

// QRect::bottom is the last row inside, hence y - 1: a picture from row 0 to 479 with the bar at
// 440 ends at 439 and is 440 high. qMin keeps a bar at 500 from stretching it beyond 479. Both
// positions must be relative to the same parent.
QRect PaneWindow::GetVisibleVideoRect() const
{
    QRect picture = GetDisplayRect();
    if (ui.bar && ui.bar->isVisible()) picture.setBottom(qMin(picture.bottom(), ui.bar->y() - 1));
    return picture;
}

bool PaneWindow::IsStreamKeyErrorPair(int firstCode, int secondCode)
{
    return device::Error{firstCode, secondCode} == device::wrongStreamKey;
}

// Fine steps grow by .001, from .005 at speed 1 to .011 at speed 7, and are 0 outside that range.
// The other two read one component of HoldCommand, where a negative speed counts as 0 and nothing
// is capped here.
float PaneWindow::GetEagleSpeedStep(int kind, int speed)
{
    switch (kind) {
    case EagleStepFine: return speed < 1 || speed > 7 ? 0 : float(speed) * .001F + .004F;
    case EagleStepZoom: return KestPlayWindow::HoldCommand(PtzCommand::ZoomIn, qMax(0, speed)).zoom;
    case EagleStepTurn: return KestPlayWindow::HoldCommand(PtzCommand::Right, qMax(0, speed)).right;
    default: return 0;
    }
}

// The address of the points in use, not a copy. The part is used without a null test, so the body
// must have one.
CLiveManualThermometryData* PaneWindow::GetManualThermometryDataObject() const
{
    return &m_body.Find<PaneThermometry>()->GetPoints();
}

void PaneWindow::SetManualThermometryDataObject(CLiveManualThermometryData* points)
{
    m_body.Find<PaneThermometry>()->SetPoints(points);
}

void PaneWindow::ShowTipText(const QString& text)
{
    if (!text.isEmpty()) m_body.Find<PaneCover>()->ShowTip(text);
}

void PaneWindow::ShowContinuePlayButton()
{
    // Copied before StopPreview and put back after it, so that the offer is for the same camera
    // whatever the stop clears. The button leads through signalBtnToPlay to ContinuePlay.
    const std::string wanted = GetWantedCamera();
    const QPointer<QFrame> window = this;
    StopPreview();
    if (!window) return;
    m_live->SetWantedCamera(wanted);
    if (const auto* element = ui.preview->FindElement(wanted))
        ui.title->SetTitleText(QString::fromStdString(element->GetName()));
    m_body.Find<PaneCover>()->OfferToGoOn();
}

void PaneWindow::ShowCloudLimitNotice(kest7310::ICamera* camera)
{
    const QPointer<QFrame> window = this;
    // Without a camera nothing is stopped. The pointer is used again after StopPreview, so the
    // camera must outlive the stop.
    if (!camera) return;
    StopPreview();
    if (window) m_live->OfferToGoOn(*camera, 0);
}

bool PaneWindow::IsPlayButtonShown() const { return !showsPast && m_body.Find<PaneCover>()->IsOffer(); }
void PaneWindow::SyncPTZPanelState() { m_ptz->SyncPTZPanelState(); }

void PaneWindow::SetExtraAction(QAction* action) { m_live->SetExtraAction(action); }

void PaneWindow::SetInstantPlaybackEntryText(const QString& text) { m_menus->SetInstantPlaybackText(text); }
void PaneWindow::SetCloseButtonSuppressed() { m_hover->SuppressCloseButton(); }

// The alarm goes to the shared listener whichever camera this window shows, and to the marks only
// where the window has that part.
void PaneWindow::UpdateAlarmState(const kest7310::StrGUID& channelID, const std::string&,
    kest7310::Alarm::AlarmType type, bool begins, const QString& name)
{
    Fundo::CSingleton<KestPlayWindow::CStreamPlayWindowAlarmListener>::Instance()->CollectCameraAlarms(
        channelID, type, begins, name);
    if (auto* marks = m_body.Find<PaneMarks>()) marks->ShowCameraAlarm(channelID, type, begins, name);
}

void PaneWindow::SetElectricLock(bool isOpen) { m_doors->SetElectricLock(isOpen); }
void PaneWindow::SetAlarmLamp(bool isOn) { m_doors->SetAlarmLamp(isOn); }
bool PaneWindow::GetOtherStatus(int login, AlarmHostOutput which, bool& isOn)
{
    return PaneDoors::GetOtherStatus(login, which, isOn);
}

void PaneWindow::onPlinqContinuePlay() { m_live->ContinuePlay(); }
// The window may be gone when this returns, so nothing may follow it.
void PaneWindow::OnCloseBtnClicked() { m_live->StopByUser(); }

void PaneWindow::OnUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView)
{
    m_live->OnUpdate(eventLiveView);
}

void PaneWindow::OnShowErrorInfo(int iFirstErrorCode, int iSecondErrorCode)
{
    m_live->ShowStartFailure({iFirstErrorCode, iSecondErrorCode});
}

void PaneWindow::OnEZoomControl(float fLefPer, float fTopPer, float fRightPer, float fBottomPer)
{
    m_ptz->OnEZoomControl(fLefPer, fTopPer, fRightPer, fBottomPer);
}

// The point comes relative to this frame, but the menu is placed on the screen.
void PaneWindow::OnShowMenu(const QPoint& ptShow) { m_menus->Show(mapToGlobal(ptShow)); }

void PaneWindow::OnLiveViewActionTriggered(
    CLiveViewMenuMgr::LiveViewActionType enumActionType, int iRelayTime, uint iVoiceChannel)
{
    m_menus->Choose(enumActionType, {iRelayTime, int(iVoiceChannel)});
}

void PaneWindow::onStreamTypeActionTriggered(CLiveViewMenuMgr::CheckActionType enumActionType)
{
    m_menus->ChooseStream(enumActionType);
}

// True says that the entry has a signal, not that a host has acted on it. Directly connected hosts
// run before the return.
bool PaneWindow::Ask(int entry, const std::string& cameraID)
{
    switch (entry) {
    case CLiveViewMenuMgr::CameraStatus: emit SignalShowStreamState(cameraID); return true;
    case CLiveViewMenuMgr::RemoteConfiguration: emit SignalShowStreamConfig(cameraID); return true;
    case CLiveViewMenuMgr::VCAConfig: emit SignalShowStreamVCAConfig(cameraID); return true;
    case CLiveViewMenuMgr::Synchronization: emit signalCheckTime(cameraID); return true;
    case CLiveViewMenuMgr::BasicSettings: emit SignalProxyWebConfig(cameraID); return true;
    case CLiveViewMenuMgr::AdvancedConfig: emit SignalMoreRemConfig(cameraID); return true;
    default: return false;
    }
}
