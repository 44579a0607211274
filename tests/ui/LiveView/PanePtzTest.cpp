// What the mouse does in a live picture: digital zoom, and the commands for the camera.
#include "Site/LiveStream.h"
#include "Support/BothKinds.h"
#include "Support/LoadSite.h"
#include "ui/LiveView/CameraStateParentBar.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QScreen>
#include <QSignalSpy>
#include <QTest>

using Gestures = COnScreenPtzController;
using Key = CPTZControlWnd::PtzControlType;

// Drives a pane with made-up mouse and wheel events and checks what its gesture controller
// signals, draws and shows. Before a test function, init loads a site with two cameras, opens a
// pane playing one of them and connects the controller's signals to hear, which writes them as
// text into m_told; told() then reads and empties that list. The zoom tests grab the screen
// instead and compare it with a part of the remembered whole picture, so rememberWhole must run
// before shows. Some tests destroy the pane within a gesture, after which live() and gestures()
// must not be called until init has made another.
class PanePtzTest : public QObject {
    Q_OBJECT

    std::unique_ptr<PaneWindow> m_pane;
    QStringList m_told; // by the gestures, but for what they draw

    QLabel* live() const { return inside(*m_pane).ui.live; }
    Gestures& gestures() const { return *inside(*m_pane).ui.gestures; }
    // Returns once the picture runs. A wait that fails leaves only this function: the test is
    // marked as failed, but its caller goes on with the next line.
    void play(const char* camera)
    {
        m_pane->StartPreview(camera);
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
    }
    // The event is made by hand so that it says which buttons are held. With Qt::NoButton it plays
    // a pointer that passes by, or one whose button was released where the pane could not notice.
    void move(const QPoint& to, Qt::MouseButtons buttons = Qt::LeftButton)
    {
        QMouseEvent event(QEvent::MouseMove, to, live()->mapToGlobal(to), Qt::NoButton, buttons, {});
        QCoreApplication::sendEvent(live(), &event);
    }
    void press(const QPoint& at) { QTest::mousePress(live(), Qt::LeftButton, {}, at); }
    void release(const QPoint& at) { QTest::mouseRelease(live(), Qt::LeftButton, {}, at); }
    void drag(const QPoint& from, const QPoint& to)
    {
        press(from);
        move(to);
        release(to);
    }
    void turnWheel(QWidget* widget, const QPoint& at, int delta)
    {
        QWheelEvent event(at, widget->mapToGlobal(at), {}, {0, delta}, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(widget, &event);
    }
    // Reading empties the list, so a call gives just what came since the last one. For that reason
    // it does not belong in a QTRY macro, which evaluates its expression repeatedly.
    QString told() { return std::exchange(m_told, {}).join(", "); }
    // Builds the text that hear would write for these keys: 0 is the start, 1 the stop. Two keys
    // give start, stop, start, stop, so a direction must have ended before the next begins.
    static QString steers(const QVector<int>& keys) // one after the other; only the scan goes on without a stop
    {
        QStringList all;
        for (const int key : keys) {
            all += QString("steer %1 0").arg(key);
            if (key != Key::AutoScan) all += QString("steer %1 1").arg(key);
        }
        return all.join(", ");
    }
    // Takes a signal with any number of numeric arguments and writes them after the name, a bool
    // as 0 or 1. Only the pointer to the name is kept, so pass a literal. A pane made anew has a
    // new controller and needs these connections again.
    template <class Signal> void hear(const char* name, Signal signal)
    {
        connect(&gestures(), signal, this, [this, name](auto... values) {
            // Three digits hide the rounding of fractions: 0.1 stays "0.1" even if it was computed
            // a little off. From 1000 on the text would turn into "1e+03", so expected numbers
            // should stay below that.
            QStringList text{name};
            (text << ... << QString::number(values, 'g', 3));
            m_told << text.join(' ');
        });
    }

    QImage m_whole; // the picture before anybody zooms
    // Takes the pixels from the screen and not from the widget, so the window must be visible
    // there with nothing lying over it.
    QImage picture() const { return live()->screen()->grabWindow(live()->winId()).toImage(); }
    void rememberWhole()
    {
        QTest::qWait(200); // it has its size
        // Each try takes a new picture, until its upper right quarter differs from the whole. A
        // blank picture looks alike everywhere, and with it a later check for that quarter would
        // pass without any zoom.
        QTRY_VERIFY((m_whole = picture(), !shows({.5, 0, .5, .5})));
    }
    // The part is given in fractions of m_whole: {.5, 0, .5, .5} is its upper right quarter. Both
    // images shrink to 12 by 8 pixels without keeping their proportions, so the window may change
    // its shape in between.
    bool shows(const QRectF& part) const // people walk there: it is about the same
    {
        const auto small = [](const QImage& image) { return image.scaled(12, 8, {}, Qt::SmoothTransformation); };
        const QTransform toPixels = QTransform::fromScale(m_whole.width(), m_whole.height());
        const QImage seen = small(picture()), wanted = small(m_whole.copy(toPixels.mapRect(part).toRect()));
        int difference = 0;
        for (int i = 0; i < 96; ++i)
            difference += qAbs(qGray(seen.pixel(i % 12, i / 12)) - qGray(wanted.pixel(i % 12, i / 12)));
        // The average over 96 pixels, in whole numbers: a sum of 1439 gives 14 and passes, 1440
        // gives 15 and fails.
        return difference / 96 < 15; // of 255
    }
    // Fractions of what is on show now, not of the whole picture, so frames drawn one after the
    // other multiply. A part without size makes press and release meet in one point, which is a
    // click.
    void frame(const QRectF& part) // of what is seen
    {
        const QTransform toPixels = QTransform::fromScale(live()->width(), live()->height());
        drag(toPixels.map(part.topLeft()).toPoint(), toPixels.map(part.bottomRight()).toPoint());
    }

private slots:
    // Qt Test calls this before each test function; two tests also call it in their loops to get a
    // fresh pane.
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door"}, {"id": "desk", "name": "Desk"})"), QString());
        m_pane = makePlayWindow();
        // The border and the margins come on top, which leaves a picture of 300 by 200. The
        // expected numbers in the tests rest on that: x 30 is 0.1 of the width, y 100 is 0.5 of
        // the height.
        m_pane->resize(302, 200 + 2 * m_pane->GetPictureMargin());
        play("door");
        QVERIFY(QTest::qWaitForWindowActive(m_pane.get())); // then the focus comes, which would end a gesture
        m_told.clear();
        hear("steer", &Gestures::SignalOnScreenPtzCtrl);
        hear("zoom", &Gestures::SignalEZoomCtrl);
        hear("position", &Gestures::Signal3DPosition);
        hear("exposure", &Gestures::SignalRegionalExposurePosition);
        hear("focus", &Gestures::SignalRegionalFocusPosition);
        hear("track", &Gestures::SignalManualTrack);
        hear("link", &Gestures::SignalBallLinkage);
        hear("measure", &Gestures::SignalManualTherData);
        hear("person", &Gestures::signalManualPersonTrack);
    }
    void cleanup()
    {
        // The pane goes first, so that what its end leaves behind is seen by the check that
        // follows.
        m_pane.reset();
        QCOMPARE(idleFaults(), QString());
    }

    void aFrameBecomesTheCommandOfItsMode()
    {
        // The same drag from (30, 20) to (150, 100) covers 0.1 to 0.5 both ways, and each mode has
        // its own scale. Positioning counts to 255 and cuts off: 25.5 becomes 25, 127.5 becomes
        // 127. Exposure and focus count to 1000. Person tracking counts y from below, so 0.1
        // becomes 0.9. Thermometry tells the pixel where the drag ended. Outside the picture the
        // last pixel holds: 199 of 200 gives 253.
        const struct {
            int mode;
            QPoint from, to;
            const char* told;
        } cases[] = {
            {Gestures::NoMode, {30, 20}, {150, 100}, ""},
            {Gestures::DigitalZoom, {30, 20}, {150, 100}, "zoom 0.1 0.1 0.5 0.5"},
            {Gestures::Positioning, {30, 20}, {150, 100}, "position 25 25 127 127"},
            {Gestures::Positioning, {150, 100}, {-50, 500}, "position 127 127 0 253"}, // it ends with the picture
            {Gestures::ManualTracking, {30, 20}, {150, 100}, "track 0.1 0.1 0.5 0.5"},
            {Gestures::ManualTracking, {150, 100}, {150, 100}, "track 0.5 0.5 0.5 0.5"},
            {Gestures::BallLinkage, {30, 20}, {150, 100}, "link 0.1 0.1 0.5 0.5 1"},
            {Gestures::ManualThermometry, {30, 20}, {150, 100}, "measure 150 100"},
            {Gestures::RegionalExposure, {30, 20}, {150, 100}, "exposure 100 100 500 500"},
            {Gestures::RegionalFocus, {30, 20}, {150, 100}, "focus 100 100 500 500"},
            {Gestures::PersonTracking, {30, 20}, {150, 100}, "person 0.1 0.9 0.5 0.5"},
        };
        for (const auto& c : cases) {
            gestures().SetMode(c.mode);
            // Leaving digital zoom tells the whole picture once, as "zoom 1 1 0 0". That falls to
            // the first Positioning row, the one that starts at x 30; the second sets the same
            // mode again and must be silent.
            QCOMPARE(told(), QString(c.mode == Gestures::Positioning && c.from.x() == 30 ? "zoom 1 1 0 0" : ""));
            drag(c.from, c.to);
            QCOMPARE(told(), QString(c.told));
        }
    }

    // Moving within one direction tells nothing new, as from (150, 10) to (159, 19). The centre
    // starts the scan only if the press begins there; reached with the button held, it just stops
    // the movement. Left of the picture, at x -500, the camera still turns left.
    void aHeldButtonSteersUntilItIsReleased()
    {
        const QPoint top(150, 10), right(290, 100), corner(290, 10), centre(150, 100);
        const struct {
            QVector<QPoint> path;
            QVector<int> steered;
        } cases[] = {
            {{top}, {Key::Up}},
            {{top, top + QPoint(9, 9), corner, right}, {Key::Up, Key::UpRight, Key::Right}},
            {{top, centre}, {Key::Up}},
            {{centre}, {Key::AutoScan}},
            {{top, centre, top}, {Key::Up, Key::Up}},
            {{QPoint(10, 190), QPoint(-500, 100)}, {Key::DownLeft, Key::Left}},
        };
        gestures().SetMode(Gestures::PTZControl);
        for (const auto& c : cases) {
            press(c.path.first());
            // The first place is the pressed one itself, so a movement without distance must not
            // start the same command twice.
            for (const QPoint& place : c.path) move(place);
            release(c.path.last());
            QCOMPARE(told(), steers(c.steered));
        }
    }

    void whoeverSteersHasSelectedTheWindow()
    {
        gestures().SetMode(Gestures::PTZControl);
        QSignalSpy selected(m_pane.get(), &PaneWindow::SignalPlayWindowSelected);
        QTest::mouseClick(live(), Qt::LeftButton, {}, {150, 10});
        QCOMPARE(selected.count(), 1);
        QCOMPARE(told(), steers({Key::Up}));
        turnWheel(live(), {150, 100}, 120);
        QCOMPARE(selected.count(), 2);
    }

    // The pane is destroyed by a slot while it or its controller is still emitting. Code that
    // follows those signals must therefore check that its object is still there before it touches
    // a member.
    void theWindowMayGoInAGesture()
    {
        for (const bool inPress : {true, false}) { // else as one movement ends, before the next
            init();
            gestures().SetMode(Gestures::PTZControl);
            const auto go = [this, inPress](bool isPress) {
                if (isPress == inPress) m_pane.reset();
            };
            connect(m_pane.get(), &PaneWindow::SignalPlayWindowSelected, [=] { go(true); });
            connect(&gestures(), &Gestures::SignalOnScreenPtzCtrl, [=](int, bool isStop) {
                if (isStop) go(false);
            });
            press({150, 10});
            // Only in the second pass, as live() needs the pane that the press has destroyed in
            // the first. Going from up to upper right stops the old direction, and that stop
            // destroys the pane.
            if (!inPress) move({290, 10});
            QVERIFY(!m_pane);
        }
    }

    void thePointerShowsWhatAClickDoes()
    {
        const struct {
            int mode;
            QPoint place;
            const char* cursor;
        } cases[] = {
            {Gestures::PTZControl, {150, 10}, "PtzUpCursor"},
            {Gestures::PTZControl, {290, 10}, "PtzUpRightCursor"},
            {Gestures::PTZControl, {10, 100}, "PtzLeftCursor"},
            {Gestures::PTZControl, {150, 100}, "PtzAutoCursor"},
            {Gestures::DigitalZoom, {150, 100}, "EZoom"},
            {Gestures::NoMode, {150, 100}, nullptr},
        };
        for (const auto& c : cases) {
            gestures().SetMode(c.mode); // the pointer may rest there
            // While steering, the cursor depends on the place, so the pointer has to move there
            // first. The other modes must set theirs in SetMode, without a movement.
            if (c.mode == Gestures::PTZControl) move(c.place, Qt::NoButton);
            const QString file = QString(":/Kest7310/PTZ/Images/Public/Component/PTZ/%1.png").arg(c.cursor);
            // A cursor with a standard shape has no pixmap, so in NoMode both sides are null
            // images.
            QCOMPARE(live()->cursor().pixmap().toImage(), c.cursor ? QPixmap(file).toImage() : QImage());
        }
    }

    // A gesture that is broken off must stop a moving camera exactly once, send no tracking
    // command, and take its drawing away. The release that comes afterwards must do nothing.
    void nothingOfAGestureStaysBehind()
    {
        using Window = PaneWindow;
        const std::function<void(Window&)> ends[] = {
            [&](Window&) {
                move({150, 100}, Qt::NoButton);
            }, // it was released elsewhere
            [&](Window&) {
                QTest::mousePress(live(), Qt::RightButton, {}, {150, 100});
            },
            [](Window& pane) { pane.clearFocus(); }, // a dialog takes the mouse
            [](Window& pane) { pane.hide(); },
            [](Window& pane) { pane.StopPreview(); },
            [](Window& pane) { pane.StartPreview("desk"); },
            [&](Window&) {
                site::Site::Instance()->AddFault({"Stream", "door", 0, {50, 10}, 1});
            },
            [&](Window&) { m_pane.reset(); },
        };
        for (const auto& end : ends) {
            for (const int mode : {Gestures::PTZControl, Gestures::ManualTracking}) {
                const bool isSteering = mode == Gestures::PTZControl;
                init();
                m_pane->activateWindow(); // else it has no focus to lose
                QTRY_VERIFY(m_pane->isActiveWindow());
                gestures().SetMode(mode);
                // Shared, because the connection lasts as long as the controller, which is beyond
                // this round of the loop: the next init replaces the pane and may still cause a
                // last drawing.
                const auto shapes = std::make_shared<int>(0);
                connect(&gestures(), &Gestures::SignalDrawDigitalZoom, this,
                    [=](const KestPlayWindow::Shapes& drawn) { *shapes = drawn.size(); });
                press({150, 10});
                QCOMPARE(*shapes, isSteering ? 0 : 1);
                end(*m_pane);
                // Joined without emptying, since the macro looks again and again until the stop
                // has arrived.
                QTRY_COMPARE(m_told.join(", "), isSteering ? steers({Key::Up}) : QString());
                QTRY_COMPARE(*shapes, 0);
                m_told.clear();
                if (m_pane) release({150, 10});
                QCOMPARE(told(), QString());
            }
        }
    }

    // Gestures are told in fractions of the picture, so a size of nothing must not end in a
    // division by zero. No result is compared; it is enough that release and change of mode get
    // through.
    void theWindowMayShrinkToNothingInAGesture()
    {
        for (int mode = Gestures::PTZControl; mode <= Gestures::PersonTracking; ++mode) {
            m_pane->resize(302, 200 + 2 * m_pane->GetPictureMargin());
            gestures().SetMode(mode);
            press({290, 190});
            m_pane->resize(0, 0);
            release({290, 190});
            gestures().SetMode(Gestures::NoMode);
            gestures().SetMode(mode);
        }
    }

    void aGestureIsSeenWhileItLasts()
    {
        const auto* marks = m_pane->findChild<CCameraStateParentBar*>();
        QTRY_VERIFY(!marks || marks->isVisible()); // they come last, and on this screen the focus goes to them
        QCoreApplication::processEvents();
        // The point (100, 50) lies on the upper edge of the frame from (50, 50) to (200, 150).
        const auto lineIsWhite = [this] { return picture().pixelColor(100, 50) == Qt::white; };
        for (const int mode : {Gestures::DigitalZoom, Gestures::ManualTracking, Gestures::RegionalFocus}) {
            gestures().SetMode(mode);
            press({50, 50});
            move({200, 150});
            QTRY_VERIFY(lineIsWhite());
            release({200, 50}); // no frame
            QTRY_VERIFY(!lineIsWhite());
        }
    }

    void theFramedThingFillsTheWindow()
    {
        for (const int scale : {0, 1}) { // as wide as the window, 4:3
            m_pane->SetDisplayScale(scale);
            rememberWhole();
            gestures().SetMode(Gestures::DigitalZoom);
            frame({.5, 0, .5, .5});
            QTRY_VERIFY(shows({.5, 0, .5, .5}));
            m_pane->resize(402, 400 + 2 * m_pane->GetPictureMargin());
            QTRY_VERIFY(shows({.5, 0, .5, .5}));
            // The lower left quarter of what is seen, which is already the upper right quarter of
            // the whole: x is .5 + 0 * .5 = .5, y is 0 + .5 * .5 = .25, and the sides are .5 * .5
            // = .25.
            frame({0, .5, .5, .5});
            QTRY_VERIFY(shows({.5, .25, .25, .25}));
            QTest::mouseClick(live(), Qt::LeftButton);
            QTRY_VERIFY(shows({0, 0, 1, 1}));
            gestures().SetMode(Gestures::NoMode);
        }
    }

    void aLostPictureComesBackAsItWasZoomedAndAnotherCameraWhole()
    {
        rememberWhole();
        gestures().SetMode(Gestures::DigitalZoom);
        frame({.5, 0, .5, .5});
        QTRY_VERIFY(shows({.5, 0, .5, .5}));
        site::Site::Instance()->FindCamera("door")->SetSelectedStreamType(1);
        for (const int error : {10, 23}) { // no answer; this stream is not supported, so that another follows
            QSignalSpy outcomes(inside(*m_pane).ui.preview, &CLiveViewController::signalPlaySucceed);
            site::Site::Instance()->AddFault({"Stream", "door", 0, {50, error}, 1});
            // IsPlaying alone could still be true from before the fault, so the outcomes are
            // counted too.
            QTRY_VERIFY(outcomes.count() >= 2 && inside(*m_pane).ui.preview->IsPlaying()); // lost, and back
            QTRY_VERIFY(shows({.5, 0, .5, .5}));
        }
        QSignalSpy restarts(inside(*m_pane).ui.preview, &CLiveViewController::SignalStartsAgain);
        site::Site::Instance()->Change<site::LiveStream>("door", [](site::LiveStream& stream) {
            stream.notices = {{8, 0, {50, 23}}};
        });
        QTRY_VERIFY(restarts.count() == 1 && inside(*m_pane).ui.preview->IsPlaying());
        QTRY_VERIFY(shows({.5, 0, .5, .5}));
        told();
        for (const char* camera : {"desk", "door"}) play(camera);
        // One message for two changes of camera: the first gives up the zoom, the second finds the
        // picture whole already.
        QCOMPARE(told(), QString("zoom 1 1 0 0"));
        QCOMPARE(gestures().GetMode(), int(Gestures::NoMode));
        QTRY_VERIFY(shows({0, 0, 1, 1}));
    }

    void steeringGoesOnOnlyWithTheSameCamera()
    {
        // These modes stay off after a stop, even with the same camera. The others are taken up
        // again when it plays, but not once another camera has been shown in between.
        const QVector<int> ending{
            Gestures::PTZControl, Gestures::DigitalZoom, Gestures::ManualThermometry, Gestures::PersonTracking};
        for (int mode = Gestures::PersonTracking; mode >= Gestures::NoMode; --mode) { // at last it was switched off
            gestures().SetMode(mode);
            m_pane->StopPreview();
            QCOMPARE(gestures().GetMode(), int(Gestures::NoMode));
            play("door");
            QCOMPARE(gestures().GetMode(), ending.contains(mode) ? Gestures::NoMode : mode);
            for (const char* camera : {"desk", "door"}) {
                play(camera);
                QCOMPARE(gestures().GetMode(), int(Gestures::NoMode));
            }
        }
    }

    void whatTheMouseDoesIsSeenWithoutIt()
    {
        // The tooltip of the sign if it can be seen, else an empty text, also when there is no
        // such label yet.
        const auto signs = [this] {
            const auto* label = m_pane->findChild<QLabel*>("m_pLabSteeringState");
            return label && label->isVisible() ? label->toolTip() : QString();
        };
        const QString steers = "The mouse steers the camera";
        QCOMPARE(signs(), QString());
        m_pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::OpenPTZControl, 0, 0);
        QCOMPARE(signs(), steers);
        live()->hide(); // the past lies there
        QCOMPARE(signs(), QString());
        live()->show();
        QCOMPARE(signs(), steers);
        play("desk");
        QCOMPARE(signs(), QString());
        gestures().SetMode(Gestures::DigitalZoom);
        QCOMPARE(signs(), QString());
        frame({.5, 0, .5, .5});
        const auto* title = m_pane->findChild<QWidget*>("m_pTitleWidget"); // the picture's own is out of sight
        QVERIFY(title->isVisible());
        QCOMPARE(title->findChild<QLabel*>("m_pWndLabel")->text(), QString("Desk, zoomed"));
        // A frame without size is a click: the picture is whole again and the title has nothing
        // more to say.
        frame({.5, .5, 0, 0});
        QVERIFY(!title->isVisible());
        m_pane->StopPreview();
        QCOMPARE(signs(), QString());
    }

    void theWheelZoomsOnlyThePictureItIsOver()
    {
        turnWheel(live(), {150, 100}, 120);
        QCOMPARE(told(), QString());
        // This shape leaves room beside the picture, so that x 2 of the pane is outside it.
        m_pane->SetDisplayScale(1);
        gestures().SetMode(Gestures::DigitalZoom);
        turnWheel(m_pane.get(), {2, 100}, 120); // beside it
        QCOMPARE(told(), QString());
        turnWheel(live(), {0, 0}, 120);
        // One notch leaves nine tenths of the width and height, and the point under the pointer
        // stays where it is: from corner (0, 0) to (0.9, 0.9). One notch back reaches the whole,
        // which is told as "1 1 0 0".
        QCOMPARE(told(), QString("zoom 0 0 0.9 0.9"));
        turnWheel(live(), {0, 0}, 0); // sideways
        QCOMPARE(told(), QString());
        turnWheel(live(), {0, 0}, -120);
        QCOMPARE(told(), QString("zoom 1 1 0 0"));
    }
};

int main(int argc, char** argv) { return testBothKinds<PanePtzTest>(argc, argv); }
#include "PanePtzTest.moc"
