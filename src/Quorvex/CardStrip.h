// A strip of cards, the newest first. Alarms can come faster than cards are made: what newer ones would push out again
// is never made. While somebody is at the cards they stand still, so that a click opens what was seen; what comes
// meanwhile waits, and a button above them tells how much that is and brings it.
#pragma once
#include "Quorvex/ShowCard/CardContent.h"
#include <QBoxLayout>
#include <QScrollArea>
#include <QTimer>
#include <deque>

class QPushButton;

namespace quorvex {

class AlarmCard;

class CardStrip : public QObject {
    Q_OBJECT

public:
    static constexpr int limit = 50;

    QScrollArea* area = nullptr;
    QBoxLayout* cards = nullptr; // its first item is a spacer; added cards stand in front of the others

    // The placeholder covers the strip while it is empty. The head has the strip in it and its title above.
    void Create(QScrollArea* area, QBoxLayout::Direction direction, QWidget* placeholder, QWidget* head);
    void SetScreen(QSize screen) { m_screen = screen; }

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
    void Visit();
    void BringNewest();
    void UpdateNews();
    AlarmCard* MakeCard(const CardContent& content);
    void RemoveOldest();

    QWidget* m_placeholder = nullptr;
    QPushButton* m_news = nullptr;
    QSize m_screen;
    std::deque<CardContent> m_waiting; // the oldest first
    int m_unseen = 0;                  // cards that have come; with those for which there was no room any more
    QTimer m_visited;                  // runs for a while after each move of the pointer or the wheel over the cards
    QPoint m_pointer;                  // in the area
};

} // namespace quorvex
