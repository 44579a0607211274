// The strips of cards. Alarms can come faster than cards are made: these wait, and are made one at a time, for the
// strips in turn, with room for the user between them.
#pragma once
#include "Quorvex/CardKinds.h"
#include "Quorvex/CardStrip.h"
#include <QTimer>
#include <array>

namespace quorvex {

class CardStrips : public QObject {
    Q_OBJECT

public:
    explicit CardStrips(QWidget* dashboard);                               // it tells when the pointer comes
    CardStrip& operator[](Strip strip) { return m_strips[size_t(strip)]; } // to be created before the first card
    auto begin() { return m_strips.begin(); }
    auto end() { return m_strips.end(); }

    void SetScreen(QSize screen);
    void Add(CardContent card);
    void Clear();

signals:
    void CardClicked(const quorvex::CardContent& card); // not out of the card's own signal: it may go meanwhile

private:
    bool eventFilter(QObject* dashboard, QEvent* event) override;
    void GoOn();
    void MakeNextCard();

    std::array<CardStrip, size_t(Strip::Count)> m_strips;
    QTimer m_moving{this}, m_aiming{this}; // run while the pointer moves, and while it may be on its way to a card
    QTimer m_timer;                        // runs while cards are to be made
    size_t m_turn = 0;
};

} // namespace quorvex
