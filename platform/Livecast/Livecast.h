// The host's live streams.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include "Windows/Windows.h"
#include <atomic>
#include <mutex>

namespace Livecast {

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
    struct Param {
        int32_t type = 1;
        std::string elementID;
        std::string text;
        bool flag = true;
        int32_t value = 0;     // type 24: 1 = start again
        StreamInfo streamInfo; // type 17
        Fundo::Error::ErrorCode error{4, 0};
    };
    virtual ~CPreviewObserver() = default;
    virtual void UpdatePreviewState(const Param& param) = 0; // on the preview's thread; it must not wait for the GUI
};

class CBasePreview : public Fundo::CObserverableWrap<CBasePreview, CPreviewObserver> {
public:
    CBasePreview();
    virtual ~CBasePreview(); // stops first

    // Comes back at once. False: refused, the last error is set. A connection that fails later is told as type 8.
    // The picture is drawn on the native window. Stream types: 0 main, 1 sub, 2 third; of a cloud device 12, 10, 11;
    // 100 chooses by itself.
    bool StartPreview(HWND window, int streamType, int pollingType, bool);
    void StopPreview();     // no picture and no notice afterwards
    bool IsPreview() const; // also while it connects again

    int GetLastStreamTypeOfRealStream() const;
    void SetDeviceIsEagle(bool on); // panoramic; without effect on simulated pictures
    bool GetStateFlag() const;      // a picture has played since the start
    bool GetPictureSize(int& width, int& height) const;
    void RefreshPlay(); // draws the last picture again
    void Display(bool on);
    std::string GetPlinqSession() const; // of the cloud; empty for other devices

protected:
    struct Source { // what is played, by value: the preview's thread works with it
        std::string id, name;
        bool cloud = false;
    };
    virtual Source GetSource() const = 0;

private:
    std::shared_ptr<Stream> GetStream() const;

    mutable std::mutex m_mutex;
    std::shared_ptr<Stream> m_stream; // null while no preview runs
    std::atomic<int> m_lastStreamType{0};
};

class CPreviewICamera : public CBasePreview {
public:
    void SetParam(kest7310::ICamera* camera);    // null clears
    kest7310::ICamera* GetPreviewCamera() const; // null when none is set
    bool getCameraDeviceData(kest7310::CameraChannelData& channel, kest7310::CameraDeviceData& device) const;

private:
    Source GetSource() const override;

    kest7310::ICamera* m_camera = nullptr;
};

} // namespace Livecast
