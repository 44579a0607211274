// Tells how long the GUI thread was not there for the user, and how long the user waits.
#pragma once
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QEventLoop>
#include <QTimer>
#include <cmath>
#include <ctime>

inline double ThreadTime() // ms that this thread has been busy
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

class Pulse { // beats as often as the GUI thread lets it
public:
    Pulse()
    {
        QObject::connect(&m_timer, &QTimer::timeout, [this] {
            m_longest = std::max(m_longest, m_pause.restart());
            m_longestWork = std::max(m_longestWork, ThreadTime() - m_begin);
            m_begin = ThreadTime();
        });
        m_timer.setTimerType(Qt::PreciseTimer);
        m_timer.start(1);
        m_pause.start();
    }
    qint64 LongestStall() const { return m_longest; }    // ms
    double LongestWork() const { return m_longestWork; } // ms at a stretch: what a busy machine does not add to

private:
    QTimer m_timer;
    QElapsedTimer m_pause;
    qint64 m_longest = 0;
    double m_begin = ThreadTime(), m_longestWork = 0;
};

inline void RunFor(int milliseconds)
{
    QEventLoop loop;
    QTimer::singleShot(milliseconds, Qt::PreciseTimer, &loop, &QEventLoop::quit);
    loop.exec();
}

// ms from an act until its effect. One that does not come takes for ever: the figure must miss its budget.
template <class Act, class Test> double TimeFrom(const Act& act, const Test& isSeen)
{
    QElapsedTimer timer;
    timer.start();
    act();
    while (!isSeen()) {
        if (timer.hasExpired(20000)) return HUGE_VAL;
        QCoreApplication::processEvents(QEventLoop::AllEvents, 1);
    }
    return double(timer.nsecsElapsed()) / 1e6;
}
