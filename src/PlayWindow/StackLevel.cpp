#include "PlayWindow/StackLevel.h"
#include <QEvent>
#include <QWindow>
#include <map>

namespace KestPlayWindow {

StackLevel::StackLevel(QWidget* widget, Level level) : QObject(widget), m_widget(widget), m_level(level)
{
    const QVector<QWidget*> above = FindAbove();
    if (!above.isEmpty()) widget->stackUnder(above.first());
    widget->installEventFilter(this);
    FollowWindow(); // among native siblings it has one already
}

QVector<QWidget*> StackLevel::FindAbove() const
{
    std::multimap<Level, QWidget*> above;
    for (const QObject* sibling : m_widget->parentWidget()->children()) {
        const auto* other = sibling->findChild<StackLevel*>({}, Qt::FindDirectChildrenOnly);
        if (other && other->m_level > m_level) above.emplace(other->m_level, other->m_widget);
    }
    QVector<QWidget*> widgets;
    for (const auto& [level, widget] : above) widgets << widget;
    return widgets;
}

void StackLevel::RaiseAbove() const
{
    if (!m_widget->internalWinId()) return;
    for (const QWidget* widget : FindAbove()) // QWidget::raise does nothing where Qt's own order is right
        if (widget->internalWinId()) widget->windowHandle()->raise();
}

void StackLevel::FollowWindow()
{
    RaiseAbove();
    // Players paint below the covers. Above, a window that moves and grows at once can keep an old picture of itself,
    // or one of what lay over it.
    if (m_level >= Cover && m_widget->windowHandle()) m_widget->windowHandle()->installEventFilter(this);
}

bool StackLevel::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::WinIdChange) FollowWindow();
    if (event->type() == QEvent::Expose) m_widget->update();
    return false;
}

} // namespace KestPlayWindow
