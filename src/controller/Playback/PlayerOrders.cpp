#include "controller/Playback/PlayerOrders.h"
#include "Device/Errors.h"
#include <QPointer>

namespace KestPlayWindow {

static const int steadyMs = 1000 / 25, patienceMs = 2000, againMs = 10;

PlayerOrders::PlayerOrders(const Rewindo::CBasePlayback& player) : m_player(player)
{
    m_again.setSingleShot(true);
    m_again.setTimerType(Qt::PreciseTimer);
    connect(&m_again, &QTimer::timeout, this, &PlayerOrders::Work);
}

bool PlayerOrders::Add(const Order& order)
{
    m_waiting.push_back(order);
    return Work();
}

bool PlayerOrders::Replace(const Order& order)
{
    m_waiting.clear();
    return Add(order);
}

void PlayerOrders::Forget()
{
    m_waiting.clear();
    m_busy.invalidate();
}

bool PlayerOrders::Work()
{
    bool isDone = true;
    while (isDone && !m_waiting.empty()) {
        const Order order = m_waiting.front();
        if (order.isSteady && m_sinceSteady.isValid() && m_sinceSteady.elapsed() < steadyMs) {
            m_again.start(int(steadyMs - m_sinceSteady.elapsed()));
            return true;
        }
        bool isBusy = m_player.IsAbortToPlayback();
        isDone = !isBusy && order.give();
        isBusy = isBusy || (!isDone && Fundo::Error::GetLastError() == device::playerBusy);
        if (isBusy && !m_busy.isValid()) m_busy.start();
        if (isBusy && m_busy.elapsed() < patienceMs) {
            m_again.start(againMs);
            return true;
        }
        if (isBusy) Fundo::Error::SetLastError(device::playerBusy);
        if (isDone && order.isSteady) m_sinceSteady.start();
        if (isDone) m_waiting.pop_front();
        else m_waiting.clear(); // they build on it
        m_busy.invalidate();
        const QPointer<QObject> self = this;
        order.followUp(isDone);
        if (!self) return isDone;
    }
    return isDone;
}

} // namespace KestPlayWindow
