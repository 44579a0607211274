// What benchmarks of windows measure with.
#pragma once
#include "../Figures.h"
#include "../Pulse.h"
#include "Site/ShownPictures.h"
#include <QAbstractEventDispatcher>

class BusyTime { // of the GUI thread: whatever it does between two waits for events, waiting for the screen included
public:
    BusyTime()
    {
        const auto* events = QAbstractEventDispatcher::instance();
        QObject::connect(events, &QAbstractEventDispatcher::awake, &m_receiver, [this] { m_timer.start(); });
        QObject::connect(events, &QAbstractEventDispatcher::aboutToBlock, &m_receiver, [this] {
            if (m_timer.isValid()) m_nanoseconds += m_timer.nsecsElapsed();
            m_timer.invalidate();
        });
    }
    double TakeSeconds() { return double(std::exchange(m_nanoseconds, 0)) / 1e9; }

    // While windows play: how idle the GUI thread is, and how many pictures reach the window that gets the fewest.
    void TellPlaying(const std::string& what, double idle, const std::vector<WId>& windows)
    {
        const int seconds = 3;
        RunFor(500); // what came before is over
        std::vector<int> counts;
        for (const WId window : windows) counts.push_back(site::GetPictureCount(window));
        TakeSeconds();
        RunFor(seconds * 1000);
        Tell(what + ", GUI thread idle", 100 - 100 * TakeSeconds() / seconds, "%", AtLeast(idle));
        for (size_t i = 0; i < windows.size(); ++i) counts[i] = site::GetPictureCount(windows[i]) - counts[i];
        const double fewest = *std::min_element(counts.begin(), counts.end());
        Tell(what + ", pictures a second", fewest / seconds, "", AtLeast(24));
    }

private:
    QObject m_receiver;
    QElapsedTimer m_timer;
    qint64 m_nanoseconds = 0;
};
