// The downloads of records that a search has found: video, video with sound, sound, and the video of analysis tasks.
#pragma once
#include "Rewindo/PlaybackFile.h"
#include "logical/DownloadTaskBase.h"

namespace KestPlayWindow {

class CSearchCameraFileController;

class FoundDownloadTask : public DownloadTaskBase { // what downloads of found records have in common
public:
    // GUI thread. False: there is nothing to fetch, which the user was told. Unless the search knows the whole span,
    // the device is asked, and events go on meanwhile.
    virtual bool hasFilesForDownload(CSearchCameraFileController* search);

protected:
    FoundDownloadTask(const DownloadJob& job, const DownloadKind& kind, kest7310::IElement& element,
        std::unique_ptr<DownloadController> controller);
    ~FoundDownloadTask() override;
    void Close();
    using Files = std::vector<std::unique_ptr<Rewindo::CPlaybackFile>>;
    Files Copy(const Rewindo::PlaybackFiles& found) const; // only what lies in the job's span
    Rewindo::PlaybackFiles GetFiles() const;

    Files m_files;
    std::string m_session; // the cloud's session in which the files were found

private:
    void UpdateElementState(const Param& param) override;
    bool IsElementGone() const override { return m_isElementGone; }

    kest7310::IElement& m_element;
    std::unique_ptr<CSearchCameraFileController> m_search; // null: the caller's search knew the whole span
    std::atomic<bool> m_isElementGone{false};
};

class DownloadTask final : public FoundDownloadTask { // what was recorded of a camera
public:
    DownloadTask(const DownloadJob& job, kest7310::ICamera& camera, bool option, const std::string& extra);
    ~DownloadTask() override { Close(); }

private:
    bool Begin() override;

    kest7310::ICamera& m_camera;
    const bool m_bDownloaderOption; // handed on to the downloader
    const std::string m_strExtra;   // handed on to the downloader
};

class DownloadWithAudioTask final : public FoundDownloadTask { // a camera's records with the sound of a microphone
public:
    // The condition limits it to the moments when somebody crossed a line or was in an area; empty: no limit. Without a
    // microphone it has no sound.
    DownloadWithAudioTask(const DownloadJob& job, kest7310::ICamera& camera, kest7310::IAudioInput* microphone,
        bool option1, bool option2, const std::string& targetCondition);
    ~DownloadWithAudioTask() override { Close(); }
    bool hasFilesForDownload(CSearchCameraFileController* search) override;

private:
    bool Begin() override;
    void TellFailure(const Error& error) override;
    bool FindTargets(); // false: it was stopped, or the last error tells why there are none

    kest7310::ICamera& m_camera;
    kest7310::IAudioInput* const m_microphone;
    const bool m_bDownloaderOption1, m_bDownloaderOption2; // handed on to the downloader
    const std::string m_strTargetCondition;
};

class DownloadAudioTask final : public FoundDownloadTask { // what was recorded of a microphone
public:
    DownloadAudioTask(const DownloadJob& job, kest7310::IAudioInput& microphone);
    ~DownloadAudioTask() override { Close(); }

private:
    bool Begin() override;

    kest7310::IAudioInput& m_microphone;
};

class TaskVideoDownloadTask final : public FoundDownloadTask { // what was recorded of an analysis task
public:
    TaskVideoDownloadTask(const DownloadJob& job, kest7310::ITask& task);
    ~TaskVideoDownloadTask() override { Close(); }

private:
    bool Begin() override;
    std::string Convert(const std::string& path) override;

    kest7310::ITask& m_task;
};

} // namespace KestPlayWindow
