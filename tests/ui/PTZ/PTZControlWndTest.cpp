// A guard steers a dome camera with the panel: it moves while something is held, and always stands still afterwards.
#include "Site/Dome.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include "Support/PtzNames.h"
#include "ui/PTZ/PTZCloud.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QPushButton>
#include <QSlider>
#include <QTest>
#include <QTreeView>

using namespace std::chrono_literals;
using Panel = CPTZControlWnd;

// Works a real panel with mouse, keys, focus changes and direct calls, and compares what a
// simulated camera has recorded. init() loads a site and opens a panel on "dome"; press() and
// release() work the direction pad. Orders travel asynchronously, so comes() waits for a number of
// them, told() writes down those obeyed, and standsStill() looks at the view itself. cleanup()
// closes the panel and demands that no message is left, so a test that provokes one has to take
// it. Many tests delay or refuse calls by a fault, to check that a stop still arrives and halts
// only its own movement.
class PTZControlWndTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<CPTZControlWnd> m_panel;

    // Keys go to the widget with the focus, and losing the focus or the active window counts as
    // letting go. So the panel is shown, activated and focused before anything is held.
    std::unique_ptr<CPTZControlWnd> open(const char* camera = "dome") const
    {
        auto panel = std::make_unique<CPTZControlWnd>(nullptr, false, false, false);
        panel->SetPanelOpen(true);
        panel->SetCamera(m_site->FindCamera(camera), {});
        panel->SetPTZControlEnabled(true);
        panel->show();
        panel->activateWindow();
        panel->setFocus();
        return panel;
    }
    template <class Widget = QPushButton> Widget* find(const char* name) const
    {
        return m_panel->findChild<Widget*>(name);
    }
    // The centre of the pad is at 68, 68 and its neighbours are 43 pixels away: section(1, 0) is
    // 111, 68, which is Right, and section(0, -1) is 68, 25, which is Up.
    static QPoint section(int column, int row) { return {68 + 43 * column, 68 + 43 * row}; }
    void press(QPoint place) { QTest::mousePress(find<CPTZCloud>("m_pPTZCloud"), Qt::LeftButton, {}, place); }
    void release(QPoint place) { QTest::mouseRelease(find<CPTZCloud>("m_pPTZCloud"), Qt::LeftButton, {}, place); }

    // A panel also asks its camera what it can do, at times that no test controls. Dropping calls
    // that start with "Get" leaves a list that can be counted; refused orders stay in it.
    std::vector<site::DomeOrder> orders(const char* camera = "dome") const // but for questions
    {
        std::vector<site::DomeOrder> all = m_site->Get<site::Dome>(camera).orders;
        const auto isQuestion = [](const site::DomeOrder& order) { return QByteArray(order.call).startsWith("Get"); };
        all.erase(std::remove_if(all.begin(), all.end(), isQuestion), all.end());
        return all;
    }
    QString told(const char* camera = "dome") const // what the camera has obeyed: starts with their speed, and stops
    {
        QStringList all;
        // A start is written with its value and a stop with a minus: holding Right at speed 4
        // gives "Right:4 -Right". Refused orders are left out, so this list can be shorter than
        // the number that comes() sees.
        for (const site::DomeOrder& order : orders(camera))
            if (order.isDone)
                all << (order.call == QByteArray("ControlStop")
                        ? "-" + nameOf(order.command)
                        : QString("%1:%2").arg(nameOf(order.command)).arg(order.value));
        return all.join(' ');
    }
    // The count runs from the beginning of the list and is a minimum. An order too many passes
    // here and shows only when told() is compared.
    bool comes(size_t count, const char* camera = "dome") const // so many orders; QTRY_ would look every 50 ms only
    {
        return QTest::qWaitFor([&] { return orders(camera).size() >= count; });
    }
    // Compares two looks 30 ms apart, so a movement that begins later isn't seen. Where that could
    // happen, the tests wait first.
    static bool standsStill(const char* camera = "dome")
    {
        const site::View before = site::FindLook(camera)->view;
        QTest::qWait(30);
        const site::View after = site::FindLook(camera)->view;
        return before.pan == after.pan && before.tilt == after.tilt && before.zoom == after.zoom;
    }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "dome", "name": "Dome", "dome": {"tilt": 45}},
            {"id": "other", "name": "Other", "no": 2, "dome": {"tilt": 45}},
            {"id": "wide", "name": "Wide", "no": 3, "features": ["eagleEye"]},
            {"id": "beside", "name": "Beside it", "no": 4, "features": ["eagleEye"], "dome": {}},
            {"id": "ceiling", "name": "Ceiling", "no": 5, "features": ["fisheye"]})"),
            QString());
        m_panel = open();
        // A window becomes active some time after it was asked to, and keys or focus used before
        // that would be lost.
        QTRY_VERIFY(m_panel->isActiveWindow());
    }
    void cleanup()
    {
        // Closing the panel lets go of whatever is still held, so it comes before the checks and
        // what it causes is counted with this test.
        m_panel.reset();
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(takeMessages().join("|"), QString());
    }

    void whatIsHeldMovesTheCameraAsFastAsTheSliderSays()
    {
        // Each begin must bring one order and each end a second one. A failed check only leaves
        // this lambda, so the loops around it go on.
        const auto hold = [&](const std::function<void()>& begin, const std::function<void()>& end) {
            const size_t before = orders().size();
            begin();
            QVERIFY(comes(before + 1));
            QTest::qWait(10); // for the answer
            end();
            QVERIFY(comes(before + 2));
        };
        QString expected;
        find<QSlider>("m_pSliderSpeed")->setValue(6);
        // Laid out as on the pad. The 0 in the middle is skipped, as the centre scans and is no
        // direction.
        const uint32_t pad[3][3] = {{PtzCommand::UpLeft, PtzCommand::Up, PtzCommand::UpRight},
            {PtzCommand::Left, 0, PtzCommand::Right}, {PtzCommand::DownLeft, PtzCommand::Down, PtzCommand::DownRight}};
        for (int row = -1; row <= 1; ++row)
            for (int column = -1; column <= 1; ++column) {
                const uint32_t command = pad[row + 1][column + 1];
                if (!command) continue;
                // Diagonals go 30 pixels each way, about 42 from the centre in a straight line, so
                // they lie in the same ring as the 43 of the others. UpRight is pressed at 98, 38.
                const QPoint place = QPoint(68, 68) + QPoint(column, row) * (row && column ? 30 : 43);
                hold([&] { press(place); }, [&] { release({-500, 300}); }); // wherever it is released
                // Both places marked %1 are filled by the one arg(), for example "Up:6 -Up ".
                expected += QString("%1:6 -%1 ").arg(nameOf(command));
            }
        const std::pair<const char*, PtzCommand::Code> lens[] = {{"m_pBtnFocusDistanceAdd", PtzCommand::ZoomIn},
            {"m_pBtnFocusDistanceSub", PtzCommand::ZoomOut}, {"m_pBtnFocusPointAdd", PtzCommand::FocusNear},
            {"m_pBtnFocusPointSub", PtzCommand::FocusFar}, {"m_pBtnApertureAdd", PtzCommand::IrisOpen},
            {"m_pBtnApertureSub", PtzCommand::IrisClose}};
        for (const auto& [name, command] : lens) {
            // The button is captured by a name of its own, because C++17 lets no lambda capture a
            // structured binding. The same goes for the key further down.
            hold([&, button = find(name)] { QTest::mousePress(button, Qt::LeftButton); },
                [&, button = find(name)] { QTest::mouseRelease(button, Qt::LeftButton); });
            expected += QString("%1:6 -%1 ").arg(nameOf(command));
        }
        const std::pair<Qt::Key, PtzCommand::Code> arrows[] = {{Qt::Key_Up, PtzCommand::Up},
            {Qt::Key_Down, PtzCommand::Down}, {Qt::Key_Left, PtzCommand::Left}, {Qt::Key_Right, PtzCommand::Right}};
        for (const auto& [key, command] : arrows) {
            hold(
                [&, key = key] {
                    QTest::keyPress(m_panel.get(), key);
                    for (int i = 0; i < 3; ++i) { // as a held key repeats itself
                        // These carry the flag for automatic repetition, and none of the three
                        // pairs may stop the camera or start it again.
                        QKeyEvent up(QEvent::KeyRelease, key, {}, {}, true), down(QEvent::KeyPress, key, {}, {}, true);
                        QApplication::sendEvent(m_panel.get(), &up);
                        QApplication::sendEvent(m_panel.get(), &down);
                    }
                },
                [&, key = key] { QTest::keyRelease(m_panel.get(), key); });
            expected += QString("%1:6 -%1 ").arg(nameOf(command));
        }
        // The expected text ends with a space after its last part, so told() gets one as well.
        QCOMPARE(told() + ' ', expected);
        // The right button must do nothing. There is no event to wait for, so 20 ms are allowed
        // for a wrong order to appear.
        QTest::mouseClick(find("m_pBtnFocusPointAdd"), Qt::RightButton);
        QTest::qWait(20);
        QCOMPARE(told() + ' ', expected);
    }

    void whatMovesSideBySideStopsByItself()
    {
        // The count is the total so far, refused orders included. Setting the same camera again
        // after each step must neither end the movement nor add an order.
        const auto step = [&](int key, bool stop, int speed, size_t count) {
            m_panel->KeyboardPTZControl(key, stop, -1, speed, false, {});
            m_panel->SetCamera(m_site->FindCamera("dome"), {}); // as when its picture comes back
            QVERIFY(comes(count));
            QTest::qWait(10);
        };
        // Right and ZoomIn run together, and the repeated Right adds nothing, so the total stays
        // at 2. DownRight replaces Right by a stop and a start, which makes 4, and ZoomIn then
        // ends alone.
        step(Panel::Right, false, 2, 1);
        step(Panel::ZoomIn, false, 3, 2);
        step(Panel::Right, false, 2, 2);
        step(Panel::DownRight, false, 4, 4); // in its place
        step(Panel::ZoomIn, true, 0, 5);
        QVERIFY(!standsStill());
        // Order 6 is the refused stop of DownRight and order 7 is DownRight:2, the direction
        // already held at the new speed. A stop sent once more would now end that one.
        m_site->AddFault({"ControlStop", "dome", 0, {50, 7}, 1});
        step(Panel::Right, false, 2, 7); // the refused stop isn't repeated: it would halt this one
        QTest::qWait(150);
        QVERIFY(!standsStill());
        // Losing the focus lets go, which is order 8, so the next Right starts alone as order 9.
        // Disabling the panel then sends the tenth.
        find<QSlider>("m_pSliderSpeed")->setFocus();
        step(Panel::Right, false, 2, 9);
        m_panel->SetPTZControlEnabled(false);
        QVERIFY(comes(10));
        // Nine parts for ten orders, because the refused stop isn't among them.
        QCOMPARE(told(), QString("Right:2 ZoomIn:3 -Right DownRight:4 -ZoomIn DownRight:2 -DownRight Right:2 -Right"));
    }

    void aHeldKeyCountsOnce()
    {
        // The timestamps are set by hand, as these events lack the flag for repetition and time is
        // all that tells a repeated key from a real one.
        ulong time = 1000;
        const auto send = [&](QEvent::Type type) {
            QKeyEvent event(type, Qt::Key_Right, {});
            event.setTimestamp(time);
            QApplication::sendEvent(m_panel.get(), &event);
        };
        // The release and the press of a repetition bear the same time, such as 1040 and 1040. The
        // 30 ms afterwards let a stop go out if the release was taken for a real one.
        const auto repeat = [&] { // as X11 does, and Qt when it is late
            for (int i = 0; i < 3; ++i) {
                time += 40;
                send(QEvent::KeyRelease);
                send(QEvent::KeyPress);
                QTest::qWait(30);
            }
        };
        send(QEvent::KeyPress);
        repeat();
        QCOMPARE(told(), QString("Right:4"));
        // The key is still held, but it was pressed for "dome". Its repetitions must not start
        // "other"; only a new press may.
        m_panel->SetCamera(m_site->FindCamera("other"), {});
        repeat();
        QCOMPARE(told("other"), QString());
        // A real release and a new press 5 ms later. The times differ, so this is no repetition,
        // and "other" begins to move.
        time += 40;
        send(QEvent::KeyRelease);
        time += 5;
        send(QEvent::KeyPress);
        QVERIFY(comes(1, "other"));
        // It bears the same time as the press before it, but no press follows, so it counts as a
        // real release.
        send(QEvent::KeyRelease);
        QVERIFY(comes(2, "other"));
        QCOMPARE(told() + ", " + told("other"), QString("Right:4 -Right, Right:4 -Right"));
    }

    void aKeyWithoutANumberSteersNothing() // as Qt tells of those that the keyboard's layout lacks
    {
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
            // Both a press and a release are tried, each with 30 ms in which an order could show
            // up.
            QKeyEvent event(type, 0, {});
            QApplication::sendEvent(m_panel.get(), &event);
            QTest::qWait(30);
        }
        QCOMPARE(told(), QString());
    }

    void twoDirectionsGiveTheOneBetweenThem()
    {
        // Totals again. A change of direction costs two orders, a stop and a start, so they run 1,
        // 3, 5, 7, 9 and end at 10, where nothing is held any more.
        const auto step = [&](bool isPress, Qt::Key key, size_t count) {
            if (isPress) QTest::keyPress(m_panel.get(), key);
            else QTest::keyRelease(m_panel.get(), key);
            QVERIFY(comes(count));
            QTest::qWait(10);
        };
        step(true, Qt::Key_Right, 1);
        step(true, Qt::Key_Down, 3);
        step(false, Qt::Key_Right, 5);
        // Up and Down have no direction between them, so Up replaces Down. Down is still held, and
        // comes back when Up is released.
        step(true, Qt::Key_Up, 7); // the newer one counts
        step(false, Qt::Key_Up, 9);
        step(false, Qt::Key_Down, 10);
        QCOMPARE(told(), QString("Right:4 -Right DownRight:4 -DownRight Down:4 -Down Up:4 -Up Down:4 -Down"));
    }

    void aDisabledPanelSteersNothing()
    {
        m_panel->SetPTZControlEnabled(false);
        press(section(1, 0));
        press({68, 68});
        QTest::mousePress(find("m_pBtnFocusPointAdd"), Qt::LeftButton);
        QTest::keyPress(m_panel.get(), Qt::Key_Left);
        // The key is offered on behalf of the window around the panel, and false tells that window
        // that the panel hasn't used it.
        QVERIFY(!m_panel->TakeKey({QEvent::KeyPress, Qt::Key_Left, {}})); // of its window
        QTest::qWait(30);
        QCOMPARE(told(), QString());
    }

    void theChosenSpeedComesBack()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                  {"id": "cloud", "name": "Cloud", "accessMode": 1}],
                      "groups": [{"id": "hall", "name": "Hall", "channels": [
                          {"id": "dome", "name": "Dome", "deviceID": "recorder", "dome": {}},
                          {"id": "mast", "name": "Mast", "deviceID": "cloud", "dome": {}}]}]})"),
            QString());
        auto* speed = find<QSlider>("m_pSliderSpeed");
        speed->setValue(5);
        // One step up from 5, which is the 6 that "dome" must show again after "mast" has had its
        // own 2.
        m_panel->StepSpeed(true);
        for (const auto& [camera, value] : {std::pair("mast", 2), std::pair("dome", 6)}) {
            m_panel->SetCamera(m_site->FindCamera(camera), {});
            QCOMPARE(speed->value(), value);
        }
        m_panel->SetCamera(m_site->FindCamera("mast"), "session");
        speed->setValue(1);
        // A speed of -1 takes the one of the slider, so the camera gets Right:1.
        m_panel->KeyboardPTZControl(Panel::Right, false, -1, -1, false, {}); // of whoever knows no session
        QVERIFY(comes(1, "mast"));
        m_panel->KeyboardPTZControl(Panel::Right, true, -1, -1, false, {});
        QCOMPARE(told("mast").section(' ', 0, 0), QString("Right:1"));
        // A reference, so that each comparison below reads what the queue of the camera holds at
        // that moment.
        const std::string& session = PtzQueue::To(*m_site->FindCamera("mast")).cloudSession;
        m_panel->SetCamera(m_site->FindCamera("mast"), "next"); // its picture has started again
        QCOMPARE(session, std::string("next"));
        // A session that comes with an order replaces the one that came with the camera.
        m_panel->KeyboardPTZControl(Panel::Light, false, -1, -1, false, "newest");
        QCOMPARE(session, std::string("newest"));
        QTRY_VERIFY(told("mast").contains("Light"));
    }

    void theWindowTurnsAWideView()
    {
        QStringList heard;
        // Makes a listener that writes its text and then the numbers of the signal, such as "scan
        // 4". One kind serves signals with different arguments, as they are taken generically.
        const auto add = [&](const char* text) {
            return [&heard, text](auto... numbers) {
                QStringList all(text);
                (all.append(QString::number(numbers)), ...);
                heard += all.join(' ');
            };
        };
        // Opens a panel of the wanted kind, then presses and releases Right and presses the centre
        // twice. Signals from setting it up are dropped first, once the camera has had 50 ms to
        // tell what it can do.
        const auto steer = [&](bool isFisheye, const char* camera) {
            m_panel = std::make_unique<CPTZControlWnd>(nullptr, false, isFisheye, false);
            connect(m_panel.get(), &CPTZControlWnd::SignalPTZControlStart, add("start"));
            connect(m_panel.get(), &CPTZControlWnd::SignalPTZControlStop, add("stop"));
            connect(m_panel.get(), &CPTZControlWnd::SignalPTZAutoScanClicked, add("scan"));
            connect(m_panel.get(), &CPTZControlWnd::SignalEagleControl, add("eagle"));
            connect(m_panel.get(), &CPTZControlWnd::SignalEagleControlStop, add("eagle stop"));
            connect(m_panel.get(), &CPTZControlWnd::SignalEagleAutoScanClicked, add("eagle scan"));
            m_panel->SetCamera(m_site->FindCamera(camera), {});
            m_panel->SetPTZControlEnabled(true);
            QTest::qWait(50); // for what the camera can do
            heard.clear();
            press(section(1, 0));
            release(section(1, 0));
            press(section(0, 0));
            press(section(0, 0));
            return heard.join(", ");
        };
        // Disabling the panel must end a held direction by the same way it was started, so the
        // last signal is the matching stop.
        const auto lose = [&] { // the picture, while a direction is held
            press(section(1, 0));
            m_panel->SetPTZControlEnabled(false);
            return heard.last();
        };
        // A fisheye panel sends its movements to the window even when its camera is a dome, and
        // the centre reports each press.
        QCOMPARE(steer(true, "dome"), QString("start %1 4, stop, scan 4, scan 4").arg(PtzCommand::Right));
        // This is the place of UpLeft, 30 pixels each way from the centre. The four signals heard
        // before must stay the only ones.
        press({38, 38}); // no view turns aslant
        QCOMPARE(heard.size(), 4);
        QCOMPARE(lose(), QString("stop"));
        // For a wide view the directions come as eagle signals, while the centre gives two signals
        // for each press, an eagle scan with the speed and an ordinary one with 0.
        QCOMPARE(steer(false, "wide"),
            QString("eagle %1 4, eagle stop, eagle scan 4, scan 0, eagle scan 0, scan 0").arg(PtzCommand::Right));
        QCOMPARE(lose(), QString("eagle stop"));
        // What went to the window must not have reached the cameras as well.
        QVERIFY(orders().empty() && orders("wide").empty());
        QCOMPARE(steer(false, "beside"), QString("scan 0, scan 0")); // a dome of the same device is an ordinary one
        QTRY_VERIFY(told("beside").contains("Right:4 -Right") && told("beside").endsWith("Scan:4"));
        // No wait follows here, on purpose: the press must go to "dome" as an order, before its
        // own abilities have come.
        m_panel->SetCamera(m_site->FindCamera("dome"), {});
        press(section(1, 0)); // what the one before can do counts no more
        QVERIFY(comes(1));
        // The start must be answered before the button is released, so that the stop is sent as
        // the second order within this test.
        QTRY_VERIFY(!PtzQueue::To(*m_site->FindCamera("dome")).IsBusy());
        release(section(1, 0)); // else the next test would see it stop
        QVERIFY(comes(2));
    }

    void aMovementBelongsToItsCamera()
    {
        int stops = 0;
        // The second round gives the camera a new session in between, which must not make the late
        // stop hit the new movement either.
        for (const std::string& session : {std::string(), std::string("another")}) {
            ++stops;
            // The stop of Right takes 300 ms. By the time it is obeyed the panel has been to
            // "other" and back and already steers Left.
            m_site->AddFault({"ControlStop", "dome", 300, {}, 1});
            const size_t before = orders().size();
            press(section(1, 0));
            QVERIFY(comes(before + 1));
            release(section(1, 0));
            m_panel->SetCamera(m_site->FindCamera("other"), {});
            m_panel->SetCamera(m_site->FindCamera("dome"), {});
            if (!session.empty()) m_panel->SetCamera(m_site->FindCamera("dome"), session);
            m_panel->SetCamera(m_site->FindCamera("dome"), {});
            press(section(-1, 0));
            QTRY_COMPARE(told().count("Left:4"), stops);
            // At least as many as rounds, since a stop may be sent more than once. What matters is
            // the next check, that Left goes on after it.
            QTRY_VERIFY(told().count("-Right") >= stops); // late
            QVERIFY(!standsStill());
            release(section(-1, 0));
            QTRY_COMPARE(told().count("-Left"), stops);
        }
    }

    void whoeverDoesNotAnswerIsNotAskedAgain()
    {
        // Any call to "dome" is answered after 500 ms only, and the -1 keeps it so until
        // ClearFaults().
        m_site->AddFault({"", "dome", 500, {}, -1, true});
        // Reads the raw list and not orders(), because what is counted here are the questions that
        // orders() leaves out.
        const size_t before = m_site->Get<site::Dome>("dome").orders.size();
        for (int i = 0; i < 10; ++i) {
            m_panel->SetCamera(m_site->FindCamera("other"), {});
            m_panel->SetCamera(m_site->FindCamera("dome"), {});
        }
        QTest::qWait(100);
        QVERIFY(m_site->Get<site::Dome>("dome").orders.size() <= before + 10); // five, and those on their way
        // From here the camera answers quickly again, but the open questions still need their 500
        // ms. After that the panel must ask anew and fill its presets.
        m_site->ClearFaults();
        m_panel->SetCamera(m_site->FindCamera("other"), {});
        QTest::qWait(500); // until it has answered
        m_panel->SetCamera(m_site->FindCamera("dome"), {});
        QTRY_VERIFY(find<QTreeView>("m_pTreeViewPreset")->model()->rowCount());
    }

    void eachWayToLetGoStopsTheCamera()
    {
        // The text names the way in the message of a failed check, and the function lets go of a
        // Right that is already held.
        const std::pair<const char*, std::function<void()>> ways[] = {
            {"released elsewhere",
                [&] {
                    release({-500, 300});
                }},
            {"focus lost", [&] { find<QSlider>("m_pSliderSpeed")->setFocus(); }},
            {"disabled", [&] { m_panel->SetPTZControlEnabled(false); }},
            {"hidden", [&] { m_panel->hide(); }},
            {"hidden in its window",
                [&] {
                    QWidget window;
                    m_panel->setParent(&window);
                    m_panel->show();
                    window.show();
                    // Giving a widget a new parent hides it, which ends the first movement, so
                    // Right is pressed again inside the new window.
                    press(section(1, 0));
                    QTRY_VERIFY(!standsStill());
                    m_panel->hide();
                    // Kept in a variable until the panel has no parent again. A failed check
                    // returns at once, and the window would then delete a panel that m_panel owns.
                    const bool isStill = QTest::qWaitFor([] { return standsStill(); }, 1000);
                    m_panel->setParent(nullptr);
                    QVERIFY(isStill);
                }},
            {"another camera", [&] { m_panel->SetCamera(m_site->FindCamera("other"), {}); }},
            {"no camera", [&] { m_panel->SetCamera(nullptr, {}); }},
            {"another window",
                [&] {
                    QWidget window;
                    window.show();
                    window.activateWindow();
                    QTRY_VERIFY(window.isActiveWindow());
                }},
            {"closed", [&] { m_panel.reset(); }},
            {"out of reach for a moment",
                [&] {
                    // The button is released while the device can't be reached, so the first stop
                    // is lost. The panel has to send another when the device is back.
                    m_site->SetOnline("recorder", false);
                    release(section(1, 0));
                    QTest::qWait(200);
                    m_site->SetOnline("recorder", true);
                    QTest::qWait(120);
                }},
            {"end of the program",
                [&] {
                    // The signal is emitted by hand, which doesn't end the program. The stop takes
                    // 100 ms here, so it isn't enough for it to be merely begun.
                    m_site->AddFault({"ControlStop", "dome", 100, {}, 1});
                    QMetaObject::invokeMethod(qApp, "aboutToQuit");
                }},
        };
        for (const auto& [way, letGo] : ways) {
            // Each way gets a fresh panel, since several of them leave the old one hidden,
            // disabled, without a camera or gone.
            m_panel = open();
            QTRY_VERIFY(m_panel->hasFocus());
            press(section(1, 0));
            // Without this a way could pass only because the camera hadn't begun to move yet.
            QVERIFY(QTest::qWaitFor([] { return !standsStill(); }));
            letGo();
            QVERIFY2(QTest::qWaitFor([] { return standsStill(); }, 1000), way);
        }
    }

    void theLastStopOfATapComesBeforeTheNextOrder() // else it would end a way to a preset
    {
        // The start is obeyed but its answer takes 100 ms, so both the release and the click on
        // the light fall into that time.
        m_site->AddFault({"Control", "dome", 100, {}, 1, true});
        press(section(1, 0));
        release(section(1, 0));
        find("m_pBtnLight")->click();
        const auto isLast = [this] { return told().section(' ', -1).startsWith("Light:"); };
        QTRY_VERIFY(isLast());
        // A stop sent once more would come after the light within this time and be the last order
        // in its place.
        QTest::qWait(200);
        QVERIFY(isLast());
    }

    void aCameraInTroubleStandsStillInTheEnd()
    {
        // The text is the id of a camera and also the target of its faults, which is filled in
        // further down. An empty call stands for any call.
        const std::pair<const char*, std::vector<site::Fault>> troubles[] = {
            {"refuses stops", {{"ControlStop", "", 0, {50, 7}, 5}}},
            {"is slow to stop", {{"ControlStop", "", 300, {}, 2}}},
            {"never answers a stop", {{"ControlStop", "", 2000, {}, -1, true}}},
            {"is slow to start", {{"Control", "", 300, {}, 1}}},
            {"is slow to start, then refuses a stop",
                {{"Control", "", 300, {}, 1}, {"ControlStop", "", 0, {}, 1}, {"ControlStop", "", 0, {50, 7}, 1}}},
            {"answers a start late", {{"Control", "", 300, {}, 1, true}}},
            {"denies that it starts", {{"Control", "", 0, {50, 10}, 1, true}}},
            {"denies that it can", {{"Control", "", 0, {50, 23}, 1, true}}}, {"does not turn", {{"", "", 0, {50, 23}}}},
            {"goes offline", {{"ControlStop", "", 0, {50, 7}}}}};
        // The number of a channel comes from counting braces. Each entry has two, so the numbers
        // are 1, 3, 5 and so on, which is enough to keep them different.
        QByteArray channels;
        for (const auto& [camera, faults] : troubles)
            channels += QString(R"(,{"id": "%1", "name": "It %1", "no": %2, "dome": {"tilt": 45}})")
                            .arg(camera)
                            .arg(channels.count('{') + 1)
                            .toUtf8();
        // Each entry begins with a comma, and mid(1) takes away the one before the first.
        QCOMPARE(LoadHall(channels.mid(1)), QString());
        std::vector<std::unique_ptr<CPTZControlWnd>> panels;
        for (const auto& trouble : troubles) panels.push_back(open(trouble.first));
        QTRY_VERIFY(panels.back()->isActiveWindow());
        // The faults are added only when the panels are open, and the calls below need no focus,
        // so ten cameras can be in trouble at the same time.
        for (const auto& [camera, faults] : troubles)
            for (site::Fault fault : faults) {
                fault.target = camera;
                m_site->AddFault(fault);
            }
        for (const auto& panel : panels) panel->KeyboardPTZControl(Panel::Right, false, -1, 0, false, {});
        QTest::qWait(50);
        for (const auto& panel : panels) panel->KeyboardPTZControl(Panel::Right, true, -1, 0, false, {});
        QTest::qWait(50);
        // This camera goes out of reach 50 ms after the panels let go, while its refused stop
        // still waits to be repeated.
        m_site->SetOnline("goes offline", false);
        QTest::qWait(700);
        for (const auto& trouble : troubles) {
            const char* const camera = trouble.first;
            // A camera that is offline can't be stopped, so being offline counts here as well.
            QTRY_VERIFY2(standsStill(camera) || !m_site->IsOnline(camera), camera);
            // The longest regular case is five refused stops: one start, the five, and the stop
            // that succeeds make seven.
            QVERIFY2(orders(camera).size() <= 7, camera); // it is not buried under stops
        }
        QStringList messages = takeMessages();
        // The cameras fail side by side, so the order of their messages isn't fixed.
        messages.sort();
        // Refused starts are told to the guard, but refused or slow stops of a movement are not,
        // as they are repeated.
        QCOMPARE(messages,
            QStringList({"It denies that it can: ControllingPTZFailed NotSupported",
                "It denies that it starts: ControllingPTZFailed NoAnswer",
                "It does not turn: ControllingPTZFailed NotSupported"}));
    }

    void allPanelsOfACameraShowWhatRuns()
    {
        Logged log;
        const auto another = open(), ofOther = open("other");
        // Reads what the guard can see: "scans" if the centre is checked, then the buttons that
        // are on. Skipping six characters turns "m_pBtnLight" into "Light", and without a scan the
        // text begins with a space.
        const auto shown = [](const CPTZControlWnd& panel) {
            const auto* centre = panel.findChild<CPathWithStatus*>("sectionCenter");
            QString text = centre->state == CPathWithStatus::Checked ? "scans" : "";
            for (const char* name : {"m_pBtnLight", "m_pBtnWiper"})
                if (panel.findChild<QPushButton*>(name)->property("isOn").toBool()) text += QString(" ") + (name + 6);
            return text;
        };
        const auto clickCentre = [&] {
            press({68, 68});
            release({68, 68});
        };
        clickCentre();
        find("m_pBtnLight")->click();
        find("m_pBtnWiper")->click();
        QTRY_COMPARE(shown(*another), QString("scans Light Wiper"));
        QCOMPARE(shown(*m_panel), shown(*another));
        QCOMPARE(shown(*ofOther), QString());
        QVERIFY(!standsStill());

        m_site->AddFault({"Control", "other", 0, {50, 23}, 1, true}); // it obeys and denies it
        // The camera switches its light on but answers with a refusal. The panel goes by the
        // answer, so the button must stay off.
        ofOther->findChild<QPushButton*>("m_pBtnLight")->click();
        QTRY_VERIFY(!findMessages().isEmpty());
        takeMessages();
        QCOMPARE(shown(*ofOther), QString());

        // Unlike the stop of a held movement, the stop of a scan isn't repeated when it is
        // refused. The guard gets a message and can click again.
        m_site->AddFault({"ControlStop", "dome", 0, {50, 7}, 1});
        clickCentre(); // refused: it goes on, and shows it
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Dome: ControllingPTZFailed NoConnection"));
        QCOMPARE(shown(*m_panel), QString("scans Light Wiper"));
        clickCentre();
        QTRY_COMPARE(shown(*another), QString(" Light Wiper"));
        QVERIFY(standsStill());

        clickCentre();
        QTRY_COMPARE(shown(*another), QString("scans Light Wiper"));
        // The direction ends the scan on the camera, so the other panel has to lose its mark
        // without having been touched.
        press(section(-1, 0)); // takes the place of the scan
        QTRY_COMPARE(shown(*another), QString(" Light Wiper"));
        release(section(-1, 0));
        QTest::qWait(50);
        QVERIFY(standsStill());
        QCOMPARE(log.Text().count("operation 300"), 5); // what was started or switched on

        clickCentre();
        // The scan is still on its way. Its answer must not mark the centre again after the
        // direction has taken over.
        press(section(-1, 0)); // before the scan is answered
        QTest::qWait(100);
        release(section(-1, 0));
        QCOMPARE(shown(*another), QString(" Light Wiper"));

        clickCentre();
        QTRY_COMPARE(shown(*another), QString("scans Light Wiper"));
        // The first stop now takes 400 ms, so the tap on Left begins and ends while the camera is
        // still busy.
        m_site->AddFault({"ControlStop", "dome", 400, {}, 1});
        find("m_pBtnLight")->click();
        press(section(-1, 0)); // over before the camera has time for it
        release(section(-1, 0));
        QTRY_COMPARE(shown(*another), QString(" Wiper")); // it ends the scan all the same
        QTest::qWait(50);
        QVERIFY(standsStill());

        m_site->AddFault({"Control", "dome", 50, {}, 2, true});
        // Both panels show the light as off, so both clicks mean on. The second must not be taken
        // as switching it off, even though the first is done by then.
        for (const CPTZControlWnd* panel : {m_panel.get(), another.get()}) // before either is answered
            panel->findChild<QPushButton*>("m_pBtnLight")->click();
        QTRY_COMPARE(shown(*m_panel), QString(" Light Wiper"));
        QTest::qWait(150);
        QCOMPARE(shown(*m_panel), QString(" Light Wiper"));
        // It also must not be running twice on the camera.
        QCOMPARE(site::FindLook("dome")->running.count("Light"), size_t(1));
    }

    void whatTheHostsCacheLacksCanBeAsked()
    {
        QCOMPARE(LoadHall(R"({"id": "new", "name": "New", "dome": {"turns": "another"}})"), QString());
        m_panel.reset(); // it might still ask
        // With the device offline the panel can't learn what the camera does, and has to say so by
        // its signal instead of waiting.
        m_site->SetOnline("recorder", false);
        CPTZControlWnd panel(nullptr, false, false, true);
        QStringList heard;
        connect(&panel, &Panel::SignalNeedGetAbilityFromDevice, &panel, [&] { heard += "missing"; });
        connect(&panel, &Panel::SignalUpdateAbility, &panel, [&] { heard += "known"; });
        panel.SetCamera(m_site->FindCamera("new"), {});
        QTRY_COMPARE(heard, QStringList("missing"));
        m_site->SetOnline("recorder", true);
        // Asks the device itself, which works now that it is online, and the panel reports the
        // abilities as known.
        panel.LoadAbilityFromDevice();
        QTRY_COMPARE(heard, QStringList({"missing", "known"}));
        QCOMPARE(panel.GetBallLinkStatus(), 0);
        panel.SetBallLinkState(true);
        QCOMPARE(panel.GetBallLinkStatus(), 1);
        // The new state of the link must have reached the camera before the panel lets go of it.
        QTRY_VERIFY(!PtzQueue::To(*panel.GetCamera()).IsBusy());
        panel.SetCamera(nullptr, {});
        // Taking the camera away first makes this a real change, so the state of the link has to
        // be read again and isn't just left over.
        panel.SetCamera(m_site->FindCamera("new"), {}); // the cache knows it now, but for the link
        QTRY_COMPARE(panel.GetBallLinkStatus(), 1);
    }

    void whatCannotTurnLeavesThePanelEmpty()
    {
        const auto& presets = *find<QTreeView>("m_pTreeViewPreset");
        // The list is filled by the dome first; otherwise finding it empty later would prove
        // nothing.
        QTRY_VERIFY(presets.model()->rowCount());
        m_panel->SetCamera(m_site->FindCamera("ceiling"), {});
        QVERIFY(!m_panel->isEnabled());
        // Late answers for the dome or the new camera could still put rows into the list.
        QTest::qWait(50); // it is still told of the camera
        QCOMPARE(presets.model()->rowCount(), 0);
        QCOMPARE(presets.property("blankText").toString(), QString("Choose a camera that can turn"));
        // Turning inside the picture needs only directions and zoom, so the pad and the zoom
        // button show while focus and the other buttons are hidden.
        m_panel->UpdatePatternTab(true); // its view can
        QVERIFY(m_panel->isEnabled());
        QTRY_COMPARE(presets.model()->rowCount(), 1); // which adds one
        QVERIFY(!find<QWidget>("m_pFrameButton")->isVisible());
        QVERIFY(find<QWidget>("m_pPTZCloud")->isVisible() && find("m_pBtnFocusDistanceAdd")->isVisible());
        QVERIFY(!find("m_pBtnFocusPointAdd")->isVisible());
        m_panel->UpdatePatternTab(false);
        QVERIFY(!m_panel->isEnabled());
        QCOMPARE(presets.model()->rowCount(), 0);
        QCOMPARE(LoadSite(R"({"devices": [{"id": "bell", "name": "Bell", "category": 14, "online": false}],
                      "groups": [{"id": "hall", "name": "Hall", "channels": [
                          {"id": "door", "name": "Door", "deviceID": "bell"}]}]})"),
            QString());
        m_panel->SetCamera(m_site->FindCamera("door"), {});
        // The question to the offline device fails in this time. cleanup() would find a message if
        // the panel made one of it.
        QTest::qWait(50); // nobody hears that it doesn't tell how it turns
    }

    void aCameraMayTellLateThatItCannotTurn()
    {
        QTRY_VERIFY(find<QTreeView>("m_pTreeViewPreset")->model()->rowCount());
        // Offline before the camera is set, so the panel can't know yet that it is fixed, and has
        // to stay enabled until it is told.
        m_site->SetOnline("recorder", false); // whose host knows nothing of it yet
        m_site->AddFault({"", "", 300, {}, 1});
        m_panel->SetCamera(m_site->FindCamera("ceiling"), {});
        QVERIFY(m_panel->isEnabled());
        struct : QObject {
            // Looks at the moment the panel changes and not afterwards: the abilities must already
            // say that the camera is fixed, as others read them on this event.
            bool eventFilter(QObject* panel, QEvent* event) override
            {
                if (event->type() == QEvent::EnabledChange)
                    isKnown = PtzAbilities::IsFixed(*static_cast<CPTZControlWnd*>(panel)->GetCamera());
                // The event is only watched, so the panel still gets it.
                return false;
            }
            bool isKnown = false;
        } headline; // which says so as soon as the panel goes off
        m_panel->installEventFilter(&headline);
        m_site->SetOnline("recorder", true);
        QTRY_VERIFY(!m_panel->isEnabled());
        QVERIFY(headline.isKnown);
    }

    void whatListsNothingAndHasNoIrisTurnsAllTheSame()
    {
        QCOMPARE(LoadHall(R"({"id": "old", "name": "Old", "dome": {}, "abilities": {"PTZAbility": {}}})"), QString());
        m_panel->SetCamera(m_site->FindCamera("old"), {});
        // Only one order is refused, that of the iris. It must not make the panel believe that the
        // camera can't turn either, so Right is tried after it.
        m_site->AddFault({"Control", "old", 0, {50, 23}, 1});
        QTest::mouseClick(find("m_pBtnApertureAdd"), Qt::LeftButton);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Old: ControllingPTZFailed NotSupported"));
        press(section(1, 0));
        QTRY_VERIFY(told("old").contains("Right:4"));
        release(section(1, 0));
        QTRY_VERIFY(find<QTreeView>("m_pTreeViewPreset")->model()->rowCount());
    }

    void aMovementEndsWhatTurnsTheCameraByItself()
    {
        // Patrol 2 goes between a preset at pan 0 and one at pan 90, so the view moves for as long
        // as the patrol runs.
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) {
            dome.presets = {{1, {{{0, 10}, 1}, ""}}, {2, {{{90, 10}, 1}, ""}}};
            dome.patrols[2] = {{1, 0, 5}, {2, 0, 5}};
        });
        kest7310::ICamera* camera = m_site->FindCamera("dome");
        Livecast::CPTZCtrlStream host;
        host.SetStream(camera);
        QVERIFY(host.Cruise(PtzCommand::RunPatrol, 2, 0, 0, false));
        // The patrol is started past the panel, so the state is set by hand. The panel learns from
        // it that patrol 2 runs and has to be stopped.
        camera->GetPTZState()->Set(kest7310::IPTZState::PatrolRunning, 1);
        camera->GetPTZState()->Set(kest7310::IPTZState::RunningPatrol, 2);
        QVERIFY(!standsStill());
        // Stopping the patrol takes 50 ms. If Up didn't wait for it, the stop would come second
        // and the order of the list would be wrong.
        m_site->AddFault({"Cruise", "dome", 50, {}, 1}); // what was sent first comes first all the same
        press(section(0, -1));
        QVERIFY(comes(3));
        QCOMPARE(told(), QString("RunPatrol:2 StopPatrol:2 Up:4"));
        release(section(0, -1));
        QVERIFY(comes(4));
        QVERIFY(standsStill());
        QVERIFY(!camera->GetPTZState()->Get(kest7310::IPTZState::PatrolRunning));
    }

    void aButtonChangesTheMouseWhereTheCameraAllowsIt()
    {
        // The abilities sit in different places: tracking a person belongs to the device, while
        // the two regional calls can be lacking for one camera.
        QCOMPARE(LoadSite(R"({"devices": [
                {"id": "all", "name": "all", "abilities": {"ManualPersonTrackCap": {"supported": true}}},
                {"id": "cloud", "name": "cloud", "accessMode": 1},
                {"id": "whole", "name": "whole", "category": 100, "abilities": {"ManualPersonTrackCap": {}}}],
            "groups": [{"id": "hall", "name": "Hall", "channels": [
                {"id": "a", "name": "All", "deviceID": "all", "no": 1, "dome": {}},
                {"id": "c", "name": "Cloud", "deviceID": "cloud", "dome": {}},
                {"id": "w", "name": "Whole", "deviceID": "whole", "dome": {}},
                {"id": "f", "name": "Few", "deviceID": "all", "no": 2, "dome": {
                    "lacks": ["IsSupportRegionalExposure", "IsSupportRegionalFocus"]}}]}]})"),
            QString());
        const std::pair<const char*, void (Panel::*)(bool)> modes[] = {{"m_pBtn3D", &Panel::SignalOpen3DPos},
            {"m_pBtnManualTrack", &Panel::SignalOpenManualTrack},
            {"m_pBtnManualPersonTrack", &Panel::signalOpenManualPersonTrack},
            {"m_pBtnRegionalExposure", &Panel::SignalOpenRegionalExposure},
            {"m_pBtnRegionalFocus", &Panel::SignalOpenRegionalFocus}};
        QStringList answers;
        // Switching a mode on writes the name of its button without "m_pBtn", and switching it off
        // writes "none".
        for (const auto& [name, signal] : modes)
            connect(m_panel.get(), signal, [&answers, name = name](bool on) { answers += on ? name + 6 : "none"; });
        // Clicks the five buttons in turn. Each must bring a signal or a message, and "nothing"
        // fills the gap so that the index still fits the next button.
        const auto click = [&](const char* camera) {
            m_panel->SetCamera(m_site->FindCamera(camera), {});
            for (int i = 0; i < 5; ++i) {
                find(modes[i].first)->click();
                const bool isAnswered = QTest::qWaitFor([&] {
                    answers += takeMessages();
                    return answers.size() > i;
                });
                if (!isAnswered) answers += "nothing";
            }
            // The list is emptied for the next camera in the same step.
            return std::exchange(answers, {}).join(", ");
        };
        QCOMPARE(click("a"), QString("3D, ManualTrack, ManualPersonTrack, RegionalExposure, RegionalFocus"));
        QCOMPARE(click("c"),
            QString("Cloud: ControllingPTZFailed NotSupported, Cloud: ControllingPTZFailed NotSupported, "
                    "Cloud: FailedToGetDeviceFeaturix, RegionalExposure, RegionalFocus"));
        // The click has checked the button by itself, so a refusal has to take that back.
        QVERIFY(!find("m_pBtn3D")->isChecked());
        QCOMPARE(click("w"),
            QString("3D, ManualTrack, Whole: ItIsNotSupportedByTheDevice, Whole: ControllingPTZFailed NotSupported, "
                    "Whole: ControllingPTZFailed NotSupported"));
        QCOMPARE(click("f"),
            QString("3D, ManualTrack, ManualPersonTrack, Few: ControllingPTZFailed NotSupported, "
                    "Few: ControllingPTZFailed NotSupported"));

        // The question before the mode takes 50 ms, and the fault serves for two clicks: this one,
        // which is overtaken by 3D, and the one after the exposure.
        m_site->AddFault({"IsSupportRegionalFocus", "a", 50, {}, 2});
        m_panel->SetCamera(m_site->FindCamera("a"), {});
        find("m_pBtnRegionalFocus")->click();
        find("m_pBtn3D")->click(); // the answer to the other comes too late
        QTest::qWait(100);
        QCOMPARE(answers, QStringList("3D"));
        find("m_pBtnRegionalExposure")->click();
        // Both modes have to ask first. Only the button clicked last may count, although the
        // answer for the exposure is there earlier.
        find("m_pBtnRegionalFocus")->click(); // the answer to the first one comes first
        QTRY_COMPARE(answers, QStringList({"3D", "RegionalFocus"}));
        // Back to "3D" alone, so that the cases below compare with the same list. Each lets
        // something else happen during the 50 ms, and the late answer must then change nothing.
        answers.removeLast();
        m_site->AddFault({"IsSupportRegionalFocus", "a", 50, {}, 1});
        find("m_pBtnRegionalFocus")->click();
        m_panel->MouseModeChanged(); // by a menu of the picture
        QTest::qWait(100);
        QCOMPARE(answers, QStringList("3D"));
        m_site->AddFault({"IsSupportRegionalFocus", "a", 50, {}, 1});
        find("m_pBtnRegionalFocus")->click();
        m_panel->SetCamera(m_site->FindCamera("w"), {});
        QTest::qWait(100);
        QCOMPARE(answers, QStringList("3D"));
        m_panel->SetCamera(m_site->FindCamera("a"), {});
        m_site->AddFault({"IsSupportRegionalFocus", "a", 50, {}, 1});
        find("m_pBtnRegionalFocus")->click();
        m_panel->SetPTZControlEnabled(false); // its picture is lost
        QTest::qWait(100);
        QCOMPARE(answers, QStringList("3D"));
    }

    void theCameraTurnsToWhatIsFramed()
    {
        // Patrol 2 is running, and turns names another camera as the one that moves.
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) {
            dome.presets = {{1, {{{0, 10}, 1}, ""}}, {2, {{{90, 10}, 1}, ""}}};
            dome.patrols[2] = {{1, 0, 5}, {2, 0, 5}};
            dome.Patrol(2);
            dome.turns = "other";
        });
        kest7310::IPTZState* state = m_site->FindCamera("dome")->GetPTZState();
        state->Set(kest7310::IPTZState::PatrolRunning, 1);
        state->Set(kest7310::IPTZState::RunningPatrol, 2);
        // As this camera doesn't turn itself, its patrol must go on: the list has no StopPatrol
        // before the order to track.
        m_panel->ManualTrack(.5F, .5F, .6F, .6F, 1);
        QTRY_COMPARE(told(), QString("0:1")); // the other one turns
        m_site->Change<site::Dome>("dome", [](site::Dome& dome) { dome.turns.clear(); });
        // Framed from the upper left to the lower right, which zooms in. Now the camera itself
        // turns, so the patrol is stopped before the order goes out.
        m_panel->SelZoomIn(0, 0, 127, 127);
        QTRY_COMPARE(told(), QString("0:1 StopPatrol:2 0:0"));
        QTRY_VERIFY(site::FindLook("dome")->view.zoom > 1.9);
        press({68, 68}); // scans
        QTRY_VERIFY(state->Get(kest7310::IPTZState::AutoScan));
        // The same frame drawn the other way zooms out again, and it has to end the scan that was
        // started in between.
        m_panel->SelZoomIn(127, 127, 0, 0);
        QTRY_VERIFY(!state->Get(kest7310::IPTZState::AutoScan));
        QTRY_VERIFY(standsStill());
        QVERIFY(site::FindLook("dome")->view.zoom < 1.1);
        m_panel->ManualTrack(0, 0, 0, 0, 0); // up in the sky
        QTRY_COMPARE(findMessages().size(), 1);
        QCOMPARE(takeMessages(), QStringList("Dome: ManualTrackingFailed NobodyThere"));
    }

    void anUnansweredQuestionIsAskedAgain()
    {
        // Sets the camera anew, so that the panel asks again, and holds Right for a moment. It
        // holds if no ordinary Right was obeyed and the panel accepts a frame for 3D.
        const auto isTurnedBy3D = [&] {
            m_panel->SetCamera(nullptr, {});
            m_panel->SetCamera(m_site->FindCamera("dome"), {});
            QTest::qWait(50);
            m_panel->KeyboardPTZControl(Panel::Right, false, -1, 0, true, {});
            m_panel->KeyboardPTZControl(Panel::Right, true, -1, 0, true, {});
            QTest::qWait(50);
            const tagKB3DPTZCONTROL frame{0, 0, 255, 255};
            return !told().contains("Right:") && m_panel->Position3D(&frame, false);
        };
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "online": false,
                                  "abilities": {"BasicCapability": {"3D": true}}}],
                      "groups": [{"id": "hall", "name": "Hall", "channels": [
                          {"id": "dome", "name": "Dome", "deviceID": "recorder", "dome": {}}]}]})"),
            QString());
        // Offline the panel can't learn of the ability, so this must fail. Its refused orders
        // don't appear in told() and don't spoil the later attempt.
        QVERIFY(!isTurnedBy3D());
        QTRY_VERIFY(!findMessages().isEmpty());
        m_site->SetOnline("recorder", true);
        // Each try runs the whole lambda, so the question is asked again until an answer comes.
        QTRY_VERIFY(isTurnedBy3D());
        // The time offline has left messages, and cleanup() accepts none.
        takeMessages();
    }

    void fastTapsNudgeEachTime()
    {
        for (int i = 0; i < 10; ++i) {
            if (i % 2) { // as Qt counts fast clicks
                // Qt delivers the second of two fast clicks as a double click in place of a press,
                // so the pad must start a movement on that as well.
                QMouseEvent second(QEvent::MouseButtonDblClick, section(0, -1), Qt::LeftButton, Qt::LeftButton, {});
                QApplication::sendEvent(find<CPTZCloud>("m_pPTZCloud"), &second);
            } else {
                press(section(0, -1));
            }
            release(section(0, -1));
            QTest::qWait(20);
        }
        QTRY_COMPARE(told().count("Up:"), 10);
        QTRY_VERIFY(standsStill()); // the last stop may be on its way

        // Starts and stops are obeyed at once but answered after 500 ms, far slower than the 100
        // ms of a tap.
        for (const char* call : {"Control", "ControlStop"}) m_site->AddFault({call, "dome", 500, {}, -1, true});
        const auto tap = [&](int count) {
            for (int i = 0; i < count; ++i) {
                press(section(0, 1));
                QTest::qWait(50);
                release(section(0, 1));
                QTest::qWait(50);
            }
        };
        tap(6);
        QTRY_COMPARE(told().count("Down:"), 6);
        // Each tap is still a start and its stop. The one more stop at the end is a repetition,
        // which is harmless because nothing has been started after it.
        QTRY_VERIFY(told().endsWith("Down:4 -Down Down:4 -Down Down:4 -Down -Down"));
        QVERIFY(standsStill());
        // These faults would last without end, and the next one has to act alone.
        m_site->ClearFaults();

        // Now the camera obeys only after 3.7 seconds, while five taps take about half a second.
        m_site->AddFault({"Control", "dome", 3700, {}, 1});
        tap(5);
        // Six from before and one of the five new ones make seven. The other four were waiting too
        // long, and must not move the camera when nobody expects it.
        QTRY_COMPARE(told().count("Down:"), 7);
        QTest::qWait(50);
        QCOMPARE(told().count("Down:"), 7); // the others are too late
        QVERIFY(standsStill());
    }
};

QTEST_MAIN(PTZControlWndTest)
#include "PTZControlWndTest.moc"
