#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class AudioPlayController;
class PaneHover;
class PaneMenus;
struct CLiveViewControllerPlugin;
namespace KestPlayWindow {
class AudioStreamPlayWnd;
}

class PaneAudio : public PanePart { // lets microphones be heard in the window, with a menu of their own
public:
    PaneAudio(PlayPane& pane, PaneHover& hover, PaneMenus& menus, CLiveViewControllerPlugin* plugin);

private:
    bool Event(QEvent* event) override;
    void KindChosen(PaneKind kind) override;
    void PreviewStops() override;
    void Make();
    void Place();

    PaneHover& m_hover;
    PaneMenus& m_menus;
    AudioPlayController* const m_microphone;
    KestPlayWindow::AudioStreamPlayWnd* m_window = nullptr; // from the first microphone on, as the next
    CLiveViewMenuMgr* m_otherMenu = nullptr;                // of what isn't shown: cameras or microphones
};
