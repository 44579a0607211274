#pragma once
#include "Kest7310/Kest7310.h"
#include "PlayWindow/BasePlayWndMenu.h"

class CLiveViewMenuMgr : public KestPlayWindow::CBasePlayWndMenu { // the menu of a live picture
    Q_OBJECT

public:
    enum LiveViewActionType : int {
        OpenELock = 1,
        TurnOnAlarmLamp = 2,
        StopLiveView = 3,
        Screenshot = 4,
        OtherCaptureModes = 5,
        CustomCapture = 6,
        PrintSnapshot = 7,
        SendCaptureFileEmail = 8,
        StartRecording = 9,
        OpenPTZControl = 10,
        OpenDigitalZoom = 11,
        AutoTracking = 12,
        Stream = 13,
        SwitchToInstantPlayback = 14,
        StartAudio = 15, // with the device, by its voice channels
        StartIPTwoWayAudio = 16,
        ChannelVoiceTalk = 17,
        AudioOn = 18,
        CameraStatus = 19,
        RemoteConfiguration = 20,
        VCAConfig = 21,
        Synchronization = 22,
        FisheyeExpansion = 23,
        BallLinkage = 24,
        OpenLock = 26,
        Locks = 27,
        FirstLock = 28,
        SecondLock = 29,
        LockOperations = 30,
        LockClose = 33,
        LockOpen = 34,
        LockAlwaysOpen = 35,
        LockRecovery = 36,
        FireSource = 37,
        PanoramicView = 38,
        MeasureTemperature = 39,
        CancelAlarm = 40,
        TemperatureInfo = 41,
        LinkToAccessControlPoint = 42,
        DoorAction = 43,
        OpenDoor = 44,
        CloseDoor = 45,
        AlwaysOpen = 46,
        AlwaysClose = 47,
        BasicSettings = 48,
        AdvancedConfig = 49,
        ShieldedArea = 56,
        ExhaustGas = 57,
        AlarmOutputControl = 58,
        RecordSound = 59, // of a microphone
        SmartRule = 60,
        FireRegion = 201,
        HottestPlace = 203,
        FireTarget = 204,
        CloseBallLink = 301,
        ManualBallLink = 302, // by clicks in the picture
        AutoBallLink = 303,   // as the dome does it by itself
        BallLinkModes = 304,
        // These stand on the tool bar only.
        AllLocks = 400,    // whatever the menu has of locks
        ChooseViews = 401, // of an unfolded picture
        PauseTurns = 402,  // of cameras that take turns
        PreviousCamera = 403,
        NextCamera = 404,
        TurnTime = 405 // with how many seconds each camera is shown
    };
    enum CheckActionType { // choices of the stream
        MainStream = 5,
        SubStream = 6,
        ThirdStream = 7,
        VirtualStream = 8,
        FifthStream = 9,
        SixthStream = 10,
        SeventhStream = 11,
        EighthStream = 12,
        NinthStream = 13,
        TenthStream = 14,
        AutoChangeStreamType = 15
    };
    static int GetStreamType(int choice);  // 0 main
    static constexpr int lookBacks = 1000; // entries that look back follow it, by their seconds

    explicit CLiveViewMenuMgr(QWidget* owner);
    // Of the play window, before the menu is first opened. 1: it is the dashboard's; 34: the entries are wide.
    void SetWindowType(int type);
    int GetWindowType() const { return m_windowType; }
    void CreateMenu(const QList<LiveViewActionType>& entries); // once: its entries. Until then nothing is changed
    void ShowSubmenu(int entry, const QWidget& button) override;
    QAction* GetAction(LiveViewActionType entry) const { return m_entries.FindAction(entry); } // null: it isn't offered

    // Hides what it never has, and what its preview has refused; checks the stream that it plays.
    void SetPreviewCamera(const kest7310::ICamera& camera, const QSet<int>& refused, int streamType);
    void BuildChannelMenu(int count); // voice channels to choose from as a talk begins; below 2: no choice
    // RemoteConfiguration, which hosts place where they like: a submenu with its two kinds, or one choice.
    void BuildRemoteConfigMenu(bool hasKinds);
    void SetActionVisible(LiveViewActionType entry, bool isVisible) { m_entries.SetVisible(entry, isVisible); }
    // Lock and lamp of an alarm host, if they are among the entries: hidden until they are inserted.
    void InsertELockAction() { SetActionVisible(OpenELock, true); }
    void InsertAlarmLampAction() { SetActionVisible(TurnOnAlarmLamp, true); }
    void RemoveELockAction() { SetActionVisible(OpenELock, false); }
    void RemoveAlarmLampAction() { SetActionVisible(TurnOnAlarmLamp, false); }
    // False: it offers to start one.
    void SetLiveViewState(bool isRunning) { m_entries.SetActionState(StopLiveView, !isRunning); }
    void SetAutoTrackingState(bool isOff) { m_entries.SetActionState(AutoTracking, !isOff); }
    void SetSmartRuleState(bool isOff) { m_entries.SetActionState(SmartRule, !isOff); }
    void SetManualTemperatureDisplay(bool isOn) { m_entries.SetActionState(MeasureTemperature, isOn); }
    void SetTemperatureInfoState(bool isShown) { m_entries.SetActionState(TemperatureInfo, isShown); }
    void SetMarkState(LiveViewActionType entry, bool isShown); // what a camera draws over its picture
    void SetTurns(
        bool areTaken, bool areHeld, int seconds, const QString& reason); // why they are held, if not by order
    void SetTalkState(LiveViewActionType entry, bool isTalking) { m_entries.SetActionState(entry, isTalking); }
    void SetEagleEyeState(bool isOn) { m_entries.SetActionState(PanoramicView, isOn); }
    void SetFisheyeState(bool isUnfolded) { m_entries.SetActionState(FisheyeExpansion, isUnfolded); }
    void SetElecState(bool isOpen) { m_entries.SetActionState(OpenELock, isOpen); }
    void SetSirenState(bool isOn) { m_entries.SetActionState(TurnOnAlarmLamp, isOn); }
    void SetRecordState(bool isRecording)
    {
        for (const int entry : {StartRecording, RecordSound}) m_entries.SetActionState(entry, isRecording);
    }
    void SetAudioState(bool isOpen) { m_entries.SetActionState(AudioOn, isOpen); }
    void UpdatePTZControlAction(bool isOpen) { m_entries.SetActionState(OpenPTZControl, isOpen); }
    void UpdateDigitalZoomAction(bool isOpen) { m_entries.SetActionState(OpenDigitalZoom, isOpen); }

signals:
    void SignalLiveViewActionTriggered(
        CLiveViewMenuMgr::LiveViewActionType enumActionType, int iRelayTime, uint iVoiceChannel);
    void siganlStreamTyperActionTriggered(CLiveViewMenuMgr::CheckActionType enumActionType);

protected:
    CLiveViewMenuMgr(QWidget* owner, const KestPlayWindow::ActionSet& entries) : CBasePlayWndMenu(owner, entries) {}
    void OnActionTriggered(int id);

private:
    struct EntryRule;
    static const KestPlayWindow::ActionRow s_rows[];
    static const EntryRule s_rules[];
    void FillLockMenu();

    int m_windowType = 0;
};
