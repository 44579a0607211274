// A guard chooses domes that take 100 ms for each answer, and steers at once: how long the GUI thread is not there
// while the panel lists 300 presets, and how long the camera waits for the first press.
#include "../ClientSite.h"
#include "../Pulse.h"
#include "KestGUIToolkit/TableWidget.h"
#include "Site/Dome.h"
#include "Site/Host.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QApplication>

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    site::Site* const site = site::Site::Instance();
    CPTZControlWnd panel(nullptr, false, false, false);
    panel.SetPanelOpen(true);
    panel.show();
    RunFor(1000);

    const int late = 100;
    for (const auto& [camera, names] : {std::pair("dome-1", "the host"), std::pair("dome-2", "the camera")}) {
        site->AddFault({"", camera, late, {}});
        const Pulse pulse;
        QElapsedTimer clock;
        clock.start();
        panel.SetCamera(site->FindCamera(camera), {});
        const auto* rows = panel.findChild<KestGUIToolkit::CTableWidget*>()->model();
        qint64 read = 0, longestWait = 0;
        while (!read || clock.elapsed() < 3000) { // taps all the while
            const size_t before = site->Get<site::Dome>(camera).orders.size();
            QElapsedTimer wait;
            wait.start();
            panel.KeyboardPTZControl(CPTZControlWnd::Right, false, -1, 4, false, {});
            while (site->Get<site::Dome>(camera).orders.size() == before) RunFor(1);
            longestWait = std::max(longestWait, wait.elapsed());
            panel.KeyboardPTZControl(CPTZControlWnd::Right, true, -1, 4, false, {});
            RunFor(3 * late);
            if (!read && rows->rowCount() == 300) read = clock.elapsed();
        }
        std::printf(
            "300 presets named by %s: there within %lld ms, longest stall %lld ms (budget 50; %.1f ms of work)\n",
            names, read, pulse.LongestStall(), pulse.LongestWork());
        std::printf("    meanwhile the camera obeys after %lld ms (budget: one answer, %d)\n", longestWait, late);
        site->ClearFaults();
    }
}
