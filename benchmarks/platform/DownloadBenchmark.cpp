// What downloads and searches cost.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Rewindo/Downloader.h"
#include "Rewindo/TargetSearch.h"
#include <QApplication>
#include <QDateTime>
#include <QTemporaryDir>

// Times two jobs of a client: a search through one camera's day for a rule, and the download of 30
// seconds of another camera. For both, TimeFrom gets a function that starts the job and one that
// tells when it is done. Both begin at this same fixed moment.
static const int64_t begin = 1800000000;

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::Site* const site = site::Site::Instance();
    LoadClientSite();
    const QTemporaryDir folder;
    site->SetSetting("downloadFolder", folder.path());

    Rewindo::CSearchFileTarget search;
    // Qt writes local time here, and ISODate adds no offset to it.
    const auto time = [](int64_t seconds) {
        return QDateTime::fromSecsSinceEpoch(seconds).toString(Qt::ISODate).toStdString();
    };
    const Rewindo::SearchTargetRecordFilesParam day{
        site->FindCamera("cam-22"), {}, {{1, {"line 0.2,0.6 0.8,0.6"}, {{time(begin), time(begin + 24 * 3600)}}}}};
    Rewindo::PlaybackFiles hits;
    // An empty answer doesn't end the search: there has to be at least one hit.
    const double searching =
        TimeFrom([&] { search.SearchRecordFilesTarget(day); }, [&] { return search.GetFiles(hits) && !hits.empty(); });
    Tell("a day searched for a rule", searching / 1e3, "s", AtMost(2));

    const int seconds = 30;
    Rewindo::CDVRContinuousFile file(0, "", 1, begin, begin + seconds, 0);
    Rewindo::CDownloaderCamera downloader;
    downloader.SetParams(site->FindCamera("cam-01"), false, 0, nullptr, false);
    const double alone =
        TimeFrom([&] { downloader.StartDownloadByTime({&file}, begin, begin + seconds, "alone", nullptr, ""); },
            [&] { return !downloader.IsDownload(); });
    // If 30 s of recording arrive in 3000 ms, the speed is 30000 / 3000 = 10; at least 8 allows
    // 3750 ms.
    Tell("one download alone, its speed to that of playing", seconds * 1e3 / alone, "", AtLeast(8));
}
