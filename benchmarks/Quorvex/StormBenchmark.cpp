// The dashboard in a storm of alarms of every kind, with two live views, while it saves all pictures:
//     StormBenchmark [ALARMS A SECOND] [SECONDS]
// The alarms are those of the client program, some with 4K scenes.
#include "../ClientSite.h"
#include "../Pulse.h"
#include "Hubstore/Hubstore.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Site/AlarmSource.h"
#include "Site/Host.h"
#include <QApplication>
#include <QDirIterator>
#include <QElapsedTimer>
#include <QFile>
#include <QTemporaryDir>
#include <QTimer>
#include <deque>
#include <set>
#include <unistd.h>

using protocol::AlarmPictureInfo;

struct Received {     // an alarm's pictures, until they must be saved
    std::string kind; // its code and the names of its pictures
    std::vector<std::pair<std::string, std::shared_ptr<protocol::PicBinary>>> pictures;
    QElapsedTimer age;
};

static Received Receive(void* alarm)
{
    Received received;
    received.age.start();
    hubstore::IntelAlarmEventInfo info = static_cast<hubstore::IAlarmEvent*>(alarm)->GetAlarmEventInfo();
    received.kind = std::to_string(info.eventType) + ' ';
    site::ForEachPicture(info.alarmInfo, [&](AlarmPictureInfo& picture) {
        if (picture.url.empty()) return;
        received.kind += picture.url + ' ';
        received.pictures.emplace_back(picture.url, picture.picBinary);
    });
    return received;
}

static double Memory() // MB, of this process
{
    QFile file("/proc/self/statm");
    file.open(QIODevice::ReadOnly);
    return file.readAll().split(' ').value(1).toDouble() * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    const double rate = app.arguments().value(1, "200").toDouble(), seconds = app.arguments().value(2, "60").toDouble();
    LoadClientSite();
    site::AlarmSource source;
    QString error;
    if (!source.Load(QCoreApplication::applicationDirPath() + "/alarms", &error)) qFatal("%s", qPrintable(error));

    const QTemporaryDir data;
    site::Site::Instance()->SetSetting("dataFolder", data.path());
    AttributeConfigInfo settings;
    settings.ShowSnap = true;
    settings.SavePicEnable = true;
    settings.SavePicPath = data.filePath("pictures");
    std::vector<std::string> cameras;
    for (const site::Group& group : site::Site::Instance()->Groups())
        for (kest7310::ICamera* camera : site::Site::Instance()->Cameras(group.id)) cameras.push_back(camera->GetID());
    for (const std::string& camera : cameras) settings.Cameras.push_back({camera, ""});
    if (!quorvex::AlarmSettingsStore::SaveAll(settings)) qFatal("The settings cannot be saved.");

    std::deque<Received> received;
    auto* transfer = Fundo::CSingleton<hubstore::AlarmTransfer>::Instance();
    QObject::connect(transfer, &hubstore::AlarmTransfer::signalAlarmEventInfo, &app,
        [&](void* alarm) { received.push_back(Receive(alarm)); });
    quorvex::CQuorvexDlg dashboard(nullptr);
    dashboard.SetScreenGeometry({0, 0, 1920, 1080}, {0, 0, 1920, 1080});
    dashboard.show();
    dashboard.RestorePreviewCameras({cameras[0], cameras[1]});
    dashboard.StartAlarmListening();

    // Which pictures of an alarm are saved shows when they come one by one.
    for (const QString& name : source.Names()) {
        source.Raise(name, cameras[0]);
        RunFor(50);
    }
    RunFor(2000);
    std::set<std::string> saved; // the kind of alarm, then the picture
    for (const Received& alarm : received)
        for (const auto& [url, picture] : alarm.pictures)
            if (picture->saved) saved.insert(alarm.kind + url);
    received.clear();

    qint64 alarms = 0, pictures = 0, missing = 0;
    const Pulse pulse;
    source.Start(rate);
    const int steps = 10;
    for (int i = 1; i <= steps; ++i) {
        RunFor(int(1000 * seconds / steps));
        if (i == steps) {
            source.Stop();
            RunFor(4000);
        }
        while (!received.empty() && received.front().age.elapsed() > 3000) {
            const Received& alarm = received.front();
            ++alarms;
            for (const auto& [url, picture] : alarm.pictures) {
                if (!saved.count(alarm.kind + url)) continue;
                ++pictures;
                missing += !picture->saved;
            }
            received.pop_front();
        }
        std::printf("%4.0f s: %lld alarms, %.0f MB, longest stall %lld ms (budget 16), longest work %.0f ms\n",
            seconds * i / steps, alarms, Memory(), pulse.LongestStall(), pulse.LongestWork());
        std::fflush(stdout);
    }

    int files = 0, broken = 0;
    for (QDirIterator i(settings.SavePicPath, QDir::Files, QDirIterator::Subdirectories); i.hasNext(); ++files) {
        QFile file(i.next());
        file.open(QIODevice::ReadOnly);
        broken += !file.readAll().endsWith("\xFF\xD9"); // the end of a JPEG
    }
    std::printf("%lld pictures: %lld missing, %d files, %d of them broken\n", pictures, missing, files, broken);
}
