#include "ui/PTZ/HeldKeys.h"
#include <QTimer>

void HeldKeys::Take(const QKeyEvent& event)
{
    if (event.isAutoRepeat()) return;
    if (event.type() == QEvent::KeyRelease) Release(event.key(), event.timestamp());
    else Press(event.key(), event.timestamp());
}

void HeldKeys::Release(int key, ulong time)
{
    const int pause = 20; // ms, in which that press comes
    m_released[key] = {time, time != 0};
    if (!time) return m_act(key, false); // a program has sent it
    QTimer::singleShot(pause, this, [=] {
        if (std::exchange(m_released[key].isOpen, false)) m_act(key, false);
    });
}

void HeldKeys::Press(int key, ulong time)
{
    LastRelease& last = m_released[key];
    const bool wasOpen = std::exchange(last.isOpen, false);
    if (time && time == last.time) return; // what it moves goes on; after a change of the focus that is nothing
    if (wasOpen) m_act(key, false);
    m_act(key, true);
}
