/*
 * Builds what is inside one play window and takes it down again. The constructor first makes the
 * widgets and controllers that the parts find in pane.ui, then the parts, handing later ones those
 * before them that they need. Events pass the parts in that same order until one answers true; the
 * destructor closes and frees them from the last to the first.
 */
#include "ui/LiveView/Pane/PaneBody.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/StackLevel.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/Pane/PaneCover.h"
#include "ui/LiveView/Pane/PaneDetector.h"
#include "ui/LiveView/Pane/PaneDoors.h"
#include "ui/LiveView/Pane/PaneDrag.h"
#include "ui/LiveView/Pane/PaneEagleEye.h"
#include "ui/LiveView/Pane/PaneFisheye.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include "ui/LiveView/Pane/PaneLive.h"
#include "ui/LiveView/Pane/PaneMedia.h"
#include "ui/LiveView/Pane/PaneMenus.h"
#include "ui/LiveView/Pane/PanePlayback.h"
#include "ui/LiveView/Pane/PanePtz.h"
#include "ui/LiveView/Pane/PaneTalk.h"
#include "ui/LiveView/Pane/PaneThermometry.h"
#include "ui/LiveView/Pane/PaneTracking.h"
#include "ui/LiveView/Pane/PaneTurns.h"
#include "ui/LiveView/Pane/PaneZeroChannel.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QLabel>
#include <QPushButton>

using KestPlayWindow::StackLevel;

static CLiveViewControllerPlugin* HostsElements() // for windows whose owner names no others
{
    // One object serves all such windows and lives until the program ends. The manager is fetched
    // anew at each call; while there is none, no element is found.
    static struct : CLiveViewControllerPlugin {
        kest7310::IElement* FindElement(const std::string& elementID) override
        {
            auto* site = Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance()->GetElementManager();
            return site ? site->FindElement(elementID) : nullptr;
        }
    } all;
    return &all;
}

PaneBody::PaneBody(PlayPane& pane, CLiveViewControllerPlugin* plugin,
    const QList<CLiveViewMenuMgr::LiveViewActionType>& liveActions, CLiveViewPlaybackPlugin* playbackPlugin,
    const PlaybackActions& playbackActions, bool withPlayback)
    : m_pane(pane)
{
    QFrame* window = pane.Frame();
    PaneWidgets& ui = pane.ui;
    ui.live = new QLabel(window);
    ui.live->setObjectName("m_pLiveViewWindow");
    ui.live->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    ui.live->setAttribute(Qt::WA_NativeWindow); // it would take longer with the first picture
    // Title and close button begin without a parent; the destroyed handler below deletes them. Its
    // context is the widget itself, so the handler goes when the widget is deleted earlier, and
    // nothing is deleted twice.
    ui.title = new CLiveViewWndTitle(nullptr);
    ui.title->setObjectName("m_pTitleWidget");
    ui.close = new QPushButton;
    ui.close->setObjectName("m_pCloseBtn");
    ui.close->setFixedSize(24, 24);
    ui.close->setAutoDefault(true); // for Enter
    // Not by an owner in here: they must outlive the parts.
    for (QWidget* top : std::initializer_list<QWidget*>{ui.title, ui.close})
        QObject::connect(window, &QObject::destroyed, top, [top] { delete top; });
    new StackLevel(ui.live, StackLevel::Live);
    ui.source = ui.preview = new CLiveViewController(window, ui.live, plugin ? plugin : HostsElements());
    ui.liveMenu = new CLiveViewMenuMgr(window);
    ui.gestures = new COnScreenPtzController(ui.live, ui.liveMenu);
    if (withPlayback) ui.playbackMenu = new KestPlayWindow::CPlaybackMenuManager(window);
    window->setContextMenuPolicy(Qt::CustomContextMenu);
    window->setMouseTracking(true);
    window->setFocusPolicy(Qt::StrongFocus);
    window->setAcceptDrops(true);

    // This order is binding: hover, cover, live and others are handed on by reference, so they
    // must be added before their users. It is also the order of events: PaneHover gets each one
    // first, and a part that answers true keeps it from those after it.
    PaneHover& hover = Add<PaneHover>(*this);
    PaneCover& cover = Add<PaneCover>(hover);
    PaneMenus& menus = Add<PaneMenus>(*this, cover, liveActions);
    Add<PaneEagleEye>(hover);
    Add<PanePtz>(hover);
    Add<PaneThermometry>(hover);
    Add<PaneDetector>();
    PaneLive& live = Add<PaneLive>(*this, hover, cover);
    PaneFisheye& fisheye = Add<PaneFisheye>(*this, hover);
    PaneMedia& media = Add<PaneMedia>();
    PanePlayback& playback = Add<PanePlayback>(hover, cover, live, media, fisheye, playbackActions, playbackPlugin);
    Add<PaneTurns>(*this, hover, menus);
    Add<PaneTalk>(hover, playback);
    Add<PaneTracking>();
    Add<PaneZeroChannel>(hover);
    Add<PaneDoors>();
    Add<PaneDrag>(hover);
}

PaneBody::~PaneBody()
{
    // Nothing unblocks them here; QObject's own destructor does, before it emits destroyed, so
    // title and close button are still deleted.
    m_pane.Frame()->blockSignals(true); // whoever closes a window when its turns end would close it twice
    // All are closed before the first is freed, so that a part can still reach the others while it
    // closes.
    for (auto part = m_parts.rbegin(); part != m_parts.rend(); ++part) (*part)->Close();
    // the children die after the members of the window
    for (QObject* child : m_pane.Frame()->findChildren<QObject*>()) child->disconnect(m_pane.Frame());
    while (!m_parts.empty()) m_parts.pop_back(); // later ones use those before them
}
