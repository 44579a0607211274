// What alarms with 4K scenes cost the GUI.
#include "Hubstore/AlarmEvent.h"
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Plugin.h"
#include "Site/Host.h"
#include <QApplication>
#include <QBuffer>
#include <QLabel>
#include <QTemporaryDir>
#include <ctime>
#include <malloc.h>

using protocol::AlarmPictureInfo;
using protocol::PicBinary;

// Encodes a picture with noise from a fixed seed, so that each run gets the same bytes and the
// JPEG stays large and costly to decode.
static PicBinary MakeScene(int width, int height)
{
    QImage image(width, height, QImage::Format_RGB32);
    uint32_t random = 1;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) {
            random = random * 1664525 + 1013904223;
            // The upper six bits give 0 to 63. At 3840x2160 the gradients reach at most 191, so
            // that the sum stays within 254. Above 255 qRgb would wrap around.
            const int noise = int(random >> 26);
            image.setPixel(x, y, qRgb(x / 20 + noise, y / 12 + noise, (x + y) / 32 + noise));
        }
    QByteArray bytes;
    QBuffer buffer(&bytes);
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, "jpg", 83);
    return {bytes.toStdString()};
}

// Each card cuts its target out of the one scene.
struct Alarm : hubstore::IAlarmEvent {
    // Bits that can be combined. The snapped face is filled in for every combination, Person and
    // Car add their own lists to it.
    enum Targets { Visitor = 1, Person = 2, Car = 4, All = Visitor | Person | Car }; // one, two and one card

    hubstore::IntelAlarmEventInfo info;

    Alarm(const std::string& camera, const PicBinary& scene, int targets = All)
    {
        info.cameraID = camera;
        info.eventType = targets & Visitor ? 100112 : 100501;
        info.alarmTime = std::time(nullptr);
        // One copy of the scene for each alarm, shared by all its cut-outs. Fifty alarms thus
        // bring fifty scenes in memory, which is what the heap figure at the end counts on.
        const auto bytes = std::make_shared<PicBinary>(scene);
        const auto cutOut = [&bytes](double x, double y, double width, double height) {
            protocol::AlarmPictureInfo picture;
            picture.url = "scene";
            picture.PictureRectList = {{x, y, width, height}};
            picture.picBinary = bytes;
            return picture;
        };
        protocol::IntelAlarmInfoStruct& records = info.alarmInfo;
        records.FaceContrast.SnapFace.SubPic = cutOut(0.5, 0.2, 0.05, 0.1);
        if (targets & Person) {
            // Copies the face with its picture, so this has to come after SubPic is set.
            records.IntelAlarmFaceInfoList = {records.FaceContrast.SnapFace};
            records.IntelAlarmHumanInfoList.resize(1);
            records.IntelAlarmHumanInfoList[0].MatchFace = true;
            records.IntelAlarmHumanInfoList[0].bkPic = cutOut(0.45, 0.2, 0.15, 0.6);
        }
        if (targets & Car) {
            records.IntelAlarmVehicleInfoList.resize(1);
            records.IntelAlarmVehicleInfoList[0].bkPic = cutOut(0.6, 0.5, 0.3, 0.4);
        }
    }
    // The copy shares the picture bytes through their pointers, so handing out the info does not
    // duplicate a scene.
    hubstore::IntelAlarmEventInfo GetAlarmEventInfo() const override { return info; }
};

// Adds the blocks that malloc maps separately to those in its arenas. Large buffers such as a 4K
// scene can be mapped ones and would be missed otherwise.
static double HeapInUse() // MB
{
    const struct mallinfo2 heap = mallinfo2();
    return (heap.uordblks + heap.hblkhd) / 1e6;
}

// Counts what is on the dashboard at this moment. Classes are recognised by name through the
// meta-object, so their headers aren't needed here.
struct Shown {
    int cards = 0, pictures = 0;
    double size = 0; // of the pictures, MB

    explicit Shown(const QWidget& dashboard)
    {
        for (const QWidget* widget : dashboard.findChildren<QWidget*>()) {
            cards += widget->inherits("quorvex::AlarmCard");
            if (!widget->inherits("quorvex::CPictureWidget")) continue;
            const QPixmap picture = static_cast<const QLabel*>(widget)->pixmap(Qt::ReturnByValue);
            pictures += !picture.isNull();
            // Four bytes a pixel: 200x100 pixels make 0.08 MB. A null pixmap has no width and adds
            // nothing.
            size += picture.width() * picture.height() * 4 / 1e6;
        }
    }
};

// Lets the dashboard work until nothing more has come for a moment. Returns how long this thread was busy before.
static double WaitForCards(const QWidget& dashboard)
{
    Shown shown(dashboard);
    double busy = 0, busyUntilShown = 0;
    QElapsedTimer quiet;
    quiet.start();
    // Looks every 50 ms and gives up after 300 ms without a change in the number of cards or
    // pictures.
    while (quiet.elapsed() < 300) {
        const double begin = ThreadTime();
        QEventLoop loop;
        QTimer::singleShot(50, &loop, &QEventLoop::quit);
        loop.exec();
        busy += ThreadTime() - begin;
        const Shown now(dashboard);
        // The time of idle rounds is added to busy but only returned if a later round brings a
        // change. When the last change comes in round 2, the result is rounds 1 and 2. Without any
        // change it is 0.
        if (now.cards == shown.cards && now.pictures == shown.pictures) continue;
        shown = now;
        busyUntilShown = busy;
        quiet.restart();
    }
    return busyUntilShown;
}

// Callers pass temporaries, so the alarm ends soon after this returns. A receiver has to take what
// it needs while the signal is being emitted.
static double Send(const Alarm& alarm) // returns how long this thread was busy
{
    const double begin = ThreadTime();
    emit Fundo::CSingleton<hubstore::AlarmTransfer>::Instance()->signalAlarmEventInfo(
        const_cast<Alarm*>(&alarm)); // the receiver only reads it
    return ThreadTime() - begin;
}

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    const QTemporaryDir settings; // those of a first start: all cameras, most kinds of cards
    site::Site::Instance()->SetSetting("dataFolder", settings.path());

    // Declared before the window and so destroyed after it: the dashboard, a child of the window,
    // goes while its plugin still exists.
    const std::unique_ptr<hubstore::IAIInterface> plugin = LoadPlugin();
    QWidget window;
    hubstore::IAIWidget& dashboard = *plugin->getAIWidget(&window);
    window.showFullScreen();
    dashboard.readState();

    const PicBinary scene = MakeScene(3840, 2160), thumbnail = MakeScene(384, 216);
    const double sceneSize = scene.data.size() / 1e6;
    // Refers to the scene's memory without copying it, so the scene must stay alive and unchanged.
    const auto bytes = QByteArray::fromRawData(scene.data.data(), int(scene.data.size()));
    const std::string camera = site::Site::Instance()->Cameras("group-1").front()->GetID();
    const int alarms = 50; // fill the strips, as they are after the first minutes
    for (int i = 0; i < alarms; ++i) Send(Alarm(camera, thumbnail));
    WaitForCards(dashboard);

    // Relates the GUI thread's work to decoding the same scene on the same thread, which takes
    // most of the machine's speed out of the figure. A budget of 0.06 allows 6% of one decoding
    // for each alarm.
    const auto measureAlarms = [&](const char* what, double budget, const std::vector<int>& kinds) {
        double decoding = 0, busy = 0;
        const int rounds = 6;
        for (int i = -1; i < rounds; ++i) {
            if (i == 0) decoding = busy = 0; // the first one only warms up
            const double begin = ThreadTime();
            if (QImage::fromData(bytes).isNull()) qFatal("The scene cannot be decoded.");
            decoding += ThreadTime() - begin;
            // The warm-up at -1 takes kind 0. With three kinds the six rounds then take 1, 2, 0,
            // 1, 2, 0, so each kind counts twice.
            busy += Send(Alarm(camera, scene, kinds[size_t(i + 1) % kinds.size()]));
            busy += WaitForCards(dashboard);
        }
        Tell(std::string("GUI thread for ") + what + " in a 4K scene, to decoding it", busy / decoding, "",
            AtMost(budget));
    };
    measureAlarms("a visitor, a person with a face or a car", 0.06, {Alarm::Visitor, Alarm::Person, Alarm::Car});
    measureAlarms("all of them, four cards", 0.15, {Alarm::All});

    // Starts from an empty dashboard, fills it with the same number of alarms and subtracts the
    // pixmaps on show. What is left is the widgets and the data they keep.
    const auto measureHeap = [&](const PicBinary& picture) { // without what is shown
        dashboard.onCloseBtnClicked();                       // removes all cards
        dashboard.readState();
        for (int i = 0; i < alarms; ++i) Send(Alarm(camera, picture));
        WaitForCards(dashboard);
        return HeapInUse() - Shown(dashboard).size;
    };
    measureHeap(thumbnail); // the first time fills caches
    // The run with thumbnails stands for the widgets, and the difference is what the scenes add.
    // The order matters: the cards of the scene run must still be there for the count below.
    const double widgets = measureHeap(thumbnail), all = measureHeap(scene);
    const Shown shown(dashboard);
    Tell("pictures shown on " + std::to_string(shown.cards) + " cards", shown.pictures, "", AtLeast(shown.cards));
    // With scenes of 2 MB, 50 alarms bring 100 MB, and the dashboard may hold 105 MB. A second
    // copy of each scene would give about 2.
    Tell("    what they hold, to the scenes of their alarms", (all - widgets) / (alarms * sceneSize), "", AtMost(1.05));
}
