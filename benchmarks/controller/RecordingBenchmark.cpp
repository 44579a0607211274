// How soon somebody sees a recording who has chosen a camera, and how it follows a time line that is dragged.
#include "../ClientSite.h"
#include "../platform/BusyTime.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "PlayWindow/InBackground.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/ShownPictures.h"
#include "controller/Playback/BaseCameraWithSearchController.h"
#include "controller/Playback/SearchCameraFileController.h"
#include <QApplication>
#include <QMouseEvent>
#include <algorithm>

using namespace KestPlayWindow;

struct Page : QWidget { // as a page of recordings does it
    Page()
    {
        resize(1920, 1080);
        player.SetDisplayWnd(this);
        connect(&search, &CSearchCameraFileController::SignalSearchFileSucc, this, &Page::Play);
        show();
    }
    void Choose(const char* cameraID)
    {
        player.Clear();
        kest7310::ICamera* camera = site::Site::Instance()->FindCamera(cameraID);
        const auto askForTime = [login = camera->GetUserID(0)] {
            uint32_t clock[6], size = 0; // the recorder's
            return NET_DVR_GetDVRConfig(login, 118, 0, clock, sizeof clock, &size);
        };
        InBackground(this, askForTime, [=](bool) {
            const int64_t now = QDateTime::currentSecsSinceEpoch();
            player.InitCameraAbility(camera);
            search.SearchRecordFilesByDays(camera, now - 24 * 3600, now, false);
        });
    }
    void Play()
    {
        Rewindo::PlaybackFiles files;
        search.GetFiles(files);
        player.SetPlaybackParams(search.GetElement(), files, false, true);
        player.StartSequencePlayback(search.GetEndTime() - 3600, true);
    }
    template <class Call> double MillisecondsToPicture(Call call)
    {
        const int before = site::GetPictureCount(winId());
        QElapsedTimer timer;
        timer.start();
        call();
        while (site::GetPictureCount(winId()) == before && timer.elapsed() < 5000) QCoreApplication::processEvents();
        return double(timer.nsecsElapsed()) / 1e6;
    }

    CBaseCameraWithSearchController player{this, false};
    CSearchCameraFileController search{this};
};

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    LoadClientSite();
    auto* const site = site::Site::Instance();
    site->ClearFaults();
    Page page;
    RunFor(2000); // its user looks for the camera

    site->AddFault({{}, {}, 50, {}, -1});
    double first = 0;
    for (const char* cameraID : {"cam-01", "cam-15", "cam-22", "cam-30"}) {
        first = std::max(first, page.MillisecondsToPicture([&] { page.Choose(cameraID); }));
        RunFor(300);
    }
    std::printf("first picture, 50 ms for each answer: the slowest of 4 %.0f ms (budget 250)\n", first);
    site->ClearFaults();

    page.player.Pause(true);
    std::vector<double> seeks;
    for (int i = 0; i < 50; ++i) {
        RunFor(60);
        const time_t time = page.search.GetEndTime() - 7200 + i * 61;
        seeks.push_back(page.MillisecondsToPicture([&] { page.player.SetPlaybackTime(time); }));
    }
    std::sort(seeks.begin(), seeks.end());
    std::printf("seek: %.0f ms, the slowest of 50 %.0f ms (budget 50)\n", seeks[25], seeks.back());

    KestGUIToolkit::CMultiTimeSlider line;
    line.resize(1920, 24);
    line.SetTimeRange(QDate::currentDate().addDays(-1), QDate::currentDate());
    line.show();
    QObject::connect(&line, &KestGUIToolkit::CTimeSlider::SignalMouseClick, &page.player,
        &CBaseCameraPlaybackController::SetPlaybackTime);
    int x = 400;
    const auto move = [&](QEvent::Type type) {
        QMouseEvent event(type, QPointF(x, 12), Qt::LeftButton, Qt::LeftButton, {});
        QApplication::sendEvent(&line, &event);
    };
    move(QEvent::MouseButtonPress);
    QTimer hand;
    QObject::connect(&hand, &QTimer::timeout, [&] {
        ++x;
        move(QEvent::MouseMove);
    });
    hand.start(8); // 125 moves a second
    RunFor(500);
    const double seconds = 5;
    const int before = site::GetPictureCount(page.winId());
    BusyTime busyTime;
    RunFor(int(seconds * 1000));
    std::printf("dragged line: %.0f pictures a second (budget 20), GUI thread idle %.1f %% (budget 80)\n",
        (site::GetPictureCount(page.winId()) - before) / seconds, 100 - 100 * busyTime.TakeSeconds() / seconds);
}
