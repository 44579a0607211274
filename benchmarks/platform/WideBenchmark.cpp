// How soon a panoramic view turns, and what nine views of a fisheye cost.
#include "../ClientSite.h"
#include "BusyTime.h"
#include "Domeview/FishEyeModeFrame.h"
#include "KestGUIToolkit/File.h"
#include "Livecast/Livecast.h"
#include "Livecast/WidePicture.h"
#include "Mediora/EagleEyeCtrl.h"
#include <QApplication>
#include <QScreen>
#include <QWidget>

// Measures three things: how long nine views take to be painted into an image, how soon a turn of
// a panorama is seen, and what a fisheye in nine views leaves of the GUI thread. Start serves the
// last two and returns half a second after the preview plays. The painting comes first, while no
// preview runs that could take time from it. The preview of the panorama ends with TurnView,
// before the fisheye uses the same window.
static void Start(Livecast::CPreviewICamera& preview, const char* cameraID, QWidget& window)
{
    preview.SetParam(site::Site::Instance()->FindCamera(cameraID));
    preview.StartPreview(window.winId(), 0, 0, false);
    while (!preview.GetStateFlag()) RunFor(20);
    RunFor(500);
}

// Turns the view fifty times by .3 and waits each time until the grabbed row of pixels differs
// from the one grabbed just before.
static void TurnView(QWidget& window)
{
    Livecast::CPreviewICamera preview;
    Start(preview, "cam-panorama", window);
    Mediora::CEagleEyeCtrl view;
    int32_t on[]{1, 0, 1, 0, 1};
    view.EagleEyeSetParam(preview.GetPlayPort(), 1177, on);
    RunFor(500);
    // One row at height 900, over the whole width. Any change in it counts as the turn, so nothing
    // else may change there.
    const auto picture = [&] { return window.screen()->grabWindow(window.winId(), 0, 900, 1920, 1).toImage(); };
    std::vector<double> turns;
    for (int i = 0; i < 50; ++i) {
        const QImage before = picture(); // floor, where nobody walks
        float step[]{.3F, 0, 0, 0};
        tagZARPE7SRTransformParam request{step};
        turns.push_back(TimeFrom(
            [&] { view.EagleEyeRotate(preview.GetPlayPort(), &request); }, [&] { return picture() != before; }));
        RunFor(13);
    }
    Tell("a turn is seen after", turns, AtMost(80)); // the next picture may be on its way
}

static void ShowNineViews(QWidget& window)
{
    Livecast::CPreviewICamera preview;
    Start(preview, "cam-fisheye", window);
    domeview::Domeview views(preview.GetPlayPort(), &window);
    views.resize(window.size());
    views.enableFishEye(preview.GetPlayPort());
    domeview::FishEyeModeFrame modes(
        KestGUIToolkit::GetTargetPathFile("WidgetLayout/WidgetLayout.xml"), &views, {}, &window);
    modes.setFisheyeState({-1, {}, 0, 10, {}});
    views.show();
    RunFor(1000);
    BusyTime busyTime;
    // There is one native window for the nine views, so the fewest pictures are simply its own.
    busyTime.TellPlaying("nine views", 90, {views.winId()});
    views.PTZAutoScan(4);
    busyTime.TellPlaying("nine views, one of them turning", 90, {views.winId()});
}

// Paints into an image, without window or preview, so that the time is that of Paint alone.
static void PaintNineViews(bool isTurning)
{
    using Livecast::Lens;
    Livecast::WidePicture wide;
    std::vector<Livecast::WidePart> parts{{{0, 0, .5, .75}, {Lens::Round, 0, 90, 180}}};
    // Eight flat views in two columns and four rows beside the round one. i / 2 is a whole number
    // before it is divided by 4: view 5 is at .75, .5 and looks to 225.
    for (int i = 0; i < 8; ++i)
        parts.push_back({{.5 + i % 2 / 4., i / 2 / 4., .25, .25}, {Lens::Flat, i * 45., 25, 70}});
    QImage picture;
    QElapsedTimer timer;
    const int count = 100;
    const QDateTime begin = QDateTime::currentDateTime();
    for (int i = -1; i < count; ++i) { // the first one also loads what it shows
        if (i == 0) timer.start();
        // The first flat view gets another bearing for each picture, while the other eight stay as
        // they are.
        if (isTurning) parts[1].lens.bearing = i;
        // Each picture is 40 ms later than the one before, as at 25 pictures a second.
        wide.Paint(picture, {1920, 1080}, parts, begin.addMSecs(i * 40), [](QPainter&) { return QRegion(); });
    }
    Tell(std::string("nine views") + (isTurning ? ", one of them turning" : "") + ", painted in",
        double(timer.nsecsElapsed()) / 1e6 / count, "ms", AtMost(10)); // a quarter of the time between two pictures
}

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    LoadClientSite();
    QWidget window;
    window.resize(1920, 1080);
    // Qt then doesn't paint this window itself, in which the previews draw.
    window.setUpdatesEnabled(false);
    window.show();
    RunFor(500);
    PaintNineViews(false);
    PaintNineViews(true);
    TurnView(window);
    ShowNineViews(window);
}
