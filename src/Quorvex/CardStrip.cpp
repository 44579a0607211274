#include "Quorvex/CardStrip.h"
#include "Quorvex/CardKinds.h"
#include "Quorvex/HandAtCards.h"
#include "Quorvex/Public/FocusFrame.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include <QCoreApplication>
#include <QPushButton>
#include <QScrollBar>
#include <utility>

namespace quorvex {

void CardStrip::Create(QScrollArea* scrollArea, QBoxLayout::Direction direction, QWidget* placeholder, QWidget* head)
{
    area = scrollArea;
    cards = new QBoxLayout(direction, area->widget());
    cards->setContentsMargins(0, 0, 0, 0);
    cards->addItem(new QSpacerItem(1, 1, IsColumn() ? QSizePolicy::Minimum : QSizePolicy::Expanding,
        IsColumn() ? QSizePolicy::Expanding : QSizePolicy::Minimum));
    area->widget()->setAttribute(Qt::WA_StaticContents);   // it grows at its far end
    area->widget()->setAttribute(Qt::WA_OpaquePaintEvent); // so that it can be moved on the screen
    m_placeholder = placeholder;

    m_news = new QPushButton(head);
    m_news->setObjectName(QStringLiteral("m_pNewCards"));
    m_news->setCursor(Qt::PointingHandCursor);
    m_news->setFocusPolicy(Qt::NoFocus); // Home does the same
    m_news->setToolTip(tr("ShowTheNewest"));
    m_news->hide();
    connect(m_news, &QPushButton::clicked, this, &CardStrip::BringNewest);

    area->installEventFilter(this);
    area->viewport()->installEventFilter(this);
    hand = new HandAtCards(area, Bar());
    connect(hand, &HandAtCards::Came, this, &CardStrip::UpdateNews);
    connect(hand, &HandAtCards::Rested, this, &CardStrip::Ready);
}

void CardStrip::SetScreen(QSize screen)
{
    if (std::exchange(m_screen, screen) == screen) return;
    std::vector<CardContent> shown;
    for (; cards->count() > 1; RemoveOldest()) shown.push_back(CardAt(1)->GetContent());
    for (const CardContent& card : shown) AddCard(card);
}

bool CardStrip::StandsStill() const { return cards->count() > 1 && (hand->IsHere() || hand->IsComing()); }

bool CardStrip::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::Wheel:
        if (watched != area->viewport()) break;
        QCoreApplication::sendEvent(Bar(), event); // rows, too, follow a wheel that turns up and down
        if (static_cast<QWheelEvent*>(event)->angleDelta().y() > 0 && Bar()->value() == Bar()->minimum()) BringNewest();
        else hand->Point();
        return true;
    case QEvent::FocusIn:
        m_focus.Come(*static_cast<QFocusEvent*>(event));
        if (!m_focus.IsSeen()) break;
        hand->TakeKeys();
        if (static_cast<QFocusEvent*>(event)->reason() != Qt::ActiveWindowFocusReason) {
            Choose(ChosenInView());
        } else if (m_chosen) { // its window was closed
            Reveal(m_chosen);
            Choose(m_chosen);
        }
        break;
    case QEvent::FocusOut:
        m_focus.Go();
        Choose(m_chosen);
        hand->LeaveKeys();
        break;
    case QEvent::KeyPress:
        if (watched == area && TakeKey(static_cast<QKeyEvent*>(event)->key())) return true;
        break;
    case QEvent::Show:
    case QEvent::Hide: UpdateNews(); break;
    default: break;
    }
    return QObject::eventFilter(watched, event);
}

bool CardStrip::TakeKey(int key)
{
    const bool isEnter = key == Qt::Key_Return || key == Qt::Key_Enter;
    // Else nobody knows what Enter would open.
    const bool isFramed = m_focus.IsSeen() && m_chosen && IsInView(m_chosen);
    const int step = key == Qt::Key_Up || key == Qt::Key_Left ? 1
        : key == Qt::Key_Down || key == Qt::Key_Right         ? -1
                                                              : 0;
    if (key == Qt::Key_Home) {
        BringNewest();
        Choose(nullptr);
    } else if (!isEnter && !step) {
        return false;
    }

    AlarmCard* card = ChosenInView();
    if (!card) return true;
    if (AlarmCard* next = CardAt(cards->indexOf(card) + (card == m_chosen ? step : 0))) {
        Reveal(next);
        if (IsInView(next)) card = next;
    }
    hand->TakeKeys();
    m_focus.TakeKey();
    Choose(card);
    if (isEnter && isFramed) emit CardClicked(card->GetContent());
    return true;
}

void CardStrip::Choose(AlarmCard* card)
{
    if (m_chosen) ShowFocusFrame(m_chosen, false);
    m_chosen = card;
    if (m_chosen) ShowFocusFrame(m_chosen, m_focus.IsSeen());
}

AlarmCard* CardStrip::CardAt(int place) const
{
    return place > 0 && place < cards->count() ? static_cast<AlarmCard*>(cards->itemAt(place)->widget()) : nullptr;
}

bool CardStrip::IsInView(const AlarmCard* card) const
{
    const QWidget* window = area->window();
    const QWidget* seen = window->childAt(card->mapTo(window, card->rect().center()));
    return seen == card || card->isAncestorOf(seen);
}

void CardStrip::Reveal(const AlarmCard* card) const
{
    const QPoint middle = card->geometry().center();
    area->ensureVisible(middle.x(), middle.y(), card->width() * 3 / 2, card->height());
}

AlarmCard* CardStrip::ChosenInView() const
{
    if (m_chosen && IsInView(m_chosen)) return m_chosen;
    for (int place = cards->count() - 1; place > 0; --place)
        if (IsInView(CardAt(place))) return CardAt(place);
    return nullptr;
}

void CardStrip::Wait(CardContent card)
{
    m_waiting.push_back(std::move(card));
    if (m_waiting.size() > limit) m_waiting.pop_front();
    m_unseen = StandsStill() ? m_unseen + 1 : int(m_waiting.size());
    UpdateNews();
}

void CardStrip::BringNewest()
{
    Bar()->setValue(Bar()->minimum());
    area->setUpdatesEnabled(false); // all at once: nothing is to slide away under the pointer
    while (!m_waiting.empty()) MakeNextCard();
    area->setUpdatesEnabled(true);
}

void CardStrip::MakeNextCard()
{
    const CardContent content = std::move(m_waiting.front());
    m_waiting.pop_front();
    m_unseen = int(m_waiting.size());
    UpdateNews();
    AddCard(content);
}

void CardStrip::AddCard(const CardContent& content)
{
    AlarmCard* card = MakeCard(content);
    // Makes room for it by moving what is on the screen. The layout would have every card painted again.
    const int room = (IsColumn() ? card->height() : card->width()) + cards->spacing();
    hand->MarkSlide();
    area->widget()->scroll(IsColumn() ? 0 : room, IsColumn() ? room : 0);
    card->move(0, 0);
    Bar()->setSingleStep(room / 3); // of which the wheel usually takes three at a time
    cards->addWidget(card);
    card->show(); // else the layout would first close the gap again
    UpdatePlaceholder();
}

// In a full strip the oldest card becomes the newest: to make one takes ten times as long as to fill it.
AlarmCard* CardStrip::MakeCard(const CardContent& content)
{
    const CardLooks& looks = FindCardKind(content.kind).looks;
    const CardForm& form = content.withAttributes ? looks.withAttributes : looks.plain;
    const QSize size(looks.findWidth ? int(looks.findWidth(content) * m_screen.width()) : area->width() - 10,
        form.height > 0 ? int(form.height * m_screen.height()) : int(0.15925926 * m_screen.height() - 10));

    AlarmCard* oldest = cards->count() > limit ? CardAt(1) : nullptr;
    // Not in the dialog first: beside the video, which is a native window, it would become one, too, and slow to move.
    AlarmCard* card = form.make(area->widget(), oldest && oldest->GetSize() == size ? oldest : nullptr);
    if (card == oldest) {
        TakeOldest();
    } else {
        if (oldest) RemoveOldest();
        card->setFixedSize(size);
        connect(card, &AlarmCard::SignalClicked, this, [this, card] {
            if (hand->IsSurprised()) return hand->Point(); // the hand may have meant another card
            Choose(card);
            emit CardClicked(card->GetContent());
        });
    }
    card->Fill(content);
    return card;
}

void CardStrip::Clear()
{
    m_waiting.clear();
    m_unseen = 0;
    hand->Leave();
    UpdateNews();
    while (cards->count() > 1) RemoveOldest();
    UpdatePlaceholder();
}

AlarmCard* CardStrip::TakeOldest()
{
    AlarmCard* card = CardAt(1);
    cards->removeWidget(card);
    if (m_chosen == card) Choose(nullptr);
    return card;
}

void CardStrip::RemoveOldest()
{
    AlarmCard* card = TakeOldest();
    card->hide();
    card->deleteLater(); // it may be handling a click
}

void CardStrip::UpdatePlaceholder() const
{
    m_placeholder->setGeometry(QRect(QPoint(), area->size()));
    m_placeholder->setVisible(cards->count() <= 1);
    area->setFocusPolicy(cards->count() <= 1 ? Qt::NoFocus : Qt::WheelFocus);
}

void CardStrip::UpdateNews()
{
    const bool shown = m_unseen > 0 && cards->count() > 1 && hand->IsHere() && area->isVisible();
    m_news->setVisible(shown);
    if (!shown) return;
    m_news->setText(m_unseen > 99 ? QStringLiteral("99+") : QStringLiteral("+%1").arg(m_unseen));
    m_news->adjustSize();
    // At the end of the line of the title: above the cards, and where the opened camera tree does not reach.
    const int right = area->width() - 11;
    const int bottom = m_news->height() / (IsColumn() ? -2 : -5);
    m_news->move(area->viewport()->mapTo(m_news->parentWidget(), QPoint(right, bottom)) - m_news->rect().bottomRight());
    m_news->raise();
}

} // namespace quorvex
