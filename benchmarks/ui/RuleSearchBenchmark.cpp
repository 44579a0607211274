// How soon somebody sees who has crossed a line in a whole day, and whether the window stays there meanwhile.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/StreamPlayBackStateBarSupportTimeSlider.h"
#include <QApplication>

using namespace KestPlayWindow;

struct Page : QWidget { // as the page of recordings has them
    Page()
    {
        resize(1920, 1080);
        menu.CreateMenu({PlaybackMenuParam::VCASearch});
        picture = new CInstantPlaybackDisplayWnd(&menu, this);
        picture->setGeometry(0, 0, 1920, 1020);
        (new CStreamPlayBackStateBarSupportTimeSlider(picture, false, this))->setGeometry(0, 1020, 1920, 60);
        show();
    }
    CPlaybackMenuManager menu{this};
    CInstantPlaybackDisplayWnd* picture;
};

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    LoadClientSite();
    site::Site::Instance()->ClearFaults();
    Page page;
    const QDate yesterday = QDate::currentDate().addDays(-1);
    const time_t begin = yesterday.startOfDay().toSecsSinceEpoch();
    page.picture->StartPlayback(site::Site::Instance()->FindCamera("archive-1"), begin, begin + 86399, begin);
    RunFor(3000);
    emit page.menu.SignalPlaybackMenuTriggered({PlaybackMenuParam::EnableTraversingPlane, {}});

    CInstantPlaybackController& player = page.picture->GetPlayer();
    QEventLoop loop;
    QObject::connect(player.GetRules(), &RuleSearch::SignalHitsChanged, &loop, &QEventLoop::quit, Qt::QueuedConnection);
    Pulse pulse;
    QElapsedTimer timer;
    timer.start();
    player.GetRules()->Search(QVector<QPointF>{{.25, .25}, {.75, .75}}, RuleSearch::Smart);
    loop.exec();
    const qint64 found = timer.elapsed();
    RunFor(1000); // the line and the first hit are painted
    const std::string hits = std::to_string(player.GetRules()->GetHits().size()) + " hits";
    Tell("a day is searched, " + hits, double(found), "ms", AtMost(2000));
    Tell(hits + ", work at a stretch", pulse.LongestWork(), "ms", AtMost(16));
}
