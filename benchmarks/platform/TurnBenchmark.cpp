// How long it takes until the next camera of a turn is seen.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Pulse.h"
#include "Livecast/StreamCycle.h"
#include <QApplication>
#include <QWidget>

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::Site* const site = site::Site::Instance();
    LoadClientSite();

    QWidget window;
    window.resize(1280, 720);
    window.show();
    Livecast::CPreviewICamera preview;
    Livecast::CPreviewStreamCycle cycle;
    const std::vector<kest7310::ICamera*> cameras = site->Cameras("group-1");
    cycle.SetParams({window.winId()}, std::vector<int>(cameras.size()), {&preview}, cameras, 5);
    cycle.StartCycle();

    cycle.NextCycle();
    RunFor(2000); // the first camera of all loads the people that are seen

    std::vector<double> calls, pictures; // ms
    for (int turn = 0; turn < 20; ++turn) {
        const auto step = [&] { calls.push_back(TimeFrom([&] { cycle.NextCycle(); }, [] { return true; })); };
        pictures.push_back(TimeFrom(step, [&] { return preview.GetStateFlag(); }));
        RunFor(100);
    }
    cycle.StopCycle();
    Tell("the call for a step", calls, AtMost(16));
    Tell("the next camera is seen after", pictures, AtMost(200));
}
