#include "Quorvex/CardStrips.h"
#include "Quorvex/ShowCard/AlarmCard.h"

namespace quorvex {

CardStrips::CardStrips(QObject* parent) : QObject(parent)
{
    m_timer.setSingleShot(true);
    connect(&m_timer, &QTimer::timeout, this, &CardStrips::MakeNextCard);
}

void CardStrips::Add(CardContent card)
{
    (*this)[FindCardKind(card.kind).looks.strip].Wait(std::move(card));
    if (!m_timer.isActive()) m_timer.start(0);
}

void CardStrips::Clear()
{
    for (CardStrip& strip : m_strips) strip.Clear();
}

void CardStrips::MakeNextCard()
{
    CardStrip* strip = nullptr;
    for (size_t i = 0; i < m_strips.size() && (!strip || strip->waiting.empty()); ++i)
        strip = &m_strips[++m_turn % m_strips.size()];
    if (strip->waiting.empty()) return;

    const CardContent content = std::move(strip->waiting.front());
    strip->waiting.pop_front();
    const CardLooks& looks = FindCardKind(content.kind).looks;
    const CardForm& form = content.withAttributes ? looks.withAttributes : looks.plain;
    // Not in the dialog first: beside the video, which is a native window, it would become one, too, and slow to move.
    AlarmCard* card = form.make(strip->area->widget());
    card->setFixedSize(FindSize(looks, form, content));
    card->Fill(content);
    connect(card, &AlarmCard::SignalClicked, this, [this, card] {
        QMetaObject::invokeMethod(
            this, [this, content = card->GetContent()] { emit CardClicked(content); }, Qt::QueuedConnection);
    });
    strip->Add(card);
    m_timer.start(10);
}

QSize CardStrips::FindSize(const CardLooks& looks, const CardForm& form, const CardContent& card)
{
    return {looks.findWidth ? int(looks.findWidth(card) * m_screen.width()) : (*this)[Strip::Faces].area->width() - 10,
        form.height > 0 ? int(form.height * m_screen.height()) : int(0.15925926 * m_screen.height() - 10)};
}

} // namespace quorvex
