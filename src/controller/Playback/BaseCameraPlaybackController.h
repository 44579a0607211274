#pragma once
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/NoticeBridge.h"
#include "PlayWindow/Overlay.h"
#include "PlayWindow/SeenStream.h"
#include "PlayWindow/Snapshot.h"
#include "PlayWindow/ThermometricData.h"
#include "controller/Playback/AbstractPlaybackController.h"
#include "controller/Playback/CameraPlaybackDelegate.h"
#include "controller/Playback/ControlStates.h"
#include "controller/Playback/OrderedPlayback.h"
#include "controller/Playback/PlaybackClips.h"
#include "controller/Playback/PlaybackPermission.h"
#include "controller/Playback/PlaybackString.h"
#include <QImage>
#include <QMap>
#include <QPointer>
#include <QWidget>
#include <map>
#include <optional>

namespace KestPlayWindow {

struct PlaybackStatus { // how a camera is played, for another controller to go on with it
    bool bPlaying = false, bReverse = false, bPause = false, bFrame = false, bSync = false, bClips = false,
         bSound = false;
    time_t tmOSD = -1;
    int iSpeed = 0; // level
    uint16_t wVolume = 0;
    PlaybackAbilityInfo struAbility;
    std::string strCameraGuid;
};

// Plays the records of one camera in a window. It asks for the user's rights, tells why something fails, and knows
// which controls fit. Nothing here waits: a player that is busy gets its order later, and the answer is true. What was
// ordered last holds: place, direction, speed, pause, and what picture it is.
class CBaseCameraPlaybackController : public CAbstractPlaybackController,
                                      public CPlaybackAbility,
                                      public CPlaybackPermission,
                                      public CPlaybackString,
                                      public SeenStream {
    Q_OBJECT

public:
    CBaseCameraPlaybackController(QObject* parent, bool playerOption);
    ~CBaseCameraPlaybackController() override; // raises no signal

    void SetDisplayWnd(QWidget* window) { m_window = window; } // its native window shows the pictures
    QWidget* GetDisplayWnd() const { return m_window; }
    virtual void SetPlaybackDelegate(CAbstractCameraPlaybackDelegate* delegate) { m_delegate = delegate; }
    CAbstractCameraPlaybackDelegate* GetPlaybackDelegate() const { return m_delegate; } // null: it has gone
    void SetPlinqSession(const std::string& session) { m_session = session; } // the cloud's session, for the next start
    std::string GetPlinqSession() const { return m_session; }
    void PlinqPlayCallback(int kind, int errorModule, int errorCode); // what the cloud tells; kind 0: a failure

    // Takes the camera and its records, which the player copies. What plays is stopped. The flag is kept for the
    // caller.
    bool SetPlaybackParams(
        kest7310::IElement* element, const Rewindo::PlaybackFiles& files, bool flag, bool askAbilities);
    bool GetParamFlag() const { return m_flag; }
    // Asks what the camera can do, all at once; the controls follow. Best asked while its records are searched;
    // otherwise SetPlaybackParams does it.
    void InitCameraAbility(const kest7310::ICamera* camera);
    virtual void Clear(); // stops and forgets the camera

    // Times are seconds since 1970, by the recorder's clock. Gaps are jumped over.
    bool StartSequencePlayback(time_t start, bool unused = false);                       // the full picture
    bool StartReversePlayback(time_t start, bool unused = false);                        // one camera at a time
    bool StartConvertPlayback(int resolution, int bitRate, int frameRate, time_t start); // codes
    bool RestartPrivacyPlayback(bool privacy, time_t start); // true: what the camera's mask hides is shown
    void StopPlayback();                                     // it can be started again
    // Asked when a recorder has no stream left. True: whoever was asked ends another one and starts this one again.
    void SetMakeRoom(const std::function<bool()>& makeRoom) { m_makeRoom = makeRoom; }
    bool GetsRoom(const Fundo::Error::ErrorCode& error) const; // after a start that has failed so
    bool SetPlaybackTime(time_t time); // while it plays, also paused; as often as you like: the newest time counts
    bool Pause(bool pause);
    bool Normal(); // plays on at normal speed, also after a pause or single frames
    bool Fast();
    bool Slow();
    bool SetPlaybackSpeed(int level); // -4 to 4: 2^level
    bool Frame();                     // one picture further, in the direction of the playback
    bool Step(bool isReverse);        // one picture further in this direction, and stands still there
    void SetSyncPlayback(bool on);    // on: it plays together with others
    bool OpenSound() override;
    void CloseSound() override { m_player.CloseSound(); }
    bool SetVolume(uint16_t volume) override;

    // Another controller goes on with it, as soon as it has the camera.
    PlaybackStatus GetPlaybackStatus() const;
    bool RestorePlaybackStatus(const PlaybackStatus& status);
    // To the beginning of a file, by the order of the files, or of a hit of SetSmartPlayControl. False also: busy.
    bool SetPlaybackByFile(uint64_t file);
    bool SetPlaySmartFileIndex(uint64_t index);
    // Single frames that the device sends one by one. Time: of the picture that is seen. False also: busy.
    bool SDKFrame(time_t& time);
    bool IsSDKFrame() const { return m_player.IsSDKFrame(); }
    bool CancelSDKFrame(); // plays on

    // Snapshots and clips are kept as the camera's. False: the user was told why.
    // Written hears of a picture's complete file, also after this has gone.
    bool TakePicture(const PictureWritten& written);  // written files the picture
    bool Capture(const PictureWritten& written = {}); // the picture is filed before
    bool CaptureByType(Mediora::SnapshotType type, const PictureWritten& written = {});
    std::string GetLastSnapshotPath() const { return m_player.GetLastSnapshotPath(); }
    bool StartClips(); // keeps what is played from now on; the file is complete after StopClips or the playback's end
    void StopClips() { m_clips.Stop(); }
    bool IsClips() const { return m_clips.IsRunning(); }
    void TellClipEnds(const QString& reason) { m_clips.TellEnds(reason); }
    bool SwitchClips() // begins them, or ends them
    {
        if (!IsClips()) return StartClips();
        StopClips();
        return true;
    }
    void OnDrawDigitalZoom(const QVector<Mediora::Sharp>& vsSharp); // drawn over every picture from now on

    // The same picture in further windows, by numbers of the caller's, until the playback is stopped. False: it isn't
    // shown there; if something plays, the user was told why.
    bool AddDisplayWindow(unsigned index, QWidget* window);
    void RemoveDisplayWindows();
    bool RefreshPlay() { return m_player.RefreshPlay(); }                   // draws the last picture again
    bool Rotate(int quarterTurns) { return m_player.Rotate(quarterTurns); } // to the right

    // The view in the picture of a panoramic camera, which the display window turns. The player hears where to.
    void UpdateEagleEyeState(int state); // 0 off, 1 on, -1 as the camera keeps it
    bool IsEagleEyeOn() const;           // as the camera keeps it
    bool SetEagleEyePlayBackParam(const kest7310::ICamera::EagleEyePlayBackStruct& view); // false: it has none

    // Shows the rules by which a thermal camera has measured, until the playback is stopped.
    void SetShowTemperature(bool on);
    bool IsShowTemperature() const { return m_showsTemperatures; }
    Mediora::TemperatureData Measure(const QSize& picture, const QPointF& place) const
    {
        return m_showsTemperatures ? m_temperatures.Measure(m_player, picture, place) : Mediora::TemperatureData();
    }
    const CThermometricData& GetThermometricData() const { return m_temperatures; }
    QMap<int, QPolygon> GetRealRects() const; // where the rules lie, in pixels of the recorded picture, by their ids

    // Forwards, hits are played at one speed and what lies between them at another; behind the last one it ends.
    bool SetSmartPlayControl(const Rewindo::PlaybackFiles& hits) { return m_player.SetSmartPlayControl(hits); }
    bool SetSmartPlayControlMode(bool on);
    bool SetSmartPlayControlSpeed(int ofHits, int between) // levels
    {
        return m_player.SetSmartPlayControlSpeed(ofHits, between);
    }
    void CancelSmartPlayControl();
    // Tells how loud it is what a microphone has recorded, 25 times a second on a thread of the player. Null ends it.
    void RegisterAudioDBCBFun(void (*callback)(float level, void* user), void* user)
    {
        m_player.RegisterAudioDBCBFun(callback, user);
    }

    // Handed on to the player, which knows what they mean.
    void ClearAllBuffer() { m_player.ClearAllBuffer(); }
    void ClearFileByTime(time_t begin, time_t end); // while it plays; its next start leaves those files out
    void SetPlaybackCamera(const kest7310::IElement* camera) { m_player.SetPlaybackCamera(camera); }
    void SetFrameStatus(bool on);
    void SetSelectInfoToDraw(bool draws, int selection) { m_selection = {draws, selection}; } // from the next start on
    bool GetPTZInfo(Mediora::PTZInfo& info) const { return m_player.GetPTZInfo(info); }
    void setSecCertifyInfo(const std::string& first, const std::string& second)
    {
        m_player.setSecCertifyInfo(first, second);
    }
    void RegisterDecodeCallBackExMendFun(
        Rewindo::CBasePlayback::DecodeCallback callback, char* buffer, int size, void* user)
    {
        m_player.RegisterDecodeCallBackExMendFun(callback, buffer, size, user);
    }

    bool IsPlaybacking() const { return m_player.IsPlaybacking(); } // in any direction, also paused
    bool IsSequencePlaybacking() const { return m_player.IsSequencePlaybacking(); }
    bool IsReversePlaybacking() const { return m_player.IsReversePlaybacking(); }
    bool IsConvertPlaybacking() const { return m_player.IsConvertPlaybacking(); }
    bool IsPause() const { return m_player.IsPause(); }
    bool IsFrame() const { return m_player.IsFrame(); } // true: plays single frames
    bool IsNormalPlaying() const { return IsPlaybacking() && !IsPause() && !IsFrame(); }
    bool IsAbortToPlayback() const { return m_player.IsAbortToPlayback(); } // true: the player is busy
    bool IsEnable() const { return m_player.IsEnable(); }                   // true: there is a camera
    bool HasLastPicture() const; // everything has been played: what is seen can still be taken and enlarged
    bool IsSyncPlayback() const { return m_isSync; }
    bool IsUnmasked() const { return GetOrder().isUnmasked; } // what the camera's privacy mask hides is shown
    bool IsOpenSound() const override { return m_player.IsOpenSound(); }
    bool IsAudioElement() const { return m_record.elementType == kest7310::AudioElement; }
    time_t GetOSDTime() const { return m_player.GetOSDTime(); } // time of the last picture, also after a stop; -1: none
    time_t GetPlace() const { return m_ordered.GetPlace(); }    // where it is to play next, else GetOSDTime; -1: none
    int GetPlaybackSpeed() const { return m_player.GetPlaybackSpeed(); }
    uint16_t GetVolume() const override { return m_player.GetVolume(); }
    int GetStreamHandle() const { return m_player.GetStreamHandle(); } // what a search for tags asks for
    kest7310::IElement* GetElement() const override { return m_element; }
    PlaybackFileRecord GetFileRecord() const { return m_record; }
    Rewindo::CBasePlayback* GetPlayback() { return &m_player; }

    // Controls are buttons and menu entries, by PlaybackMenuParam::PlaybackActionType. SignalPlayStateChanged tells of
    // every change.
    bool IsControlEnabled(int control) const { return m_controls.Is(ControlRule::Enabled, control); }
    bool IsControlVisible(int control) const { return m_controls.Is(ControlRule::Visible, control); }
    bool IsSupportAudio() const { return IsControlEnabled(PlaybackMenuParam::Sound); }

    int GetPort() const override { return m_player.GetPort(); }
    void RegisterDrawFun(void (*callback)(long port, HDC context, void* user), void* user, uint32_t type) override;
    bool SetDisplayRegion(float left, float top, float right, float bottom) override;

signals:
    void SignalInitPlayState();  // there is no camera
    void SignalReadyPlayState(); // there is a camera
    void SignalPlaybackStarted();
    void SignalSwitchFile();                // the picture is there after a seek or a gap
    void SignalPlaybackStopped();           // for whatever reason
    void SignalUpdateOSDTime(time_t tmOSD); // every 300 ms while it plays
    void SignalSetPlayTime(time_t tmPlay);  // the first time that is played of a camera
    void SignalPlaySpeedChanged(int iSpeed);
    void SignalSyncPause();
    void SignalCancelPause();               // plays on after a pause
    void SignalPictureSizeChanged();        // raised also when the size becomes known
    void SignalRecordChanged(bool bRecord); // a clip has begun, or ended
    void SignalPlayStateChanged();          // raised after every change
    void SignalAboutToClear(std::string strCameraGuid);
    void SignalPlinqPlayException(int iErrorModule, int iErrorCode);
    void SignalPlinqStreamKeyInput();
    void signalInputStreamKey(std::string strCameraGuid, bool bRejected); // true: this camera's is missing or wrong
    void signalCloseFisheye();
    void signalRefreshFisheye();
    void signalPlaybackException(int iErrorModule, int iErrorCode);
    void signalStateAnalyzeResult(QByteArray byteAnalyzeResult); // CPlaybackRemoteEvent::GetFiveValues
    void signalPlayBackToolBarShow();
    void SignalEagleStateChanged(bool bState); // the panoramic view is to be switched
    void signalEagleStateFromDev(bool bState); // as the camera keeps it: at each start, and when somebody asks
    void SignalParamChanged();                 // another camera, or none
    void SignalPlaybackEvent(const KestPlayWindow::CPlaybackRemoteEvent& eventPlayback);

protected:
    bool Start(const PlayOrder& order, time_t place);
    const PlayOrder& GetOrder() const { return m_ordered.Get(); }
    bool IsRestarting() const { return m_ordered.IsRestarting(); } // unseen, until the same picture is there again
    void SetPlace(time_t place) { m_ordered.SetPlace(place); }     // where it starts next

    // Takes the host's player for other elements than cameras.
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
        void UpdatePlaybackState(const Notice& notice) override { notices.Post(notice); }
        NoticeBridge<Notice> notices;
    };

    Rewindo::PlaybackParam MakeParam(const PlayOrder& order, time_t place) const;
    bool MayStart(const PlayOrder& order);
    void FollowOrder();                                // whether it is the one that plays backwards
    bool Restart(const PlayOrder& order, int further); // from the picture that is seen
    void TellRestart();
    bool StartPlayer(const PlayOrder& order, time_t place);
    bool JumpTo(const std::function<bool()>& jump);
    void RestoreRest();
    void OnStartOrdered(bool isStarted, bool isLate);
    void OnSeekOrdered(bool isSought);
    bool Follow(bool isDone); // after an order to the player; returns isDone
    void FollowSpeed();
    bool Take(const PictureTaker& take, const PictureWritten& written);
    void HidePictures(bool isHidden);
    void FollowDrawing();
    static void Draw(long port, HDC context, void* self); // on the player's thread
    bool IsAllowed(Check check);
    void ShowFailure(const char* what); // tells the last error, too
    void ShowFailure(const char* what, const CPlaybackRemoteEvent& event);
    QWidget* Window() { return KestGUIToolkit::GetParentWindow(this); }

    void OnPlaybackEvent(const CPlaybackRemoteEvent& event);
    void Handle(const CPlaybackRemoteEvent& event);
    void OnClipChanged(bool isClipping);
    void OnStarted();
    void OnPositioned();
    void OnEnd(const CPlaybackRemoteEvent& event);
    void OnFailure(const CPlaybackRemoteEvent& event);
    void OnTimeLimit(const CPlaybackRemoteEvent& event);
    void AskForStreamKey(const std::string& cameraID);
    void OnTimerout();
    void LogStart();
    void Release(); // gives back what the start has taken, whoever has ended the playback
    void WriteLog(kest7310::OperationLogStruct::LogType type, const PlaybackFileRecord& record) const;

    // Enter, EnterCurrent and Raise return false when a listener has deleted this. Enter changes the controls.
    bool Enter(PlayPhase::Phase phase);
    bool EnterCurrent(); // enters the phase of a player that plays
    void EnterControls(const PlayFacts& facts);
    template <class... Signal> bool Raise(Signal... raised)
    {
        const QPointer<QObject> self = this;
        return (((this->*raised)(), self) && ...);
    }
    PlayFacts GetFacts() const;

    QPointer<QWidget> m_window;
    std::map<unsigned, QPointer<QWidget>> m_furtherWindows;
    QPointer<CAbstractCameraPlaybackDelegate> m_delegate;
    Listener m_listener;
    Overlay m_overlay;
    struct HostDrawing {
        void (*draw)(long port, HDC context, void* user) = nullptr;
        void* user = nullptr;
        uint32_t type = 0;
    } m_hostDrawing;                           // of RegisterDrawFun; changed while the player draws nothing
    QImage m_still;                            // seen in place of what the player shows
    bool m_isDrawn = false, m_isStill = false; // does the player draw the overlay, the still?
    CThermometricData m_temperatures;          // filled by the player
    const std::unique_ptr<Rewindo::CBasePlayback> m_ownPlayer;
    Rewindo::CBasePlayback& m_player = *m_ownPlayer;
    OrderedPlayback m_ordered;
    PlaybackClips m_clips{m_player, this};
    QTimer m_progress;
    ControlStates m_controls;
    PlayPhase::Phase m_phase = PlayPhase::Unbound;

    kest7310::IElement* m_element = nullptr;
    PlaybackFileRecord m_record; // names m_element
    // m_device, m_playback and m_eagleEyeBlock are those of the last element, also when it was forgotten.
    ElementDeviceRecord m_device;
    CameraPlaybackRecord m_playback;
    std::array<int32_t, 4> m_eagleEyeBlock{};
    std::optional<PlaybackFileRecord> m_logged; // the playback whose start was logged, but not yet its end
    const kest7310::ICamera* m_asked = nullptr; // the camera whose abilities are known or on their way
    AnswerOwner m_question;                     // about them
    std::string m_session;
    std::function<bool()> m_makeRoom;
    std::optional<PlaybackStatus> m_toRestore;  // what waits for the first picture
    std::pair<bool, int> m_selection{false, 0}; // of SetSelectInfoToDraw
    bool m_flag = false;                        // of SetPlaybackParams

    std::optional<uint16_t> m_soundToOpen; // the volume at which the sound opens after a change of direction
    bool m_isSync = false, m_showsTemperatures = false;
    bool m_playsHits = false;  // the player chooses the speed
    bool m_isTimeNew = false;  // the next time is the first of its camera
    bool m_isLossTold = false; // the user knows that the stream is lost: what follows from it isn't told
};

} // namespace KestPlayWindow
