/*
 * Checks the wide views of live video: panoramas that are switched on and turned by port, and
 * fisheye pictures unfolded into several views. A Pane plays a camera and hands out parts of its
 * picture, and the tests wait until such a part changes, because drawing runs alongside them. The
 * fisheye tests lay a Domeview over a window and let a FishEyeModeFrame divide it. Faults added to
 * the site make single calls fail, to show what state a refusal leaves behind.
 */
#include "Domeview/FishEyeModeFrame.h"
#include "KestGUIToolkit/File.h"
#include "Mediora/EagleEyeCtrl.h"
#include "Site/Fisheye.h"
#include "Support/LivePane.h"
#include "Support/LoadSite.h"
#include <QSignalSpy>
#include <QTest>
#include <future>

using domeview::Domeview;
using domeview::FishEyeModeFrame;
using domeview::FisheyeStateInfo;

// Playing starts in the constructor, so a test has to wait for IsPlaying() before it compares
// pictures. With updates off, Qt sends the pane no paint events of its own.
struct Pane : LivePane {
    explicit Pane(const char* cameraID) : LivePane(cameraID, {480, 270})
    {
        setUpdatesEnabled(false);
        show();
        Start();
    }
    QImage Picture(QRect area = {0, 150, 480, 60}) { return LivePane::Picture().copy(area); }
    bool IsPlaying()
    {
        const auto isThere = [this] {
            const QImage picture = Picture();
            // The null check must come first: a null image gives an invalid colour, which differs
            // from black and would pass for a playing picture. The point is the middle of the
            // default strip, at 240, 180 in the pane.
            return !picture.isNull() && picture.pixelColor(240, 30) != Qt::black;
        };
        return QTest::qWaitFor(isThere, 20000); // the first one reads a picture of 38 million pixels
    }
};

static QString modeFile() { return KestGUIToolkit::GetTargetPathFile("WidgetLayout/WidgetLayout.xml"); }

class WideViewTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    Mediora::CEagleEyeCtrl m_view;

    bool switchView(int port, bool on)
    {
        // Just the first number depends on the switch.
        int32_t block[]{on, 0, 1, 0, 1};
        return m_view.EagleEyeSetParam(port, 1177, block);
    }
    QString turn(int port, float right, float down, float zoom) // the steps that were made, or why none
    {
        // The call reads the wanted steps from this array and writes back those it made, so the
        // text returned shows where a limit cut in. The third value isn't reported.
        float values[]{right, down, 0, zoom};
        tagZARPE7SRTransformParam request{values};
        if (!m_view.EagleEyeRotate(port, &request)) return QString("error %1").arg(Fundo::Error::GetLastError().code);
        return QString("%1 %2 %3")
            .arg(double(values[0]), 0, 'f', 1)
            .arg(double(values[1]), 0, 'f', 1)
            .arg(double(values[3]), 0, 'f', 1);
    }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "plain", "name": "Hall", "no": 1},
            {"id": "panorama", "name": "Hall", "no": 2, "features": ["eagleEye"]},
            {"id": "fisheye", "name": "Hall", "no": 3, "features": ["fisheye"]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void panoramicView()
    {
        Pane pane("panorama");
        QVERIFY(pane.IsPlaying());
        const int port = pane.preview.GetPlayPort();
        QCOMPARE(turn(port, 1, 0, 0), QString("error 23")); // it is off
        const QImage strips = pane.Picture({0, 120, 480, 10});
        QVERIFY(switchView(port, true));
        QTRY_VERIFY(pane.Picture({0, 120, 480, 10}) != strips);

        QCOMPARE(turn(port, 1, .5, .3F), QString("1.0 0.5 0.3"));
        // The zoom shows the limits at work: it stood at 0.3, so only 1.7 of the 5 is made, up to
        // 2. The next turn asks for -5 and gets -2, back to 0.
        QCOMPARE(turn(port, -130, -99, 5), QString("-100.0 -14.2 1.7")); // round and round, but not beyond the floor
        QCOMPARE(turn(port, 0, 0, -5), QString("0.0 0.0 -2.0"));
        m_site->AddFault({"EagleEyeRotate", "panorama", 0, {50, 3006}, 1});
        QCOMPARE(turn(port, 1, 0, 0), QString("error 3006"));

        // A refused switch leaves the view on, so the next turn still moves it. The fault strikes
        // once, and the second try succeeds.
        m_site->AddFault({"EagleEyeSetParam", "panorama", 0, {50, 3006}, 1});
        QVERIFY(!switchView(port, false));
        QCOMPARE(turn(port, 1, 0, 0), QString("1.0 0.0 0.0"));
        QVERIFY(switchView(port, false));

        Pane plain("plain");
        QVERIFY(!switchView(plain.preview.GetPlayPort(), true));
        // Switching off what was never on is no error, even for a camera that can't be switched
        // on.
        QVERIFY(switchView(plain.preview.GetPlayPort(), false));
        // Without its preview the port is refused, and a turn gives the same error as when the
        // view is off.
        pane.preview.StopPreview();
        QVERIFY(!switchView(port, true));
        QCOMPARE(turn(port, 1, 0, 0), QString("error 23"));
    }

    void mountType()
    {
        Pane pane("fisheye");
        QVERIFY(pane.IsPlaying());
        const QRect ceiling(220, 20, 40, 20);
        const QImage before = pane.Picture(ceiling);
        // The setting changes on the device while the preview runs; the picture must follow
        // without a restart.
        m_site->SetBlock("recorder", site::fisheyeBlock, 3, site::FisheyeBlock(site::Wall));
        QTRY_VERIFY(pane.Picture(ceiling) != before);
    }

    void modes_data()
    {
        QTest::addColumn<int>("mode");
        QTest::addColumn<QString>("views"); // of each kind: fisheye, panorama, those that turn
        QTest::newRow("fisheye") << 2 << "1 0 0";
        QTest::newRow("panorama all round") << 1 << "0 1 0";
        QTest::newRow("two panoramas") << 0 << "0 2 0";
        QTest::newRow("panorama") << 3 << "0 1 0";
        QTest::newRow("2PTZ") << 7 << "0 0 2";
        QTest::newRow("4PTZ") << 8 << "0 0 4";
        QTest::newRow("Fisheye+3PTZ") << 9 << "1 0 3";
        QTest::newRow("Fisheye+8PTZ") << 10 << "1 0 8";
        QTest::newRow("360Panorama+1PTZ") << 11 << "0 1 1";
        QTest::newRow("360Panorama+3PTZ") << 12 << "0 1 3";
        QTest::newRow("360Panorama+6PTZ") << 13 << "0 1 6";
        QTest::newRow("360Panorama+8PTZ") << 14 << "0 1 8";
        QTest::newRow("1Panorama+3PTZ") << 15 << "0 1 3";
        QTest::newRow("Panorama+8PTZ") << 16 << "0 1 8";
    }
    void modes() // each divides the whole window, and its state brings it back
    {
        QFETCH(int, mode);
        QFETCH(QString, views);
        // Declared before its children, here and below, so that they are destroyed first. A parent
        // that went first would delete them itself, although they live on the stack.
        QWidget window;
        Domeview dome(-1, &window);
        dome.resize(960, 540);
        QVector<QWidget*> windows;
        dome.getAllWnd(windows);
        FishEyeModeFrame frame(modeFile(), &dome, windows, &window);
        // The third value is the mount type and the fourth the display mode, as the checks at the
        // end read them back.
        frame.setFisheyeState({-1, {}, 2, mode, {}});

        QVector<int> kinds(3);
        QRegion covered;
        int pixels = 0;
        for (const domeview::DisplayMode::View& view : dome.GetMode().views) ++kinds[view.kind];
        for (const QWidget* shown : windows) {
            // This window is never shown, so isVisible() would be false for all of them.
            // isHidden() tells which ones the mode itself put away.
            if (shown->isHidden()) continue;
            covered += shown->geometry();
            pixels += shown->width() * shown->height();
        }
        QCOMPARE(QString("%1 %2 %3").arg(kinds[0]).arg(kinds[1]).arg(kinds[2]), views);
        // The region counts shared ground once, the sum of the windows counts it twice. Two
        // windows of 100 by 100 that overlap by half give 15000 against 20000, so equal numbers
        // mean no overlap.
        QCOMPARE(std::accumulate(
                     covered.begin(), covered.end(), 0, [](int sum, QRect r) { return sum + r.width() * r.height(); }),
            pixels);

        dome.PTZControl(domeview::PTZCtrlCmd::Right, 7);
        FisheyeStateInfo kept;
        frame.getFisheyeState(kept);
        // Wipes the state in between; otherwise reading it again would prove nothing about
        // bringing it back.
        frame.setFisheyeState({});
        frame.setFisheyeState(kept);
        FisheyeStateInfo again;
        frame.getFisheyeState(again);
        QCOMPARE(again.displayMode, mode);
        QCOMPARE(again.mountType, 2);
        const auto pans = [](const FisheyeStateInfo& state) {
            QVector<float> all;
            for (const domeview::FisheyeCruiseInfo& view : state.views) all << view.pan << view.tilt << view.zoom;
            return all;
        };
        QCOMPARE(pans(again), pans(kept));
    }

    void unfoldedViews()
    {
        Pane pane("fisheye");
        QVERIFY(pane.IsPlaying());
        const int port = pane.preview.GetPlayPort();
        QWidget window;
        window.resize(480, 270);
        Domeview dome(port, &window);
        dome.resize(window.size());
        QVector<QWidget*> windows;
        dome.getAllWnd(windows);
        FishEyeModeFrame frame(modeFile(), &dome, windows, &window);
        frame.setFisheyeState({-1, {}, 0, 8, {}});
        frame.hide();
        window.show();

        m_site->AddFault({"enableFishEye", "fisheye", 0, {50, 3006}, 1});
        QVERIFY(!dome.enableFishEye(port));
        // Nothing is unfolded after the failed call, so the snapshot is refused and its empty
        // callback is never needed.
        QVERIFY(!dome.snapshot({}));
        QVERIFY(dome.enableFishEye(port));
        const auto floorOf = [&](int view) { // where nobody walks
            const QRect area = windows[view]->geometry();
            return dome.screen()
                ->grabWindow(dome.winId())
                .toImage()
                .copy(area.left() + 10, area.bottom() - 12, area.width() - 20, 8);
        };
        // The views look in different directions, so pictures that differ show that they are
        // drawn.
        QTRY_VERIFY(floorOf(0).pixel(50, 4) != floorOf(1).pixel(50, 4) || floorOf(0) != floorOf(3));

        QSignalSpy chosen(&dome, &Domeview::signalSelWndChange), enlarged(&dome, &Domeview::signalMaximized);
        QTest::mouseClick(windows[2], Qt::LeftButton);
        QCOMPARE(chosen.count(), 1);
        // The pause lets the redraw after the click settle, so that it isn't taken for the effect
        // of the turn. The turns go to the view that was clicked, and the first must stay as it
        // is.
        QTest::qWait(100);
        const QImage first = floorOf(0), third = floorOf(2);
        for (int i = 0; i < 30; ++i) dome.PTZControl(domeview::PTZCtrlCmd::Right, 7);
        QTRY_VERIFY(floorOf(2) != third);
        QCOMPARE(floorOf(0), first);

        QTemporaryDir folder;
        dome.setCapturePath(folder.path().toStdString() + "/", "dome_Hall");
        // Waits for the callback, which keeps the promise alive until it is filled. A refused
        // snapshot never calls back, so it has to answer without waiting.
        const auto snapshot = [&dome] {
            std::promise<QVector<QString>> written;
            const auto tell = [&](const QVector<QString>& files) { written.set_value(files); };
            return dome.snapshot(tell) ? written.get_future().get() : QVector<QString>{"refused"};
        };
        const QVector<QString> files = snapshot();
        QCOMPARE(files.size(), 4);
        // The file is four pixels smaller each way: a view of 240 by 135 gives 236 by 131.
        QCOMPARE(QImage(files[3]).size(), windows[3]->size() - QSize(4, 4));
        dome.setCapturePath("/proc/missing/", "dome");
        // The order is accepted, or the list would hold "refused"; the failed writing shows as an
        // empty list.
        QVERIFY(snapshot().isEmpty());

        QTest::mouseDClick(windows[1], Qt::LeftButton);
        QCOMPARE(enlarged.count(), 1);
        QCOMPARE(windows[1]->size(), dome.size());
        QTest::mouseDClick(windows[1], Qt::LeftButton);
        // A second double click brings back the quarter of the 480 by 270 window.
        QCOMPARE(windows[1]->size(), QSize(240, 135));

        // Where a mode shows nothing, nothing is left of the one before.
        const auto top = [&] { return dome.screen()->grabWindow(dome.winId()).toImage().pixelColor(240, 20); };
        frame.setFisheyeState({-1, {}, 0, 2, {}});
        QTRY_VERIFY(top() != Qt::black);
        frame.setFisheyeState({-1, {}, 0, 1, {}});
        QTRY_COMPARE(top(), QColor(Qt::black));

        // The disc comes back when the views go.
        const QRect clock(0, 225, 120, 20); // it stood still
        const QImage before = pane.Picture(clock);
        dome.stopAllLiveview();
        QTRY_VERIFY(pane.Picture(clock) != before);
    }

    // Views are opened, resized and closed at any moment, before and after their preview.
    void restlessViews()
    {
        QWidget window;
        window.resize(480, 270);
        window.show();
        auto pane = std::make_unique<Pane>("fisheye");
        // Some of these views keep the port of a pane that has been replaced meanwhile. They are
        // destroyed before the pane and the window, as they are declared last.
        std::vector<std::unique_ptr<Domeview>> domes;
        for (int i = 0; i < 60; ++i) {
            auto dome = std::make_unique<Domeview>(pane->preview.GetPlayPort(), &window);
            dome->resize(100 + i, 100);
            dome->show();
            QVERIFY(dome->enableFishEye(pane->preview.GetPlayPort()));
            domes.push_back(std::move(dome));
            QTest::qWait(7);
            domes.front()->resize(300, 50 + i);
            // One view has just been added, so the list is never empty here or at front(). In
            // round 6 it holds five, and 42 % 5 removes the one at index 2, so views go from
            // changing places.
            if (i % 3 == 0) domes.erase(domes.begin() + i * 7 % int(domes.size()));
            // The new pane is built before the old one is destroyed, so for a moment two previews
            // of the same camera run side by side.
            if (i % 5 == 0) pane = std::make_unique<Pane>("fisheye");
        }
    }
};

QTEST_MAIN(WideViewTest)
#include "WideViewTest.moc"
