#pragma once
#include "Rewindo/Playback.h"
#include <QElapsedTimer>
#include <QTimer>
#include <deque>
#include <functional>

namespace KestPlayWindow {

// Gives a player its orders. One that is still busy with the last order is asked again, for two seconds; nobody waits
// for it.
class PlayerOrders : public QObject {
public:
    explicit PlayerOrders(const Rewindo::CBasePlayback& player);

    struct Order {
        std::function<bool()> give;                // as the player's calls
        std::function<void(bool isDone)> followUp; // once, with the last error, unless the order is forgotten
        bool isSteady = false;                     // given 25 times a second at most
    };
    // False: the player has refused it at once. After followUp the owner may be gone.
    bool Add(const Order& order);     // after those that wait
    bool Replace(const Order& order); // in place of them
    void Forget();

private:
    bool Work();

    const Rewindo::CBasePlayback& m_player;
    std::deque<Order> m_waiting;
    QElapsedTimer m_busy, m_sinceSteady;
    QTimer m_again;
};

} // namespace KestPlayWindow
