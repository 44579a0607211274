#pragma once
#include "controller/Playback/AccessDevicePlaybackController.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QElapsedTimer>

namespace KestPlayWindow {

// Shows what the camera of an access device has recorded. It plays by time: nobody searches, and nothing else can be
// done with it.
class AccessPlaybackWnd : public CInstantPlaybackDisplayWnd {
public:
    AccessPlaybackWnd(CPlaybackMenuManager* menu, QWidget* parent);
    bool StartPlayback(kest7310::IElement* camera, time_t, time_t end, time_t play) override;
    bool IsPlaying() const override { return m_access.GetPlayOSDTime() != -1; }
    void StopPlayback() override;

private:
    void Follow(); // until there is a picture: no notice tells how it goes
    void TellFailure();

    AccessDevicePlaybackController m_access;
    QTimer m_progress;
    std::string m_name; // of the camera
    QElapsedTimer m_sinceStart;
};

} // namespace KestPlayWindow
