// How long it takes until the next camera of a turn is seen.
#include "../ClientSite.h"
#include "Livecast/StreamCycle.h"
#include <QApplication>
#include <QElapsedTimer>
#include <QWidget>
#include <algorithm>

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

    const auto wait = [](int milliseconds) {
        QElapsedTimer timer;
        for (timer.start(); timer.elapsed() < milliseconds;) QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    };
    cycle.NextCycle();
    wait(2000); // the first camera of all loads the people that are seen

    std::vector<qint64> calls, pictures; // microseconds
    for (int turn = 0; turn < 40; ++turn) {
        QElapsedTimer timer;
        timer.start();
        cycle.NextCycle();
        calls.push_back(timer.nsecsElapsed() / 1000);
        while (!preview.GetStateFlag()) QCoreApplication::processEvents(QEventLoop::AllEvents, 1);
        pictures.push_back(timer.nsecsElapsed() / 1000);
        wait(100);
    }
    cycle.StopCycle();
    for (auto* times : {&calls, &pictures}) std::sort(times->begin(), times->end());
    const auto print = [](const char* what, const std::vector<qint64>& times) {
        printf("%s: %.1f ms, at most %.1f ms\n", what, double(times[times.size() / 2]) / 1000,
            double(times.back()) / 1000);
    };
    print("the call for a step", calls);
    print("the next camera is seen after (budget 200 ms)", pictures);
}
