#pragma once
#include "Rewindo/Playback.h"
#include <QElapsedTimer>
#include <QTimer>
#include <deque>
#include <functional>

namespace KestPlayWindow {

// Gives a player its orders. A player that is still busy is asked again, for two seconds; nobody waits for it.
class PlayerOrders : public QObject {
public:
    explicit PlayerOrders(const Rewindo::CBasePlayback& player);

    struct Order {
        std::function<bool()> give;                // calls the player and returns its answer
        std::function<void(bool isDone)> followUp; // called once, the last error set, unless the order is forgotten
        bool isSteady = false;                     // true: given 25 times a second at most
    };
    // False: the player has refused it at once. After followUp the owner may be gone.
    bool Add(const Order& order);     // given after all orders that wait
    bool Replace(const Order& order); // given in place of all orders that wait
    void Forget();

private:
    bool Work();

    const Rewindo::CBasePlayback& m_player;
    std::deque<Order> m_waiting;
    QElapsedTimer m_busy, m_sinceSteady;
    QTimer m_again;
};

} // namespace KestPlayWindow
