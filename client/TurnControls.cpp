/*
 * Lays a row of small buttons over a play window whose cameras take turns: pause, previous, next
 * and the time for each camera. Clicks call the window directly, and its signal about the state of
 * the turns leads to Follow, which sets icon and texts. ShowUnderMouse alone decides whether and
 * where the row is seen. It runs after each such signal, when the mouse enters or leaves the
 * window, when the window is resized and when the menu of times closes.
 */
#include "TurnControls.h"
#include "KestGUIToolkit/Menu.h"
#include "PlayWindow/StackLevel.h"
#include <QEvent>
#include <QHBoxLayout>
#include <QToolButton>

TurnControls::TurnControls(PaneWindow& window) : QFrame(&window), m_window(window)
{
    // A child that was hidden expressly stays so when its window is shown; ShowUnderMouse brings
    // it up.
    hide();
    new KestPlayWindow::StackLevel(this, KestPlayWindow::StackLevel::Turns);
    setAttribute(Qt::WA_NoMousePropagation); // the picture below it is not meant
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(4);
    m_pause = AddButton("btnPause", {}, [this] { m_window.PauseOrResumeCycle(); });
    AddButton("btnPrevious", tr("Previous camera"), [this] {
        m_window.PrevCycle();
    })->setIcon(QIcon(":/Quorvex/Look/left.svg"));
    AddButton("btnNext", tr("Next camera"), [this] {
        m_window.NextCycle();
    })->setIcon(QIcon(":/Quorvex/Look/right.svg"));
    // The click does nothing itself, because AddTimes gives the button a menu that opens at once.
    m_seconds = AddButton("btnSeconds", tr("How long each camera is shown"), [] {});
    AddTimes();
    window.installEventFilter(this);
    connect(&window, &PaneWindow::SignalUpdateSingalCycleState, this, &TurnControls::Follow);
    connect(&window, &PaneWindow::SignalPlayTypeChanged, this, &TurnControls::ShowUnderMouse);
}

// Adds to the layout of the frame, so that must be set before the first call. The order of the
// calls is the order on the screen.
template <class Click> QToolButton* TurnControls::AddButton(const char* name, const QString& toolTip, Click click)
{
    auto* button = new QToolButton(this);
    button->setObjectName(name);
    button->setToolTip(toolTip);
    button->setFixedSize(25, 24);
    connect(button, &QToolButton::clicked, this, click);
    layout()->addWidget(button);
    return button;
}

void TurnControls::AddTimes()
{
    auto* menu = new KestGUIToolkit::CMenu(this);
    for (const int seconds : {5, 10, 20, 30, 60})
        connect(
            menu->addAction(tr("%1 seconds").arg(seconds)), &QAction::triggered, this, [=] { SetSeconds(seconds); });
    // The signal comes while the menu is still open. Queued, the check runs after it has closed
    // and finds where the mouse is then.
    connect(menu, &QMenu::aboutToHide, this, &TurnControls::ShowUnderMouse, Qt::QueuedConnection);
    m_seconds->setMenu(menu);
    m_seconds->setPopupMode(QToolButton::InstantPopup);
    m_seconds->setFixedWidth(44);
}

void TurnControls::SetSeconds(int seconds)
{
    m_window.SetCycleTime(seconds);
    m_seconds->setText(tr("%1 s").arg(seconds));
}

void TurnControls::Follow(CLiveViewController::CycleState state)
{
    const bool isPaused = state == CLiveViewController::CyclePaused;
    m_pause->setIcon(QIcon(isPaused ? ":/Quorvex/Look/play.svg" : ":/Quorvex/Look/pause.svg"));
    m_pause->setToolTip(isPaused ? tr("Go on") : tr("Stay with this camera"));
    m_seconds->setText(tr("%1 s").arg(m_window.GetCycleTime()));
    ShowUnderMouse();
}

void TurnControls::ShowUnderMouse()
{
    // The cursor is asked for its place, as most callers are signals that tell nothing of the
    // mouse.
    const bool isUnderMouse = m_window.rect().contains(m_window.mapFromGlobal(QCursor::pos()));
    setVisible(m_window.IsCycling() && isUnderMouse && !m_window.IsInstantPlaybacking());
    adjustSize();
    // With a window 300 high, a row of 24 and no margin, y is 252, which leaves 24 below the row.
    // The height must be final by now, hence adjustSize before it.
    move(1, m_window.height() - 2 * height() - m_window.GetPictureMargin()); // above the tool bar, which is as high
}

bool TurnControls::eventFilter(QObject* window, QEvent* event)
{
    if (!qobject_cast<PaneWindow*>(window)) return false; // half of it has been deleted already
    if (event->type() == QEvent::Enter || event->type() == QEvent::Leave || event->type() == QEvent::Resize)
        ShowUnderMouse();
    return false;
}
