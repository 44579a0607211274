#include "Quorvex/CardStrip.h"
#include "Quorvex/CardKinds.h"
#include "Quorvex/Public/FocusFrame.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include <QCoreApplication>
#include <QHoverEvent>
#include <QPushButton>
#include <QScrollBar>
#include <utility>

namespace quorvex {

// Milliseconds.
static constexpr int s_glance = 500; // people take so long to see a change before they press
static constexpr int s_stay = 1000;  // so long a hand counts as at the cards after it came nearer, or left them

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
    area->installEventFilter(this);
    area->viewport()->installEventFilter(this);
    const auto makeTimer = [this](const char* name) {
        auto* timer = new QTimer(area);
        timer->setObjectName(name);
        timer->setSingleShot(true);
        connect(timer, &QTimer::timeout, this, &CardStrip::Ready);
        return timer;
    };
    m_coming = makeTimer("m_coming");
    m_pointed = makeTimer("m_pointed");
    m_keyed = makeTimer("m_keyed");
    m_forgotten = makeTimer("m_forgotten");
    m_slid = makeTimer("m_slid");
    const auto goBack = [this] {
        if (Bar()->value() > Bar()->minimum()) MarkSlide();
        Bar()->setValue(Bar()->minimum());
    };
    connect(m_keyed, &QTimer::timeout, this, [=] {
        if (!area->hasFocus() && !m_pointed->isActive()) goBack(); // from older cards, which only the keys had reached
    });
    m_forgotten->setInterval(60'000);
    connect(m_forgotten, &QTimer::timeout, this, goBack);
    connect(Bar(), &QScrollBar::valueChanged, m_forgotten, QOverload<>::of(&QTimer::start));
    connect(Bar(), &QScrollBar::valueChanged, this, &CardStrip::Ready);
}

bool CardStrip::StandsStill() const { return IsLookedAt() || (m_coming->isActive() && cards->count() > 1); }

bool CardStrip::IsLookedAt() const
{
    const bool isEmpty = cards->count() <= 1;
    return !isEmpty && (m_pointed->isActive() || m_keyed->isActive() || Bar()->value() > Bar()->minimum());
}

void CardStrip::FollowPointer(QPoint from, QPoint to)
{
    const auto distance = [place = QRect(area->mapToGlobal({}), area->size())](QPoint point) {
        const QRect both = place.united({point, QSize(1, 1)});
        return both.width() + both.height();
    };
    if (distance(to) < distance(from)) m_coming->start(s_stay);
}

bool CardStrip::eventFilter(QObject* watched, QEvent* event)
{
    switch (event->type()) {
    case QEvent::HoverMove: {
        const QPoint pointer = static_cast<QHoverEvent*>(event)->pos();
        if (std::exchange(m_pointer, pointer) != pointer) Hold(m_pointed); // else it was the cards that moved
        return true;
    }
    case QEvent::HoverEnter: // perhaps only because a window above it was closed
        m_pointer = static_cast<QHoverEvent*>(event)->pos();
        Hold(m_pointed, s_stay);
        return true; // else all cards would be painted again
    case QEvent::HoverLeave: LetGo(m_pointed); return true;
    case QEvent::Wheel:
        if (watched != area->viewport()) break;
        QCoreApplication::sendEvent(Bar(), event); // rows, too, follow a wheel that turns up and down
        if (static_cast<QWheelEvent*>(event)->angleDelta().y() > 0 && Bar()->value() == Bar()->minimum()) BringNewest();
        else Hold(m_pointed);
        return true;
    case QEvent::FocusIn:
        m_focus.Come(*static_cast<QFocusEvent*>(event));
        if (!m_focus.IsSeen()) break;
        Hold(m_keyed);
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
        LetGo(m_keyed);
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

void CardStrip::Hold(QTimer* hand, int milliseconds)
{
    hand->start(milliseconds);
    m_forgotten->start();
    UpdateNews();
}

void CardStrip::LetGo(QTimer* hand)
{
    if (hand->isActive()) hand->start(qMin(s_stay, hand->remainingTime()));
}

void CardStrip::MarkSlide()
{
    if (!area->underMouse()) return;
    m_slid->start(s_glance);
    // Qt lets the card stay lit that was below the pointer, until that moves.
    QWidget* lit = area->viewport()->childAt(area->viewport()->mapFromGlobal(QCursor::pos()));
    for (; lit && lit != area->widget() && lit->underMouse(); lit = lit->parentWidget()) {
        lit->setAttribute(Qt::WA_UnderMouse, false);
        lit->update();
    }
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
    Hold(m_keyed);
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

    AlarmCard* card = MakeCard(content);
    // Makes room for it by moving what is on the screen. The layout would have every card painted again.
    const int room = (IsColumn() ? card->height() : card->width()) + cards->spacing();
    MarkSlide();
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
            if (m_slid->isActive()) return Hold(m_pointed); // the hand may have meant another card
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
    m_pointed->stop();
    m_keyed->stop();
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
    const bool shown = m_unseen > 0 && IsLookedAt() && area->isVisible();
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
