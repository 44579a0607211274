#pragma once
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/NoticeBridge.h"
#include "PlayWindow/Overlay.h"
#include "PlayWindow/ThermometricData.h"
#include "controller/Playback/AbstractPlaybackController.h"
#include "controller/Playback/CameraPlaybackDelegate.h"
#include "controller/Playback/ControlStates.h"
#include "controller/Playback/PlaybackPermission.h"
#include "controller/Playback/PlayerOrders.h"
#include <QPointer>
#include <QWidget>
#include <optional>

namespace KestPlayWindow {

// Plays the records of one camera in a window. It asks for the user's rights, tells why something fails, and knows
// which controls fit. Nothing here waits: a player that is busy gets its order later, and the answer is true.
class CBaseCameraPlaybackController : public CAbstractPlaybackController,
                                      public CPlaybackAbility,
                                      public CPlaybackPermission {
    Q_OBJECT

public:
    CBaseCameraPlaybackController(QObject* parent, bool playerOption);
    ~CBaseCameraPlaybackController() override; // silent

    void SetDisplayWnd(QWidget* window) { m_window = window; } // its native window shows the pictures
    QWidget* GetDisplayWnd() const { return m_window; }
    virtual void SetPlaybackDelegate(CAbstractCameraPlaybackDelegate* delegate) { m_delegate = delegate; }
    void SetPlinqSession(const std::string& session) { m_session = session; } // of the cloud, for the next start
    std::string GetPlinqSession() const { return m_session; }
    void PlinqPlayCallback(int kind, int errorModule, int errorCode); // what the cloud tells; kind 0: a failure

    // Takes the camera and its records, which the player copies. What plays is stopped.
    bool SetPlaybackParams(kest7310::IElement* element, const Rewindo::PlaybackFiles& files, bool, bool askAbilities);
    // Asks what the camera can do, all at once; the controls follow. The time of the search is a good one for it: else
    // SetPlaybackParams does it.
    void InitCameraAbility(const kest7310::ICamera* camera);
    virtual void Clear(); // stops and forgets the camera

    // Times are seconds since 1970, by the recorder's clock. Gaps are jumped over.
    bool StartSequencePlayback(time_t start, bool option);
    bool StartReversePlayback(time_t start, bool option);                                // one camera at a time
    bool StartConvertPlayback(int resolution, int bitRate, int frameRate, time_t start); // codes
    bool RestartPrivacyPlayback(bool privacy, time_t start); // true: what the camera's mask hides is shown
    void StopPlayback();                                     // it can be started again
    bool SetPlaybackTime(time_t time); // while it plays, also paused; as often as you like: the newest time counts
    bool Pause(bool pause);
    bool Normal(); // plays on at normal speed, also after a pause or single frames
    bool Fast();
    bool Slow();
    bool SetPlaybackSpeed(int level); // -4 to 4: 2^level
    bool Frame();                     // one picture further, in the direction of the playback
    void SetSyncPlayback(bool on);    // it plays together with others
    bool OpenSound();
    void CloseSound() { m_player.CloseSound(); }
    bool SetVolume(uint16_t volume);

    // What is kept of the picture and belongs to the camera then. False: the user was told why.
    bool Capture();            // also filed
    std::string TakePicture(); // its path; whoever asks files it. Empty: as above
    std::string GetLastSnapshotPath() const { return m_player.GetLastSnapshotPath(); }
    bool StartClips(); // of what is played from now on; its file is complete after StopClips, or at the playback's end
    void StopClips() { m_player.StopClips(); }
    bool IsClips() const { return m_player.IsClips(); }
    bool SwitchClips() // begins them, or ends them
    {
        if (!IsClips()) return StartClips();
        StopClips();
        return true;
    }
    void OnDrawDigitalZoom(const QVector<Mediora::Sharp>& vsSharp); // shown over the picture from now on

    // Of a thermal camera, until it is stopped: the rules by which its device measures.
    void ShowTemperatures(bool on);
    bool IsShowTemperature() const { return m_showsTemperatures; }
    Mediora::TemperatureData Measure(const QSize& picture, const QPointF& place) const
    {
        return m_showsTemperatures ? m_temperatures.Measure(m_player, picture, place) : Mediora::TemperatureData();
    }

    // Forwards, hits are played at one speed and what lies between them at another; behind the last one it ends.
    bool SetSmartPlayControl(const Rewindo::PlaybackFiles& hits) { return m_player.SetSmartPlayControl(hits); }
    bool SetSmartPlayControlMode(bool on);
    bool SetSmartPlayControlSpeed(int ofHits, int between) // levels
    {
        return m_player.SetSmartPlayControlSpeed(ofHits, between);
    }
    void CancelSmartPlayControl();
    // How loud it is what a microphone has recorded, 25 times a second on a thread of the player. Null ends it.
    void RegisterAudioDBCBFun(void (*callback)(float level, void* user), void* user)
    {
        m_player.RegisterAudioDBCBFun(callback, user);
    }

    bool IsPlaybacking() const { return m_player.IsPlaybacking(); } // in any direction, also paused
    bool IsSequencePlaybacking() const { return m_player.IsSequencePlaybacking(); }
    bool IsReversePlaybacking() const { return m_player.IsReversePlaybacking(); }
    bool IsConvertPlaybacking() const { return m_player.IsConvertPlaybacking(); }
    bool IsPause() const { return m_player.IsPause(); }
    bool IsFrame() const { return m_player.IsFrame(); } // single frames
    bool IsNormalPlaying() const { return IsPlaybacking() && !IsPause() && !IsFrame(); }
    bool IsAbortToPlayback() const { return m_player.IsAbortToPlayback(); } // busy
    bool IsEnable() const { return m_player.IsEnable(); }                   // it has a camera
    bool IsSyncPlayback() const { return m_isSync; }
    bool IsOpenSound() const { return m_player.IsOpenSound(); }
    bool IsAudioElement() const { return m_record.elementType == kest7310::AudioElement; }
    time_t GetOSDTime() const { return m_player.GetOSDTime(); } // of the last picture, also after a stop; -1: none
    int GetPlaybackSpeed() const { return m_player.GetPlaybackSpeed(); }
    uint16_t GetVolume() const { return m_player.GetVolume(); }
    int GetStreamHandle() const { return m_player.GetStreamHandle(); } // for tags
    kest7310::IElement* GetElement() const { return m_element; }       // null: none
    PlaybackFileRecord GetFileRecord() const { return m_record; }
    Rewindo::CBasePlayback* GetPlayback() { return &m_player; }

    // Of a button or menu entry, PlaybackMenuParam::PlaybackActionType. SignalPlayStateChanged tells of every change.
    bool IsControlEnabled(int control) const { return m_controls.Is(ControlRule::Enabled, control); }
    bool IsControlVisible(int control) const { return m_controls.Is(ControlRule::Visible, control); }
    bool IsSupportAudio() const { return IsControlEnabled(PlaybackMenuParam::Sound); }

    int GetPort() const override { return m_player.GetPort(); }
    void RegisterDrawFun(void (*callback)(long port, HDC context, void* user), void* user, uint32_t type) override;
    bool SetDisplayRegion(float left, float top, float right, float bottom) override;

signals:
    void SignalInitPlayState();  // there is no camera
    void SignalReadyPlayState(); // there is one
    void SignalPlaybackStarted();
    void SignalSwitchFile();                // the picture is there after a seek or a gap
    void SignalPlaybackStopped();           // for whatever reason
    void SignalUpdateOSDTime(time_t tmOSD); // every 300 ms while it plays
    void SignalSetPlayTime(time_t tmPlay);  // the first one of a camera
    void SignalPlaySpeedChanged(int iSpeed);
    void SignalSyncPause();
    void SignalCancelPause();               // it plays on
    void SignalPictureSizeChanged();        // it is known
    void SignalRecordChanged(bool bRecord); // a clip has begun, or ended
    void SignalPlayStateChanged();          // whatever has changed
    void SignalAboutToClear(std::string strCameraGuid);
    void SignalPlinqPlayException(int iErrorModule, int iErrorCode);
    void SignalPlinqStreamKeyInput();
    void signalInputStreamKey(std::string strCameraGuid, bool bRejected); // true: this camera's is missing or wrong
    void signalCloseFisheye();
    void signalRefreshFisheye();
    void signalPlaybackException(int iErrorModule, int iErrorCode);
    void signalStateAnalyzeResult(QByteArray byteAnalyzeResult); // CPlaybackRemoteEvent::GetFiveValues
    void signalPlayBackToolBarShow();
    void SignalParamChanged(); // another camera, or none
    void SignalPlaybackEvent(const KestPlayWindow::CPlaybackRemoteEvent& eventPlayback);

protected:
    // For other elements than cameras: what is derived has the player that the host has for them.
    CBaseCameraPlaybackController(QObject* parent, std::unique_ptr<Rewindo::CBasePlayback> player);
    virtual bool SetPlayerParams(HWND window, kest7310::IElement* element, const Rewindo::PlaybackFiles& files);

private:
    using Notice = Rewindo::CPlaybackObserver::Param;
    using Check = bool (*)(const std::string& cameraID, QWidget* parent, bool tell);
    struct Listener : Rewindo::CPlaybackObserver { // apart: it is called while the controller's destructors run, too
        explicit Listener(std::function<void(const Notice&)> deliver)
            : notices(std::move(deliver), nullptr, [](const Notice& notice) { return notice.state == 1; })
        {
        }
        void UpdatePlaybackState(const Notice& notice) override;
        void FileClip(const std::string& path);
        NoticeBridge<Notice> notices;
        std::mutex mutex; // guards the next
        RecordJob clip;   // that was started last
    };

    Rewindo::PlaybackParam MakeParam(time_t start) const;
    bool Start(const Rewindo::PlaybackParam& param, bool option, bool isReverse = false);
    bool Follow(bool isDone); // what the player was told
    bool IsAllowed(Check check);
    void ShowFailure(const char* what); // with the last error
    void ShowFailure(const char* what, const CPlaybackRemoteEvent& event);
    QWidget* Window() { return KestGUIToolkit::GetParentWindow(this); }

    void OnPlaybackEvent(const CPlaybackRemoteEvent& event);
    void Handle(const CPlaybackRemoteEvent& event);
    void OnStarted();
    void OnPositioned();
    void OnEnd(const CPlaybackRemoteEvent& event);
    void OnFailure(const CPlaybackRemoteEvent& event);
    void OnTimeLimit(const CPlaybackRemoteEvent& event);
    void CheckStreamKey();
    void AskForStreamKey(const std::string& cameraID);
    void TellClips();
    void OnClipFailure(const CPlaybackRemoteEvent& event);
    void WatchDisk();
    void OnTimerout();
    void LogStart();
    void Release(); // what its start has taken, whoever has ended it
    void WriteLog(kest7310::OperationLogStruct::LogType type, const PlaybackFileRecord& record) const;

    // The controls follow. False, as of the next two: whoever heard of it has deleted this.
    bool Enter(PlayPhase::Phase phase);
    bool EnterCurrent(); // of a player that plays
    template <class... Signal> bool Raise(Signal... raised)
    {
        const QPointer<QObject> self = this;
        return (((this->*raised)(), self) && ...);
    }
    PlayFacts GetFacts() const;

    QPointer<QWidget> m_window;
    QPointer<CAbstractCameraPlaybackDelegate> m_delegate;
    Listener m_listener;
    Overlay m_overlay;
    CThermometricData m_temperatures; // the player brings them
    const std::unique_ptr<Rewindo::CBasePlayback> m_ownPlayer;
    Rewindo::CBasePlayback& m_player = *m_ownPlayer;
    PlayerOrders m_orders{m_player};
    QTimer m_progress;
    ControlStates m_controls;
    PlayPhase::Phase m_phase = PlayPhase::Unbound;

    kest7310::IElement* m_element = nullptr;
    PlaybackFileRecord m_record;  // of the element
    ElementDeviceRecord m_device; // of the last one, as the next two
    CameraPlaybackRecord m_playback;
    std::array<int32_t, 4> m_eagleEyeBlock{};
    std::optional<PlaybackFileRecord> m_logged; // whose start was logged, but not yet its end
    const kest7310::ICamera* m_asked = nullptr; // whose abilities are known or on their way
    std::string m_session;

    int m_speed = 0;                       // that the player has told since its start
    std::optional<uint16_t> m_soundToOpen; // after a change of direction: the volume
    bool m_isSync = false, m_isPrivacyShown = false, m_showsTemperatures = false;
    bool m_playsHits = false;  // the player chooses the speed
    bool m_isTimeNew = false;  // the next time is the first of its camera
    bool m_isLossTold = false; // what follows from it isn't
    bool m_isClipTold = false, m_isDiskAsked = false;
};

} // namespace KestPlayWindow
