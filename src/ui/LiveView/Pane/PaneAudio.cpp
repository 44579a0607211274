/*
 * Gives a window its tools for sound: a controller, a sheet laid over the frame and a menu, wired
 * to the hover and menu parts. The sheet follows the frame's size and is told to leave when the
 * preview stops.
 */
#include "ui/LiveView/Pane/PaneAudio.h"
#include "PlayWindow/StackLevel.h"
#include "controller/LiveView/AudioPlayController.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/AudioDection/AudioStreamPlayWnd.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneMenus.h"

PaneTools PaneAudio::MakeTools(PaneKind kind, const PaneTools& ofCameras)
{
    if (kind != PaneKind::Sound) return {};
    QFrame* window = m_pane.Frame();
    auto* microphone = new AudioPlayController(window, m_pane.ui.preview->GetPlugin());
    m_pane.Hear(*microphone);
    m_window = new KestPlayWindow::AudioStreamPlayWnd(*microphone, window);
    new KestPlayWindow::StackLevel(m_window, KestPlayWindow::StackLevel::Cover);
    Place();
    auto* menu = new CLiveViewMenuMgr(window);
    menu->CreateMenu({CLiveViewMenuMgr::StopLiveView, CLiveViewMenuMgr::RecordSound, CLiveViewMenuMgr::AudioOn});
    m_hover.FollowMenu(*menu);
    m_menus.Hear(*menu, *microphone);
    // Playback keeps the cameras' menu; controller and live menu are the microphone's own.
    return {microphone, menu, ofCameras.playbackMenu};
}

void PaneAudio::Place()
{
    // One pixel stays free left and right: a frame 200 wide gives 198. A Resize may come before
    // the first microphone, hence the test.
    if (m_window) m_window->setGeometry(m_pane.Frame()->rect().adjusted(1, 0, -1, 0));
}

bool PaneAudio::Event(QEvent* event)
{
    if (event->type() == QEvent::Resize) Place();
    return false;
}

void PaneAudio::PreviewStops()
{
    if (m_window) m_window->Leave();
}
