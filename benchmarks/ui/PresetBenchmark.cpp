// A guard chooses domes that take 100 ms for each answer, and steers at once: how long the GUI thread is not there
// while the panel lists 300 presets, and how long the camera waits for the first press.
#include "../ClientSite.h"
#include "../Figures.h"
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
        const std::string presets = std::string("300 presets named by ") + names;
        Tell(presets + ", listed after", double(read), "ms");
        Tell(presets + ", work at a stretch", pulse.LongestWork(), "ms", AtMost(16));
        Tell("meanwhile the camera obeys after", double(longestWait), "ms", AtMost(1.2 * late)); // one answer
        site->ClearFaults();
    }
}
