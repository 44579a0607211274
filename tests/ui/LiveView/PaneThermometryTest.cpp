// Temperatures in the live picture of a thermal camera, and what else it shows there.
#include "PlayWindow/InBackground.h"
#include "Site/Recordings.h"
#include "Site/LiveStream.h"
#include "Site/Thermometry.h"
#include "Support/BothKinds.h"
#include "Support/Glow.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "controller/LiveView/LiveManualThermometryData.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QScreen>
#include <QTest>
#include <QToolTip>
#include <random>

using site::Thermometry;
using Gestures = COnScreenPtzController;
using Past = KestPlayWindow::PlaybackMenuParam;

// Each test drives one play window the way a user or its host would: show() starts a camera,
// choose() picks a menu entry, and press() or click() uses the mouse on the picture. The result is
// read back as a tooltip, as drawn shapes, as menu text or as messages, and kept() tells what the
// device itself holds. The device's side is altered through m_site, with Change() for its state
// and AddFault() for calls that fail or answer late. The helpers dereference m_pane, so show() has
// to come before them.
class PaneThermometryTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Empty until the first show() of a test and dropped by cleanup(), so no window passes from
    // one test to the next.
    std::unique_ptr<PaneWindow> m_pane;
    // Replaced as a whole whenever the gestures signal new shapes; points() reads the last set.
    KestPlayWindow::Shapes m_drawn; // over the picture

    // A QVERIFY that fails in here marks the test as failed but returns only from show(), so the
    // lines after the call still run.
    void show(const char* camera, QSize size = {960, 540})
    {
        // A later show() in the same test keeps the window and only changes its camera. That lets
        // a test see which choices outlive the change and which are reset.
        if (!m_pane)
            m_pane = makePlayWindow(nullptr,
                {Live::StopLiveView, Live::SwitchToInstantPlayback, Live::FireSource, Live::MeasureTemperature,
                    Live::CancelAlarm, Live::TemperatureInfo, Live::ShieldedArea, Live::ExhaustGas},
                {Past::BackPlay, Past::Stop, Past::Play, Past::DigitalZoom, Past::TemperatureInformation});
        m_pane->resize(size);
        // A second show() connects once more, which merely assigns the same shapes twice.
        connect(inside(*m_pane).ui.gestures, &Gestures::SignalDrawDigitalZoom, this,
            [this](const auto& shapes) { m_drawn = shapes; });
        QVERIFY(m_pane->StartPreview(camera, 0));
        QVERIFY(QTest::qWaitFor([this] { return inside(*m_pane).ui.preview->IsPlaying(); }));
    }
    // Takes a plain int so that a table of steps can use 0 for no entry; the cast is done here
    // alone.
    void choose(int entry) { m_pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::LiveViewActionType(entry), -1, 1); }
    // False when the past doesn't begin to play before qWaitFor gives up, so that callers can
    // either verify it or go on without it.
    bool lookBack()
    {
        m_pane->OnLiveViewActionTriggered(CLiveViewMenuMgr::SwitchToInstantPlayback, 30, 1);
        return QTest::qWaitFor([this] { return m_pane->IsInstantPlaybacking(); });
    }
    // The menu is opened afresh at each call, so the text tells the state of this moment, and it
    // is hidden again before the next click in the picture.
    QString entries()
    {
        const QString texts = offered(openMenu(inside(*m_pane).ui.live));
        inside(*m_pane).ui.liveMenu->HideMenu();
        return texts;
    }
    // Turns fractions of the live picture into pixels, cut down to whole ones: .25 of a picture
    // 960 wide is 240. The size is read at each call, so the same fractions meet the same place
    // after a resize.
    QPoint at(double x, double y) const
    {
        const QSize size = inside(*m_pane).ui.live->size();
        return {int(x * size.width()), int(y * size.height())};
    }
    void click(double x, double y) { QTest::mouseClick(inside(*m_pane).ui.live, Qt::LeftButton, {}, at(x, y)); }
    // Clicks in the past if the window has a past element and otherwise in the live picture, so
    // the same places serve both. The short wait lets the tip appear; an empty string means that
    // nothing was told.
    QString press(const QPoint& place) // what is told there
    {
        QToolTip::hideText();
        QWidget* past = inside(*m_pane).ui.playback;
        QTest::mouseClick(m_pane->GetPastElement() ? past : inside(*m_pane).ui.live, Qt::LeftButton, {}, place);
        QTest::qWait(10);
        return QToolTip::isVisible() ? QToolTip::text() : QString();
    }
    // Gives each point as tenths of the picture: a click at .25, .75 is at 240 of 960 and 405 of
    // 540 and becomes "2,7". Sorting makes the result independent of the order in which the points
    // are drawn.
    QString points() const // places, and whether there is a value
    {
        QStringList texts;
        // A text is the value of the point drawn just before it and adds "=" to that entry, so a
        // point must precede its text. "2,2= 7,2" means that the second point has no value yet.
        for (const Mediora::Sharp& shape : m_drawn)
            if (shape.kind == KestPlayWindow::TextShape) texts.last() += "=";
            else
                texts += QString("%1,%2")
                             .arg(shape.points[0].first * 10 / inside(*m_pane).ui.live->width())
                             .arg(shape.points[0].second * 10 / inside(*m_pane).ui.live->height());
        texts.sort();
        return texts.join(' ');
    }
    // Replaces the waiting records by a single empty one and waits until that is gone, too.
    // Whatever was handed over earlier has then left the device, and processEvents() delivers what
    // is queued for this thread.
    void hearWhatWasTold() // of the points, before now
    {
        m_site->Change<Thermometry>("warm", [](Thermometry& kept) { kept.pointRecords = {""}; });
        QTRY_VERIFY(m_site->Get<Thermometry>("warm").pointRecords.empty());
        QCoreApplication::processEvents();
    }
    size_t kept() const { return m_site->Get<Thermometry>("warm").points.size(); } // by the device

private slots:
    void init()
    {
        // Places are thousandths of the picture. The upper half is shielded, and the three rules
        // lie along the bottom: an area around .1, .95, a line through .7, .95 and a single point
        // at .9, .95. The tests press exactly there, and .5, .97 is outside all three.
        QCOMPARE(LoadHall(R"(
            {"id": "plain", "name": "Hall", "no": 1},
            {"id": "warm", "name": "Hall", "no": 2, "features": ["thermal", "cancelAlarm"],
                "finds": {"exhaust": true}, "thermometry": {
                    "room": 3, "sounding": true, "shielded": [[[0, 0], [1000, 0], [1000, 500], [0, 500]]],
                    "rules": [[[0, 900], [300, 900], [300, 1000], [0, 1000]], [[600, 950], [800, 950]], [[900, 950]]]}})"),
            QString());
        m_site->Change<Thermometry>("warm", [](Thermometry& kept) { kept.interval = 50; });
    }
    void cleanup()
    {
        // The window goes first, so that messages from its end are taken as well and don't turn up
        // in the next test. A fault that never struck fails the test, because the case it was
        // added for was not reached.
        m_pane.reset();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    // Presses on a glowing spot in four display scales. If the place of the mouse were converted
    // wrongly in one of them, the tip would tell the temperature of the surroundings instead of a
    // value between 28 and 39.
    void aPersonIsAsWarmAsAPersonInEveryShapeOfThePicture()
    {
        show("warm");
        choose(CLiveViewMenuMgr::TemperatureInfo);
        QWidget* live = inside(*m_pane).ui.live;
        const auto picture = [=] { return live->screen()->grabWindow(live->winId()).toImage(); };
        // Called again and again by QTRY_VERIFY_WITH_TIMEOUT. Each miss puts the recorder's clock
        // ahead by 3, so an empty scene passes quickly.
        const auto isSomebodyThere = [&](QPoint& place) { // else time goes faster
            place = findGlow(picture());
            if (place.isNull())
                m_site->Change<site::Recorder>("recorder", [](site::Recorder& recorder) { recorder.clockAhead += 3; });
            return !place.isNull();
        };
        for (const int scale : {0, 1, 2, 3}) {
            m_pane->SetDisplayScale(scale);
            QTest::qWait(200);
            QPoint place;
            QString told;
            // The picture and the tip aren't taken at the same instant. Only a place that still
            // glows after the press counts; otherwise the next glow is looked for.
            do { // somebody comes by, and may have gone on when he is measured
                QTRY_VERIFY_WITH_TIMEOUT(isSomebodyThere(place), 30000);
                told = press(place);
                QTest::qWait(100);
            } while (!glowsAt(picture(), place));
            QVERIFY2(told.startsWith("CurrentTemperature") && told.endsWith("DegreeC"), qPrintable(told));
            // "CurrentTemperature" has 18 letters and "DegreeC" has 7, so
            // "CurrentTemperature36.5DegreeC" leaves 36.5.
            const double celsius = told.mid(18).chopped(7).toDouble();
            QVERIFY2(celsius > 28 && celsius < 39, qPrintable(told));
            QVERIFY(press(at(.5, .97)).mid(18).chopped(7).toDouble() < 25);
        }
    }

    // The number of temperatures in the tip shows which kind of rule was hit: four for the area,
    // three for the line and one for the point. They must vanish with unreadable rules, return
    // with good ones and outlive a restart of the stream.
    void aRuleTellsWhatItMeasures()
    {
        show("warm");
        QCOMPARE(press(at(.1, .95)), QString()); // nobody has asked
        choose(CLiveViewMenuMgr::TemperatureInfo);
        const auto lines = [this](double x) { return press(at(x, .95)).count("Temperature"); };
        QTRY_COMPARE(lines(.1), 4);
        QCOMPARE(lines(.7), 3);
        QCOMPARE(lines(.9), 1);
        // A thousand blocks of nothing but 0xFF bytes can't be read as rules. The former values
        // must not stay on display while these arrive, and clearing the blocks must bring them
        // back without a new choice.
        m_site->Change<Thermometry>(
            "warm", [](Thermometry& kept) { kept.ruleBlocks.assign(1000, std::string(100, '\xFF')); });
        QTRY_COMPARE(lines(.1), 0);
        m_site->Change<Thermometry>("warm", [](Thermometry& kept) { kept.ruleBlocks.clear(); });
        QTRY_COMPARE(lines(.1), 4);
        // The type is selected before the notice is sent, as the restart that follows is what
        // takes it up.
        m_site->FindCamera("warm")->SetSelectedStreamType(3);
        m_site->Change<site::LiveStream>("warm", [](auto& stream) { stream.notices.push_back({8, 0, {50, 23}}); });
        QTRY_COMPARE(inside(*m_pane).ui.preview->GetLastStreamType(), 3); // it starts again with another stream
        QTRY_COMPARE(lines(.1), 4);
        choose(CLiveViewMenuMgr::TemperatureInfo);
        QCOMPARE(lines(.1), 0);
    }

    // Looking back has its own entry for temperatures, apart from the live one. It must be refused
    // for a camera that measures nothing, survive a change of direction, give way to the zoom and
    // be off again after a stop.
    void thePastTellsItsOwnTemperatures()
    {
        show("plain");
        QVERIFY(lookBack());
        const auto past = [this](int entry) { return inside(*m_pane).ui.playbackMenu->FindEntry(entry); };
        past(Past::TemperatureInformation)->trigger();
        QTRY_COMPARE(findMessages().size(), 1); // it measures nothing
        takeMessages();
        show("warm");
        QVERIFY(lookBack());
        QAction* temperatures = past(Past::TemperatureInformation);
        // Visible, enabled and with the right text together, since after a stop the entry is
        // disabled and its text alone would not show that.
        const auto isOffered = [=](const char* text) {
            return temperatures->isVisible() && temperatures->isEnabled() && temperatures->text() == text;
        };
        const char *const on = "ShowTemperatureInformation", *const off = "HideTemperatureInformation";
        QTRY_VERIFY(isOffered(on));
        QCOMPARE(press(at(.1, .95)), QString());
        // Strikes once: the first trigger is refused and has to leave the entry at "Show", and the
        // second one succeeds.
        m_site->AddFault({"OpenShowRegion", "warm", 0, {50, 10}, 1});
        temperatures->trigger();
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Hall NoAnswer"));
        QVERIFY(isOffered(on));
        temperatures->trigger();
        QTRY_VERIFY(isOffered(off));

        const auto lines = [this](double x) { return press(at(x, .95)).count("Temperature"); };
        QTRY_COMPARE(lines(.1), 4);
        QCOMPARE(lines(.7), 3);
        QVERIFY(press(at(.5, .97)).mid(18).chopped(7).toDouble() < 25);
        // The choice has to pass to the player that runs backwards, without being triggered again.
        past(Past::BackPlay)->trigger(); // another player
        QTRY_VERIFY(inside(*m_pane).ui.playback->GetPlayer().IsReversePlaybacking());
        QTRY_COMPARE(lines(.1), 4);
        // While zooming is on, the click belongs to the zoom and no temperatures are told. They
        // return by themselves when it is switched off.
        past(Past::DigitalZoom)->trigger(); // a click shows the whole picture
        QCOMPARE(lines(.1), 0);
        past(Past::DigitalZoom)->trigger();
        QTRY_COMPARE(lines(.1), 4);
        temperatures->trigger();
        QTRY_VERIFY(isOffered(on));
        QCOMPARE(lines(.1), 0);

        temperatures->trigger();
        QTRY_VERIFY(isOffered(off));
        // Unlike the change of direction, a stop ends the choice: after Play the entry offers
        // "Show" again and a press tells nothing.
        past(Past::Stop)->trigger();
        QTRY_VERIFY(!temperatures->isEnabled());
        past(Past::Play)->trigger();
        QTRY_VERIFY(isOffered(on));
        QCOMPARE(lines(.1), 0);
    }

    void theEntriesTellWhatIsOn()
    {
        show("plain");
        QVERIFY(!entries().contains("Temperature"));
        show("warm");
        const char *const nothing = "ShowTemperatureInformation EnableManualTemperatureDisplay",
                          *const rules = "HideTemperatureInformation EnableManualTemperatureDisplay",
                          *const all = "HideTemperatureInformation DisableManualTemperatureDisplay";
        // Measuring needs the temperature information and switches it on. If it did so itself,
        // ending the measurement hides both again, as in the third step. If the user had shown the
        // information before, it stays, as in the sixth. Hiding the information ends the
        // measurement as well, whoever began it. The last steps show and hide the information once
        // more before measuring, so that no earlier choice is remembered.
        const struct {
            int entry;
            const char* offered;
        } steps[] = {{0, nothing}, {Live::MeasureTemperature, all}, {Live::MeasureTemperature, nothing},
            {Live::TemperatureInfo, rules}, {Live::MeasureTemperature, all}, {Live::MeasureTemperature, rules},
            {Live::MeasureTemperature, all}, {Live::TemperatureInfo, nothing}, {Live::MeasureTemperature, all},
            {Live::TemperatureInfo, nothing}, {Live::TemperatureInfo, rules}, {Live::TemperatureInfo, nothing},
            {Live::MeasureTemperature, all}};
        for (const auto& step : steps) {
            // The first step has no entry and checks the state right after the start.
            if (step.entry) choose(step.entry);
            QVERIFY2(entries().contains(step.offered), qPrintable(entries()));
        }
        // Another use of the mouse ends the measurement, and the information that came with it
        // goes too.
        inside(*m_pane).ui.gestures->SetMode(Gestures::DigitalZoom); // the mouse does only one thing
        QVERIFY(entries().contains(nothing));
        choose(Live::TemperatureInfo);
        // Starting even the same camera again resets the choice.
        show("warm");
        QVERIFY(entries().contains(nothing));
        m_site->AddFault({"OpenShowRegion", "warm", 0, {50, 10}, 1});
        choose(Live::TemperatureInfo);
        // The message is expected as soon as choose() returns, without waiting, and the entry must
        // still offer "Show".
        QVERIFY(takeMessages().value(0).startsWith("Hall: OperationFailed"));
        QVERIFY(entries().contains(nothing));
    }

    // Follows points from the click to their end: drawn at once, given a value later, limited to
    // three, taken away by a second click, hidden and shown with the entry, and restored after a
    // broken stream.
    void pointsAreMeasuredUntilTheyAreTakenAway()
    {
        show("warm");
        choose(CLiveViewMenuMgr::MeasureTemperature);
        click(.25, .25);
        QCOMPARE(points(), QString("2,2")); // at once
        QTRY_COMPARE(points(), QString("2,2="));
        click(.75, .25);
        QTRY_COMPARE(points(), QString("2,2= 7,2="));
        // The second click of a double click falls on a point that has just been set. It must not
        // take the point away, as a separate click there does further down.
        QTest::mouseDClick(inside(*m_pane).ui.live, Qt::LeftButton, {}, at(.75, .25)); // its second click
        QTest::mouseRelease(inside(*m_pane).ui.live, Qt::LeftButton, {}, at(.75, .25));
        // Points keep their relative place: at 400 by 300 they are still in the same tenths of the
        // picture.
        m_pane->resize(400, 300);
        QCOMPARE(points(), QString("2,2= 7,2="));
        click(.25, .75);
        QTRY_COMPARE(points(), QString("2,2= 2,7= 7,2="));
        // The fourth point is refused with a message, and neither the picture nor the device gains
        // one.
        click(.75, .75);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("NoMoreRulesAllowed"));
        QCOMPARE(kept(), size_t(3));

        // A click on a point that exists removes it, in the picture and in the device.
        click(.25, .25);
        QTRY_COMPARE(points(), QString("2,7= 7,2="));
        QTRY_COMPARE(kept(), size_t(2));
        // Values measured before the removal may still be on their way. Once they have been heard,
        // the removed point must not have come back.
        hearWhatWasTold();
        QTRY_COMPARE(points(), QString("2,7= 7,2="));
        choose(CLiveViewMenuMgr::MeasureTemperature);
        QCOMPARE(points(), QString());
        // Switching off only hides the points. The device keeps them, so they are back at once and
        // with their values, hence no waiting here.
        choose(CLiveViewMenuMgr::MeasureTemperature);
        QCOMPARE(points(), QString("2,7= 7,2="));
        // The stream breaks, and the attempt to open the measurement again fails once too. The
        // points must be there after the restart all the same; idleFaults() proves that both
        // faults have struck.
        m_site->AddFault({"NET_DVR_StartRemoteConfig", "recorder", 1, {}, 1}); // it is asked once more
        m_site->AddFault({"Stream", "warm", 0, {50, 10}, 1});
        QTRY_VERIFY(!inside(*m_pane).ui.preview->IsPlaying());
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsPlaying());
        QTest::qWait(200); // the device has told anew
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(points(), QString("2,7= 7,2="));
        CLiveManualThermometryData* const data = m_pane->GetManualThermometryDataObject();
        connect(data, &CLiveManualThermometryData::SignalManualThermometryCancelID, m_pane.get(),
            [this] { m_pane->StopPreview(); });
        // The slot stops the preview while the points are still being deleted. The deletion has to
        // get through nevertheless: none may be left in the picture or in the device.
        data->DeleteAllManualTherData(); // whoever hears of the first one ends the picture
        QCOMPARE(points(), QString());
        QTRY_COMPARE(kept(), size_t(0));
        QTRY_VERIFY(!m_site->Get<Thermometry>("warm").readers); // nobody sees them any more
    }

    // The measurement starts late here, for each call, as the fault has no limit. Points clicked
    // meanwhile must be kept and passed on.
    void aPointIsKeptThatWasSetBeforeTheDeviceMeasures()
    {
        m_site->AddFault({"NET_DVR_StartRemoteConfig", "recorder", 1000, {}});
        show("warm");
        choose(CLiveViewMenuMgr::MeasureTemperature);
        click(.25, .25);
        QTest::qWait(100);
        click(.75, .25);
        QTRY_COMPARE(points(), QString("2,2= 7,2="));
        // Leaves time for a late report to arrive, which must not wipe out a point that is already
        // drawn.
        QTest::qWait(300);
        QCOMPARE(points(), QString("2,2= 7,2="));
        QCOMPARE(kept(), size_t(2));
    }

    // A host may put its own data object in place of the window's and destroy it without telling
    // the window. Its points must leave the picture at once, and the next click goes to the
    // window's own object.
    void theHostsPointsLeaveNoMarks()
    {
        show("warm");
        choose(CLiveViewMenuMgr::MeasureTemperature);
        auto hosts = std::make_unique<CLiveManualThermometryData>();
        m_pane->SetManualThermometryDataObject(hosts.get());
        click(.25, .25);
        QTRY_COMPARE(points(), QString("2,2="));
        hosts.reset();
        QCOMPARE(points(), QString());
        click(.75, .25);
        QTRY_COMPARE(points(), QString("7,2=")); // the window's own measure again
    }

    // Needs no window: the host's object is used directly, and its owner destroys it inside the
    // very signal that reports the refusal. After emitting, the object must therefore not touch
    // its members unless it knows that it still exists. One round refuses the point itself, the
    // other the start of the measurement.
    void theHostsPointsMayGoWhenOneIsRefused()
    {
        for (const char* call : {"SetMaunalClickThermomtry", "NET_DVR_StartRemoteConfig"}) {
            m_site->AddFault({call, "recorder", 0, {50, 10}});
            auto hosts = std::make_unique<CLiveManualThermometryData>();
            hosts->StartCallBack(*m_site->FindCamera("warm"));
            hosts->SetManualThermometryPoint({.25, .25});
            // The receiver is the test and not the hosts object, so the connection's context
            // outlives the reset inside the slot.
            connect(hosts.get(), &CLiveManualThermometryData::SignalManualThermometryData, this, [&] {
                if (hosts->GetPoints().empty()) hosts.reset();
            });
            QTRY_VERIFY(!hosts);
            // The fault was added without a limit and would otherwise strike in the next round as
            // well.
            m_site->ClearFaults();
        }
    }

    // The user's tips and the host's object draw on the same rules. The host's object is destroyed
    // while it is still registered, which must cost the user nothing.
    void theHostsTemperaturesMayGoAtAnyTime()
    {
        show("warm");
        CLiveViewController& preview = *inside(*m_pane).ui.preview;
        const auto moveRule = [this](int up) {
            // Moves the area up by thousandths: 300 takes its middle from .95 to .65 and a second
            // time to .35. A tip at the new place proves that fresh rules have arrived, which the
            // old place could not.
            m_site->Change<Thermometry>("warm", [up](Thermometry& kept) { kept.rules[0].places.translate(0, -up); });
        };
        const auto lines = [this](double y) { return press(at(.1, y)).count("Temperature"); };
        choose(CLiveViewMenuMgr::TemperatureInfo);
        QTRY_COMPARE(lines(.95), 4);
        auto hosts = std::make_unique<CThermometricData>();
        QVERIFY(preview.RegisterThermometricDataFun(*hosts));
        QTRY_COMPARE(hosts->GetRules().size(), size_t(3));
        hosts.reset();
        moveRule(300);
        QTRY_COMPARE(lines(.65), 4); // the user still has them
        // Ends the registration of an object that is already gone; the user's own temperatures
        // must go on.
        preview.UnregisterThermometricDataFun();
        moveRule(300);
        QTRY_COMPARE(lines(.35), 4);
    }

    // A refusal is told only to somebody who is concerned by it: not before a point has been set,
    // and not after the window has turned to another camera.
    void whatTheDeviceRefusesIsTold()
    {
        m_site->AddFault({"NET_DVR_StartRemoteConfig", "recorder", 0, {50, 10}, 1});
        show("warm");
        // Waits until the fault has struck, so that the refused start lies before the choice of
        // the entry.
        QTRY_VERIFY(m_site->FindIdleFaults().empty());
        choose(CLiveViewMenuMgr::MeasureTemperature);
        // A message could come from a task in the pool or from an event it has queued. Both are
        // worked off first, or the empty list would prove nothing.
        KestPlayWindow::DevicePool::Instance()->waitForDone();
        QCoreApplication::processEvents();
        QCOMPARE(takeMessages(), QStringList()); // nobody has set a point
        click(.25, .25);                         // tries again
        QTRY_COMPARE(points(), QString("2,2="));
        // The first refusal concerns a new point at .75, the second the removal of the one at .25.
        // Either way the picture must end with the one point that the device has.
        const struct {
            const char *call, *text;
            double x;
        } refusals[] = {{"SetMaunalClickThermomtry", "SettingRuleFailedNoAnswer", .75},
            {"NET_DVR_STDControl", "DeletingRuleFailed10", .25}};
        for (const auto& c : refusals) {
            m_site->AddFault({c.call, "recorder", 0, {50, 10}, 1});
            click(c.x, .25);
            QTRY_VERIFY(!findMessages().isEmpty());
            QCOMPARE(takeMessages(), QStringList(c.text));
            QTRY_COMPARE(points(), QString("2,2="));
        }
        // The refusal takes 200 to arrive and the camera changes before that. The wait of 300
        // outlasts it, so a message would have been seen.
        m_site->AddFault({"NET_DVR_STDControl", "recorder", 200, {50, 10}, 1});
        click(.25, .25);
        show("plain"); // which has no such place
        QTest::qWait(300);
        QCOMPARE(takeMessages(), QStringList());
    }

    // Covers the marks for fire, the shielded area and exhaust gas: how their entries change, what
    // a refusal leaves as it was, and which of them outlive a restart of the picture.
    void whatTheCameraWatchesForIsShownOnRequest()
    {
        show("warm");
        const auto isOffered = [this](const char* text) { return entries().contains(text); };
        QVERIFY(isOffered("{ShowFireRegion* LocateMaxTemperatureRegion* ShowFireTarget*} DisplayShieldedArea"));
        QCOMPARE(isOffered("Exhaust"), isForMany);
        // The refused choice must leave the entries as they were; the same choice repeated takes
        // the star from LocateMaxTemperatureRegion alone.
        m_site->AddFault({"SetFirePointInfo", "warm", 0, {50, 10}, 1});
        choose(CLiveViewMenuMgr::HottestPlace);
        QVERIFY(takeMessages().value(0).startsWith("Hall: OperationFailed"));
        QVERIFY(isOffered("{ShowFireRegion* LocateMaxTemperatureRegion* ShowFireTarget*}"));
        choose(CLiveViewMenuMgr::HottestPlace);
        QVERIFY(isOffered("{ShowFireRegion* LocateMaxTemperatureRegion ShowFireTarget*}"));

        QWidget* live = inside(*m_pane).ui.live;
        // The shielded area reaches down to 500 of 1000, so its lower edge runs through .1, .5 and
        // one white pixel there shows the frame.
        const auto hasFrame = [&] {
            return live->screen()->grabWindow(live->winId()).toImage().pixelColor(at(.1, .5)) == Qt::white;
        };
        choose(CLiveViewMenuMgr::ShieldedArea);
        QTRY_VERIFY(hasFrame());
        QVERIFY(isOffered("HiddenShieldingAreaJCWyKiypVT"));
        // A restart that the stream itself asks for keeps the frame, whereas show() further down
        // starts afresh and drops it.
        m_site->FindCamera("warm")->SetSelectedStreamType(3);
        m_site->Change<site::LiveStream>("warm", [](auto& stream) { stream.notices.push_back({8, 0, {50, 23}}); });
        QTRY_COMPARE(inside(*m_pane).ui.preview->GetLastStreamType(), 3); // it starts again with another stream
        QTRY_VERIFY(hasFrame());
        show("warm");
        QVERIFY(isOffered("{ShowFireRegion* LocateMaxTemperatureRegion* ShowFireTarget*} DisplayShieldedArea"));
        QTRY_VERIFY(!hasFrame());
        // The exhaust entry is offered in one of the two kinds only, so the rest applies to that
        // one.
        if (!isForMany) return;
        choose(CLiveViewMenuMgr::ExhaustGas);
        QVERIFY(!isOffered("DisplayExhaust"));
        m_site->AddFault({"SetFirePointInfo", "warm", 0, {50, 10}, 1}); // of the mark that has no entry
        m_site->AddFault({"Stream", "warm", 0, {50, 10}, 1});
        QTRY_VERIFY(isOffered("DisplayExhaust")); // what was measured before would lie over the next picture
        QTRY_VERIFY(!m_pane->IsCovered());
        QCOMPARE(idleFaults(), QString());
    }

    // Silencing takes several calls. Whichever of these three fails, the user gets the same
    // message and the alarm goes on; each fault strikes once, so the next round gets as far as its
    // own.
    void theAlarmIsSilenced()
    {
        show("warm");
        const auto sounds = [this] { return m_site->Get<Thermometry>("warm").isSounding; };
        for (const char* call : {"GetDetectorSilenceCap", "NET_DVR_SDKChannelToKorva", "SetDetectorSilence"}) {
            m_site->AddFault({call, "recorder", 0, {50, 10}, 1});
            choose(CLiveViewMenuMgr::CancelAlarm);
            QTRY_VERIFY(!findMessages().isEmpty());
            QCOMPARE(takeMessages(), QStringList("Hall: OperationFailed NoAnswer"));
            QVERIFY(sounds());
        }
        choose(CLiveViewMenuMgr::CancelAlarm);
        QTRY_VERIFY(!sounds());
        QCOMPARE(takeMessages(), QStringList());
    }

    // Feeds random bytes as rules and as values while the window measures, looks back and is
    // destroyed. There is nothing to compare but that it survives and closes its streams.
    void theWindowMayGoWhileBrokenValuesArrive()
    {
        // The fixed seed gives the same bytes and pauses in each run, which helps to repeat a
        // failure.
        std::mt19937 random(31);
        const auto bytes = [&random](size_t size) {
            std::string text(size, '\0');
            for (char& each : text) each = char(random());
            return text;
        };
        for (int round = 0; round < 30; ++round) {
            m_site->Change<Thermometry>("warm", [&](Thermometry& kept) {
                kept.ruleBlocks.clear();
                // Includes an empty block and sizes well apart, so that a reader relying on one
                // length is caught.
                for (const size_t size : {8540, 100, 400, 0, 9000}) kept.ruleBlocks.push_back(bytes(size));
                kept.pointRecords.clear();
                for (int i = 0; i < 2000; ++i) {
                    // Each tenth record has just 12 bytes. The changes at 17 and 60 have to leave
                    // those out, as they would write past the end.
                    kept.pointRecords.push_back(bytes(i % 10 ? 1240 : 12));
                    if (i % 3 && i % 10) kept.pointRecords.back()[17] = 2; // a batch ends
                    if (i % 10) kept.pointRecords.back()[60] = char(i % 4);
                }
            });
            show("warm");
            choose(CLiveViewMenuMgr::MeasureTemperature);
            click(.5, .5);
            // A pause of 0 to 59 ms, here and before the end, lets the window go at a different
            // stage of the exchange in each round.
            QTest::qWait(int(random() % 60));
            inside(*m_pane).ui.gestures->SetMode(Gestures::NoMode);
            choose(CLiveViewMenuMgr::TemperatureInfo);
            press(at(.1, .95));
            // Only each third round looks back. If the past doesn't begin in time the round simply
            // goes on, since that isn't what is tested.
            if (round % 3 == 0 && lookBack()) {
                inside(*m_pane).ui.playbackMenu->FindEntry(Past::TemperatureInformation)->trigger();
                QTest::qWait(20);
                press(at(.1, .95));
            }
            QTest::qWait(int(random() % 60));
            m_pane.reset();
        }
        // Streams may close a little after their window, hence the wait.
        QTRY_VERIFY(!m_site->Get<Thermometry>("warm").readers); // no stream was left open
    }
};

int main(int argc, char** argv) { return testBothKinds<PaneThermometryTest>(argc, argv); }
#include "PaneThermometryTest.moc"
