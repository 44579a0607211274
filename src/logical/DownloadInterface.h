// The one door to downloads: they run in the background and outlive the window that has asked for them.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include <QObject>

namespace KestPlayWindow {

class CSearchCameraFileController;

class DownloadInterface : public QObject { // through Fundo::CSingleton; it is used on the GUI thread
    Q_OBJECT

public:
    DownloadInterface();

    // They queue what was recorded between two times, in seconds since 1970 by the recorder's clock. False: refused,
    // which the user was told. The component is handed on to the download centre. Without a file name they make one.
    // What a search has found is copied; it may be null, or not cover the span: then they search, and events go on
    // meanwhile, so the caller may be gone afterwards.
    bool addDownloadTask(kest7310::ICamera* camera, int64_t begin, int64_t end, const std::string& component,
        const std::string& fileName, CSearchCameraFileController* search, bool option, const std::string& extra);
    bool addDownloadWithAudioTask(kest7310::ICamera* camera, kest7310::IAudioInput* microphone, int64_t begin,
        int64_t end, const std::string& component, const std::string& fileName, CSearchCameraFileController* search,
        bool option1, bool option2);
    bool addDownloadAudioTask(kest7310::IAudioInput* microphone, int64_t begin, int64_t end,
        const std::string& component, const std::string& fileName, CSearchCameraFileController* search);
};

} // namespace KestPlayWindow
template <> KestPlayWindow::DownloadInterface* Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance();
