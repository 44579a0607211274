// What downloads and searches cost.
#include "../ClientSite.h"
#include "Rewindo/Downloader.h"
#include "Rewindo/TargetSearch.h"
#include <QApplication>
#include <QDateTime>
#include <QElapsedTimer>
#include <QTemporaryDir>
#include <thread>

static const int64_t begin = 1800000000;

template <class Done> static double SecondsUntil(const Done& done)
{
    QElapsedTimer timer;
    timer.start();
    while (!done()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return double(timer.nsecsElapsed()) / 1e9;
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::Site* const site = site::Site::Instance();
    LoadClientSite();
    const QTemporaryDir folder;
    site->SetSetting("downloadFolder", folder.path());

    Rewindo::CSearchFileTarget search;
    const auto time = [](int64_t seconds) {
        return QDateTime::fromSecsSinceEpoch(seconds).toString(Qt::ISODate).toStdString();
    };
    search.SearchRecordFilesTarget(
        {site->FindCamera("cam-22"), {}, {{1, {"line 0.2,0.6 0.8,0.6"}, {{time(begin), time(begin + 24 * 3600)}}}}});
    Rewindo::PlaybackFiles hits;
    const double searching = SecondsUntil([&] { return search.GetFiles(hits); });
    std::printf("a day searched for a rule: %.2f s (budget 2), %zu hits\n", searching, hits.size());

    const int seconds = 60;
    Rewindo::CDVRContinuousFile file(0, "", 1, begin, begin + seconds, 0);
    Rewindo::CDownloaderCamera downloader;
    downloader.SetParams(site->FindCamera("cam-01"), false, 0, nullptr, false);
    downloader.StartDownloadByTime({&file}, begin, begin + seconds, "alone", nullptr, "");
    const double alone = SecondsUntil([&] { return !downloader.IsDownload(); });
    std::printf("one download alone: %.1f times as fast as playing (budget 10)\n", seconds / alone);
}
