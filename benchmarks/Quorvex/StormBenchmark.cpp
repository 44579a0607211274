// The dashboard in a storm of alarms of every kind, with two live views, while it saves all pictures:
//     StormBenchmark [ALARMS A SECOND] [SECONDS]
// The alarms are those of the client program, some with 4K scenes.
#include "Hubstore/AlarmEvent.h"
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Memory.h"
#include "../Pulse.h"
#include "Hubstore/Hubstore.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/PreviewWindows.h"
#include "Quorvex/ShownAlarms.h"
#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Site/AlarmSource.h"
#include "Site/Host.h"
#include <QApplication>
#include <QDirIterator>
#include <QFile>
#include <QTemporaryDir>
#include <set>

using protocol::AlarmPictureInfo;

struct Received {     // an alarm's pictures
    std::string kind; // its code and the names of its pictures
    std::vector<std::pair<std::string, std::shared_ptr<protocol::PicBinary>>> pictures;
};

static Received Receive(void* alarm)
{
    Received received;
    hubstore::IntelAlarmEventInfo info = static_cast<hubstore::IAlarmEvent*>(alarm)->GetAlarmEventInfo();
    received.kind = std::to_string(info.eventType) + ' ';
    site::ForEachPicture(info.alarmInfo, [&](AlarmPictureInfo& picture) {
        if (picture.url.empty()) return;
        received.kind += picture.url + ' ';
        received.pictures.emplace_back(picture.url, picture.picBinary);
    });
    return received;
}

static double FindLastingMemory() // MB; now and then some more is lent to pictures that are being decoded
{
    double least = MemoryInUse();
    for (int i = 0; i < 50; ++i) {
        RunFor(20);
        least = std::min(least, MemoryInUse());
    }
    return least;
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    const double rate = app.arguments().value(1, "200").toDouble();
    const int seconds = app.arguments().value(2, "6").toInt();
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

    std::vector<Received> received;
    auto* transfer = Fundo::CSingleton<hubstore::AlarmTransfer>::Instance();
    const auto keep = [&] {
        return QObject::connect(transfer, &hubstore::AlarmTransfer::signalAlarmEventInfo, &app,
            [&](void* alarm) { received.push_back(Receive(alarm)); });
    };
    quorvex::CQuorvexDlg dashboard(nullptr);
    dashboard.SetScreenGeometry({0, 0, 1920, 1080}, {0, 0, 1920, 1080});
    dashboard.show();
    dashboard.Previews().RestorePreviewCameras({cameras[0], cameras[1]});
    dashboard.Alarms().StartAlarmListening();

    // Which pictures of an alarm are saved shows when they come one by one.
    QMetaObject::Connection keeping = keep();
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
    QObject::disconnect(keeping); // they would hide what the dashboard keeps

    source.Start(rate);
    RunFor(20000); // the strips are full, as many alarms wait for a place, and the heap no longer grows
    const double before = FindLastingMemory();
    double stall = HUGE_VAL, work = 0;
    for (int part = 0; part < 3; ++part) { // now and then the display stalls, too; what is ours comes in each part
        const Pulse pulse;
        RunFor(seconds * 1000 / 3);
        stall = std::min(stall, double(pulse.LongestStall()));
        work = std::max(work, pulse.LongestWork());
    }
    Tell("storm of alarms, the longest stall", stall, "ms", AtMost(16));
    Tell("    of it work at most", work, "ms", AtMost(16));
    const double after = FindLastingMemory();
    Tell("    memory", after, "MB", AtMost(290));
    Tell("    more than when the strips were full", after - before, "MB", AtMost(10));

    keeping = keep();
    RunFor(3000);
    source.Stop();
    RunFor(3000); // all are saved
    int pictures = 0, missing = 0;
    for (const Received& alarm : received)
        for (const auto& [url, picture] : alarm.pictures) {
            if (!saved.count(alarm.kind + url)) continue;
            ++pictures;
            missing += !picture->saved;
        }
    Tell("    pictures to be saved", pictures, "", AtLeast(1));
    Tell("    missing", missing, "", AtMost(0));

    int files = 0, broken = 0;
    for (QDirIterator i(settings.SavePicPath, QDir::Files, QDirIterator::Subdirectories); i.hasNext(); ++files) {
        QFile file(i.next());
        file.open(QIODevice::ReadOnly);
        broken += !file.readAll().endsWith("\xFF\xD9"); // the end of a JPEG
    }
    Tell("    broken files among " + std::to_string(files), broken, "", AtMost(0));
}
