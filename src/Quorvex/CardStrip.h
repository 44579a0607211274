// A strip of cards, the newest first. Alarms can come faster than cards are made: what newer ones would push out again
// is never made. While somebody is at the cards, with the mouse or with the keys, or on the way to them, they stand
// still, so that what opens is what was seen; what comes meanwhile waits, and a button above them tells how much that
// is and brings it.
#pragma once
#include "PlayWindow/KeyFocus.h"
#include "Quorvex/ShowCard/CardContent.h"
#include <QBoxLayout>
#include <QPointer>
#include <QScrollArea>
#include <deque>

class QPushButton;

namespace quorvex {

class AlarmCard;
class HandAtCards;

class CardStrip : public QObject {
    Q_OBJECT

public:
    static constexpr int limit = 50;

    QScrollArea* area = nullptr;
    QBoxLayout* cards = nullptr; // its first item is a spacer; added cards stand in front of the others
    HandAtCards* hand = nullptr;

    // The placeholder covers the strip while it is empty. The head has the strip in it and its title above.
    void Create(QScrollArea* area, QBoxLayout::Direction direction, QWidget* placeholder, QWidget* head);
    void SetScreen(QSize screen); // its cards are made anew

    void Wait(CardContent card);
    bool IsReady() const { return !m_waiting.empty() && !StandsStill(); }
    void MakeNextCard();
    void Clear();
    void UpdatePlaceholder() const;

signals:
    void Ready(); // for what has waited while it stood still
    void CardClicked(const quorvex::CardContent& card);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool IsColumn() const { return cards->direction() == QBoxLayout::BottomToTop; }
    QScrollBar* Bar() const { return IsColumn() ? area->verticalScrollBar() : area->horizontalScrollBar(); }
    bool StandsStill() const;
    void BringNewest();
    bool TakeKey(int key);
    void Choose(AlarmCard* card);
    AlarmCard* CardAt(int place) const;         // in the layout; null beyond the cards
    AlarmCard* ChosenInView() const;            // or else the newest one that is in view; null: none is
    bool IsInView(const AlarmCard* card) const; // and not below the opened camera tree
    void Reveal(const AlarmCard* card) const;   // with the next ones on both sides: the tree covers more than one card
    void UpdateNews();
    void AddCard(const CardContent& content);
    AlarmCard* MakeCard(const CardContent& content);
    AlarmCard* TakeOldest(); // out of the strip
    void RemoveOldest();

    QWidget* m_placeholder = nullptr;
    QPushButton* m_news = nullptr;
    QSize m_screen;
    std::deque<CardContent> m_waiting; // the oldest first
    int m_unseen = 0;                  // cards that have come; with those for which there was no room any more
    QPointer<AlarmCard> m_chosen;      // by the keys, or the one that was clicked last
    KestPlayWindow::KeyFocus m_focus;
};

} // namespace quorvex
