// What the user notices of downloads: how fast they are, and what they cost their page and live pictures.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../FourWindows.h"
#include "../Pulse.h"
#include "../platform/BusyTime.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "Mediora/Film.h"
#include "Panelstore/DownloadCentre.h"
#include "Site/Host.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"
#include "Site/ShownPictures.h"
#include "client/VideoWindow.h"
#include "logical/DownloadInterface.h"
#include <QApplication>
#include <QDateTimeEdit>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTreeView>
#include <QtEndian>
#include <climits>
#include <sys/resource.h>

// Runs a fixed series of download scenarios in one process and reports their speed, memory and GUI
// thread time through Tell. Each scenario adds tasks through the download interface, then follows
// or operates them as rows of the download centre in s_centre. The order matters: WaitForFirst and
// FetchRecord look at row 0 only, so the HTTP and the broken-connection parts delete their row
// before the next part begins. The twenty downloads stay in the list so that the live windows are
// measured beside them. DeleteAll then empties it for the thousand, which are checked by the exact
// row count.
static site::Site* const s_site = site::Site::Instance();
// Null until main fetches the instance. The functions below use it without a check, so none of
// them may run before that.
static Panelstore::CDownloadCentre* s_centre = nullptr;

static void Add(const std::string& camera, int seconds)
{
    // The span lies wholly in the past: with 3600 seconds it runs from 24 to 23 hours ago. A
    // camera whose recordings are replaced for a test has to cover it, as MeasureBreaks does from
    // 25 hours ago.
    const int64_t begin = QDateTime::currentSecsSinceEpoch() - 24 * 3600;
    Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()->addDownloadTask(
        s_site->FindCamera(camera), begin, begin + seconds, {}, "download", nullptr, true, {});
}

static void WaitForFirst()
{
    // Asked anew on each turn of the loop below. A failed download ends the wait just like a
    // finished one, so a caller that cares has to look at the state itself, as FetchRecord does.
    // There is no time limit.
    const auto state = [] { return s_centre->index(0).data(Panelstore::CDownloadCentre::StateRole); };
    while (state() != Panelstore::CDownloadCentre::Done && state() != Panelstore::CDownloadCentre::Failed) RunFor(5);
}

static long PeakKilobytes()
{
    // On Linux ru_maxrss is in kilobytes and holds the highest resident size so far, which never
    // falls. A difference between two calls is therefore zero unless a new peak was reached in
    // between, whatever was allocated and freed meanwhile.
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

static bool FetchRecord(const QString& record)
{
    // The task below names a camera, an address and a time span but no file, so the file has to be
    // put into the site's HTTP access before the task is added.
    s_site->Change<site::HttpAccess>(
        "dev-archive", [&](site::HttpAccess& access) { access.file = record.toStdString(); });
    Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()->addDownlaodRecordTask(
        {s_site->FindCamera("archive-1"), "rtsp://recorder/Streaming/tracks/101", 0, 1, "fetched", {}, 0});
    WaitForFirst();
    // Read before the deletion, after which row 0 is gone or is another download.
    const bool isDone =
        s_centre->index(0).data(Panelstore::CDownloadCentre::StateRole) == Panelstore::CDownloadCentre::Done;
    s_centre->Operate(s_centre->index(0), "delete");
    return isDone;
}

static void MakeFilm(const QString& path, int megabytes) // of one picture; players skip the rest
{
    const auto film = Mediora::FilmLibrary::Instance().Write(path.toStdString(), {640, 360}, 0);
    QImage picture(640, 360, QImage::Format_RGB32);
    picture.fill(Qt::gray);
    film->Add(picture, 0);
    // The film has to be complete on disk before the padding is appended behind it.
    film->Close();
    QFile file(path);
    if (!file.open(QIODevice::Append)) qFatal("no film");
    const QByteArray megabyte(1 << 20, 'x');
    // An MP4 box starts with its length, big-endian and counting its own 8 bytes of header, then
    // its type. For 200 MB that is 8 + 200 * 1048576 = 209715208. The field has 32 bits, so the
    // padding must stay below 4 GiB.
    const quint32 length = qToBigEndian(quint32(8 + megabytes * megabyte.size()));
    file.write(reinterpret_cast<const char*>(&length), sizeof length);
    file.write("free");
    for (int i = 0; i < megabytes; ++i) file.write(megabyte);
}

static void MeasureHttp(const QTemporaryDir& folder)
{
    const QString small = folder.filePath("small.mp4"), large = folder.filePath("large.mp4");
    MakeFilm(small, 1);
    MakeFilm(large, 200);
    RunFor(2000); // the page is there
    // Taken after the page has settled, so that its own start isn't charged to the first download.
    const long before = PeakKilobytes();
    if (!FetchRecord(small)) qFatal("the record isn't fetched");
    // Also the baseline for the large records: the one-time cost reported below is already in it
    // and isn't counted again.
    const long first = PeakKilobytes();
    Tell("first record over HTTP, which loads the library for it", double(first - before), "kB more memory");

    // Times start far above any real one and keep the smallest, while work keeps the largest.
    // Fetches of 400, 300 and 350 ms and copies of 200, 180 and 190 ms give 180 / 300 = 0.6 of the
    // speed; the two best may come from different rounds.
    double fetching = 1e9, copying = 1e9, work = 0; // the disk has its moods: the best of three
    for (int round = 0; round < 3; ++round) {
        const Pulse pulse;
        QElapsedTimer timer;
        timer.start();
        if (!FetchRecord(large)) qFatal("the record isn't fetched");
        // restart() returns the time so far and begins again from zero, so the later elapsed()
        // covers the copy alone.
        fetching = std::min(fetching, double(timer.restart()));
        // Has to be asked before the copy, which blocks this thread and would count as GUI work.
        work = std::max(work, pulse.LongestWork());
        QFile::copy(large, folder.filePath("copied"));
        copying = std::min(copying, double(timer.elapsed()));
        // QFile::copy refuses to overwrite, so a copy left behind would make the next round time a
        // refusal. The fetched file goes too, so that each round begins alike.
        QFile::remove(folder.filePath("copied"));
        QFile::remove(folder.filePath("fetched.mp4"));
    }
    Tell("record of 200 MB over HTTP", copying / fetching, " of the speed of copying it", AtLeast(.5));
    Tell("    its memory", double(PeakKilobytes() - first), "kB", AtMost(8192));
    Tell("    longest GUI work", work, "ms", AtMost(16));
}

static void MeasureBreaks()
{
    // Compared with seconds of recording below: if the counter rises by 101 for the 100 seconds
    // asked for, 1% was fetched twice.
    const auto sent = [] { return s_site->Get<site::Recorder>("dev-2").sent; };
    const int seconds = 100, breaks = 10;
    s_site->Change<site::Recordings>("cam-09", [](site::Recordings& recordings) {
        recordings.list = {{QDateTime::currentSecsSinceEpoch() - 25 * 3600, QDateTime::currentSecsSinceEpoch(), 0}};
    });
    for (int i = 0; i < breaks; ++i) {
        // Each pair takes up 100 / 10 - 1 = 9 without a break and then 1 with it. Ten pairs make
        // 100, which matches the seconds of the download, so changing one number means checking
        // the others.
        s_site->AddFault({"Download", "cam-09", 0, {}, seconds / breaks - 1});
        s_site->AddFault({"Download", "cam-09", 0, {50, 10}, 1});
    }
    // The counter may already hold something, so only its growth from here on counts.
    const int64_t before = sent();
    Add("cam-09", seconds);
    WaitForFirst();
    Tell(
        "connection broken ten times", 100 * double(sent() - before - seconds) / seconds, "% fetched twice", AtMost(1));
    s_centre->Operate(s_centre->index(0), "delete");
}

static void MeasureTwenty()
{
    for (int i = 0; i < 20; ++i) Add(i < 10 ? "cam-10" : "cam-16", 3600);
    RunFor(2000);
    const int seconds = 10;
    // Created after two seconds of running, which keeps the start of the downloads out of the
    // figure. Half a second of work in the ten would give 95%, just the limit.
    BusyTime busyTime;
    RunFor(seconds * 1000);
    Tell("twenty downloads on their page: GUI thread idle", 100 - 100 * busyTime.TakeSeconds() / seconds, "%",
        AtLeast(95));
    qint64 longest = 0;
    for (int row = 0; row < 16; ++row) {
        QElapsedTimer timer;
        timer.start();
        // Only the pause is timed. Each download is continued afterwards, because MeasureLive
        // needs them running.
        s_centre->Operate(s_centre->index(row), "pause");
        longest = std::max(longest, timer.nsecsElapsed());
        s_centre->Operate(s_centre->index(row), "continue");
        RunFor(100);
    }
    Tell("one of them paused", double(longest) / 1e6, "ms", AtMost(50));
}

static void MeasureLive() // beside them
{
    const FourWindows four;
    const std::vector<WId> pictures = four.LivePictures();
    const int seconds = 10;
    // The slowest window decides: 240 new pictures in ten seconds are 24 a second and pass, 239
    // don't, however well the other three do.
    int counts[4], fewest = INT_MAX;
    for (size_t i = 0; i < 4; ++i) counts[i] = site::GetPictureCount(pictures[i]);
    RunFor(seconds * 1000);
    for (size_t i = 0; i < 4; ++i) fewest = std::min(fewest, site::GetPictureCount(pictures[i]) - counts[i]);
    Tell("four live windows beside them", double(fewest) / seconds, " pictures a second", AtLeast(24));
}

static void MeasureThousand(const VideoWindow& page)
{
    // An invalid time makes QDateTime take midnight. The last of the thousand recordings begins at
    // 999 * 80 = 79920 seconds and ends at 79980, so all lie within yesterday's 86400.
    const int64_t midnight = QDateTime(QDate::currentDate().addDays(-1), {}).toSecsSinceEpoch();
    s_site->Change<site::Recordings>("cam-10", [=](site::Recordings& recordings) {
        recordings.list.emplace();
        for (int i = 0; i < 1000; ++i) recordings.list->push_back({midnight + i * 80, midnight + i * 80 + 60, 0});
    });
    page.findChild<QPushButton*>("btnRecordings")->click();
    page.findChild<QDateTimeEdit*>("editDay")->setDate(QDate::currentDate().addDays(-1));
    auto* tree = page.findChild<QTreeView*>("cameraTree");
    // Searches below the top level too, since the cameras are nested. Without a hit, value(0)
    // gives an invalid index instead of reading past the end.
    const QModelIndexList camera = tree->model()->match(
        tree->model()->index(0, 0), KestGUIToolkit::ElementIDRole, "cam-10", 1, Qt::MatchExactly | Qt::MatchRecursive);
    emit tree->clicked(camera.value(0));
    auto* list = page.findChild<QTreeView*>("viewFiles");
    // Waits ten seconds at most. If fewer are listed by then, the row count checked after the
    // click stops the run.
    for (int wait = 0; wait < 100 && list->model()->rowCount() < 1000; ++wait) RunFor(100);
    list->selectAll();
    RunFor(1000);
    const double begin = ThreadTime();
    page.findChild<QPushButton*>("btnDownload")->click();
    // Gives the event loop a turn before the time is taken, so that work the click has queued can
    // count as well.
    RunFor(0);
    if (s_centre->rowCount() != 1000) qFatal("%d downloads", s_centre->rowCount());
    Tell("a thousand downloads at once", ThreadTime() - begin, "ms of the GUI thread", AtMost(100));
    page.findChild<QPushButton*>("btnDownloads")->click();
    RunFor(1000);
    Pulse pulse;
    RunFor(10'000);
    Tell("    longest GUI work while they run", pulse.LongestWork(), "ms", AtMost(16));
}

// Takes rows from the end. The loop ends only when the list is empty, so it relies on each
// "delete" removing its row.
static void DeleteAll()
{
    while (s_centre->rowCount()) s_centre->Operate(s_centre->index(s_centre->rowCount() - 1), "delete");
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    const QTemporaryDir folder;
    // Set before the download centre and the page are made, so that they find the temporary
    // folder. MeasureHttp also removes "fetched.mp4" from there.
    for (const char* setting : {"dataFolder", "downloadFolder"}) s_site->SetSetting(setting, folder.path());
    s_centre = Panelstore::CDownloadCentre::Instance();
    VideoWindow page;
    page.Open();
    page.findChild<QPushButton*>("btnDownloads")->click();
    MeasureHttp(folder);
    MeasureBreaks();
    MeasureTwenty();
    MeasureLive();
    DeleteAll();
    MeasureThousand(page);
    DeleteAll();
    QTimer::singleShot(0, &app, &QCoreApplication::quit); // which ends downloads: they need the application
    return app.exec();
}
