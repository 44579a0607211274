// Plays what recorders have recorded.
#pragma once
#include "Kest7310/Kest7310.h"
#include "Livecast/Callback.h"
#include "Livecast/StreamControls.h"
#include "Mediora/PTZInfo.h"
#include "Mediora/Thermometry.h"
#include "Rewindo/PlaybackFile.h"
#include "Rewindo/Rewindo.h"
#include "Windows/Windows.h"
#include <optional>

namespace Rewindo {

class Player;
struct Hits;
struct PlayerJob;

struct PlaybackParam {
    int64_t startTime = 0; // seconds since 1970, by the recorder's clock
    bool syncPlayback = false;
    bool option = false; // true, forwards: transcoded by the codes resolution, bitRate and frameRate
    int32_t resolution = 0, bitRate = 0, frameRate = 0;
    int32_t streamType = -1;
    bool eagleEye = false;
    std::array<int32_t, 4> eagleEyeBlock{};
    bool privacy = false; // true: what the camera's privacy mask hides is shown
};

// Calls come back at once. False: refused, the last error is set and nothing has changed. (54, 31): busy, call
// again. (54, 12): nothing is recorded there.
// An accepted start tells 1, then 2 or 7; an accepted seek 4 or 7. Both leave the player busy until then, at most for a
// second: a seek accepted meanwhile takes the place of the last one. Sound, pause and region stay over a seek, but the
// speed is normal again, which nothing tells. Changes of the sound tell 24 opened, 25 closed, 26 volume. Behind the
// last record it plays no more, but shows its last picture, which can be taken and enlarged, until it is stopped.
class CBasePlayback : public Fundo::CObserverableWrap<CBasePlayback, CPlaybackObserver>,
                      public Livecast::StreamControls {
public:
    explicit CBasePlayback(bool);
    virtual ~CBasePlayback(); // stops what plays
    void DisableParams();     // stops and forgets element and files

    // Starting ends what plays, without telling it, and takes the place of a playback in the other direction.
    bool StartSequencePlayback(const PlaybackParam& param, bool) { return Start(param, false); }
    bool StartReversePlayback(const PlaybackParam& param) { return Start(param, true); }
    void StopPlayback(bool, int reason, int, bool); // tells 5 last and waits for no disk; never from a notice
    bool SetPlaybackTime(int64_t time, bool, bool); // in a gap, it goes on behind it
    bool Pause(bool pause);
    bool Normal(); // plays on at normal speed, also after a pause or single frames
    bool Fast();
    bool Slow();
    int SetSpeedTo(int level, bool); // -4 to 4: 2^level; cameras of playback kind 8: 0 to 3. 0: refused
    bool Frame();                    // one picture further, in the direction of the playback
    void SetFrameStatus(bool on);    // on: it stands still, as between single frames; off: it plays on
    // Single frames that the device sends one by one, until it plays on. Time: of the picture that is seen.
    bool SDKFrame(int64_t& time);
    bool IsSDKFrame() const { return m_isDeviceFrame && IsFrame(); }
    bool CancelSDKFrame(int64_t) { return Normal(); }

    // By their order in SetParams; a seek. Of hits, those of SetSmartPlayControl.
    bool SetPlaybackByFile(uint64_t file, bool);
    bool SetPlaySmartFileIndex(uint64_t hit);
    // From the next start on: without the files that lie between these times, or in the name of another camera.
    void clearFileByTime(int64_t begin, int64_t end);
    void SetPlaybackCamera(const kest7310::IElement* camera);

    bool IsEnable() const;                                 // element and files are set
    bool IsPlaybacking() const, IsAbortToPlayback() const; // IsAbortToPlayback: it is busy
    bool IsPause() const, IsFrame() const, IsReversePlaybacking() const, IsSequencePlaybacking() const;
    bool IsConvertPlaybacking() const;
    int64_t GetOSDTime() const; // time of the picture shown, also after its playback has ended; -1: no picture
    int GetPlaybackSpeed() const, GetPort() const, GetCurrentFileType() const;
    int GetStreamHandle() const { return GetPort(); } // what a search for tags asks for

    // Shows the same picture in a further window, until it is switched off or the playback ends. The number is the
    // caller's.
    bool DisplayOnAnotherWindow(uint32_t index, HWND window, bool on);

    // Forwards, hits are played at one speed and what lies between them at another; behind the last hit it ends with 16
    // in place of 6. A start or seek to a later time plays as usual. All this stays from one start to the next.
    bool SetSmartPlayControl(const PlaybackFiles& hits); // copies them
    bool SetSmartPlayControlMode(bool on);
    bool SetSmartPlayControlSpeed(int ofHits, int between); // speed levels, also higher ones than SetSpeedTo takes
    void CancelSmartPlayControl();                          // forgets the hits, too

    // Takes a picture of the recording's size and comes back at once. Without a type, the user's settings choose it.
    bool Snapshot(const Written& written = {}) { return TakePicture({}, written); }
    bool SnapshowByType(Mediora::SnapshotType type, const Written& written = {}) { return TakePicture(type, written); }
    // A clip holds the pictures that are played, as far apart as they were recorded; gaps are left out. It tells 18, or
    // 22 when it can't begin, and at its end 19, then 20 with the file, or 23: both only while something plays. 23 with
    // the error (54, 3): somebody has deleted the file, and the clip goes on in another. Written hears of each file.
    bool StartClips(const Written& written = {});
    bool StopClips(); // doesn't wait
    bool IsClips() const;

    // The simulated devices have neither a cloud session nor a panoramic view nor network drives.
    void SetPlinqSession(const std::string&) {}
    void PlinqPlayCallback(int, int, int) {}
    void setDeviceIsEagle(bool) {}
    bool IsGetStreamFromNAS() const { return false; }
    void SetEagleEyePlayBackParam(const kest7310::ICamera::EagleEyePlayBackStruct&) {} // where the view was turned to
    bool GetPTZInfo(Mediora::PTZInfo& info) const;                                     // false: the records don't tell

    // Nor do they certify themselves, or send anything that is decoded, buffered or drawn as a choice of the user's.
    using DecodeCallback = void (*)(long port, char* buffer, int size, void* user);
    void setSecCertifyInfo(const std::string&, const std::string&) {}
    void RegisterDecodeCallBackExMendFun(DecodeCallback, char*, int, void*) {}
    void ClearAllBuffer() {}
    void SetSelectInfoToDraw(bool, int) {}

    bool Rotate(int quarterTurns); // what is shown, to the right; it stays from one start to the next
    bool GetPictureSize(uint32_t& width, uint32_t& height) const; // false: there is none
    // Draws on each picture before it is shown, on the player's thread. Null removes it, when a running call has ended.
    bool RegisterDrawFun(void (*callback)(long port, HDC context, void* user), void* user, uint32_t mode);
    // Tells how loud it is what a microphone has recorded: 25 times a second, on the player's thread, in decibels above
    // silence, up to 60. Null removes the callback, when a running call has ended.
    bool RegisterAudioDBCBFun(void (*callback)(float level, void* user), void* user);

    // What thermal cameras have measured, as CBasePreview tells it. It belongs to the playback that runs, over all
    // seeks.
    bool OpenShowRegion() { return ShowRules("OpenShowRegion", true); }
    bool CloseShowRegion() { return ShowRules("CloseShowRegion", false); }
    bool GetTemperatureData(Mediora::TemperatureData& data, int width, int height, float x, float y) const;
    bool ReisterPlaybackThermometricDataFun(
        int port, void (*callback)(int port, AdditionDataInfo* data, void* user), void* user);

protected:
    void Bind(HWND window, const kest7310::IElement& element, const PlaybackFiles& files);

private:
    bool Start(const PlaybackParam& param, bool isReverse);
    bool TakePicture(std::optional<Mediora::SnapshotType> type, const Written& written);
    void ChangeSource(const std::function<void(PlayerJob&)>& change); // for the next start
    bool ChangeHits(const std::function<void(Hits&)>& change);
    bool ShowRules(const char* call, bool on);
    std::shared_ptr<Player> GetPlayer() const;   // null when no player was started
    std::shared_ptr<Player> GetRunning() const;  // null when nothing plays
    std::shared_ptr<Player> GetSeen() const;     // null when there is no picture, not even a last one
    std::shared_ptr<Player> NeedRunning() const; // null when nothing plays: the last error is set
    std::shared_ptr<Livecast::PlayedStream> GetPlayed() const override;
    std::shared_ptr<Livecast::PlayedStream> GetShown() const override;

    const std::unique_ptr<Livecast::Magnifier> m_magnifier; // stays from one start to the next
    std::mutex m_starting;                                  // one start at a time: players share the magnifier
    mutable std::mutex m_mutex;                             // guards m_source, m_player and m_hits
    std::shared_ptr<const PlayerJob> m_source;              // what every start plays; null: nothing is set
    std::shared_ptr<Player> m_player;
    std::shared_ptr<const Hits> m_hits; // never null
    std::atomic<bool> m_isDeviceFrame{false};
    Livecast::Callback<float> m_level;
};

class CPlaybackCamera : public CBasePlayback {
public:
    using CBasePlayback::CBasePlayback;
    // Copies the files and stops what plays.
    bool SetParams(HWND window, kest7310::IElement* element, const PlaybackFiles& files);
};

class CPlaybackTask : public CBasePlayback {
public:
    using CBasePlayback::CBasePlayback;
    // Copies the files and stops what plays.
    bool SetParams(HWND window, kest7310::ITask* task, const PlaybackFiles& files);
};

// Plays what was recorded of an access device's camera between two times; nobody has to search for it before, and
// nothing else can be done with it. No notice tells how it goes.
class CAccessDevicePlaybackCamera : private CBasePlayback {
public:
    CAccessDevicePlaybackCamera() : CBasePlayback(false) {}
    bool startPlaybackForAccessDeviceByTime(
        const kest7310::ICamera* camera, const int64_t& begin, const int64_t& end, HWND window);
    void stopPlaybackForAccessDevice() { DisableParams(); }
    int64_t getPlayOSDTime() const { return GetOSDTime(); } // time of the picture shown; -1: no picture since the start
};

} // namespace Rewindo
