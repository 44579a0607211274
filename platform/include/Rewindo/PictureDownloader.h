// Saves pictures that a device has kept.
#pragma once
#include "Rewindo/Rewindo.h"
#include <atomic>

namespace Rewindo {

class DownloadThread;

struct PictureDownloadParam {
    std::vector<std::pair<std::string, int32_t>> pictures; // the device's name of each, and a number of the caller's
    CameraChannelRecord cameraRecord;
    int32_t flag = 0;
    std::string folder; // is made when it is missing
    int kind = 0;
};

// Tells the states of a DownloaderOf; 3 when all pictures are there. Names from the device stay within the folder.
class CPictureDownloader : public Fundo::CObserverableWrap<CPictureDownloader, CPictureDownloaderObserver> {
public:
    CPictureDownloader();
    virtual ~CPictureDownloader();
    bool StartDownload(const PictureDownloadParam& param); // started again with the same: fetches what is missing
    void StopDownload(bool, int module, int code);
    bool IsDownload() const;
    uint32_t GetTotalDownloadPos() const { return m_percent; }

private:
    void Run(int delayMs);
    void Tell(int32_t state, const Fundo::Error::ErrorCode& error);

    PictureDownloadParam m_param;
    size_t m_next = 0;
    std::atomic<uint32_t> m_percent{0};
    std::unique_ptr<DownloadThread> m_thread; // the last member: it works with the others
};

} // namespace Rewindo
