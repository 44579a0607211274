// What downloads and searches cost.
#include "../ClientSite.h"
#include "Fundo/HttpRequest.h"
#include "Rewindo/Downloader.h"
#include "Rewindo/RecordServer.h"
#include "Rewindo/TargetSearch.h"
#include "Site/HttpAccess.h"
#include <QApplication>
#include <QDateTime>
#include <QElapsedTimer>
#include <QFile>
#include <QTemporaryDir>
#include <sys/resource.h>
#include <thread>

static const int64_t begin = 1800000000;

template <class Done> static double SecondsUntil(const Done& done)
{
    QElapsedTimer timer;
    timer.start();
    while (!done()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return double(timer.nsecsElapsed()) / 1e9;
}

static long PeakKilobytes()
{
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss;
}

static void MeasureRecords(const QTemporaryDir& folder)
{
    site::Site* const site = site::Site::Instance();
    QFile record(folder.filePath("record"));
    if (!record.open(QIODevice::WriteOnly)) return;
    const QByteArray megabyte(1 << 20, 'x');
    const int size = 500;
    for (int i = 0; i < size; ++i) record.write(megabyte);
    record.close();
    site->Change<site::HttpAccess>(
        "dev-archive", [&](site::HttpAccess& access) { access.file = record.fileName().toStdString(); });

    const kest7310::ICamera* camera = site->FindCamera("archive-1");
    const ElementDeviceRecord device = camera->GetDeviceRecord();
    Fundo::libcurlUtil::libcurlRequestParam request;
    request.user = device.userName;
    request.password = device.password;
    request.file = folder.filePath("fetched").toStdString();
    request.url = "http://" + device.address + ':' + std::to_string(Rewindo::OpenHttpPort(device.deviceID))
        + "/Korva/ContentMgmt/download?playbackURI=" + site::PlaybackAddress(*camera, begin, begin + 60);
    const long before = PeakKilobytes();
    const double fetching = SecondsUntil([&] { return Fundo::libcurlUtil::libcurlRequest(request); });
    const long more = PeakKilobytes() - before;
    const double copying = SecondsUntil([&] { return QFile::copy(record.fileName(), folder.filePath("copied")); });
    std::printf(
        "record over HTTP: %.2f of the speed of copying the file (budget 0.5), %ld kB more memory (budget 8192)\n",
        copying / fetching, more);
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::Site* const site = site::Site::Instance();
    LoadClientSite();
    const QTemporaryDir folder;
    site->SetSetting("downloadFolder", folder.path());
    MeasureRecords(folder);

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
