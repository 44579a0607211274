// What sixteen live pictures cost the GUI thread: bare previews of 480x270, the same with labels, and the client's
// page.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../../tests/Support/PlayWindow.h"
#include "../platform/BusyTime.h"
#include "Livecast/Livecast.h"
#include "Site/Host.h"
#include "Site/ShownPictures.h"
#include "client/CameraWall.h"
#include "client/VideoWindow.h"
#include <QApplication>
#include <QPainter>
#include <QTemporaryDir>
#include <QWidget>

// Times how soon sixteen live pictures play and how idle they leave the GUI thread.
// MeasurePreviews starts previews on plain widgets, measures them, then registers DrawLabels on
// the same previews and measures again, so the two figures differ by the cost of the labels. Its
// previews are gone when it returns and don't weigh on MeasurePage, which does the like with the
// client's window. There AwaitPictures holds the clock until each pane has counted a new picture.
static void DrawLabels(int, HDC context, FRAME_INFO*, _INTEL_INFO_EX* information, void*)
{
    context->painter->setPen(Qt::white);
    for (uint32_t i = 0; i < information->count; ++i) {
        const INTEL_TARGET& target = information->targets[i];
        // Targets are given in fractions of the picture. With x 0.4 and width 0.2 on 480 pixels,
        // the middle is (0.4 + 0.1) * 480 = 240.
        const int x = int((target.x + target.width / 2) * float(context->width));
        const int y = int((target.y + target.height / 2) * float(context->height));
        context->painter->drawLine(x, y, x, 25);
        context->painter->drawText(x, 25, QString::fromUtf8(target.text, target.textLength));
    }
}

static void Measure(const char* what, int budget)
{
    static BusyTime busyTime;
    const int seconds = 10;
    RunFor(1000);
    // The result is dropped on purpose: busyTime is static and has been counting since the
    // previous call, so this begins the ten seconds afresh.
    busyTime.TakeSeconds();
    RunFor(seconds * 1000);
    Tell(std::string("GUI thread idle, ") + what, 100 - 100 * busyTime.TakeSeconds() / seconds, "%", AtLeast(budget));
}

static void MeasurePreviews()
{
    QWidget window;
    window.setPalette(QPalette(Qt::black, Qt::black));
    window.resize(1920, 1080);
    std::vector<std::pair<QWidget*, std::unique_ptr<Livecast::CPreviewICamera>>> panes;
    for (const site::Group& group : site::Site::Instance()->Groups())
        for (kest7310::ICamera* camera : site::Site::Instance()->Cameras(group.id)) {
            // Offline cameras would never play, and the wait below is for all panes. After sixteen
            // the loops just run out.
            if (!camera->IsOnline() || panes.size() == 16) continue;
            auto* pane = new QWidget(&window);
            // Four columns of 480 and four rows of 270 fill the window exactly. Pane 5 lands in
            // column 1, row 1, at (480, 270).
            pane->setGeometry(int(panes.size()) % 4 * 480, int(panes.size()) / 4 * 270, 480, 270);
            // Forces the native window into being now, so that its creation isn't part of the
            // timed start.
            pane->winId();
            panes.emplace_back(pane, std::make_unique<Livecast::CPreviewICamera>());
            panes.back().second->SetParam(camera);
        }
    window.show();
    RunFor(500);

    QElapsedTimer timer;
    timer.start();
    // All are started before any is awaited, so the figure is the time until the last one plays,
    // not a sum.
    for (auto& [pane, preview] : panes) preview->StartPreview(pane->winId(), 1, 0, false);
    const auto plays = [](const auto& pane) { return pane.second->GetStateFlag(); };
    while (!std::all_of(panes.begin(), panes.end(), plays)) QCoreApplication::processEvents();
    Tell("sixteen bare previews play", double(timer.elapsed()), "ms", AtMost(200));

    Measure("bare", 97);
    // The port is asked for only now that the previews play.
    for (auto& pane : panes) pane.second->RegisterGoodsInfoDataFun(pane.second->GetPlayPort(), DrawLabels, nullptr);
    Measure("with labels", 95);
}

static void AwaitPictures(const CameraWall& wall) // a new one in each window
{
    const auto windows = wall.Windows();
    const auto count = [](const PaneWindow* pane) { return site::GetPictureCount(inside(*pane).ui.live->winId()); };
    std::vector<int> before;
    std::transform(windows.begin(), windows.end(), std::back_inserter(before), count);
    // Each window is compared with its own old count: from 0 and 7 the wait lasts until they reach
    // at least 1 and 8. One busy window can't stand in for another.
    const auto isNew = [=](const PaneWindow* pane, int old) { return count(pane) > old; };
    while (!std::equal(windows.begin(), windows.end(), before.begin(), isNew))
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

static void MeasurePage()
{
    const QTemporaryDir data; // else the page of whoever measures comes back
    site::Site::Instance()->SetSetting("dataFolder", data.path());
    VideoWindow window;
    window.Open();
    auto* wall = window.findChild<CameraWall*>();
    RunFor(500);
    QElapsedTimer timer;
    timer.start();
    wall->SetCount(16);
    // The timer isn't restarted here, so the time to make the windows is also part of the time
    // until they play.
    const auto made = double(timer.elapsed());
    // Cameras are handed out until the last window wants one, which ends the showing even if more
    // are online.
    for (const site::Group& group : site::Site::Instance()->Groups())
        for (const kest7310::ICamera* camera : site::Site::Instance()->Cameras(group.id))
            if (camera->IsOnline() && wall->Windows().last()->GetWantedCamera().empty()) wall->Show(camera->GetID());
    AwaitPictures(*wall);
    Tell("sixteen windows play after the choice", double(timer.elapsed()), "ms", AtMost(200));
    Tell("they are made in", made, "ms", AtMost(70));
    RunFor(2000);
    wall->SetCount(1);
    RunFor(2000);
    timer.restart();
    wall->SetCount(16);
    // Counts from after SetCount, so pictures shown earlier don't end the wait.
    AwaitPictures(*wall);
    Tell("after one window they are seen again", double(timer.elapsed()), "ms", AtMost(100));
    window.close();
    window.Open();
    Measure("the page", 95);
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();
    MeasurePreviews();
    MeasurePage();
}
