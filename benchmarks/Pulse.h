// Tells how long the GUI thread was not there for the user.
#pragma once
#include <QElapsedTimer>
#include <QEventLoop>
#include <QTimer>

class Pulse { // beats as often as the GUI thread lets it
public:
    Pulse()
    {
        QObject::connect(&m_timer, &QTimer::timeout, [this] { m_longest = std::max(m_longest, m_pause.restart()); });
        m_timer.setTimerType(Qt::PreciseTimer);
        m_timer.start(1);
        m_pause.start();
    }
    qint64 LongestStall() const { return m_longest; } // ms

private:
    QTimer m_timer;
    QElapsedTimer m_pause;
    qint64 m_longest = 0;
};

inline void RunFor(int milliseconds)
{
    QEventLoop loop;
    QTimer::singleShot(milliseconds, Qt::PreciseTimer, &loop, &QEventLoop::quit);
    loop.exec();
}
