// What a picture of 1920x1080 costs while its camera turns: DomeBenchmark [FILE FOR A PICTURE OF IT]
#include "../ClientSite.h"
#include "BusyTime.h"
#include "Livecast/Livecast.h"
#include "Livecast/PtzStream.h"
#include "Site/Dome.h"
#include "Site/Host.h"
#include <QApplication>
#include <QScreen>
#include <QWidget>
#include <ctime>

// Measures a preview of 1920x1080 for three seconds while the camera stands and for three more
// while it turns. Around the same RunFor each round reads two clocks: BusyTime for the GUI thread,
// and the CPU time of the process for its threads together. The standing round has to come first,
// since the turn is stopped only after both.
static double CpuSeconds()
{
    timespec time;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    LoadClientSite();
    site::InstallLook();

    QWidget pane;
    pane.resize(1920, 1080);
    pane.winId();
    pane.show();
    RunFor(500);
    Livecast::CPreviewICamera preview;
    preview.SetParam(site::Site::Instance()->FindCamera("dome-1"));
    Livecast::CPTZCtrlStream stream;
    stream.SetStream(preview.GetPreviewCamera());
    preview.StartPreview(pane.winId(), 0, 0, false);
    RunFor(1000);

    BusyTime busyTime;
    const int seconds = 3;
    for (const bool turns : {false, true}) {
        if (turns) stream.Control(PtzCommand::Right, false, 3);
        RunFor(200);
        // Taking the seconds empties the counter, so that the start and the 200 ms before aren't
        // counted.
        busyTime.TakeSeconds();
        const double before = CpuSeconds();
        RunFor(seconds * 1000);
        const double idle = 100 - 100 * busyTime.TakeSeconds() / seconds;
        const std::string what = turns ? "turns" : "stands";
        Tell(what + ", GUI thread idle", idle, "%", AtLeast(turns ? 88 : 95));
        // 1.5 s of CPU time within the 3 s are 50 % of a core; several busy threads can add up to
        // more than 100.
        Tell(what + ", all threads", (CpuSeconds() - before) * 100 / seconds, "% of a core", AtMost(turns ? 60 : 10));
    }
    stream.Control(PtzCommand::Right, true, 3);
    if (argc > 1) pane.screen()->grabWindow(pane.winId()).save(argv[1]);
}
