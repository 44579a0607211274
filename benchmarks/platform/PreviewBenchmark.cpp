// What four previews of 1920x1080 cost the GUI thread, shown whole, enlarged and recorded.
#include "FourPanes.h"
#include "Livecast/Livecast.h"
#include <QApplication>
#include <QScreen>
#include <QWidget>

// Starts four previews one after the other and times the first picture of each, then has
// TellPlaying measure them whole, enlarged and recorded, and at last times snapshots and the
// closing. Each Pane has its camera from the start, but plays only when StartPreview gets its
// window. One BusyTime serves the three rounds, since TellPlaying empties it before it measures.
struct Pane : QWidget {
    Pane(const char* cameraID, QPoint position, QWidget* parent) : QWidget(parent)
    {
        setGeometry(QRect(position, QSize(1920, 1080)));
        preview.SetParam(site::Site::Instance()->FindCamera(cameraID));
    }
    Livecast::CPreviewICamera preview;
};

int main(int argc, char** argv)
{
    qputenv("QT_NO_GLIB", "1"); // GLib's loop handles events while it claims to wait
    QApplication app(argc, argv);
    LoadClientSite();

    FourPanes<Pane> window;
    auto& panes = window.panes;

    std::vector<double> starts;
    for (Pane& pane : panes)
        starts.push_back(TimeFrom([&] { pane.preview.StartPreview(pane.winId(), 0, 0, false); },
            [&] { return site::GetPictureCount(pane.winId()) > 0; }));
    Tell("first picture", starts, AtMost(200));

    BusyTime busyTime;
    const std::vector<WId> windows = window.Windows();
    busyTime.TellPlaying("whole", 95, windows);

    // Whatever changes in this strip of 200x60 ends the wait below, so it has to stand still by
    // itself.
    const auto corner = [&pane = panes[0]] { // no clock
        return pane.screen()->grabWindow(pane.winId(), 1700, 0, 200, 60).toImage();
    };
    std::vector<double> enlarged;
    // Two different regions, .3 to .7 and .31 to .71, so that the second round changes the picture
    // as well.
    for (const float left : {.3f, .31f}) {
        const QImage before = corner();
        const auto enlarge = [&] {
            for (Pane& pane : panes) pane.preview.SetDisplayRegion(left, .3f, left + .4f, .7f);
        };
        enlarged.push_back(TimeFrom(enlarge, [&] { return corner() != before; }));
    }
    Tell("enlarged after", enlarged, AtMost(80));
    busyTime.TellPlaying("enlarged", 88, windows);
    // Back to the whole picture, so that the recording isn't measured together with the enlarging.
    for (Pane& pane : panes) pane.preview.SetDisplayRegion(0, 0, 1, 1);

    for (Pane& pane : panes) pane.preview.StartRecord();
    busyTime.TellPlaying("recorded", 90, windows);
    std::vector<double> snapshots;
    for (int i = 0; i < 20; ++i) {
        // The condition holds at once, so this is the time of the call alone.
        snapshots.push_back(TimeFrom([&] { panes[i % 4].preview.Snapshot(); }, [] { return true; }));
        RunFor(50);
    }
    Tell("snapshot", snapshots, AtMost(5));
    // The recordings still run, so closing the previews has to end them too.
    const auto close = [&] {
        for (Pane& pane : panes) pane.preview.StopPreview();
    };
    Tell("four records and previews closed", TimeFrom(close, [] { return true; }), "ms", AtMost(50));
}
