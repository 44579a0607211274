// A way from window to window, on which names and other texts from outside are looked at.
#pragma once
#include "Support/Bait.h"
#include <QElapsedTimer>
#include <QFile>
#include <QTest>
#include <QThread>
#include <functional>

struct Step {
    const char* what; // that opens
    std::function<void()> open;
    std::function<bool()> isOpen = [] { return true; };
};
using Way = std::vector<Step>;
using Name = std::function<QString(const QString&)>; // what becomes of a name that the site has

inline qint64 findStarved() // for how long this thread could go on, but had no processor, in ns
{
    QFile times("/proc/thread-self/schedstat");
    return times.open(QIODevice::ReadOnly) ? times.readAll().split(' ').value(1).toLongLong() : 0;
}

struct Watch : QApplication { // knows how long an event has kept the windows from their user
    using QApplication::QApplication;
    bool notify(QObject* receiver, QEvent* event) override
    {
        if (QThread::currentThread() != thread()) return QApplication::notify(receiver, event); // a worker's object
        bool isTaken = false;
        Time([&] { isTaken = QApplication::notify(receiver, event); });
        return isTaken;
    }
    void Time(const std::function<void()>& work)
    {
        const bool isOutermost = !std::exchange(m_isBusy, true);
        const qint64 starved = isOutermost ? findStarved() : 0; // other programs aren't ours
        QElapsedTimer time;
        time.start();
        work();
        if (!isOutermost) return;
        longest = qMax(longest, time.elapsed() - (findStarved() - starved) / 1'000'000);
        m_isBusy = false;
    }
    qint64 longest = 0;

private:
    bool m_isBusy = false;
};

inline QString findTakers(const Way& way, const Bait& bait) // who has opened its file, and where
{
    QStringList taken;
    for (const Step& step : way) {
        step.open();
        if (!QTest::qWaitFor(step.isOpen)) return QString(step.what) + " never opened";
        const QStringList takers = bait.FindTakers();
        if (!takers.isEmpty()) taken += QString("%1: %2").arg(step.what, takers.join(", "));
    }
    return taken.join('\n');
}

inline QString findStalls(const Way& way) // steps on which the window stood still
{
    const int longest = 500; // ms
    Watch& watch = *static_cast<Watch*>(qApp);
    QStringList stalls;
    for (const Step& step : way) {
        watch.longest = 0;
        watch.Time(step.open);
        if (!QTest::qWaitFor(step.isOpen)) return QString(step.what) + " never opened";
        QTest::qWait(20); // it is laid out and painted
        if (qEnvironmentVariableIsSet("SHOW_TIMES")) qInfo("%s: %lld ms", step.what, watch.longest);
        if (watch.longest > longest) stalls += QString("%1: %2 ms").arg(step.what).arg(watch.longest);
    }
    return stalls.join('\n');
}

template <class Test> int runWatched(int count, char** arguments)
{
    Watch application(count, arguments);
    Test test;
    return QTest::qExec(&test, count, arguments);
}
