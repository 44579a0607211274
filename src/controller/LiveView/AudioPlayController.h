#pragma once
#include "Livecast/AudioPreview.h"
#include "controller/LiveView/PreviewController.h"

// What a microphone hears, told as live pictures are told.
class AudioPlayController : public PreviewController, private Livecast::CAudioPreviewObserver {
    Q_OBJECT

public:
    AudioPlayController(QWidget* parent, CLiveViewControllerPlugin* plugin);
    ~AudioPlayController() override;

    bool StartLiveView(const std::string& elementID, int, bool) override; // opens the sound, too
    void StopLiveView() override;
    kest7310::IElement* GetElement() const override
    {
        return m_microphone.IsAudioPreview() ? m_microphone.GetIAudioInput() : nullptr;
    }
    bool IsLocalRecording() const override { return m_microphone.IsAudioRecord(); }
    bool IsOpenSound() const override { return m_isHeard && GetElement(); }
    bool OpenSound() override; // as loud as before it was closed
    void CloseSound() override;
    uint16_t GetVolume() const override;
    bool SetVolume(uint16_t volume) override; // is heard at once, also while the sound is closed

signals:
    void signalInsertDBPoint(float fValue); // how loud the microphone is, 25 times a second

private:
    using Status = Livecast::CAudioPreviewObserver::Param;
    void UpdateAudioPreviewState(const Status& status) override;
    void OnUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView) override;
    bool BeginRecord(const Livecast::CBasePreview::Written& written) override
    {
        return m_microphone.StartAudioRecord(written);
    }
    void EndRecord() override { m_microphone.StopAudioRecord(); }
    void TellSound(int32_t state);

    Livecast::CPreviewICamera m_noPicture; // never starts: it answers whoever asks for a picture
    Livecast::PreviewIAudio m_microphone;
    KestPlayWindow::NoticeBridge<float> m_levels;
    uint16_t m_volume = 0x7FFF; // half of the loudest
    bool m_isHeard = true;
};
