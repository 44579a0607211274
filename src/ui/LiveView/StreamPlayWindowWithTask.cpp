#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui/LiveView/PaneDoors.h"
#include "ui/LiveView/PaneDrag.h"
#include "ui/LiveView/PaneHover.h"
#include "ui/LiveView/PaneLive.h"
#include "ui/LiveView/PaneMenus.h"
#include "ui/LiveView/PanePlayback.h"
#include "ui/LiveView/PanePtz.h"
#include "ui/LiveView/PaneTalk.h"
#include "ui/LiveView/PaneZeroChannel.h"

static const PaneTraits traits{"CStreamPlayWindowWithTaskDragFrom", 1, 100, false, false};

CStreamPlayWindowWithTask::CStreamPlayWindowWithTask(const QList<CLiveViewMenuMgr::LiveViewActionType>& liveActions,
    const QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType>& playbackActions,
    CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
    bool withPlayback, int, bool)
    : QFrame(parent), PaneOf(::traits),
      m_body(*this, liveViewPlugin, liveActions, playbackPlugin, playbackActions, withPlayback),
      m_hover(m_body.Find<PaneHover>()), m_menus(m_body.Find<PaneMenus>()), m_ptz(m_body.Find<PanePtz>()),
      m_live(m_body.Find<PaneLive>()), m_playback(m_body.Find<PanePlayback>()), m_doors(m_body.Find<PaneDoors>()),
      m_drag(m_body.Find<PaneDrag>()), m_talk(m_body.Find<PaneTalk>()), m_zeroChannel(m_body.Find<PaneZeroChannel>())
{
    setObjectName("m_pStreamPlayWindow_NotSelected");
    m_body.Connect(this);
}

void CStreamPlayWindowWithTask::SetGroupWidgets(const QList<QWidget*>& widgets) { m_drag->SetGroupWidgets(widgets); }
void CStreamPlayWindowWithTask::SetShowToolBarOnHover(bool isAllowed) { m_hover->SetShowToolBarOnHover(isAllowed); }
void CStreamPlayWindowWithTask::SetDisplayScale(int mode) { m_hover->SetDisplayScale(mode); }
void CStreamPlayWindowWithTask::SetPTZControlWnd(CPTZControlWnd* panel)
{
    m_body.Each([panel](PanePart& part) {
        part.SetPTZControlWnd(panel);
        return false;
    });
}

void CStreamPlayWindowWithTask::SetSelected(bool selected)
{
    if (selected) m_hover->Select();
}

bool CStreamPlayWindowWithTask::StartPreview(const std::string& elementID, int streamType, bool)
{
    return m_live->StartPreview(elementID, streamType);
}

bool CStreamPlayWindowWithTask::StartPreviewInWindow(
    const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds)
{
    return m_live->StartCycle(cameraIDs, streamTypes, seconds);
}

void CStreamPlayWindowWithTask::StopPreview() { m_live->StopPreview(); }
void CStreamPlayWindowWithTask::StopCamera(const std::string& elementID) { m_live->StopCamera(elementID); }
kest7310::ICamera* CStreamPlayWindowWithTask::GetPreviewCamera() const { return ui.preview->GetPreviewCamera(); }
std::string CStreamPlayWindowWithTask::GetWantedCamera() const { return m_live->GetWantedCamera(); }
void CStreamPlayWindowWithTask::StartAnalogVoiceTalk(int voiceChannel) { m_talk->StartAnalogVoiceTalk(voiceChannel); }
void CStreamPlayWindowWithTask::ScaleZeroChannel(int x, int y) { m_zeroChannel->Scale({x, y}); }

void CStreamPlayWindowWithTask::StartInstantPlayback(kest7310::IElement* element, int secondsBack)
{
    m_playback->StartInstantPlayback(element, secondsBack);
}

bool CStreamPlayWindowWithTask::StartAccessDevicePlayback(
    kest7310::ICamera* camera, const time_t& begin, const time_t& end)
{
    return m_playback->PlayByTime(camera, begin, end);
}

void CStreamPlayWindowWithTask::StartInstantPlaybackAt(
    kest7310::ICamera* camera, int seconds, const QDateTime& reference)
{
    m_playback->StartInstantPlaybackAt(camera, seconds, reference.toSecsSinceEpoch());
}

void CStreamPlayWindowWithTask::DownloadInstantPlaybackFiles(const std::string& component)
{
    if (showsPast) m_playback->Download(component);
}

void CStreamPlayWindowWithTask::ReturnToLiveView(bool stopPlayback) { m_playback->ReturnToLiveView(stopPlayback); }
void CStreamPlayWindowWithTask::SetReturnToLiveViewOnFailure(bool returns)
{
    m_playback->SetReturnToLiveViewOnFailure(returns);
}

void CStreamPlayWindowWithTask::ClearHostPlugins()
{
    ui.preview->ForgetPlugin();
    ui.taskPreview->ForgetPlugin();
    m_playback->ForgetPlugin();
}

void CStreamPlayWindowWithTask::SetElectricLock(bool isOpen) { m_doors->SetElectricLock(isOpen); }
void CStreamPlayWindowWithTask::SetAlarmLamp(bool isOn) { m_doors->SetAlarmLamp(isOn); }
bool CStreamPlayWindowWithTask::GetOtherStatus(int login, int which, bool& isOn)
{
    return PaneDoors::GetOtherStatus(login, which, isOn);
}

void CStreamPlayWindowWithTask::onPlinqContinuePlay() { m_live->ContinuePlay(); }
void CStreamPlayWindowWithTask::OnCloseBtnClicked() { m_live->StopByUser(); }

void CStreamPlayWindowWithTask::OnUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView)
{
    m_live->OnUpdate(eventLiveView);
}

void CStreamPlayWindowWithTask::OnShowErrorInfo(int iFirstErrorCode, int iSecondErrorCode)
{
    m_live->ShowStartFailure({iFirstErrorCode, iSecondErrorCode});
}

void CStreamPlayWindowWithTask::OnEZoomControl(float fLefPer, float fTopPer, float fRightPer, float fBottomPer)
{
    m_ptz->OnEZoomControl(fLefPer, fTopPer, fRightPer, fBottomPer);
}

void CStreamPlayWindowWithTask::OnShowMenu(const QPoint& ptShow) { m_menus->Show(mapToGlobal(ptShow)); }

void CStreamPlayWindowWithTask::OnLiveViewActionTriggered(
    CLiveViewMenuMgr::LiveViewActionType enumActionType, int iRelayTime, uint iVoiceChannel)
{
    m_menus->Choose(enumActionType, iRelayTime, iVoiceChannel);
}

void CStreamPlayWindowWithTask::onStreamTypeActionTriggered(CLiveViewMenuMgr::CheckActionType enumActionType)
{
    m_menus->ChooseStream(enumActionType);
}
