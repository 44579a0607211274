// What benchmarks of windows measure with.
#pragma once
#include "../Pulse.h"
#include <QAbstractEventDispatcher>

class BusyTime { // of the GUI thread: whatever it does between two waits for events, waiting for the screen included
public:
    BusyTime()
    {
        const auto* events = QAbstractEventDispatcher::instance();
        QObject::connect(events, &QAbstractEventDispatcher::awake, [this] { m_timer.start(); });
        QObject::connect(events, &QAbstractEventDispatcher::aboutToBlock, [this] {
            if (m_timer.isValid()) m_nanoseconds += m_timer.nsecsElapsed();
            m_timer.invalidate();
        });
    }
    double TakeSeconds() { return double(std::exchange(m_nanoseconds, 0)) / 1e9; }

private:
    QElapsedTimer m_timer;
    qint64 m_nanoseconds = 0;
};
