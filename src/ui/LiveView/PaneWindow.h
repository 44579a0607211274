// What every play window does and tells: the live picture of a camera, and its past. The kinds of windows add what only
// they have.
#pragma once
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PaneBody.h"

struct tagKB3DPTZCONTROL;
class CLiveManualThermometryData;
class PaneDoors;
class PaneDrag;
class PaneHover;
class PaneLive;
class PaneMenus;
class PanePlayback;
class PanePtz;
class PaneTalk;
class PaneZeroChannel;

class PaneWindow : public QFrame, protected PlayPane {
    Q_OBJECT

public:
    QPushButton* GetCloseButton() const { return ui.close; }
    int GetPictureMargin() const { return traits.frame; } // pixels left free above and below the picture

    void SetIndex(int place) { index = place; }                // for SignalExchangePlayWindow
    void SetDragOut(bool isAllowed) { dragOut = isAllowed; }   // it may be dragged to the place of another window
    void SetTakesGroups(bool takes) { takesGroups = takes; }   // a group may be dropped, whose cameras take turns
    void SetSyncBallLinkage(bool on) { syncBallLinkage = on; } // on: ball linkage begins here when the panel begins it
    void SetGroupWidgets(const QList<QWidget*>& widgets);      // cameras may be dragged from them
    void SetSelected(bool selected);
    void SetShowToolBarOnHover(bool isAllowed);
    void SetDisplayScale(int mode);               // 0 fill, 1 4:3, 2 16:9, 3 the picture's own size
    void SetPTZControlWnd(CPTZControlWnd* panel); // null: no panel

    // A camera, a task or one of its channels.
    bool StartPreview(
        const std::string& elementID, int streamType = PreviewController::fittingStream, bool unused = false);
    void StopPreview();
    // A preview ends with the picture that it draws. Whoever ends many calls this for all of them first: else each
    // waits for its picture while the others go on with theirs.
    void LeavePreview() { ui.source->LeaveLiveView(); }
    template <class Windows> static void StopAll(const Windows& windows)
    {
        for (PaneWindow* window : windows) window->LeavePreview();
        for (PaneWindow* window : windows) window->StopPreview();
    }
    void StopCamera(const std::string& elementID);
    kest7310::ICamera* GetPreviewCamera() const; // null when nothing runs
    kest7310::IElement* GetShownElement() const; // also a microphone, a task or one of its channels
    kest7310::IElement* GetPastElement() const;  // its past is seen in place of the live picture; null: that is seen
    bool LooksBackAt(const std::string& elementID) const; // or searches its past
    std::string GetWantedCamera() const;         // a camera or task, also one that has failed; empty: none was chosen
    bool IsInUse() const;                        // it records, a clip too, or somebody talks or types a key
    bool IsClipping() const;                     // it records its past
    bool IsOccupied() const;                     // it is in use, or its user looks back or has zoomed
    bool IsFree() const;                         // nothing was chosen or is searched, and it tells nothing
    int CountLoss() const;                       // how much another camera here would end; 0: it is free
    bool IsCovered() const;                      // it tells why there is no picture, or asks for a key
    bool WaitsForUser() const;                   // it is covered, and doesn't try again by itself
    bool AsksForPast() const;                    // for the key of what was recorded
    bool EndMouseMode();                         // of the live picture: steering, zoom, frames; false: there is none
    void ScaleZeroChannel(int x, int y);         // the place is that of a double click
    void StartAnalogVoiceTalk(int voiceChannel); // by a voice channel of the device

    // Cameras that take turns, each for so many seconds. Those that the user may not see have none.
    bool StartTurns(const std::vector<std::string>& cameraIDs, const std::vector<int>& streamTypes, int seconds);
    bool InsertCycleCamera(const std::string& cameraID, int streamType); // its turn comes last; false: it is no new one
    bool TemporaryPreview(const std::string& cameraID, int streamType);  // shows a camera for one turn
    bool IsCameraInCycle(const std::string& cameraID) const;
    std::list<kest7310::ICamera*> GetPreviewCycleQueue() const { return ui.preview->GetCycleQueue(); }
    int GetCycleTime() const { return ui.preview->GetCycleTime(); }
    int GetCycleStream() const { return ui.preview->GetCycleStream(); } // a stream type
    bool IsCyclePaused() const { return ui.preview->IsCyclePaused(); }

    // A start of the past may ask for rights and wait for the device: the window may be gone afterwards.
    void StartInstantPlayback(kest7310::IElement* element, int secondsBack); // element: a camera or a task
    void StartInstantPlaybackAt(kest7310::ICamera* camera, int secondsBack, const QDateTime& reference);
    void StartPlaybackFrom(kest7310::ICamera* camera, const QDateTime& time); // until the end of the day
    void ReturnToLiveView(bool stopPlayback = true);
    void SetReturnToLiveViewOnFailure(bool returns); // of a playback
    bool IsInstantPlaybacking() const; // the past plays forwards, or is paused; GetPastElement tells whether it is seen
    // Fetches what was seen since the player has jumped last, and at least as much as was looked back.
    void DownloadInstantPlaybackFiles(const std::string& component);
    void ClearHostPlugins(); // no camera is found and nothing is told any more
    // Call it for each alarm that begins or ends, of any camera: windows that show the camera later know of it then.
    void UpdateAlarmState(const kest7310::StrGUID& channelID, const std::string& alarmID,
        kest7310::Alarm::AlarmType type, bool begins, const QString& name);

    // For hosts with controls of their own.
    int DoLiveViewAction(int action); // Screenshot, or StartRecording, which also ends a record. 0: refused
    int DoPlaybackAction(int action); // Screenshot, Recording or SwitchToLiveView. 0: refused
    void Do3DPosition(const tagKB3DPTZCONTROL* frame, bool stop); // nothing happens unless the panel steers this camera
    bool StopVoiceTalkIfTalking();                                // ends a talk with whichever camera
    void ClosePreview() { StopPreview(); }                        // ends whatever is shown
    void StopLiveViewOnly() { StopPreview(); }
    void StopPlaybackAndLog(); // the last picture stays
    void ForgetRememberedCamera();
    bool IsLiveViewRunning() const { return ui.source->IsPlaying(); }
    std::string GetFirstPreviewCameraId() const; // the first camera of those that take turns
    QRect GetDisplayRect() const;                // where the live picture is
    // Paints over each picture of the camera that is shown, on the preview's thread, until its preview ends or null is
    // given. False: none runs.
    bool RegisterDrawFun(CLiveViewController::DrawFun draw, void* user)
    {
        return ui.preview->RegisterDrawFun(draw, user);
    }
    // The picture is drawn on the host's window, until the preview ends.
    bool StartPreviewInWindow(
        kest7310::ICamera* camera, HWND window, int streamType = PreviewController::fittingStream);
    void ClearAllBuffer() { ui.source->ClearAllBuffer(); } // of the live picture: those that still wait are dropped
    bool IsFisheyeOpen() const { return ui.fisheye; }
    QRect GetVisibleVideoRect() const;                                            // above the bar that is shown
    std::string GetPlinqSession() const { return ui.preview->GetPlinqSession(); } // empty: not through the cloud
    std::string GetPlinqStreamGUID() const { return ui.preview->GetPlinqStreamGUID(); }
    static bool IsStreamKeyErrorPair(int firstCode, int secondCode); // the window asks for a key
    bool GetZeroChannelState() const { return ui.preview->GetZeroChannelState(); }
    bool GetZeroChannelStateSwapped() const { return ui.preview->GetZeroChannelStateSwapped(); }
    // Of a panoramic picture, for speeds from 1 to 7: how far the view goes in 30 ms.
    enum EagleStep { EagleStepFine, EagleStepZoom, EagleStepTurn };
    static float GetEagleSpeedStep(int kind, int speed);
    // Points that measure: the window takes the host's in place of its own. Null: its own.
    CLiveManualThermometryData* GetManualThermometryDataObject() const;
    void SetManualThermometryDataObject(CLiveManualThermometryData* points);
    void ShowTipText(const QString& text); // in place of the picture; an empty one changes nothing
    // End the picture. A button in its place starts it again; it raises signalBtnToPlay.
    void ShowContinuePlayButton();
    void ShowCloudLimitNotice(kest7310::ICamera* camera); // and tells that the cloud's time was up
    bool IsPlayButtonShown() const;
    void SyncPTZPanelState();             // a camera that points a linked dome already goes on with it
    void SetExtraAction(QAction* action); // stands last in the live and in the playback menu
    void SetInstantPlaybackEntryText(const QString& text);
    void SetCloseButtonSuppressed(); // the button never shows

    // Switch what belongs to the camera's alarm host. They come back at once, and tell a failure.
    void SetElectricLock(bool isOpen);
    void SetAlarmLamp(bool isOn);
    static bool GetOtherStatus(int login, AlarmHostOutput which, bool& isOn); // waits. False: it is unknown

signals:
    void SignalPlayWindowSelected();
    void SignalPlayTypeChanged(bool bPlayback);
    void SignalExchangePlayWindow(int iPlayWindowFrom, int iPlayWindowTo);
    void SignalDropEvent(QDropEvent* pEvent);
    void SignalUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView);
    void SignalUpdateSingalCycleState(CLiveViewController::CycleState enumCycleState);
    void SignalUpdatePlaybackSoundState();
    void SignalLiveViewPlayWindowDoubleClick(int iClickX, int iClickY, bool bZeroChannelDisplayCtrl);
    void SignalShowStreamState(std::string strCameraGuid);
    void SignalShowStreamConfig(std::string strCameraGuid);
    void SignalProxyWebConfig(std::string strCameraGuid);
    void SignalMoreRemConfig(std::string strCameraGuid);
    void SignalShowStreamVCAConfig(std::string strCameraGuid);
    void SignalPlayClosedByBtn();
    void signalCheckTime(std::string strCameraGuid);
    void signalBtnToPlay();
    void signalIsCycle(bool& bCycle);
    void signalSetFisheyeInfo(domeview::FisheyeStateInfo& struFisheye);
    void signalGetFisheyeInfo(domeview::FisheyeStateInfo& struFisheye);
    void signalGetMaximized(bool* pbFullScreen, bool* pbOnePicture);
    void signalPlaybackResult(bool bSucceed); // of a start; false also when it asks for a key, and when it is given up
    void signalPlayResult(bool bSucceed);
    void SignalRecordFinishFileState(); // a record of the live picture is complete and filed

public slots:
    void onPlinqContinuePlay();
    void OnCloseBtnClicked();
    void OnUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView);
    void OnShowErrorInfo(int iFirstErrorCode, int iSecondErrorCode);
    void OnEZoomControl(float fLefPer, float fTopPer, float fRightPer, float fBottomPer);
    void OnShowMenu(const QPoint& ptShow);
    void OnLiveViewActionTriggered(
        CLiveViewMenuMgr::LiveViewActionType enumActionType, int iRelayTime, uint iVoiceChannel);
    void onStreamTypeActionTriggered(CLiveViewMenuMgr::CheckActionType enumActionType);

protected:
    using LiveActions = QList<CLiveViewMenuMgr::LiveViewActionType>;
    using PlaybackActions = PaneBody::PlaybackActions;
    PaneWindow(const PaneTraits& traits, const LiveActions& liveActions, const PlaybackActions& playbackActions,
        CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
        bool withPlayback);
    // no other event handler: the parts see every event first
    bool event(QEvent* event) override { return m_body.Event(event) || QFrame::event(event); }
    bool eventFilter(QObject* child, QEvent* event) override { return m_body.ChildEvent(child, event); }
    bool focusNextPrevChild(bool next) override; // what hides or can't be used any more leaves the focus here

    PaneBody m_body;
    PaneHover* const m_hover;
    PaneMenus* const m_menus;
    PanePtz* const m_ptz;
    PaneLive* const m_live;
    PanePlayback* const m_playback;
    PaneDoors* const m_doors;
    PaneDrag* const m_drag;
    PaneTalk* const m_talk;
    PaneZeroChannel* const m_zeroChannel;

private:
    friend class CPlayWindowsPtzMgr; // it steers by what is inside
    QFrame* Frame() override { return this; }
    void Hear(const PreviewController& source) override;
    void Selected() override { emit SignalPlayWindowSelected(); }
    void ClosedByUser() override { emit SignalPlayClosedByBtn(); }
    void Continue() override { emit signalBtnToPlay(); }
    void LiveViewChanged(const KestPlayWindow::CLiveViewEvent& event) override
    {
        emit SignalUpdateLiveViewState(event);
    }
    void PlayTypeChanged(bool isPast) override { emit SignalPlayTypeChanged(isPast); }
    void PlaybackResult(bool isStarted) override { emit signalPlaybackResult(isStarted); }
    void PlaybackSoundChanged() override { emit SignalUpdatePlaybackSoundState(); }
    void Exchange(int from, int to) override { emit SignalExchangePlayWindow(from, to); }
    void Dropped(QDropEvent* event) override { emit SignalDropEvent(event); }
    void DoubleClicked(QPoint at, bool zeroChannel) override
    {
        emit SignalLiveViewPlayWindowDoubleClick(at.x(), at.y(), zeroChannel);
    }
    bool Ask(int entry, const std::string& cameraID) override;
    void AskForTurns(bool& areTaken) override { emit signalIsCycle(areTaken); }
    void AskForSize(bool* isFullScreen, bool* isOnePicture) override
    {
        emit signalGetMaximized(isFullScreen, isOnePicture);
    }
    void AskForFisheye(domeview::FisheyeStateInfo& kept) override { emit signalGetFisheyeInfo(kept); }
    void KeepFisheye(domeview::FisheyeStateInfo& left) override { emit signalSetFisheyeInfo(left); }
};
