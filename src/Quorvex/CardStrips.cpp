#include "Quorvex/CardStrips.h"

namespace quorvex {

CardStrips::CardStrips(QObject* parent) : QObject(parent)
{
    m_timer.setSingleShot(true);
    connect(&m_timer, &QTimer::timeout, this, &CardStrips::MakeNextCard);
    for (const CardStrip& strip : m_strips) {
        connect(&strip, &CardStrip::Ready, this, &CardStrips::GoOn);
        connect(&strip, &CardStrip::CardClicked, this, [this](const CardContent& card) {
            QMetaObject::invokeMethod(
                this, [this, card] { emit CardClicked(card); }, Qt::QueuedConnection);
        });
    }
}

void CardStrips::SetScreen(QSize screen)
{
    for (CardStrip& strip : m_strips) strip.SetScreen(screen);
}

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
    if (!m_timer.isActive()) m_timer.start(0);
}

void CardStrips::MakeNextCard()
{
    for (size_t i = 0; i < m_strips.size(); ++i) {
        CardStrip& strip = m_strips[++m_turn % m_strips.size()];
        if (!strip.IsReady()) continue;
        strip.MakeNextCard();
        return m_timer.start(10);
    }
}

} // namespace quorvex
