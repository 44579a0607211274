// The host's live streams.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include "Livecast/StreamControls.h"
#include "Mediora/Targets.h"
#include "Mediora/Thermometry.h"
#include "Windows/Windows.h"
#include <atomic>
#include <mutex>
#include <vector>

namespace Livecast {

class Recorder;
class Stream;

void InitLivecast(
    void* smsManager, kest7310::ILocalDataManager* localData); // once for each dashboard; smsManager is null

struct StreamInfo {
    uint32_t width = 0, height = 0;
    uint32_t byteRate = 0; // bytes a second
    uint32_t frameRate = 0;
    uint32_t frameRateIsFraction = 0; // 1: one picture in so many seconds
};

struct CPreviewObserver {
    // A start sends 0 started, 13 picture size known, 9 picture plays, then 17 stream information every few seconds; a
    // lost stream 7, then 6 restored, 13, 9; a failed connection 8, then it goes on trying; a stop sends 1 last.
    // Video that is encrypted: 15 when the camera has no key, 14 when it has a wrong one; with the right one it plays.
    // Records: 2 started, 4 for each file that is closed, 5 the disk is full or the file can't be written, 3 stopped;
    // when the preview ends first, 3 comes before its end and 4 no more. 5 with the error (54, 3): somebody has deleted
    // the file, and the record goes on in another. Sound: 10 opened, 11 closed.
    // After 25, the time limit of the cloud, no picture comes any more.
    struct Param {
        int32_t type = 1;
        std::string elementID;
        std::string text; // type 4: path of the file
        bool flag = true;
        int32_t value = 0;     // type 24: 1 = start again; type 25: the limit in minutes
        StreamInfo streamInfo; // type 17
        Fundo::Error::ErrorCode error{4, 0};
    };
    virtual ~CPreviewObserver() = default;
    virtual void UpdatePreviewState(const Param& param) = 0; // on the preview's thread; it must not wait for the GUI
};

struct CRealStreamWrapper {          // any thread
    std::string GetHeader() const;   // 40 bytes, which a converter of its records needs
    std::atomic<int> streamType{-1}; // -1: none has started yet, and the header is empty
};

class CBasePreview : public Fundo::CObserverableWrap<CBasePreview, CPreviewObserver>, public StreamControls {
public:
    CBasePreview();
    virtual ~CBasePreview(); // stops first

    // Comes back at once. False: refused, the last error is set. A connection that fails later is told as type 8.
    // The picture is drawn on the native window. Stream types: 0 main, 1 sub, 2 third; of a cloud device 12, 10, 11;
    // 100 takes the one that was chosen for the camera, else the main stream.
    bool StartPreview(HWND window, int streamType, int pollingType, bool);
    void StopPreview();     // no picture and no notice afterwards; waits for no disk, but for a picture that is drawn
    void LeavePreview();    // comes back at once; StopPreview then waits less: for whoever stops many
    bool IsPreview() const; // also while it connects again

    // The running preview goes on with another stream, and tells 13 and 17 of it; a record goes on in another file.
    // Comes back at once. False: refused, the last error is set, and the present stream goes on.
    bool SetStreamType(int streamType, bool);
    int GetLastStreamTypeOfRealStream() const; // 0 before the first start
    void SetDeviceIsEagle(bool on);            // panoramic; without effect on simulated pictures
    void ClearAllBuffer() {}                   // drops the pictures that still wait; simulated ones never do
    bool GetStateFlag() const;                 // a picture has played since the start
    bool GetPictureSize(int& width, int& height) const;
    void Display(bool on);
    int GetPlayPort() const;                // the player's port; -1 when idle
    std::string GetPlinqSession() const;    // the cloud's session; empty for other devices
    std::string GetPlinqStreamGUID() const; // the cloud's name of the stream; empty for other devices
    CRealStreamWrapper* GetRealStream() { return &m_realStream; }

    // Pictures and records have the stream's resolution and go to the capture folder. Without a picture they are
    // refused. A record is a file "NAME_NUMBER.mp4", and one more after each time that the stream was lost or became
    // another one. Written is called for each file, and destroyed when no other follows.
    bool StartRecord(const Written& written = {});
    void StopRecord(); // doesn't wait
    bool IsRecord() const;
    bool Snapshot(const Written& written = {}); // takes the picture and comes back at once

    // What is drawn over the picture belongs to the running preview, also after its stream was lost, and ends with it.
    // False: no preview runs. Callbacks are called for each picture, on the preview's thread. After null was registered
    // no call follows, and a running one has ended.
    using DrawFun = void (*)(int port, HDC context, void* user);
    bool RegisterDrawFun(DrawFun callback, void* user);
    bool OpenSmartRule(bool on); // draws the camera's rules, and whoever breaks them
    bool SetEnableShowWasteGasInfo(bool on, int);
    // Draws as DrawFun does, and gets what the camera has found.
    using GoodsInfoFun = void (*)(int port, HDC context, FRAME_INFO* frame, _INTEL_INFO_EX* targets, void* user);
    bool RegisterGoodsInfoDataFun(int port, GoodsInfoFun callback, void* user);

    // What thermal cameras measure. False: this camera is none, or nothing plays.
    bool OpenShowRegion(); // shows the rules that the device measures by
    bool CloseShowRegion();
    using ThermometricFun = void (*)(int port, AdditionDataInfo* data, void* user);
    // Tells the values of these rules on the preview's thread. None comes after null was registered.
    bool RegisterThermometricDataFun(int port, ThermometricFun callback, void* user);
    // The place is given as fractions of the picture, which has that size on the screen. False also where a rule is.
    bool GetTemperatureData(Mediora::TemperatureData& data, int width, int height, float x, float y) const;
    // Sum of 1 region of a fire, 2 a mark without an entry in the menu, 4 hottest place, 8 target; on at first.
    bool SetFirePointInfo(int kinds, bool on);
    bool SetEnableShowShieldedArea(bool on, int);

protected:
    struct Source {                     // what is played: values, because the preview's thread works with them
        std::string id, cameraID, name; // the element's identifier; the camera whose pictures they are, and its name
        bool cloud = false;
        int chosenType = 0; // stream type that the user has chosen
    };
    virtual Source GetSource() const = 0;

private:
    std::shared_ptr<Stream> GetStream() const;
    int Choose(int streamType); // remembers it, and tells which one that is
    std::shared_ptr<PlayedStream> GetPlayed() const override;
    bool ShowMarks(const char* call, int marks, bool on);

    mutable std::mutex m_mutex;                       // guards m_stream and m_records
    std::shared_ptr<Stream> m_stream;                 // null while no preview runs
    std::vector<std::shared_ptr<Recorder>> m_records; // the last one may run, others may still close their file

    CRealStreamWrapper m_realStream;
};

class CPreviewICamera : public CBasePreview {
public:
    void SetParam(kest7310::ICamera* camera);    // null: no camera
    kest7310::ICamera* GetPreviewCamera() const; // null when none is set
    bool getCameraDeviceData(kest7310::CameraChannelData& channel, kest7310::CameraDeviceData& device) const;

private:
    Source GetSource() const override;

    kest7310::ICamera* m_camera = nullptr;
};

class CPreviewITask : public CBasePreview { // the pictures that a task analyses
public:
    void SetParam(kest7310::ITask* task) { SetParamWithAnalyzeChannel(task, nullptr); } // null: no task
    // Shows one channel of the task. The notices name the task all the same.
    void SetParamWithAnalyzeChannel(kest7310::ITask* task, kest7310::IAnalyzeChannel* channel);
    kest7310::ITask* GetPreviewTask() const { return m_task; }

private:
    Source GetSource() const override;

    kest7310::ITask* m_task = nullptr;
    kest7310::IAnalyzeChannel* m_channel = nullptr; // null: the task's first channel
};

} // namespace Livecast
