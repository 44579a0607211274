// Downloads of what devices have recorded, into files that any player opens.
#pragma once
#include "Kest7310/Kest7310.h"
#include "Rewindo/PlaybackFile.h"
#include "Rewindo/Rewindo.h"

namespace Rewindo {

struct RecordSource;
class RecordDownload;

// A downloader tells 2 started, then 1 now and then, at last 3 a file is finished and 5 completed; or 4 stopped, or
// 6 failed. With sound of a microphone, 7 and 8 tell that it is joined with the pictures, 9 that this has failed. A
// lost connection is tried again for 30 seconds. After 4 and 6 a start with the same arguments goes on from there;
// otherwise a file that isn't complete goes with this object. A start comes back at once. False: refused, the last
// error is set. What the files don't cover is left out. A path without a folder is a name in the download folder; it
// gets its ending, and a number when it is taken.
template <class Observer> class DownloaderOf : public Fundo::CObserverableWrap<DownloaderOf<Observer>, Observer> {
public:
    DownloaderOf();
    virtual ~DownloaderOf();
    void StopDownload(bool, int module, int code); // waits; never from a thread that a notice waits for
    bool IsDownload() const;
    uint32_t GetTotalDownloadPos() const; // percent; 100: the file has its name
    uint32_t GetCurDownloadPos() const { return GetTotalDownloadPos(); }

protected:
    using Record = decltype(Observer::Param::record);
    // Takes the camera whose pictures are recorded; null: the element is a microphone. False: a download runs.
    bool SetSource(const kest7310::IElement& element, const kest7310::ICamera* camera, const Record& record);

    std::unique_ptr<RecordSource> m_source;
    Record m_record;
    std::unique_ptr<RecordDownload> m_download; // the last member: its thread works with the others

private:
    void Tell(int32_t state, const Fundo::Error::ErrorCode& error);
};

class CBaseDownloader : public DownloaderOf<CDownloaderObserver> {
public:
    bool StartDownloadByTime(const PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path,
        kest7310::IAudioInput* audio, const std::string& text);
    // Beside a window of the host's, by its number, which shows the download.
    bool StartDownloadByTimeWndIndex(int, const PlaybackFiles& files, int64_t begin, int64_t end,
        const std::string& path, kest7310::IAudioInput* audio)
    {
        return StartDownloadByTime(files, begin, end, path, audio, {});
    }
    // Whole files, by their sizes, to the path of the first place.
    bool StartDownload(const PlaybackFiles& files, const std::vector<int64_t>& sizes,
        const std::vector<Mediora::VideoFileInfo>& places);
    int64_t GetTotalFileSize() const; // bytes of the whole file, estimated until it is complete
    Mediora::VideoFileInfo GetLastDownloadFileInfo() const;
    bool SetDownloadSpeed(uint32_t kilobytes); // most kilobytes a second; 0: no limit

    // Sessions of the cloud, which simulated devices don't ask for.
    void setPlinqSession(const std::string&) {}
    void PlinqPlayCallback(int, int, int) {}
};

class CDownloaderCamera : public CBaseDownloader {
public:
    // False: there is no camera, or a download runs. Format 1: AVI; any other, and with sound: MP4.
    bool SetParams(const kest7310::ICamera* camera, bool, int fileFormat, kest7310::ILocalDataManager* localData, bool);
    bool SetAudioDownloadParams(kest7310::IAudioInput* audio); // its sound comes along; after SetParams
    bool ReAllocSession(const kest7310::ICamera*, int64_t, int64_t) { return true; } // asks the cloud for a session
};

class CDownloaderAudio : public CBaseDownloader { // makes WAV files
public:
    bool SetAudioDownloadParams(kest7310::IAudioInput* audio);
};

class CTaskVideoDownloader : public DownloaderOf<CTaskDownloaderObserver> {
public:
    bool SetParams(kest7310::ITask* task); // false: there is no task, or a download runs
    kest7310::ITask* getCurTask() const { return m_task; }
    bool StartDownloadByTime(const PlaybackFiles& files, int64_t begin, int64_t end, const std::string& path);
    int64_t GetFileSize() const;
    std::string GetDownloadPath() const;
    std::string getHeader() const { return std::string(40, '\0'); } // the stream's; MP4 files don't need it

private:
    kest7310::ITask* m_task = nullptr;
};

} // namespace Rewindo
