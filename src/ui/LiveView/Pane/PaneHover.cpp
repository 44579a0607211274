/*
 * Decides what lies over the picture of a play window and where it stands: the title, the close
 * button, the tool bar, the state icons and the picture's rectangle itself. Events, menus and
 * settings change a flag such as m_mouseInside or m_isCovered and then call ShowHoverControls,
 * which works out from the flags together what is visible. PlaceToolBar ends in UpdateDisplayRect,
 * since a docked tool bar takes room from the picture, and that ends in onResizeTitle. The tool
 * bar and the state icons are made at first need, so both pointers may be null.
 */
#include "ui/LiveView/Pane/PaneHover.h"
#include "Domeview/FishEyeModeFrame.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/PublicSignalManager.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/StackLevel.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/LiveViewWndTitle.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/Pane/PaneBody.h"
#include "ui/LiveView/Pane/PaneMenus.h"
#include "ui/LiveView/StreamPlayStateBar.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QApplication>
#include <QLabel>
#include <QPushButton>
#include <QTimer>
#include <QToolButton>

using KestPlayWindow::CPublicSignalManager;
using KestPlayWindow::CStreamPlayStateBarSupportTimeSlider;
using KestPlayWindow::StackLevel;

static const KestPlayWindow::CPlayWndHostContext& Host()
{
    return *Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance();
}

PaneHover::PaneHover(PlayPane& pane, const PaneBody& body) : PanePart(pane), m_body(body)
{
    const auto* settings = KestGUIToolkit::CObjectSingleton<CPublicSignalManager>::Instance();
    connect(settings, &CPublicSignalManager::SignalEnablePlayWindowToolBarChanged, this,
        [this] { FollowPlayType(); }); // the bar hears of it later
    connect(settings, &CPublicSignalManager::SignalCustomPlayWindowToolBarChanged, this,
        [this](const kest7310::ToolbarStruct& config) {
            if (m_pane.ui.bar) m_pane.ui.bar->SetToolbarConfig(config);
            ShowHoverControls();
        });
    for (const KestPlayWindow::CBasePlayWndMenu* menu :
        std::initializer_list<KestPlayWindow::CBasePlayWndMenu*>{pane.ui.liveMenu, pane.ui.playbackMenu})
        if (menu) FollowMenu(*menu);
    // For 300 ms after PreviewStarted a missing picture does not yet bring up the title; the
    // timeout looks again. It must fire once only, as ShowHoverControls asks whether the timer
    // still runs.
    m_soon.setSingleShot(true);
    m_soon.setInterval(300);
    connect(&m_soon, &QTimer::timeout, this, [this] { ShowHoverControls(); });
    KeepMessagesOffToolBar();
}

void PaneHover::FollowMenu(const KestPlayWindow::CBasePlayWndMenu& menu)
{
    connect(&menu, &KestPlayWindow::CBasePlayWndMenu::SignalMenuClosed, this, [this] { FindMouse(); });
}

bool PaneHover::Event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        m_focus.TakeClick();
        ShowFocus();
        Select();
        break;
    case QEvent::FocusIn:
        m_focus.Come(*static_cast<QFocusEvent*>(event));
        ShowFocus();
        break;
    case QEvent::FocusOut:
        m_focus.Go();
        ShowFocus();
        break;
    case QEvent::KeyPress: {
        const int key = static_cast<QKeyEvent*>(event)->key();
        const bool isForMe = m_pane.Frame()->hasFocus(); // not for a field that has no use for it
        if (!isForMe || (key != Qt::Key_Return && key != Qt::Key_Enter)) break;
        Select();
        return true;
    }
    case QEvent::Enter:
        // ShowToolBar renews the entries only when the bar appears or the picture comes or goes. A
        // docked one stays visible, so they are renewed here before the mouse can reach them.
        if (IsDocked() && HasPicture()) m_body.Find<PaneMenus>()->UpdateEntries(); // shown since the picture came
        FindMouse(); // windows may have moved below the pointer: then another one is meant
        break;
    case QEvent::Leave:
        m_mouseInside = false;
        ShowHoverControls();
        break;
    case QEvent::Resize:
        if (m_states) m_states->UpdateGeometry();
        onResizeTitle();
        PlaceToolBar();
        break;
    default: break;
    }
    return false;
}

bool PaneHover::ChildEvent(QObject* child, QEvent* event)
{
    const bool isWindow = child == m_pane.ui.outputs || child == m_pane.ui.views;
    if (isWindow && event->type() == QEvent::Hide) FindMouse(); // nothing else holds the tool bar
    return false;
}

void PaneHover::ShowFocus() const
{
    QWidget* holder = m_pane.Frame()->parentWidget(); // it shows whether the window is selected, too
    // Leaves early if nothing changed, because polishing the holder again costs time; it is needed
    // on a change, since a style sheet does not follow a property by itself.
    if (!holder || holder->property("keyFocus").toBool() == m_focus.IsSeen()) return;
    holder->setProperty("keyFocus", m_focus.IsSeen());
    quorvex::Repolish(holder);
}

void PaneHover::Select()
{
    m_pane.Frame()->setFocus(Qt::MouseFocusReason);
    m_pane.Selected();
}

bool PaneHover::HasOpened() const
{
    const PaneWidgets& ui = m_pane.ui;
    return ui.liveMenu->IsOpen() || (ui.playbackMenu && ui.playbackMenu->IsOpen())
        || (ui.outputs && ui.outputs->isVisible()) || (ui.views && ui.views->isVisible());
}

unsigned PaneHover::GetUses() const
{
    const auto* bar = m_pane.ui.bar; // a click there must not reach the next camera
    return HasOpened() || (bar && (bar->IsExtended() || m_hand.Is(*bar))) ? Choosing : Unused;
}

void PaneHover::ShowHoverControls()
{
    if (!m_pane.Frame()->window()->nextInFocusChain()) return; // it is being deleted, and takes no further widgets
    const PaneWidgets& ui = m_pane.ui;
    const bool isUsed = m_mouseInside || HasOpened() || (ui.bar && ui.bar->IsMouseEnterExtend());
    const bool hasCamera = ui.source->GetElement() || m_pane.showsPast;
    // Then only the title tells who it is. Many pictures come so soon that it would but flash before them.
    const bool isUnseen = (!HasPicture() && !m_soon.isActive()) || m_pane.kind == PaneKind::Sound;
    // A camera without a picture, once the 300 ms are over, shows its title and close button
    // without the mouse. With no camera the mouse alone shows neither.
    const bool stays = (hasCamera && isUnseen) || m_isCovered; // also without the mouse
    const bool show = stays || ui.title->TellsSearch() || (hasCamera && isUsed);
    if (isUsed) { // while they were hidden, the window may have got another size
        onResizeTitle();
        PlaceToolBar();
    }
    // A zoomed picture by itself brings only the title, not the close button.
    const bool isTitled = show || ui.title->IsZoomed();
    // The title has no parent until AddTop has run; shown earlier it would become a window of its
    // own.
    if (isTitled) AddTop();
    ui.title->setVisible(isTitled);
    ui.close->setVisible(show && m_hasClose);
    ui.close->setFocusPolicy(stays ? Qt::TabFocus : Qt::NoFocus); // else it would come and go with the mouse
    if (m_states) m_states->SetRightMargin(show ? ui.close->width() : 0);
    ShowToolBar((isUsed || IsDocked()) && IsToolBarAllowed());
}

void PaneHover::AddTop() // not earlier: their looks and native windows take longer than all the rest of a play window
{
    const PaneWidgets& ui = m_pane.ui;
    if (ui.title->parent()) return;
    QFrame* window = m_pane.Frame();
    ui.title->setParent(window);
    ui.close->setParent(window);
    new StackLevel(ui.title, StackLevel::Title);
    new StackLevel(ui.close, StackLevel::Close);
    QWidget::setTabOrder(window, ui.close);
    ui.close->ensurePolished(); // it then has its size
    onResizeTitle();
}

// A recording counts as a picture whether or not it is playing; only the live source is asked.
bool PaneHover::HasPicture() const { return m_pane.showsPast || m_pane.ui.source->IsPlaying(); }
bool PaneHover::IsPictureSeen() const { return HasPicture() && !m_isCovered; }

static bool HasTools() // else there are only the buttons of the turns, and the time line
{
    const auto* settings = Host().GetVideoSystemConfig();
    return settings && settings->IsPlayWindowToolBarEnabled();
}

bool PaneHover::IsDocked() const
{
    const auto* settings = Host().GetVideoSystemConfig();
    // Without settings nothing docks. A live picture also needs the tools switched on, while a
    // recording has its time line to fill the bar.
    return m_mayDock && settings && settings->IsToolBarDocked() && (HasTools() || m_pane.showsPast);
}

void PaneHover::LetToolBarDock(bool isAllowed)
{
    m_mayDock = isAllowed;
    ShowHoverControls();
}

bool PaneHover::IsToolBarAllowed() const
{
    // While cameras take turns the bar is allowed even with no picture or a covered one, so the
    // buttons of the turns stay within reach.
    const bool hasTurns = !m_pane.showsPast && m_pane.ui.preview->IsCycling(); // also before the next picture comes
    return m_showToolBar && (hasTurns || (IsPictureSeen() && (HasTools() || m_pane.showsPast)));
}

void PaneHover::SetShowToolBarOnHover(bool isAllowed)
{
    m_showToolBar = isAllowed;
    ShowHoverControls();
}

void PaneHover::ShowToolBar(bool show)
{
    // A reference, because MakeToolBar sets ui.bar and the lines after it must see the new bar.
    CStreamPlayStateBarSupportTimeSlider*& bar = m_pane.ui.bar;
    const bool hasPicture = IsPictureSeen(); // a new one may be of another camera
    // The entries are renewed before the bar is made or shown, and the comparison comes before
    // SetHasPicture, which would hide the change.
    if (show && (!bar || bar->isHidden() || bar->HasPicture() != hasPicture)) m_body.Find<PaneMenus>()->UpdateEntries();
    if (show && !bar) MakeToolBar();
    if (bar) bar->SetHasPicture(hasPicture);
    if (bar) bar->setVisible(show && !bar->IsEmpty());
    const auto reach = IsDocked() ? Qt::TabFocus : Qt::NoFocus; // as the close button
    if (bar)
        for (auto* button : bar->findChildren<QToolButton*>()) button->setFocusPolicy(reach);
    UpdateDisplayRect(); // below which it may stand
}

void PaneHover::MakeToolBar()
{
    QFrame* window = m_pane.Frame();
    auto* bar = m_pane.ui.bar = new CStreamPlayStateBarSupportTimeSlider(
        m_pane.ui.liveMenu, m_pane.ui.playbackMenu, window, m_pane.kind != PaneKind::ByTime);
    connect(bar, &CStreamPlayStateBarSupportTimeSlider::SignalToolButtonPressed, this, [this] { Select(); });
    connect(bar, &CStreamPlayStateBarSupportTimeSlider::SignalHideToolBarAndTopWidget, this, [this] { FindMouse(); });
    connect(bar, &CStreamPlayStateBarSupportTimeSlider::SignalChangedToolBarHeight, this, [this] { PlaceToolBar(); });
    if (auto* settings = Host().GetToolbarConfig()) bar->SetToolbarConfig(settings->GetToolbar());
    new StackLevel(bar, StackLevel::ToolBar);
    // ui.bar is set by now, so when this comes back to ShowToolBar through ShowHoverControls, it
    // does not make a second bar.
    FollowPlayType();
    PlaceToolBar();
}

void PaneHover::RemakeToolBar()
{
    CStreamPlayStateBarSupportTimeSlider* bar = std::exchange(m_pane.ui.bar, nullptr); // the next one comes by itself
    if (!bar) return;
    bar->hide();
    bar->deleteLater(); // one of its buttons may be pressed
}

void PaneHover::KeepMessagesOffToolBar() // the host's, which ask for this property
{
    const int height = m_pane.showsPast ? 50 : 25; // with the time line
    m_pane.Frame()->setProperty("toolBarHeight", height * quorvex::SizeFactor());
}

void PaneHover::FollowPlayType()
{
    using Bar = CStreamPlayStateBarSupportTimeSlider;
    // showsPast wins over open views. Callers change showsPast or ui.fisheye first and call this
    // afterwards.
    const auto live = m_pane.ui.fisheye ? Bar::Fisheye : Bar::LiveView;
    if (m_pane.ui.bar) m_pane.ui.bar->SetPlayType(m_pane.showsPast ? Bar::InstantPlayback : live);
    KeepMessagesOffToolBar();
    ShowHoverControls();
}

void PaneHover::PlaceToolBar()
{
    if (m_pane.ui.bar) {
        const int frame = m_pane.traits.frame, width = m_pane.Frame()->width(), height = m_pane.Frame()->height();
        // The bar's height stays at least 20 below the window's. A window 300 high with a frame of
        // 2 and a hint of 30 puts it at y 268; one only 40 high cuts the bar to 20.
        const int own = qMin(m_pane.ui.bar->sizeHint().height(), height - 20);
        m_pane.ui.bar->setGeometry(1, height - own - frame, width - 2, own);
    }
    UpdateDisplayRect();
}

void PaneHover::FindMouse() // no event tells where it is when a menu has closed
{
    const QWidget* below = QApplication::widgetAt(QCursor::pos());
    // The popup for the modes has this window as parent but is a window of its own, which
    // isAncestorOf does not count, so a mouse over it is not inside.
    m_mouseInside = below && (below == m_pane.Frame() || m_pane.Frame()->isAncestorOf(below));
    ShowHoverControls();
}

void PaneHover::SetCovered(bool isCovered)
{
    m_isCovered = isCovered;
    ShowHoverControls();
}

void PaneHover::SetState(int state, bool on)
{
    if (!m_states) {
        // Taking a state away needs no bar, so the bar is made only by the first state that is
        // switched on. ShowHoverControls then gives it its right margin beside the close button.
        if (!on) return;
        m_states = new CStreamPlayStateBar(m_pane.traits.frame, m_pane.Frame());
        m_states->setObjectName("Windows_m_pStateBar");
        new StackLevel(m_states, StackLevel::States);
        m_states->installEventFilter(m_pane.Frame());
        connect(m_states, &CStreamPlayStateBar::signalSizeChange, this, [this] { onResizeTitle(); });
        ShowHoverControls();
    }
    if (on) m_states->AddState(state);
    else m_states->RemoveState(state);
}

bool PaneHover::IsTopUsed() const { return m_pane.ui.title->isVisible() || (m_states && m_states->isVisible()); }

void PaneHover::SetPlaybackSpeed(int level) { m_states->SetPlaybackSpeed(level); }

void PaneHover::FollowZoom()
{
    const PaneWidgets& ui = m_pane.ui;
    const bool wasZoomed = ui.title->IsZoomed();
    if (m_pane.showsPast) ui.title->SetZoomed(ui.playback->IsZoomed(), ui.playback->GetPlayer().GetOSDTime());
    else ui.title->SetZoomed(ui.gestures->GetRegion() != KestPlayWindow::wholePicture);
    if (ui.title->IsZoomed() != wasZoomed) ShowHoverControls();
}

void PaneHover::PreviewStarted(const kest7310::ICamera&) { m_soon.start(); }

void PaneHover::PreviewStops() // what is told of it from now on comes too late
{
    if (m_states) m_states->ClearStates();
    onResizeTitle();
}

void PaneHover::onResizeTitle()
{
    const int frame = m_pane.traits.frame, width = m_pane.Frame()->width();
    const QSize button = m_pane.ui.close->size();
    const int states = m_states && !m_states->isHidden() ? m_states->width() : 0;
    m_pane.ui.close->move(width - button.width() - frame, frame);
    // Width 400, frame 2, a button of 20 and states of 50 put the button at x 378 and leave 328
    // for the title.
    m_pane.ui.title->setGeometry(0, frame, width - button.width() - states - frame, button.height());
    // The picture is centred, so the space left of it is also that on the right, where the button
    // and the states stand; the result is negative when the picture reaches under them.
    m_pane.ui.title->SetRoomBesidePicture(m_pane.ui.live->x() - button.width() - states - frame);
}

void PaneHover::SetDisplayScale(int mode)
{
    // 1 is 4:3, 2 is 16:9, 3 the picture's own shape; 0 and whatever is out of range fill the
    // room.
    m_scaleMode = mode >= 1 && mode <= 3 ? mode : 0;
    UpdateDisplayRect();
}

QRect PaneHover::FindRoom() const
{
    QRect room = m_pane.Frame()->rect();
    if (IsDocked() && m_pane.ui.bar && !m_pane.ui.bar->isHidden()) room.setBottom(m_pane.ui.bar->y() - 1);
    return room;
}

QRect PaneHover::FitPicture(QSize shape) const
{
    const QRect room = FindRoom().adjusted(1, m_pane.traits.frame, -1, -m_pane.traits.frame);
    if (m_scaleMode == 1) shape = {4, 3};
    if (m_scaleMode == 2) shape = {16, 9};
    QRect picture = room;
    // With mode 2, a room of 398 by 296 gives 398 by 223, centred. In mode 3 an empty size leaves
    // no shape to keep, and the picture fills the room as in mode 0.
    if (m_scaleMode && !shape.isEmpty()) {
        picture.setSize(shape.scaled(room.size(), Qt::KeepAspectRatio));
        picture.moveCenter(room.center());
    }
    return picture;
}

void PaneHover::UpdateDisplayRect()
{
    QSize own;
    m_pane.ui.source->GetPictureSize(own.rwidth(), own.rheight());
    const QRect picture = FitPicture(own);
    for (auto* player : {m_pane.ui.playback, m_pane.ui.otherPlayback}) {
        // A recording that gives no size of its own takes the live picture's shape.
        const QSize past = player ? player->GetPictureSize() : QSize();
        if (player) player->setGeometry(FitPicture(past.isEmpty() ? own : past));
    }
    // The views ignore the display scale and get the whole room.
    if (m_pane.ui.fisheye) m_pane.ui.fisheye->setGeometry(FindRoom());
    QLabel* live = m_pane.ui.live;
    live->setGeometry(picture);
    live->setText(m_pane.ui.source->GetElement() ? QString() : QObject::tr("DragCameraHere"));
    live->setIndent(picture.height() * 4 / 7); // below the icon, which grows with the window
    // Last, because it reads the new x of the live picture.
    onResizeTitle();
}

QPointF PaneHover::ToPicture(const QPoint& window) const
{
    const QRectF& seen = m_pane.ui.gestures->GetRegion();
    // At least 1 by 1, so an empty label does not lead to a division by zero. A region that starts
    // at 0.25 and is 0.5 wide, hit at x 100 of 400, gives 0.375; a point outside the label lies
    // outside the region.
    const QSizeF live = m_pane.ui.live->size().expandedTo({1, 1});
    const QPointF place = m_pane.ui.live->mapFromParent(window);
    return {seen.x() + seen.width() * place.x() / live.width(), seen.y() + seen.height() * place.y() / live.height()};
}
