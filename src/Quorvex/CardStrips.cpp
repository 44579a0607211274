/*
 * Hands each card to the strip of its kind and drives the making of cards with one single-shot
 * timer. Add and a strip's Ready signal start that timer, and it keeps itself going until no strip
 * is ready. Pointer moves over the dashboard go to the strips' hands, so each strip must be
 * created before the first of them arrives.
 */
#include "Quorvex/CardStrips.h"
#include "Quorvex/HandAtCards.h"
#include <QHoverEvent>

namespace quorvex {

CardStrips::CardStrips(QWidget* dashboard) : QObject(dashboard)
{
    dashboard->setAttribute(Qt::WA_Hover);
    dashboard->installEventFilter(this);
    for (QTimer* timer : {&m_moving, &m_aiming, &m_timer}) timer->setSingleShot(true);
    m_aiming.setObjectName("m_aiming");
    connect(&m_timer, &QTimer::timeout, this, &CardStrips::MakeNextCard);
    for (const CardStrip& strip : m_strips) {
        connect(&strip, &CardStrip::Ready, this, &CardStrips::GoOn);
        connect(&strip, &CardStrip::CardClicked, this, [this](const CardContent& card) {
            // Queued with a copy of the content, so that the card's own click handler has returned
            // before anyone reacts.
            QMetaObject::invokeMethod(
                this, [this, card] { emit CardClicked(card); }, Qt::QueuedConnection);
        });
    }
}

bool CardStrips::eventFilter(QObject* dashboard, QEvent* event)
{
    if (event->type() == QEvent::HoverMove) {
        const int aim = 2000, pause = 300; // ms: a hand that moves for longer does something else
        // Only the first move after a pause starts the aim. A hand that moves without a pause is
        // followed for 2000 ms, then ignored until it has rested for 300 ms.
        if (!m_moving.isActive()) m_aiming.start(aim);
        m_moving.start(pause);
        if (!m_aiming.isActive()) return false;
        const auto* hover = static_cast<QHoverEvent*>(event);
        const auto* window = static_cast<QWidget*>(dashboard);
        for (CardStrip& strip : m_strips)
            strip.hand->FollowPointer(window->mapToGlobal(hover->oldPos()), window->mapToGlobal(hover->pos()));
    }
    // Else the dashboard would be painted again whenever the pointer comes or leaves.
    return event->type() == QEvent::HoverEnter || event->type() == QEvent::HoverLeave;
}

void CardStrips::SetScreen(QSize screen)
{
    for (CardStrip& strip : m_strips) strip.SetScreen(screen);
}

// The strip is chosen before the content is moved out, as C++17 evaluates the object of a call
// before its arguments.
void CardStrips::Add(CardContent card)
{
    (*this)[FindCardKind(card.kind).looks.strip].Wait(std::move(card));
    GoOn();
}

void CardStrips::Clear()
{
    for (CardStrip& strip : m_strips) strip.Clear();
}

void CardStrips::GoOn()
{
    // A running timer is left alone, else each new alarm would cut short the pause between two
    // cards.
    if (!m_timer.isActive()) m_timer.start(0);
}

void CardStrips::MakeNextCard()
{
    // Starts behind the strip that was served last and tries each one once. When none is ready the
    // timer stays off.
    for (size_t i = 0; i < m_strips.size(); ++i) {
        CardStrip& strip = m_strips[++m_turn % m_strips.size()];
        if (!strip.IsReady()) continue;
        strip.MakeNextCard();
        return m_timer.start(10);
    }
}

} // namespace quorvex
