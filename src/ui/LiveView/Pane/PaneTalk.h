#pragma once
#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"
#include "ui/LiveView/Pane/PlayPane.h"

class PaneHover;
class PanePlayback;

class PaneTalk : public PanePart { // two-way audio with whoever stands at the camera
public:
    PaneTalk(PlayPane& pane, PaneHover& hover, PanePlayback& playback);
    // Talks by a voice channel of the device. It doesn't listen for unusual sounds as the talk begins.
    void StartAnalogVoiceTalk(int voiceChannel);
    void StopVoiceTalk(); // whoever talks

private:
    using Kind = CCameraVoiceTalkController::Kind;

    unsigned GetUses() const override { return m_talks.IsTalkingIn(m_pane.Frame()) ? Talking : Unused; }
    void PictureHides() override { PreviewStops(); } // nobody would know that the microphone is open
    bool Act(int entry, const EntryDetails& details) override;
    void MenuOpens(const kest7310::ICamera&) override { OnUpdateVoiceTalkState(); }
    void PreviewStarted(const kest7310::ICamera&) override { OnUpdateVoiceTalkState(); }
    void PreviewStops() override;
    void PreviewEnded(const kest7310::ICamera*) override { PreviewStops(); } // another stream was tried and refused

    void OnUpdate(const KestPlayWindow::CLiveViewEvent& event);
    void Start(const kest7310::ICamera& camera, Kind kind, int voiceChannel, bool pausesDetection = false);
    void StartBeside(const kest7310::ICamera& camera);
    void OnUpdateVoiceTalkState(); // whoever talks

    PaneHover& m_hover;
    PanePlayback& m_playback;
    CCameraVoiceTalkController& m_talks;
    int m_asked = -1; // the choice of a loudspeaker that the device is asked for; the talk begins with the answer
};
