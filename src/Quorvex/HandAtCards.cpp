#include "Quorvex/HandAtCards.h"
#include <QHoverEvent>
#include <QScrollBar>
#include <utility>

namespace quorvex {

// Milliseconds.
static constexpr int s_glance = 500; // people take so long to see a change before they press
static constexpr int s_stay = 1000;  // so long a hand counts as at the cards after it came nearer, or left them

HandAtCards::HandAtCards(QScrollArea* area, QScrollBar* bar) : QObject(area), m_area(area), m_bar(bar)
{
    area->setAttribute(Qt::WA_Hover);
    area->installEventFilter(this);
    for (const auto& [timer, name] : {std::pair(&m_coming, "m_coming"), {&m_pointed, "m_pointed"},
             {&m_keyed, "m_keyed"}, {&m_forgotten, "m_forgotten"}, {&m_slid, "m_slid"}}) {
        timer->setObjectName(name);
        timer->setSingleShot(true);
        connect(timer, &QTimer::timeout, this, &HandAtCards::Rested);
    }
    m_forgotten.setInterval(60'000);
    connect(&m_forgotten, &QTimer::timeout, this, &HandAtCards::GoBack);
    connect(&m_keyed, &QTimer::timeout, this, [this] {
        if (!m_area->hasFocus() && !m_pointed.isActive()) GoBack(); // from older cards, which only the keys had reached
    });
    connect(bar, &QScrollBar::valueChanged, &m_forgotten, QOverload<>::of(&QTimer::start));
    connect(bar, &QScrollBar::valueChanged, this, &HandAtCards::Rested);
}

bool HandAtCards::IsHere() const
{
    return m_pointed.isActive() || m_keyed.isActive() || m_bar->value() > m_bar->minimum();
}

void HandAtCards::FollowPointer(QPoint from, QPoint to)
{
    const auto distance = [place = QRect(m_area->mapToGlobal({}), m_area->size())](QPoint point) {
        const QRect both = place.united({point, QSize(1, 1)});
        return both.width() + both.height();
    };
    if (distance(to) < distance(from)) m_coming.start(s_stay);
}

bool HandAtCards::eventFilter(QObject*, QEvent* event)
{
    switch (event->type()) {
    case QEvent::HoverMove: {
        const QPoint pointer = static_cast<QHoverEvent*>(event)->pos();
        if (std::exchange(m_pointer, pointer) != pointer) Point(); // else it was the cards that moved
        return true;
    }
    case QEvent::HoverEnter: // perhaps only because a window above it was closed
        m_pointer = static_cast<QHoverEvent*>(event)->pos();
        Hold(m_pointed, s_stay);
        return true; // else all cards would be painted again
    case QEvent::HoverLeave: LetGo(m_pointed); return true;
    default: return false;
    }
}

void HandAtCards::Hold(QTimer& hand, int milliseconds)
{
    hand.start(milliseconds);
    m_forgotten.start();
    emit Came();
}

void HandAtCards::LetGo(QTimer& hand)
{
    if (hand.isActive()) hand.start(qMin(s_stay, hand.remainingTime()));
}

void HandAtCards::Leave()
{
    m_pointed.stop();
    m_keyed.stop();
}

void HandAtCards::GoBack()
{
    if (m_bar->value() > m_bar->minimum()) MarkSlide();
    m_bar->setValue(m_bar->minimum());
}

void HandAtCards::MarkSlide()
{
    if (!m_area->underMouse()) return;
    m_slid.start(s_glance);
    // Qt lets the card stay lit that was below the pointer, until that moves.
    QWidget* lit = m_area->viewport()->childAt(m_area->viewport()->mapFromGlobal(QCursor::pos()));
    for (; lit && lit != m_area->widget() && lit->underMouse(); lit = lit->parentWidget()) {
        lit->setAttribute(Qt::WA_UnderMouse, false);
        lit->update();
    }
}

} // namespace quorvex
