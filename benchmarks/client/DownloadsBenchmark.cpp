// What the user notices of downloads: how fast they are, and what they cost their page and live pictures.
#include "../ClientSite.h"
#include "../../tests/Support/PlayWindow.h"
#include "../Pulse.h"
#include "../platform/BusyTime.h"
#include "Panelstore/DownloadCentre.h"
#include "Site/Host.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"
#include "Site/ShownPictures.h"
#include "client/VideoWindow.h"
#include "logical/DownloadInterface.h"
#include <QApplication>
#include <QPushButton>
#include <QTemporaryDir>
#include <climits>
#include <sys/resource.h>

static site::Site* const s_site = site::Site::Instance();
static Panelstore::CDownloadCentre* s_centre = nullptr;

static void Add(const std::string& camera, int seconds)
{
    const int64_t begin = QDateTime::currentSecsSinceEpoch() - 24 * 3600;
    Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()->addDownloadTask(
        s_site->FindCamera(camera), begin, begin + seconds, {}, "download", nullptr, true, {});
}

static void WaitForFirst()
{
    const auto state = [] { return s_centre->index(0).data(Panelstore::CDownloadCentre::StateRole); };
    while (state() != Panelstore::CDownloadCentre::Done && state() != Panelstore::CDownloadCentre::Failed) RunFor(5);
}

static long PeakKilobytes()
{
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

static long FetchRecord(const QFile& record) // kB of more memory
{
    s_site->Change<site::HttpAccess>(
        "dev-archive", [&](site::HttpAccess& access) { access.file = record.fileName().toStdString(); });
    const long before = PeakKilobytes();
    Fundo::CSingleton<KestPlayWindow::DownloadInterface>::Instance()->addDownlaodRecordTask(
        {s_site->FindCamera("archive-1"), "rtsp://recorder/Streaming/tracks/101", 0, 1, "fetched", {}, 0});
    WaitForFirst();
    s_centre->Operate(s_centre->index(0), "delete");
    return PeakKilobytes() - before;
}

static void MeasureHttp(const QTemporaryDir& folder)
{
    QFile record(folder.filePath("record"));
    if (!record.open(QIODevice::WriteOnly)) return;
    const QByteArray megabyte(1 << 20, 'x');
    record.write(megabyte);
    record.flush();
    RunFor(2000); // the page is there
    const long first = FetchRecord(record);
    for (int i = 1; i < 500; ++i) record.write(megabyte);
    record.close();

    Pulse pulse;
    QElapsedTimer timer;
    timer.start();
    const long more = FetchRecord(record);
    const double fetching = double(timer.restart());
    const qint64 stall = pulse.LongestStall();
    record.copy(folder.filePath("copied"));
    std::printf(
        "record over HTTP: %.2f of the speed of copying its file (budget 0.5), %ld kB more memory (budget 8192), "
        "longest GUI stall %lld ms (budget 50)\n",
        double(timer.elapsed()) / fetching, more, stall);
    std::printf("    the first one, which loads the library for HTTP: %ld kB\n", first);
}

static void MeasureBreaks()
{
    const auto sent = [] { return s_site->Get<site::Recorder>("dev-2").sent; };
    const int seconds = 100, breaks = 10;
    s_site->Change<site::Recordings>("cam-09", [](site::Recordings& recordings) {
        recordings.list = {{QDateTime::currentSecsSinceEpoch() - 25 * 3600, QDateTime::currentSecsSinceEpoch(), 0}};
    });
    for (int i = 0; i < breaks; ++i) {
        s_site->AddFault({"Download", "cam-09", 0, {}, seconds / breaks - 1});
        s_site->AddFault({"Download", "cam-09", 0, {50, 10}, 1});
    }
    const int64_t before = sent();
    Add("cam-09", seconds);
    WaitForFirst();
    std::printf("a connection broken ten times: %.1f %% fetched twice (budget 1)\n",
        100 * double(sent() - before - seconds) / seconds);
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    const QTemporaryDir folder;
    for (const char* setting : {"dataFolder", "downloadFolder"}) s_site->SetSetting(setting, folder.path());
    s_centre = Panelstore::CDownloadCentre::Instance();
    VideoWindow page;
    page.Open();
    page.findChild<QPushButton*>("btnDownloads")->click();
    MeasureHttp(folder);
    MeasureBreaks();

    for (int i = 0; i < 20; ++i) Add(i < 10 ? "cam-10" : "cam-16", 3600);
    RunFor(2000);
    const int seconds = 10;
    BusyTime busyTime;
    RunFor(seconds * 1000);
    std::printf("twenty downloads on their page: GUI thread idle %.1f %% (budget 95)\n",
        100 - 100 * busyTime.TakeSeconds() / seconds);
    qint64 longest = 0;
    for (int row = 1; row <= 16; ++row) {
        QElapsedTimer timer;
        timer.start();
        s_centre->Operate(s_centre->index(row), "pause");
        longest = std::max(longest, timer.nsecsElapsed());
        s_centre->Operate(s_centre->index(row), "continue");
        RunFor(100);
    }
    std::printf("one of them paused: %.1f ms (budget 50)\n", double(longest) / 1e6);

    QWidget wall;
    wall.resize(1920, 1080);
    wall.show();
    std::vector<std::unique_ptr<PaneWindow>> windows;
    for (const char* camera : {"cam-01", "cam-15", "cam-22", "cam-30"}) {
        const int number = int(windows.size());
        windows.push_back(makePlayWindow(&wall));
        windows.back()->setGeometry(number % 2 * 960, number / 2 * 540, 960, 540);
        windows.back()->StartPreview(camera, 0, false);
    }
    RunFor(2000);
    int counts[4], fewest = INT_MAX;
    for (size_t i = 0; i < 4; ++i) counts[i] = site::GetPictureCount(inside(*windows[i]).ui.live->winId());
    RunFor(seconds * 1000);
    for (size_t i = 0; i < 4; ++i)
        fewest = std::min(fewest, site::GetPictureCount(inside(*windows[i]).ui.live->winId()) - counts[i]);
    std::printf("four live windows beside them: pictures a second %.1f (budget 24)\n", double(fewest) / seconds);
    while (s_centre->rowCount()) s_centre->Operate(s_centre->index(0), "delete");
}
