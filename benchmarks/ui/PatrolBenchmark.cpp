// A guard opens the patrols of a dome whose device answers after 100 ms, and steers while they are read one by one.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Site/Dome.h"
#include "Site/Host.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QApplication>
#include <QTabWidget>
#include <QTreeView>

// Shows the panel with one simulated dome, then slows four of its device calls and switches to the
// tab at index 2. Until the patrol model has rows, the loop presses and releases Right and keeps
// the longest time that the simulated pan took to change. Pulse and the clock start before the tab
// is switched, so the work of the switch counts too.
int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    const char* const camera = "dome-3";
    CPTZControlWnd panel(nullptr, false, false, false);
    panel.SetPanelOpen(true);
    panel.SetCamera(site::Site::Instance()->FindCamera(camera), {});
    panel.SetPTZControlEnabled(true);
    panel.show();
    RunFor(1000);

    for (const char* call : {"getCruise", "GetPresetName", "Control", "ControlStop"})
        site::Site::Instance()->AddFault({call, camera, 100, {}});
    const auto* patrols = panel.findChild<QTreeView*>("m_pPatrolView")->model();
    const Pulse pulse;
    QElapsedTimer clock;
    clock.start();
    panel.findChild<QTabWidget*>()->setCurrentIndex(2);
    qint64 slowest = 0;
    // The rows are looked for only between two taps, so the time told for the list can be late by
    // one round.
    while (!patrols->rowCount()) {
        const double before = site::FindLook(camera)->view.pan;
        QElapsedTimer held;
        held.start();
        panel.KeyboardPTZControl(CPTZControlWnd::Right, false, -1, 4, false, {});
        while (site::FindLook(camera)->view.pan == before) RunFor(1);
        slowest = std::max(slowest, held.elapsed());
        panel.KeyboardPTZControl(CPTZControlWnd::Right, true, -1, 4, false, {});
        // Longer than the 100 ms of the stop, so that the pan rests before the next round reads
        // it.
        RunFor(250);
    }
    const std::string count = std::to_string(patrols->rowCount()) + " patrols";
    Tell(count + ", listed after", double(clock.elapsed()), "ms");
    Tell(count + ", work at a stretch", pulse.LongestWork(), "ms", AtMost(16));
    Tell("meanwhile the camera turns after", double(slowest), "ms", AtMost(120)); // one answer of 100 ms
}
