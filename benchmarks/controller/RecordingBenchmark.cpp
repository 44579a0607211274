// How a recording follows a time line that is dragged.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "../platform/BusyTime.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "Site/ShownPictures.h"
#include "controller/Playback/InstantPlaybackController.h"
#include <QApplication>
#include <QMouseEvent>
#include <algorithm>

using namespace KestPlayWindow;

// Measures how soon a paused recording shows a new picture after a seek and how well it follows a
// dragged time line. The player draws in the native window of Page, and the pictures counted there
// show that a seek has taken effect. After fifty single seeks, main connects a slider to the same
// player and moves a simulated mouse along it by timer, while pictures and idle time are taken
// over five seconds.
struct Page : QWidget { // as a page of recordings does it
    Page()
    {
        resize(1920, 1080);
        show();
    }
    void Choose(const char* cameraID)
    {
        const int64_t now = QDateTime::currentSecsSinceEpoch();
        player.StartPlayback(this, site::Site::Instance()->FindCamera(cameraID), now - 24 * 3600, now, now - 3600);
    }
    template <class Call> double MillisecondsToPicture(Call call)
    {
        // Any change of the count ends the wait, so the player must be paused: pictures of normal
        // play would be taken for the answer.
        const int before = site::GetPictureCount(winId());
        return TimeFrom(call, [&] { return site::GetPictureCount(winId()) != before; });
    }

    // As a member it is destroyed before the QWidget part of Page, whose pointer it is given.
    CInstantPlaybackController player{this};
};

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    LoadClientSite();
    site::Site::Instance()->ClearFaults();
    Page page;
    page.Choose("cam-30");
    RunFor(1000);

    page.player.Pause(true);
    std::vector<double> seeks;
    for (int i = 0; i < 50; ++i) {
        RunFor(60);
        // Each round seeks elsewhere, from 7200 seconds before the end to 7200 - 49 * 61 = 4211
        // before it, all within the day that is played.
        const time_t time = page.player.GetSearch()->GetEndTime() - 7200 + i * 61;
        seeks.push_back(page.MillisecondsToPicture([&] { page.player.SetPlaybackTime(time); }));
    }
    std::sort(seeks.begin(), seeks.end());
    // The upper of the two middle values of fifty, told without a limit.
    Tell("seek", seeks[25], "ms");
    Tell("seek, the slowest of 50", seeks.back(), "ms", AtMost(50));

    KestGUIToolkit::CMultiTimeSlider line;
    line.resize(1920, 24);
    line.SetTimeRange(QDate::currentDate().addDays(-1), QDate::currentDate());
    line.show();
    QObject::connect(&line, &KestGUIToolkit::CTimeSlider::SignalMouseClick, &page.player,
        &CBaseCameraPlaybackController::SetPlaybackTime);
    // The line has two days, of which the last 24 hours are played.
    const QDateTime begin = QDateTime::currentDateTime().addSecs(-23 * 3600);
    // 1920 pixels for 48 hours are 40 an hour, or 90 seconds each. At noon, 23 hours ago is 13:00
    // yesterday and x is 13 * 40 = 520.
    int x = int(QDate::currentDate().addDays(-1).startOfDay().secsTo(begin) * line.width() / (48 * 3600));
    const auto move = [&](QEvent::Type type) {
        // The left button counts as held in each event, which makes the moves a drag.
        QMouseEvent event(type, QPointF(x, 12), Qt::LeftButton, Qt::LeftButton, {});
        QApplication::sendEvent(&line, &event);
    };
    move(QEvent::MouseButtonPress);
    QTimer hand;
    QObject::connect(&hand, &QTimer::timeout, [&] {
        ++x;
        move(QEvent::MouseMove);
    });
    // Over the 5.5 seconds run below that is about 687 pixels or 17 hours, so the hand stays
    // within the recording.
    hand.start(8); // 125 moves a second
    // Leaves the start of the drag out of the figures.
    RunFor(500);
    const double seconds = 5;
    const int before = site::GetPictureCount(page.winId());
    BusyTime busyTime;
    RunFor(int(seconds * 1000));
    const double idle = 100 - 100 * busyTime.TakeSeconds() / seconds;
    Tell("dragged line, pictures a second", (site::GetPictureCount(page.winId()) - before) / seconds, "", AtLeast(20));
    Tell("dragged line, GUI thread idle", idle, "%", AtLeast(80));
}
