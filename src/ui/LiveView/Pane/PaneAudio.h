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
    KestPlayWindow::AudioStreamPlayWnd* m_window = nullptr; // null until the first microphone
    CLiveViewMenuMgr* m_otherMenu = nullptr; // the menu of what isn't shown, cameras or microphones; null as m_window
};
