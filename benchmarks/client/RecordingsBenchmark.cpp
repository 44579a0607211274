// The page "Recordings": how soon it shows a picture, and how long the GUI thread is away while a day with thousands of
// recordings and tags is found, listed and played.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Site/Host.h"
#include "Site/Recordings.h"
#include "Site/ShownPictures.h"
#include "Site/Tags.h"
#include "client/VideoWindow.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QApplication>
#include <QDateTimeEdit>
#include <QPushButton>
#include <QScrollBar>
#include <QTabWidget>
#include <QTemporaryDir>
#include <QTreeView>

using KestPlayWindow::CInstantPlaybackDisplayWnd;

// Gives cameras a crowded day of recordings and tags and leads the client's recordings page
// through it. The first part slows the site's answers and times each choice of a camera until a
// new picture appears. The second clears those faults and reports, through TellWork, the longest
// stretch of GUI work in each step. Its steps build on one another: the full list must have been
// found before it is played, scrolled and chosen from, and the tags are searched in the recordings
// of the camera chosen last.
static const int recordingCount = 8000, tagCount = 1000;

static void Record(const char* cameraID, const QDate& day, int count)
{
    // Whole-number division: 8000 recordings get 10 seconds each, the first from 0 to 9 and the
    // last from 79990 to 79999, which stays within the day. A count above 80000 would give a
    // length of 0.
    const int64_t begin = day.startOfDay().toSecsSinceEpoch(), length = 80000 / count;
    site::Site::Instance()->Change<site::Recordings>(cameraID, [=](site::Recordings& recordings) {
        recordings.list.emplace();
        for (int i = 0; i < count; ++i) // also alarms
            recordings.list->push_back({begin + i * length, begin + (i + 1) * length - 1, i % 3});
    });
}

static void AddTags(const char* cameraID, const QDate& day)
{
    const int64_t begin = day.startOfDay().toSecsSinceEpoch();
    site::Site::Instance()->Change<site::Tags>(cameraID, [=](site::Tags& tags) {
        // Added to what is there, whereas Record replaces the list. The last tag is at 999 * 70 =
        // 69930 seconds, inside the single recording of 80000 seconds that main gives this camera.
        for (int i = 0; i < tagCount; ++i) tags.Add(begin + i * 70, "Van " + std::to_string(i));
    });
}

// A client window that is open and turned to its recordings as soon as it is constructed, with
// shortcuts to the parts the measurements need.
struct Window : VideoWindow {
    Window()
    {
        Open();
        findChild<QPushButton*>("btnRecordings")->click();
    }
    void Choose(const QString& name) const
    {
        auto* tree = findChild<QTreeView*>("cameraTree");
        const QAbstractItemModel* cameras = tree->model();
        // Finds the camera by the name on display, at whatever depth, and takes the first hit, so
        // names have to be unique.
        const auto found =
            cameras->match(cameras->index(0, 0), Qt::DisplayRole, name, 1, Qt::MatchExactly | Qt::MatchRecursive);
        if (found.isEmpty()) qFatal("There is no camera %s.", qPrintable(name));
        // Selecting a row in code doesn't emit clicked, so the signal is sent by hand in place of
        // a mouse click.
        emit tree->clicked(found[0]);
    }
    int CountPictures() const { return site::GetPictureCount(findChild<CInstantPlaybackDisplayWnd*>()->winId()); }
    QTreeView* List() const { return findChild<QTreeView*>("viewFiles"); }
};

template <class Act> static void TellWork(const std::string& what, double budget, Act act)
{
    // Lets the rest of the previous step run out before the pulse exists, so that it isn't blamed
    // on this one.
    RunFor(300);
    const Pulse pulse;
    RunFor(20);
    act();
    // Still under the pulse: work that act merely sets off, such as answers and painting, counts
    // too.
    RunFor(1500);
    Tell(what, pulse.LongestWork(), "ms", AtMost(budget));
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    auto* const site = site::Site::Instance();
    site->ClearFaults();
    const QTemporaryDir data; // else the page of whoever measures comes back
    site->SetSetting("dataFolder", data.path());
    const QDate yesterday = QDate::currentDate().addDays(-1);
    Record("cam-15", yesterday, recordingCount);
    Record("cam-16", yesterday, 1);
    AddTags("cam-16", yesterday);
    const Window window;
    const auto cameras = {"Main hall north", "Ring road west", "Loading bay"};
    for (const char* name : cameras) { // a simulated camera paints what it sees when it is first looked at
        window.Choose(name);
        RunFor(1000);
    }

    site->AddFault({"PlayRecord", {}, 0, {}, -1}); // nobody asks for each picture
    // Holds back each answer by 50 ms, while PlayRecord has its own entry without delay. Both stay
    // until ClearFaults.
    site->AddFault({{}, {}, 50, {}, -1});
    double slowest = 0;
    for (const char* name : cameras) {
        // Read before the choice, since a picture that came during it would otherwise be missed.
        const int before = window.CountPictures();
        QElapsedTimer timer;
        timer.start();
        window.Choose(name);
        while (window.CountPictures() == before && timer.elapsed() < 5000) QCoreApplication::processEvents();
        // A camera that shows nothing gives up after 5000 ms and so fails the limit of 130. The
        // worst of the three is reported.
        slowest = std::max(slowest, double(timer.nsecsElapsed()) / 1e6);
        RunFor(500);
    }
    Tell("first picture of a camera, 50 ms for each answer", slowest, "ms", AtMost(130));
    site->ClearFaults();

    const std::string recordings = std::to_string(recordingCount) + " recordings, work at a stretch: ";
    // Set before the camera is chosen, so that the measured choice already finds the crowded day.
    window.findChild<QDateTimeEdit*>("editDay")->setDate(yesterday);
    TellWork(recordings + "found, listed and played", 50, [&] { window.Choose("Parking level 1"); });
    // A short list would make the figures look better than they are, so the run stops instead.
    if (window.List()->model()->rowCount() != recordingCount)
        qFatal("%d are listed.", window.List()->model()->rowCount());
    // Nothing is done here but playing, for 3000 ms and the 1500 that TellWork adds.
    TellWork(recordings + "play on", 16, [] { RunFor(3000); });
    TellWork(recordings + "scrolled to the end", 16, [&] {
        QScrollBar* bar = window.List()->verticalScrollBar();
        bar->setValue(bar->maximum());
    });
    TellWork(recordings + "one is chosen", 16, [&] {
        // Row 4000, in the middle of the list. It is made current and clicked, as a mouse would do
        // both.
        const QModelIndex row = window.List()->model()->index(recordingCount / 2, 0);
        window.List()->setCurrentIndex(row);
        emit window.List()->clicked(row);
    });
    TellWork(recordings + "all are chosen", 50, [&] { window.List()->selectAll(); });

    const std::string tags = std::to_string(tagCount) + " tags, work at a stretch: ";
    window.Choose("Parking level 2");
    RunFor(1000);
    const auto& player = window.findChild<CInstantPlaybackDisplayWnd*>()->GetPlayer();
    TellWork(tags + "found", 16, [&] {
        // Repeats the search directly on the player, apart from the work of changing cameras.
        player.GetTags()->SearchLabelFiles(dynamic_cast<kest7310::ICamera*>(player.GetElement()), player.GetFiles());
    });
    TellWork(tags + "seen", 16, [&] { window.findChild<QTabWidget*>("tabFound")->setCurrentIndex(1); });
    const int listed = window.findChild<QTreeView*>("viewTags")->model()->rowCount();
    if (listed != tagCount) qFatal("%d tags are listed.", listed);
}
