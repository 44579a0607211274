#pragma once
#include "controller/Playback/PlaybackController.h"
#include "ui/Playback/BasePlayDisplayWnd.h"

namespace KestPlayWindow {

class CPlaybackMenuManager;

// Shows recorded pictures, and does what is chosen in their menu, unless it concerns the play window around it.
class CBasePlaybackDisplayWnd : public CBasePlayDisplayWnd {
    Q_OBJECT

public:
    CBasePlaybackDisplayWnd(CPlaybackMenuManager* menu, QWidget* parent);
    void SetPlaybackController(CAbstractPlaybackController* controller) override; // once

signals:
    void signalAnalyzeResult(QByteArray byteArray); // CPlaybackRemoteEvent::GetFiveValues

public slots:
    // The window may be gone afterwards.
    void OnBasePlaybackDisplayMenu(KestPlayWindow::PlaybackMenuParam struPlaybackMenuParam);

private:
    void PlayForwards();
    void PlayBackwards();
    void SwitchMask();
    void OnSetDisplayRegion(float left, float top, float right, float bottom);

    CPlaybackMenuManager* const m_menu;
    CBaseCameraPlaybackController* m_player = nullptr;
};

} // namespace KestPlayWindow
