/*
 * Reports when the play window or a widget around it moves, changes size, comes or goes, by
 * filtering the events of the whole chain of parents. It also sizes the marks to the picture and
 * remembers the alarm's type between calls.
 */
#include "ui/LiveView/CameraStateParentBar.h"
#include "PlayWindow/ScreenClass.h"

CCameraStateParentBar::CCameraStateParentBar(QWidget* playWindow) : MarkWindow(playWindow) { Watch(); }

void CCameraStateParentBar::Watch()
{
    // Qt keeps one entry per filter object, so running this again after a change of parent doesn't
    // make a widget report twice.
    for (QWidget* above = parentWidget(); above; above = above->parentWidget()) above->installEventFilter(this);
}

bool CCameraStateParentBar::eventFilter(QObject*, QEvent* event)
{
    switch (event->type()) {
    case QEvent::ParentChange: Watch(); [[fallthrough]];
    case QEvent::Move:
    case QEvent::Resize:
    case QEvent::Show:
    case QEvent::Hide:
    case QEvent::WindowActivate:
    case QEvent::WindowStateChange: emit signalMoved(event->type()); break;
    default: break;
    }
    return false;
}

void CCameraStateParentBar::SetAlarm(int type, const QString& text)
{
    if (std::exchange(m_alarmType, type) != type) MarkWindow::SetAlarm(type, text);
}

void CCameraStateParentBar::AdjustToWindow(const QSize& playWindow)
{
    const int factor = quorvex::SizeFactor(), usual = 24 * factor, small = 15 * factor;
    const bool isLow = playWindow.height() < 100 * factor, isNarrow = playWindow.width() < 600 * factor;
    // With a factor of 1, a window of 640 x 90 gets icons of 15, one of 500 x 300 gets 24 with
    // false, and one of 640 x 360 gets 24 with true if that size fits in 640.
    SetIconSize(isLow ? small : usual, !isLow && !isNarrow && FindSize(usual, true).width() <= playWindow.width());
}

void CCameraStateParentBar::ClearAll()
{
    for (const Kind kind : {Recording, Alarm, AudibleWarning, Light}) SetState(kind, false);
    m_alarmType = none; // the next camera's has a name of its own
}
