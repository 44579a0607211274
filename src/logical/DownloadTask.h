// The downloads of records: video, video with sound, and sound.
#pragma once
#include "logical/DownloadTaskBase.h"

namespace KestPlayWindow {

class DownloadTask final : public DownloadTaskBase { // what was recorded of a camera
public:
    DownloadTask(const DownloadJob& job, kest7310::ICamera& camera, bool option, const std::string& extra);
    ~DownloadTask() override { Close(); }

private:
    bool Begin(const Rewindo::PlaybackFiles& files) override;

    kest7310::ICamera& m_camera;
    const bool m_bDownloaderOption; // these two are handed on to the downloader
    const std::string m_strExtra;
};

class DownloadWithAudioTask final : public DownloadTaskBase { // the same with the sound of a microphone
public:
    DownloadWithAudioTask(const DownloadJob& job, kest7310::ICamera& camera, kest7310::IAudioInput& microphone,
        bool option1, bool option2);
    ~DownloadWithAudioTask() override { Close(); }

private:
    bool Begin(const Rewindo::PlaybackFiles& files) override;

    kest7310::ICamera& m_camera;
    kest7310::IAudioInput& m_microphone;
    const bool m_bDownloaderOption1, m_bDownloaderOption2; // handed on, too
};

class DownloadAudioTask final : public DownloadTaskBase { // what was recorded of a microphone
public:
    DownloadAudioTask(const DownloadJob& job, kest7310::IAudioInput& microphone);
    ~DownloadAudioTask() override { Close(); }

private:
    bool Begin(const Rewindo::PlaybackFiles& files) override;

    kest7310::IAudioInput& m_microphone;
};

} // namespace KestPlayWindow
