#include "ui/LiveView/Pane/PaneAudio.h"
#include "PlayWindow/StackLevel.h"
#include "controller/LiveView/AudioPlayController.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/AudioDection/AudioStreamPlayWnd.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneMenus.h"

PaneAudio::PaneAudio(PlayPane& pane, PaneHover& hover, PaneMenus& menus, CLiveViewControllerPlugin* plugin)
    : PanePart(pane), m_hover(hover), m_menus(menus), m_microphone(new AudioPlayController(pane.Frame(), plugin))
{
    pane.ui.otherPreview = m_microphone;
}

void PaneAudio::KindChosen(PaneKind kind)
{
    const bool isSound = kind == PaneKind::Sound;
    if (isSound == (m_pane.kind == PaneKind::Sound)) return;
    if (!m_window) Make();
    PaneWidgets& ui = m_pane.ui;
    std::swap(ui.liveMenu, m_otherMenu);
    ui.source = isSound ? ui.otherPreview : ui.preview;
    m_pane.kind = isSound ? PaneKind::Sound : PaneKind::Camera;
    m_hover.RemakeToolBar();
}

void PaneAudio::Make()
{
    m_window = new KestPlayWindow::AudioStreamPlayWnd(*m_microphone, m_pane.Frame());
    new KestPlayWindow::StackLevel(m_window, KestPlayWindow::StackLevel::Cover);
    Place();
    m_otherMenu = new CLiveViewMenuMgr(m_pane.Frame());
    m_otherMenu->CreateMenu({CLiveViewMenuMgr::StopLiveView, CLiveViewMenuMgr::RecordSound, CLiveViewMenuMgr::AudioOn});
    m_hover.FollowMenu(*m_otherMenu);
    m_menus.Hear(*m_otherMenu);
}

void PaneAudio::Place()
{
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
