#include "Quorvex/CardStrip.h"
#include "Quorvex/CardKinds.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include <QCoreApplication>
#include <QHoverEvent>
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

    area->setAttribute(Qt::WA_Hover);
    area->setFocusPolicy(Qt::WheelFocus);
    area->installEventFilter(this);
    area->viewport()->installEventFilter(this);
    m_visited.setSingleShot(true);
    m_visited.setInterval(10'000);
    connect(&m_visited, &QTimer::timeout, this, &CardStrip::Ready);
    connect(Bar(), &QScrollBar::valueChanged, this, &CardStrip::Ready);
}

bool CardStrip::StandsStill() const
{
    const bool isEmpty = cards->count() <= 1;
    return !isEmpty && (m_visited.isActive() || Bar()->value() > Bar()->minimum());
}

bool CardStrip::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::HoverMove: {
        const QPoint pointer = static_cast<QHoverEvent*>(event)->pos();
        if (std::exchange(m_pointer, pointer) != pointer) Visit(); // else it was the cards that moved
        return true;
    }
    case QEvent::HoverEnter:
    case QEvent::HoverLeave: return true; // else all cards would be painted again
    case QEvent::Wheel:
        if (watched != area->viewport()) break;
        QCoreApplication::sendEvent(Bar(), event); // rows, too, follow a wheel that turns up and down
        if (static_cast<QWheelEvent*>(event)->angleDelta().y() > 0 && Bar()->value() == Bar()->minimum()) BringNewest();
        else Visit();
        return true;
    case QEvent::KeyPress:
        if (static_cast<QKeyEvent*>(event)->key() != Qt::Key_Home) break;
        BringNewest();
        return true;
    case QEvent::Show:
    case QEvent::Hide: UpdateNews(); break;
    default: break;
    }
    return QObject::eventFilter(watched, event);
}

void CardStrip::Visit()
{
    m_visited.start();
    UpdateNews();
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

    AlarmCard* card = MakeCard(content);
    // Makes room for it by moving what is on the screen. The layout would have every card painted again.
    const int room = (IsColumn() ? card->height() : card->width()) + cards->spacing();
    area->widget()->scroll(IsColumn() ? 0 : room, IsColumn() ? room : 0);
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

    auto* oldest = cards->count() > limit ? static_cast<AlarmCard*>(cards->itemAt(1)->widget()) : nullptr;
    // Not in the dialog first: beside the video, which is a native window, it would become one, too, and slow to move.
    AlarmCard* card = form.make(area->widget(), oldest && oldest->GetSize() == size ? oldest : nullptr);
    if (card == oldest) {
        cards->removeWidget(card);
    } else {
        if (oldest) RemoveOldest();
        card->setFixedSize(size);
        connect(card, &AlarmCard::SignalClicked, this, [this, card] { emit CardClicked(card->GetContent()); });
    }
    card->Fill(content);
    return card;
}

void CardStrip::Clear()
{
    m_waiting.clear();
    m_unseen = 0;
    m_visited.stop();
    UpdateNews();
    while (cards->count() > 1) RemoveOldest();
    UpdatePlaceholder();
}

void CardStrip::RemoveOldest()
{
    const std::unique_ptr<QLayoutItem> card(cards->takeAt(1));
    card->widget()->hide();
    card->widget()->deleteLater(); // it may be handling a click
}

void CardStrip::UpdatePlaceholder() const
{
    m_placeholder->setGeometry(QRect(QPoint(), area->size()));
    m_placeholder->setVisible(cards->count() <= 1);
}

void CardStrip::UpdateNews()
{
    const bool shown = m_unseen > 0 && StandsStill() && area->isVisible();
    m_news->setVisible(shown);
    if (!shown) return;
    m_news->setText(m_unseen > 999 ? QStringLiteral("999+") : tr("%1New").arg(m_unseen)); // there are tabs beside it
    m_news->adjustSize();
    // At the end of the line of the title: above the cards, and where the opened camera tree does not reach.
    const int right = area->width() - 11;
    const int bottom = m_news->height() / (IsColumn() ? -2 : -5);
    m_news->move(area->viewport()->mapTo(m_news->parentWidget(), QPoint(right, bottom)) - m_news->rect().bottomRight());
    m_news->raise();
}

} // namespace quorvex
