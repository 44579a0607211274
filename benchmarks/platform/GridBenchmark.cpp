// What sixteen previews of 480x270 cost the GUI thread, bare and with labels.
#include "../ClientSite.h"
#include "BusyTime.h"
#include "Livecast/Livecast.h"
#include <QApplication>
#include <QPainter>
#include <QWidget>

// Plays up to sixteen online cameras in a grid, times how long it takes until they all play, and
// then measures how idle the GUI thread is, first bare and then with DrawLabels registered at each
// preview. DrawLabels gets targets as fractions of the picture and draws a line from the centre of
// each up or down to its text at height 25: x .4 and width .2 in a picture 480 wide give 240.
static void DrawLabels(int, HDC context, FRAME_INFO*, _INTEL_INFO_EX* information, void*)
{
    context->painter->setPen(Qt::white);
    for (uint32_t i = 0; i < information->count; ++i) {
        const INTEL_TARGET& target = information->targets[i];
        const int x = int((target.x + target.width / 2) * float(context->width));
        const int y = int((target.y + target.height / 2) * float(context->height));
        context->painter->drawLine(x, y, x, 25);
        context->painter->drawText(x, 25, QString::fromUtf8(target.text, target.textLength));
    }
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    LoadClientSite();

    QWidget window;
    window.setPalette(QPalette(Qt::black, Qt::black));
    window.resize(1920, 1080);
    std::vector<std::pair<QWidget*, std::unique_ptr<Livecast::CPreviewICamera>>> panes;
    for (const site::Group& group : site::Site::Instance()->Groups())
        for (kest7310::ICamera* camera : site::Site::Instance()->Cameras(group.id)) {
            // Once there are sixteen panes, the loops run on without adding more.
            if (!camera->IsOnline() || panes.size() == 16) continue;
            auto* pane = new QWidget(&window);
            // Four in a row: pane 6 is in column 2 and row 1, so at 960, 270.
            pane->setGeometry(int(panes.size()) % 4 * 480, int(panes.size()) / 4 * 270, 480, 270);
            // Asking for winId gives the pane a native window of its own, which its preview draws
            // in.
            pane->winId();
            panes.emplace_back(pane, std::make_unique<Livecast::CPreviewICamera>());
            panes.back().second->SetParam(camera);
        }
    window.show();
    RunFor(500);

    QElapsedTimer timer;
    timer.start();
    for (auto& [pane, preview] : panes) preview->StartPreview(pane->winId(), 1, 0, false);
    // The loop below polls without a pause, so that no sleep is added to the time. It ends only
    // when every preview plays.
    const auto plays = [](const auto& pane) { return pane.second->GetStateFlag(); };
    while (!std::all_of(panes.begin(), panes.end(), plays)) QCoreApplication::processEvents();
    std::printf("sixteen play: %lld ms (budget 400)\n", timer.elapsed());

    BusyTime busyTime;
    // The first second is left out by emptying the counter after it. 0.3 s of work in the 10 s
    // after that give 97 %.
    const auto measure = [&busyTime](const char* what, int budget) {
        const int seconds = 10;
        RunFor(1000);
        busyTime.TakeSeconds();
        RunFor(seconds * 1000);
        std::printf(
            "GUI thread idle, %s: %.1f %% (budget %d)\n", what, 100 - 100 * busyTime.TakeSeconds() / seconds, budget);
    };
    measure("bare", 97);
    // The previews go on playing, so the difference between the two figures is what the labels
    // cost.
    for (auto& pane : panes) pane.second->RegisterGoodsInfoDataFun(pane.second->GetPlayPort(), DrawLabels, nullptr);
    measure("with labels", 95);
}
