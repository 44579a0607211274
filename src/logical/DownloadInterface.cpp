#include "logical/DownloadInterface.h"

template <> KestPlayWindow::DownloadInterface* Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()
{
    static auto* const instance = new KestPlayWindow::DownloadInterface;
    return instance;
}

namespace KestPlayWindow {

DownloadInterface::DownloadInterface() = default;

bool DownloadInterface::addDownloadTask(kest7310::ICamera*, int64_t, int64_t, const std::string&, const std::string&,
    CSearchCameraFileController*, bool, const std::string&)
{
    return false; // no kind of download can be queued yet
}

bool DownloadInterface::addDownloadWithAudioTask(kest7310::ICamera*, kest7310::IAudioInput*, int64_t, int64_t,
    const std::string&, const std::string&, CSearchCameraFileController*, bool, bool)
{
    return false;
}

bool DownloadInterface::addDownloadAudioTask(
    kest7310::IAudioInput*, int64_t, int64_t, const std::string&, const std::string&, CSearchCameraFileController*)
{
    return false;
}

} // namespace KestPlayWindow
