// How fast recorded pictures come.
#include "FourPanes.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "Rewindo/Playback.h"
#include "Rewindo/Search.h"
#include <QApplication>
#include <QMouseEvent>

// Measures recorded pictures in four panes: how soon the first one comes, how idle the GUI thread
// is while all play, how long a seek takes in a paused pane, and how seeks keep up with a dragged
// time line. A Pane searches its camera's last day, waits for the files and hands them to its
// player. For the dragged line, a click leaves its time in next, and seek hands it to the player,
// tried at the click and again after each shown picture.
struct Pane : QWidget {
    Pane(const char* cameraID, QPoint position, QWidget* parent)
        : QWidget(parent), camera(site::Site::Instance()->FindCamera(cameraID))
    {
        setGeometry(QRect(position, QSize(1920, 1080)));
    }
    // Returns when playing has been started, not when a picture is there; callers wait for that
    // with TimeToPicture or RunFor.
    void Start(int secondsBack)
    {
        const int64_t now = QDateTime::currentSecsSinceEpoch();
        search.SearchRecordFiles({camera, now - 24 * 3600, now});
        Rewindo::PlaybackFiles files;
        for (QElapsedTimer timer; files.empty(); search.GetFiles(files)) QCoreApplication::processEvents();
        player.SetParams(winId(), camera, files);
        Rewindo::PlaybackParam param;
        param.startTime = now - secondsBack;
        player.StartSequencePlayback(param, true);
    }
    template <class Act> double TimeToPicture(const Act& act) const // ms
    {
        // Counted before the act, so that a picture which comes while it runs counts too.
        const int before = site::GetPictureCount(winId());
        return TimeFrom(act, [&] { return site::GetPictureCount(winId()) > before; });
    }

    kest7310::ICamera* const camera;
    Rewindo::CSearchFileCamera search;
    Rewindo::CPlaybackCamera player{false};
};

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    auto* const site = site::Site::Instance();
    LoadClientSite();

    FourPanes<Pane> window;
    auto& panes = window.panes;

    site->ClearFaults();
    site->AddFault({{}, {}, 50, {}, -1});
    std::vector<double> starts;
    // The time includes the search for the files, and the panes started earlier already play
    // meanwhile.
    for (Pane& pane : panes) starts.push_back(pane.TimeToPicture([&] { pane.Start(3600); }));
    Tell("first picture, 50 ms for each answer", starts, AtMost(250));
    site->ClearFaults();

    BusyTime busyTime;
    busyTime.TellPlaying("four play", 90, window.Windows());

    for (Pane& pane : panes) pane.player.StopPlayback(false, 4, 0, false);
    Pane& pane = panes[0];
    pane.Start(3600);
    RunFor(500);
    // While it is paused, only a seek should bring a new picture. The 200 ms after this let
    // pictures arrive that were already on their way, which would end the first measurement too
    // early.
    pane.player.Pause(true);
    RunFor(200);
    std::vector<double> seeks;
    for (int i = 0; i < 50; ++i) {
        // Steps of 61 s, beginning two hours back: the last one, with i = 49, is 7200 - 2989 =
        // 4211 s back.
        const int64_t time = QDateTime::currentSecsSinceEpoch() - 7200 + i * 61;
        seeks.push_back(pane.TimeToPicture([&] { pane.player.SetPlaybackTime(time, false, false); }));
    }
    Tell("seek", seeks, AtMost(50));

    KestGUIToolkit::CMultiTimeSlider line(&window);
    line.setGeometry(0, 1000, 1920, 24);
    line.SetTimeRange(QDate::currentDate().addDays(-1), QDate::currentDate());
    line.show();
    std::optional<int64_t> next; // only the newest
    // A time that the player refuses stays in next and is tried again after the next picture,
    // unless a newer click has replaced it.
    const auto seek = [&] {
        if (next && pane.player.SetPlaybackTime(*next, false, false)) next.reset();
    };
    QObject::connect(&line, &KestGUIToolkit::CTimeSlider::SignalMouseClick, [&](time_t time) {
        next = time;
        seek();
    });
    // Counts the pictures and asks for the next seek. The call may come from another thread: the
    // count is atomic, and invokeMethod then queues seek for the GUI thread, which alone touches
    // next.
    struct Shown : Rewindo::CPlaybackObserver {
        void UpdatePlaybackState(const Param& param) override
        {
            if (param.state != 4) return;
            ++count;
            QMetaObject::invokeMethod(qApp, seek);
        }
        std::atomic<int> count{0};
        std::function<void()> seek;
    } shown;
    shown.seek = seek;
    pane.player.RegisterObserver(&shown);
    const auto move = [&](QEvent::Type type, int x) {
        QMouseEvent event(type, QPointF(x, 12), Qt::LeftButton, Qt::LeftButton, {});
        QApplication::sendEvent(&line, &event);
    };
    int x = 400;
    move(QEvent::MouseButtonPress, x);
    QTimer hand;
    // In 3 s that makes 375 steps of one pixel at most, from 400 to 775, which stays on the line
    // of 1920.
    QObject::connect(&hand, &QTimer::timeout, [&] { move(QEvent::MouseMove, x += 1); });
    hand.start(8); // 125 moves a second
    busyTime.TakeSeconds();
    const int seconds = 3;
    RunFor(seconds * 1000);
    hand.stop();
    Tell("dragged line, GUI thread idle", 100 - 100 * busyTime.TakeSeconds() / seconds, "%", AtLeast(80));
    Tell("dragged line, seeks a second, each with its picture", double(shown.count) / seconds, "", AtLeast(20));
    pane.player.StopPlayback(false, 4, 0, false);
    pane.player.AsyncUnregisterObserver(&shown);
}
