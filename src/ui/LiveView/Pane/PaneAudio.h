#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class PaneHover;
class PaneMenus;
namespace KestPlayWindow {
class AudioStreamPlayWnd;
}

class PaneAudio : public PanePart { // lets microphones be heard in the window
public:
    PaneAudio(PlayPane& pane, PaneHover& hover, PaneMenus& menus) : PanePart(pane), m_hover(hover), m_menus(menus) {}

private:
    bool Event(QEvent* event) override;
    PaneTools MakeTools(PaneKind kind, const PaneTools& ofCameras) override;
    void PreviewStops() override;
    void Place();

    PaneHover& m_hover;
    PaneMenus& m_menus;
    KestPlayWindow::AudioStreamPlayWnd* m_window = nullptr; // null until the first microphone
};
