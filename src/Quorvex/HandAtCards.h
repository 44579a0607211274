// Tells whether a hand is at the cards of a strip, with the mouse or with the keys, or on the way to them.
#pragma once
#include <QScrollArea>
#include <QTimer>

namespace quorvex {

class HandAtCards : public QObject {
    Q_OBJECT

public:
    HandAtCards(QScrollArea* area, QScrollBar* bar);
    bool IsComing() const { return m_coming.isActive(); }
    bool IsHere() const;                                   // or has left older cards in view
    bool IsSurprised() const { return m_slid.isActive(); } // it can't have seen what a click would open

    void FollowPointer(QPoint from, QPoint to); // on the screen
    void Point() { Hold(m_pointed); }
    void TakeKeys() { Hold(m_keyed); }
    void LeaveKeys() { LetGo(m_keyed); }
    void Leave();     // at once
    void MarkSlide(); // the cards are about to move by themselves

signals:
    void Came();
    void Rested(); // or the cards were moved

private:
    bool eventFilter(QObject* area, QEvent* event) override;
    void Hold(QTimer& hand, int milliseconds = 10'000); // a hand that rests for longer is not at the cards
    void LetGo(QTimer& hand);
    void GoBack(); // to the newest cards

    QScrollArea* const m_area;
    QScrollBar* const m_bar;
    QTimer m_coming{this};                 // runs while the pointer comes nearer
    QTimer m_pointed{this}, m_keyed{this}; // each runs while its hand is at the cards, until it has rested
    QTimer m_forgotten{this};              // runs from the last move on, until older cards give way
    QTimer m_slid{this};                   // runs while nobody can have seen what a click would open
    QPoint m_pointer;                      // in the area
};

} // namespace quorvex
