// The tool bar over a live picture: when it is there, which buttons it has, and that settings take effect at once.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/LiveStream.h"
#include "Site/Outputs.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "Support/BothKinds.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include "ui/LiveView/StreamPlayToolBar.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QLineEdit>
#include <QMenu>
#include <QSignalSpy>
#include <QTest>

using Live = CLiveViewMenuMgr;
using Past = KestPlayWindow::PlaybackMenuParam;
using Bar = CStreamPlayToolBar;
using Entries = QList<Live::LiveViewActionType>;

// Drives a real play window with a simulated mouse. A test usually calls show(), which builds the
// window, starts a camera and moves the pointer in, and then compares seen(), a line of text for
// the whole bar, or looks up single buttons by their tool tips. The site is loaded anew before
// each test and the window destroyed after it.
class ToolBarTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Owned here, except where a test hands the window to a parent. It may be null after a test,
    // and cleanup() allows for that.
    std::unique_ptr<PaneWindow> m_pane;
    QList<int> m_chosen; // entries

    // Builds a new window for each call. The old one is destroyed only once the new one exists, as
    // the assignment replaces it.
    void show(const Entries& entries, const char* camera = "door")
    {
        m_pane = makePlayWindow(nullptr, entries,
            {Past::Screenshot, Past::Recording, Past::DigitalZoom, Past::Download, Past::SwitchToLiveView});
        m_pane->move(100, 400);
        m_chosen.clear();
        connect(inside(*m_pane).ui.liveMenu, &CLiveViewMenuMgr::SignalLiveViewActionTriggered,
            [this](int entry) { m_chosen += entry; });
        // The pointer may still be where the last window had it. It must be outside first, so that
        // point() below makes it enter.
        leave();
        start(camera);
        point(QPoint(50, 50));
    }
    // A failed check in here ends only this helper. The test that called it is marked as failed
    // but runs on.
    void start(const char* camera)
    {
        QVERIFY(m_pane->StartPreview(camera));
        QTRY_VERIFY(inside(*m_pane).ui.source->IsPlaying());
    }
    // Coordinates count from the window's corner. The events are processed at once, so that the
    // bar has already reacted when the next line looks at it.
    void point(const QPoint& place) const // with the mouse, in the window
    {
        QCursor::setPos(m_pane->mapToGlobal(place));
        QCoreApplication::processEvents();
    }
    // With the window at (100, 400) this is (10, 310) on the screen: outside the window, but still
    // a place the pointer can go to.
    void leave() const { point(QPoint(-90, -90)); }
    // There may be no bar at all, which counts as not shown.
    bool isShown() const { return inside(*m_pane).ui.bar && inside(*m_pane).ui.bar->isVisible(); }
    // Finds a button by its exact tool tip and only while it can be seen; one behind closed dots
    // gives null, as does an unknown text.
    QToolButton* button(const QString& text) const
    {
        for (auto* button : m_pane->findChildren<QToolButton*>())
            if (button->toolTip() == text && button->isVisible()) return button;
        return nullptr;
    }
    // From left to right; "_" an empty place, "|" the line, "..." before what stands behind the dots.
    QString seen() const
    {
        if (!isShown()) return "nothing";
        // The keys are x positions, so the maps sort the widgets from left to right whatever order
        // they were created in.
        QMap<int, QString> bar, behind;
        const auto bars = m_pane->findChildren<CStreamPlayToolBar*>(); // live, and recorded
        // The bool serves as the index: 0 for the live bar, 1 for the recorded one.
        const auto* toolBar = bars[m_pane->IsInstantPlaybacking()];
        for (const auto* widget : toolBar->findChildren<QWidget*>()) {
            // Buttons are known by having a tool tip, the line by its object name. Other children,
            // such as containers, are passed over.
            const bool isLine = widget->objectName() == "m_pSeparator", isButton = !widget->toolTip().isEmpty();
            // Visibility is asked relative to the parent, so buttons behind the dots count even
            // while the panel that holds them is closed.
            if ((!isLine && !isButton) || !widget->isVisibleTo(widget->parentWidget())) continue;
            // A button that sticks out of its parent replaces the whole result, so that the
            // comparison fails and names it.
            if (!widget->parentWidget()->rect().contains(widget->geometry())) return widget->toolTip() + " is cut off";
            (widget->parentWidget() == toolBar ? bar : behind)[widget->x()] = isLine ? "|" : widget->toolTip();
        }
        // Places are counted from the right edge in steps of 29, down to the line or, without one,
        // to the leftmost button. A bar 318 wide has them at 293, 264, 235 and so on; one without
        // a button there becomes "_". So a bar that doesn't end at its right edge fails, too.
        // firstKey() needs at least one entry in the map.
        for (int place = toolBar->width() - 25, first = bar.key("|", bar.firstKey()); place > first; place -= 29)
            if (!bar.contains(place)) bar[place] = "_";
        // The key is larger than any x in these windows, which puts the dots last.
        if (!behind.isEmpty()) bar[9999] = "... " + QStringList(behind.values()).join(" ");
        // The tool tip of the download names a span of time that changes with the clock. Without
        // it the text can be compared.
        static const QRegularExpression span(" [\\d:]{8} – [\\d:]{8}"); // that would be fetched now
        return QStringList(bar.values()).join(" ").remove(span);
    }

private slots:
    // Runs once before all tests, as the host has to be set before the first window is made.
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        // LoadSite() returns what went wrong, or an empty text. The cameras differ in what their
        // devices offer: "door" has voice, outputs and special features, "mute" has no voice, the
        // stations differ in their access, and "lock" has a category of its own. The expected
        // buttons below follow from that.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "voice": {},
                                    "outputs": [{"id": "horn", "name": "Horn"}]},
                                   {"id": "mute", "name": "Mute"},
                                   {"id": "station", "name": "Station", "type": 603, "category": 14, "voice": {}, "access": {}},
                                   {"id": "bell", "name": "Bell", "type": 603, "access": {"intercom": true}},
                                   {"id": "plain", "name": "Plain", "type": 603},
                                   {"id": "vault", "name": "Vault", "streamKey": "lighthouse"},
                                   {"id": "lock", "name": "Lock", "category": 102}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder",
                                "features": ["thermal", "fisheye", "eagleEye"],
                               "abilities": {"EventAbility": {"track": {"supported": true}}}},
                           {"id": "zero", "name": "Zero", "deviceID": "recorder", "kind": 2},
                           {"id": "count", "name": "Counting", "deviceID": "recorder", "analyses": "door"},
                           {"id": "silent", "name": "Silent", "deviceID": "mute"},
                           {"id": "porch", "name": "Porch", "deviceID": "station"},
                           {"id": "street", "name": "Street", "deviceID": "bell"},
                           {"id": "yard", "name": "Yard", "deviceID": "plain"},
                           {"id": "safe", "name": "Safe", "deviceID": "vault"},
                           {"id": "gate", "name": "Gate", "deviceID": "lock"}]}]})"),
            QString());
    }
    // The window goes first, so that messages it leaves on closing are taken as well. Only then
    // must there be no faults left over.
    void cleanup()
    {
        m_pane.reset();
        takeMessages();
        QCOMPARE(idleFaults(), QString());
    }

    void itIsThereWhileItCanBeUsed()
    {
        show({Live::Screenshot});
        QVERIFY(isShown());
        // One pixel stays free on either side of a window 320 wide, hence 318.
        QCOMPARE(inside(*m_pane).ui.bar->geometry(), QRect(1, 154 + m_pane->GetPictureMargin(), 318, 24));
        leave();
        QVERIFY(!isShown());
        // Taken while the bar is hidden, to compare with the picture once the bar is back.
        const QRect picture = inside(*m_pane).ui.live->geometry();
        point({50, 50});
        QVERIFY(isShown());
        QCOMPARE(inside(*m_pane).ui.live->geometry(), picture); // it doesn't jump

        // The switch of the window and the setting of the site each hide the bar on their own, and
        // both work while the pointer rests inside.
        m_pane->SetShowToolBarOnHover(false);
        QVERIFY(!isShown());
        m_pane->SetShowToolBarOnHover(true);
        QVERIFY(isShown());
        m_site->SetSetting("playWindowToolBar", false);
        QVERIFY(!isShown());
        m_site->SetSetting("playWindowToolBar", true);
        QVERIFY(isShown());

        // While the window tells of a fault in place of the picture, there is nothing the buttons
        // could act on, even with the pointer inside.
        m_site->AddFault({"Stream", "door", 0, {50, 10}, 1});
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        QVERIFY(!isShown());
        QTRY_VERIFY(isShown()); // the picture is back
        // This camera's device has a stream key, so the window asks for it in a field, and the bar
        // gives way to that.
        m_pane->StartPreview("safe");
        QTRY_VERIFY(m_pane->findChild<QLineEdit*>());
        QVERIFY(!isShown());
        start("door");
        QVERIFY(isShown());
        m_site->Change<site::LiveStream>("door", [](site::LiveStream& stream) { stream.notices = {{25, 3}}; });
        QTRY_VERIFY(m_pane->findChild<QPushButton*>("m_pContinueBtn"));
        QVERIFY(!isShown());
        // Moving the mouse must not bring the bar back while the window waits for its button to be
        // pressed.
        point({60, 60});
        QVERIFY(!isShown());
    }

    void aPictureAboveItKeepsItsShape()
    {
        if (!isForMany) return; // over a single picture it comes with the mouse
        show({Live::Screenshot, Live::NextCamera, Live::AlarmOutputControl});
        auto* window = static_cast<CStreamPlayWindow*>(m_pane.get());
        // Docked, the bar stays without the mouse and the picture is fitted into the room above
        // it. This holds for the layout of nine used here, but not for sixteen, as the end of this
        // test shows.
        m_site->SetSetting("toolBarDocked", true);
        window->SetLayoutWindowCount(9);
        leave();
        // Returns width divided by height, or 0 if the bar is hidden, the picture leaves the room
        // above the bar, or it fills that room in neither direction. As 0 is no wanted shape, each
        // of these fails the comparison.
        const auto shape = [&](const QWidget* picture) { // nothing is lost
            const QRect room(1, 0, m_pane->width() - 2, inside(*m_pane).ui.bar->y()), place = picture->geometry();
            const bool isFitted = place.width() == room.width() || place.height() == room.height();
            return isShown() && room.contains(place) && isFitted ? double(place.width()) / place.height() : 0.;
        };
        const auto look = [&](const QWidget* picture) {
            // Scale 1 is to give 4:3 and scale 2 16:9. The tolerance of .01 is for sizes rounded
            // to whole pixels.
            for (const double wanted : {4 / 3., 16 / 9.}) {
                m_pane->SetDisplayScale(wanted < 1.5 ? 1 : 2);
                QVERIFY(qAbs(shape(picture) - wanted) < .01);
            }
            // Scale 0 stretches the picture down to the bar. QRect::bottom() is the last row
            // inside, hence the - 1.
            m_pane->SetDisplayScale(0);
            QCOMPARE(picture->geometry().bottom(), inside(*m_pane).ui.bar->y() - 1);
        };
        look(inside(*m_pane).ui.live);
        // The outputs vanish while the window is open, and the button has to follow without a new
        // start of the camera.
        m_site->Change<site::OutputStore>("recorder", [](site::OutputStore& store) { store.outputs.clear(); });
        point({50, 50});
        QVERIFY(!button("AlarmOutputControl")); // nor would the menu offer it
        leave();
        m_pane->StartInstantPlayback(m_pane->GetPreviewCamera(), 60);
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        // Twice the usual height, so the room above shrinks, and the shapes have to be right in it
        // as well.
        QCOMPARE(inside(*m_pane).ui.bar->height(), 48); // the time line is there, too
        look(inside(*m_pane).ui.playback);
        m_pane->ReturnToLiveView();
        look(inside(*m_pane).ui.live);
        QVERIFY(m_pane->StartTurns({"door", "porch"}, {0, 0}, 60));
        QVERIFY(isShown());
        m_site->SetSetting("playWindowToolBar", false); // the buttons of the turns come with the mouse
        QVERIFY(!isShown());
        m_site->SetSetting("playWindowToolBar", true);
        // In sixteen windows the bar is no longer docked. With the pointer outside it disappears,
        // and the picture gets the whole height back.
        window->SetLayoutWindowCount(16);
        QVERIFY(!isShown());
        QCOMPARE(inside(*m_pane).ui.live->height(), m_pane->height());
        m_site->SetSetting("toolBarDocked", {});
    }

    void tabReachesOnlyWhatStays()
    {
        if (!isForMany) return;
        show({Live::Screenshot, Live::StartRecording});
        // Without an active window Qt delivers no focus, and the checks below would say nothing.
        QVERIFY(QTest::qWaitForWindowActive(m_pane.get()));
        // Begins at the window each time, so the result is the first stop of the Tab key and
        // doesn't depend on earlier calls.
        const auto reached = [&] {
            m_pane->setFocus();
            QTest::keyClick(m_pane.get(), Qt::Key_Tab);
            return QApplication::focusWidget();
        };
        QVERIFY(isShown());
        QCOMPARE(reached(), m_pane.get()); // the bar comes and goes with the mouse
        m_site->SetSetting("toolBarDocked", true);
        static_cast<CStreamPlayWindow*>(m_pane.get())->SetLayoutWindowCount(9);
        leave();
        QVERIFY(isShown());
        QCOMPARE(reached(), button("Screenshot"));
        // Qt passes the focus of a hidden widget on to the next in the tab order, here the record
        // button, where a key meant for the first one would start a recording.
        reached()->hide();                                   // as with a camera that lacks it
        QCOMPARE(QApplication::focusWidget(), m_pane.get()); // not the next button, which records
        m_site->SetSetting("toolBarDocked", {});
    }

    void itHasWhatTheMenuAndTheUserWant()
    {
        // An empty list is a choice, namely no buttons; an unset value stands for the default
        // ones.
        const QVariantList none;
        const Entries usual{Live::Screenshot, Live::StartRecording, Live::Stream};
        const Entries zooms{Live::StopLiveView, Live::Screenshot, Live::StartRecording, Live::OpenPTZControl,
            Live::OpenDigitalZoom, Live::AudioOn};
        // In the wanted order the named buttons come first and the others follow. Left of the line
        // the count runs from the line outwards: with Panorama, Recording, Fisheye the panorama
        // stands next to the line and the fisheye beyond it, while recording leads on the right.
        // The line itself needs buttons on both sides. An empty list of entries gives the default
        // ones.
        const struct {
            Entries entries;
            QVariant buttons, order;
            const char *camera, *seen;
        } cases[] = {
            {zooms, {}, {}, "door", "OpenDigitalZoom Screenshot StartRecording"},
            {zooms, {}, {}, "gate", "Screenshot StartRecording"}, // a lock has no zoom
            {usual, {}, QVariantList{Bar::Stream, Bar::Recording}, "door", "Stream StartRecording Screenshot"},
            {usual, QVariantList{Bar::Recording, 3}, {}, "door", "StartRecording"},
            {usual, none, {}, "door", "nothing"},
            {{Live::AudioOn}, {}, {}, "door", "nothing"},
            {{}, {}, {}, "count", "Screenshot StartRecording SwitchToInstantPlayback"},
            {{}, QVariantList{Bar::Stop, Bar::Snapshot}, {}, "count", "StopLiveView Screenshot"},
            {{Live::StopLiveView, Live::Screenshot}, QVariantList{Bar::Stop, Bar::Snapshot}, {}, "door", "Screenshot"},
            // What only some cameras have stands apart, and counts from the line.
            {{Live::Screenshot, Live::StartRecording, Live::FisheyeExpansion, Live::PanoramicView, Live::ShieldedArea},
                {}, {}, "door", "DisplayShieldedArea PanoramicView FisheyeExpansion | Screenshot StartRecording"},
            {{Live::Screenshot, Live::StartRecording, Live::FisheyeExpansion, Live::PanoramicView}, {},
                QVariantList{Bar::Panorama, Bar::Recording, Bar::Fisheye}, "door",
                "FisheyeExpansion PanoramicView | StartRecording Screenshot"},
            {{Live::Screenshot, Live::FisheyeExpansion}, {}, {}, "gate", "Screenshot"},
            {{Live::Screenshot, Live::AlarmOutputControl}, {}, {}, "silent", "Screenshot"}, // it has none
            {{Live::FisheyeExpansion, Live::ShieldedArea}, {}, {}, "door", "DisplayShieldedArea FisheyeExpansion"},
        };
        for (const auto& c : cases) {
            // Both settings are made before the window exists, and an unset value in a row also
            // clears what the row before has left.
            m_site->SetSetting("toolBarButtons", c.buttons);
            m_site->SetSetting("toolBarOrder", c.order);
            show(c.entries, c.camera);
            // Waits, since some buttons appear only when the camera has told what it can do.
            QTRY_COMPARE(seen(), QString(c.seen));
        }
    }

    void buttonsKeepTheirPlacesFromCameraToCamera()
    {
        // One window serves all the rows, since a change of camera or width must rearrange an
        // existing bar.
        show({Live::Screenshot, Live::StartRecording, Live::StartAudio, Live::OpenDigitalZoom,
            Live::SwitchToInstantPlayback, Live::Stream, Live::FisheyeExpansion, Live::PanoramicView, Live::OpenLock,
            Live::Locks, Live::LockOperations});
        // Buttons line up at the right edge, and those a camera may lack stand further left. So
        // the last four are at the same places for "door", "silent" and "porch". A window 122 wide
        // has a bar of 120 with places at 95, 66 and 37, so three buttons fit and the rest go
        // behind the dots. The line goes with them once common buttons have to move there.
        const struct {
            const char *order, *camera;
            int width;
            const char* seen;
        } cases[] = {
            {"", "door", 320,
                "PanoramicView FisheyeExpansion | OpenDigitalZoom StartAudio Screenshot StartRecording "
                "SwitchToInstantPlayback Stream"},
            {"", "silent", 320, "OpenDigitalZoom Screenshot StartRecording SwitchToInstantPlayback Stream"},
            {"", "porch", 320, "LockOperations | StartAudio Screenshot StartRecording SwitchToInstantPlayback Stream"},
            {"", "zero", 320, "FisheyeExpansion | OpenDigitalZoom StartAudio Screenshot StartRecording"},
            // The same in the windows of sixteen.
            {"", "door", 214,
                "| OpenDigitalZoom StartAudio Screenshot StartRecording SwitchToInstantPlayback Stream ... "
                "PanoramicView FisheyeExpansion"},
            {"", "porch", 122,
                "StartRecording SwitchToInstantPlayback Stream ... LockOperations | StartAudio Screenshot"},
            {"as the user wants", "porch", 320,
                "LockOperations | Stream Screenshot StartRecording StartAudio SwitchToInstantPlayback"},
        };
        for (const auto& c : cases) {
            // The text only tells whether there is an order. "porch" has no zoom button, so just
            // the stream moves to the front.
            m_site->SetSetting("toolBarOrder", *c.order ? QVariant(QVariantList{Bar::Stream, Bar::Zoom}) : QVariant());
            m_pane->resize(c.width, 120);
            start(c.camera);
            QTRY_COMPARE(seen(), QString(c.seen));
            const QWidget* bar = inside(*m_pane).ui.bar; // its ground reaches the edge
            // The mask is set a little later than the buttons. right() is the last column inside,
            // hence the - 1.
            QTRY_COMPARE(bar->mask().boundingRect().right(), bar->width() - 1);
        }
        m_site->SetSetting("toolBarOrder", {});
    }

    void overThePastItHasOtherButtons()
    {
        show({Live::Screenshot, Live::Stream});
        m_pane->StartInstantPlayback(m_pane->GetPreviewCamera(), 60);
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        leave(); // it comes back after the wait for the recorder
        point({50, 50});
        QTRY_COMPARE(seen(), QString("Screenshot StartRecording OpenDigitalZoom Download SwitchToLiveView"));
        // One setting serves both bars, but each has its own values: the snapshot chosen here is
        // that of the live bar and is missing over the recording. The way back to live stays
        // although the list doesn't name it.
        m_site->SetSetting("toolBarButtons", QVariantList{Bar::Snapshot, Bar::RecordedDownload});
        QCOMPARE(seen(), QString("Download SwitchToLiveView"));
        m_pane->ReturnToLiveView();
        QCOMPARE(seen(), QString("Screenshot"));
        m_site->SetSetting("toolBarButtons", {});
    }

    void overTheViewsOfAFisheyeItChoosesAndClosesThem()
    {
        show({Live::Screenshot, Live::FisheyeExpansion, Live::ChooseViews});
        QTRY_COMPARE(seen(), QString("FisheyeExpansion | Screenshot"));
        // This click opens the views; the bar then has to offer their mode and a way to close
        // them, and afterwards the same buttons as before.
        QTest::mouseClick(button("FisheyeExpansion"), Qt::LeftButton);
        QTRY_VERIFY(button("ExpandingMode") && button("Close views"));
        QTest::mouseClick(button("Close views"), Qt::LeftButton);
        QTRY_COMPARE(seen(), QString("FisheyeExpansion | Screenshot"));
    }

    void thePictureIsSeenBesideItsButtons()
    {
        show({Live::Screenshot, Live::StartRecording});
        m_pane->resize(600, 200);
        const QWidget* bar = inside(*m_pane).ui.bar;
        // Probes one point near the top of the bar. Outside its mask a widget neither paints nor
        // takes the mouse, so the picture shows there.
        const auto covers = [&](int x) { return bar->mask().contains(QPoint(x, 5)); };
        // The bar is 598 wide and its two buttons begin at 573 and 544. So 590 is on a button,
        // while 300 and 5 lie over the free picture.
        QTRY_VERIFY(covers(590) && !covers(300) && !covers(5));
        m_pane->StartInstantPlayback(m_pane->GetPreviewCamera(), 60);
        QTRY_VERIFY(m_pane->IsInstantPlaybacking());
        leave(); // it comes back after the wait for the recorder
        point({50, 50});
        // An empty region from mask() means that no mask is set, so the whole widget is there.
        QTRY_VERIFY(bar->mask().isEmpty()); // the time line needs all of it
        const QSignalSpy selected(m_pane.get(), &PaneWindow::SignalPlayWindowSelected);
        auto* line = bar->findChild<KestGUIToolkit::CMultiTimeSlider*>();
        const QImage before = line->grab().toImage();
        QTRY_VERIFY(line->grab().toImage() != before); // the time goes on
        // A click on the time line also selects the window, once, just as one on a button does.
        QTest::mouseClick(line, Qt::LeftButton);
        QCOMPARE(selected.count(), 1);
        m_pane->ReturnToLiveView();
        QTRY_VERIFY(covers(590) && !covers(300));
    }

    void itFollowsCamerasThatTakeTurns()
    {
        show({Live::NextCamera, Live::Screenshot, Live::OpenDigitalZoom, Live::StartAudio, Live::FisheyeExpansion,
            Live::OpenLock, Live::Locks, Live::LockOperations});
        QVERIFY(m_pane->StartTurns({"door", "porch"}, {0, 0}, 60));
        // Each round checks the buttons of the current camera and then clicks on to the next. The
        // third finds the first camera again, as two cameras take turns.
        for (const char* const places : {"Next camera FisheyeExpansion | OpenDigitalZoom StartAudio Screenshot",
                 "Next camera LockOperations | StartAudio Screenshot",
                 "Next camera FisheyeExpansion | OpenDigitalZoom StartAudio Screenshot"}) {
            QTRY_COMPARE(seen(), QString(places));
            QTest::mouseClick(button("Next camera"), Qt::LeftButton);
        }
    }

    void locksOpenWhatTheirStationHas()
    {
        const Entries all{Live::OpenLock, Live::Locks, Live::LockOperations};
        // The button needs its own entry and at least one lock that the menu would offer. A
        // station with several locks lists them; another has the single entry to open.
        const struct {
            Entries entries;
            const char *camera, *offered;
        } cases[] = {
            {all, "street", "Lock1 Lock2"}, {all, "yard", "OpenLock"}, {all, "door", ""},
            {{Live::OpenLock, Live::LockOperations}, "yard", "OpenLock"},
            {{Live::LockOperations}, "yard", ""},        // the menu has none either
            {{Live::OpenLock, Live::Locks}, "yard", ""}, // the window doesn't want the button
        };
        for (const auto& c : cases) {
            show(c.entries, c.camera);
            if (!*c.offered) {
                // That something doesn't appear can't be waited for, so the station gets a moment
                // to answer before the check.
                QTest::qWait(50);
                QCOMPARE(seen(), QString("nothing"));
                continue;
            }
            QTRY_COMPARE(seen(), QString("LockOperations")); // the station has answered
            QTest::mouseClick(button("LockOperations"), Qt::LeftButton);
            const auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
            QVERIFY(menu);
            QStringList offered;
            for (const QAction* action : menu->actions())
                if (action->isVisible()) offered += action->text();
            QCOMPARE(offered.join(' '), QString(c.offered));
        }
    }

    void itStaysWhileAlarmOutputsAreSwitched()
    {
        show({Live::Screenshot, Live::AlarmOutputControl});
        QCOMPARE(seen(), QString("AlarmOutputControl | Screenshot"));
        QTest::mouseClick(button("AlarmOutputControl"), Qt::LeftButton);
        QTRY_VERIFY(inside(*m_pane).ui.outputs && inside(*m_pane).ui.outputs->isVisible());
        // The panel is a window of its own with a position on the screen, so the bar's rectangle
        // is converted to the screen before comparing. The panel must not cover the button that
        // opened it.
        QVERIFY(!inside(*m_pane).ui.outputs->geometry().intersects(
            {inside(*m_pane).ui.bar->mapToGlobal({}), inside(*m_pane).ui.bar->size()}));
        // The pointer has left, yet the open panel holds the bar. When the panel closes, the bar
        // has no reason left and goes, too.
        leave();
        QVERIFY(isShown());
        QEvent left(QEvent::Leave); // the simulated screen takes the pointer for one in the window below
        QCoreApplication::sendEvent(inside(*m_pane).ui.outputs, &left);
        QVERIFY(!inside(*m_pane).ui.outputs->isVisible());
        QVERIFY(!isShown());
    }

    void whatDoesNotFitStandsBehindTheDots()
    {
        show({Live::Screenshot, Live::StartRecording, Live::AutoTracking, Live::Stream, Live::SwitchToInstantPlayback,
            Live::StartAudio, Live::FisheyeExpansion, Live::PanoramicView, Live::MeasureTemperature,
            Live::LinkToAccessControlPoint, Live::ShieldedArea});
        // The bar is now 198 wide, with places at 173, 144, 115, 86 and 57: five buttons fit and
        // the other six stand behind the dots.
        m_pane->resize(200, 120);
        QCOMPARE(inside(*m_pane).ui.bar->geometry(), QRect(1, 96 - m_pane->GetPictureMargin(), 198, 24));
        QTRY_COMPARE(seen(), // the camera has told that it can follow people
            QString("| StartAudio Screenshot StartRecording SwitchToInstantPlayback Stream ... DisplayShieldedArea "
                    "LinkToAccessControlPoint EnableManualTemperatureDisplay PanoramicView EnableAuto-traking "
                    "FisheyeExpansion"));
        // Found by its object name, since the dots are no entry of the menu. Only after this click
        // are the buttons behind them visible to button().
        QTest::mouseClick(m_pane->findChild<QToolButton*>("m_pExtendBtn"), Qt::LeftButton);
        QCursor::setPos(button("PanoramicView")->mapToGlobal({5, 5})); // outside the window
        QCoreApplication::processEvents();
        QVERIFY(isShown());
        QTest::mouseClick(button("PanoramicView"), Qt::LeftButton);
        // The whole list is compared, so a second signal for the same click would fail as well.
        QTRY_COMPARE(m_chosen, QList<int>{Live::PanoramicView});
    }

    void aWindowMayGoWithButtonsBehindTheDots()
    {
        auto host = std::make_unique<QWidget>();
        host->setGeometry(100, 400, 200, 120);
        // The host is the parent and will delete the window, although m_pane holds it as well for
        // the time being.
        m_pane = makePlayWindow(host.get(),
            {Live::Screenshot, Live::StartRecording, Live::Stream, Live::SwitchToInstantPlayback, Live::StartAudio,
                Live::FisheyeExpansion, Live::PanoramicView, Live::MeasureTemperature, Live::ShieldedArea});
        m_pane->resize(200, 120);
        host->show();
        leave();
        start("door");
        point(QPoint(50, 50));
        QTRY_VERIFY(seen().contains("..."));
        m_pane->StopPreview();
        // Gives up ownership before the host goes; otherwise the window would be deleted twice.
        // From here on m_pane is null, and cleanup() has nothing to destroy.
        m_pane.release();
        host.reset();
    }

    void aClickIsThatOfItsEntry()
    {
        show({Live::StartRecording, Live::Stream});
        QSignalSpy selected(m_pane.get(), &PaneWindow::SignalPlayWindowSelected);
        // Kept to see that the picture of the button changes with the recording and comes back
        // afterwards.
        const QImage idle = button("StartRecording")->icon().pixmap(18).toImage();
        QTest::mouseClick(button("StartRecording"), Qt::LeftButton);
        // It is found under its new tool tip, as the same place now offers to stop.
        QTRY_VERIFY(button("StopRecording"));
        QVERIFY(button("StopRecording")->icon().pixmap(18).toImage() != idle);
        QCOMPARE(selected.count(), 1);
        // The click must leave the focus with the window, not with the button.
        QVERIFY(m_pane->hasFocus());
        QTest::mouseClick(button("StopRecording"), Qt::LeftButton);
        QTRY_VERIFY(button("StartRecording"));
        QCOMPARE(button("StartRecording")->icon().pixmap(18).toImage(), idle);
        QTRY_VERIFY(!findMessages().isEmpty()); // the record
    }

    void aDoubleClickBeginsOneRecording()
    {
        show({Live::StartRecording});
        QToolButton* record = button("StartRecording");
        const auto send = [record](QEvent::Type type) {
            QMouseEvent event(type, {9, 9}, Qt::LeftButton, Qt::LeftButton, {});
            QApplication::sendEvent(record, &event);
        };
        // Qt reports a double click as press, release, double click, release. By default a widget
        // treats the third like another press, which would end the recording that the first click
        // began.
        for (const auto press : {QEvent::MouseButtonPress, QEvent::MouseButtonDblClick}) {
            send(press);
            send(QEvent::MouseButtonRelease);
        }
        QTRY_VERIFY(inside(*m_pane).ui.preview->IsLocalRecording());
    }

    void itStaysWhileItsMenuIsOpen()
    {
        show({Live::Screenshot, Live::Stream});
        for (const bool isInside : {false, true}) {
            // The click goes to the native window, not to the button, so that its second half
            // reaches the menu that the first has opened.
            const QPoint place = button("Stream")->mapTo(m_pane.get(), {10, 10});
            QTest::mouseDClick(m_pane->windowHandle(), Qt::LeftButton, {}, place); // its second click closes nothing
            auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
            QVERIFY(menu);
            QCOMPARE(menu->actions().size(), 11);
            // If the menu covered the button, the second click would land on one of its entries.
            QVERIFY(!menu->geometry().intersects({button("Stream")->mapToGlobal({}), button("Stream")->size()}));
            leave();
            QVERIFY(isShown());
            if (isInside) point({50, 50});
            // Chooses the second entry by keyboard, which leaves the pointer alone. Whether the
            // bar stays afterwards depends only on where the pointer is.
            menu->setActiveAction(menu->actions()[1]);
            QTest::keyClick(menu, Qt::Key_Return);
            QCOMPARE(isShown(), isInside);
            // Brings the bar back for the next round, since button() finds visible buttons only.
            point({50, 50});
        }
        QTRY_COMPARE(m_site->FindCamera("door")->GetStreamRecord().selectedType, 1);
        QCOMPARE(m_chosen, QList<int>()); // to open it is no choice
        QTest::mouseClick(button("Stream"), Qt::LeftButton);
        m_site->AddFault({"Stream", "door", 0, {50, 10}, 1});
        QTRY_VERIFY(!findTip(*m_pane).isEmpty());
        QVERIFY(!QApplication::activePopupWidget()); // it goes with its picture
    }

    void aButtonMayBeSwitchedOffAtAnyMoment()
    {
        // Hides the member of the same name, which is therefore called through this-> below.
        const auto show = [this](const QVariantList& buttons) { m_site->SetSetting("toolBarButtons", buttons); };
        this->show({Live::Screenshot, Live::StartRecording, Live::Stream});
        for (const bool stays : {false, true}) { // pressed
            // The button may be deleted while it is pressed; the QPointer then becomes null and
            // the release is left out.
            const QPointer<QToolButton> pressed = button("Screenshot");
            QTest::mousePress(pressed, Qt::LeftButton);
            // In the first round the pressed button is taken away, so nothing may be chosen. In
            // the second it stays and only its neighbour goes; the press has to survive that and
            // count once, hence int(stays).
            show(stays ? QVariantList{Bar::Snapshot, Bar::Stream} : QVariantList{Bar::Recording, Bar::Stream});
            if (pressed) QTest::mouseRelease(pressed, Qt::LeftButton);
            QTest::qWait(20);
            QCOMPARE(m_chosen.size(), int(stays));
            QCOMPARE(!pressed, !stays);
            show({Bar::Snapshot, Bar::Recording, Bar::Stream});
        }
        QTest::mouseClick(button("Stream"), Qt::LeftButton);
        QVERIFY(QApplication::activePopupWidget());
        // Its menu is open while the button goes, and has to close with it.
        show({Bar::Snapshot, Bar::Recording});
        QVERIFY(!QApplication::activePopupWidget());
        QCOMPARE(seen(), QString("Screenshot StartRecording"));
        show({});
        QVERIFY(!isShown());
        show({Bar::Snapshot, Bar::Recording, Bar::Stream});
        QWidget* gone = button("Stream");
        QTest::mousePress(gone, Qt::LeftButton);
        show({Bar::Snapshot});
        QTest::mouseRelease(gone, Qt::LeftButton);
        QVERIFY(!QApplication::activePopupWidget());
        show({Bar::Snapshot, Bar::Recording, Bar::Stream});
        QTest::mouseClick(button("Stream"), Qt::LeftButton);
        QVERIFY(QApplication::activePopupWidget());
        // The window goes while the menu is open.
        m_pane.reset();
        QTRY_VERIFY(!findMessages().isEmpty()); // the picture
    }

    void theWindowMayGoInAClick()
    {
        // No button has the second name, so button() gives null and the press lands on the bar
        // itself, beside its buttons.
        for (const char* const name : {"Screenshot", "the ground"}) {
            show({Live::Screenshot});
            // Destroys the window from within its own signal, while the press is still being
            // handled. Nothing that runs after the signal may touch the window or its buttons.
            connect(m_pane.get(), &PaneWindow::SignalPlayWindowSelected, [this] { m_pane.reset(); });
            QWidget* pressed = button(name);
            QTest::mousePress(pressed ? pressed : m_pane->findChild<CStreamPlayToolBar*>(), Qt::LeftButton);
            QVERIFY(!m_pane);
        }
    }
};

int main(int argc, char** argv) { return testBothKinds<ToolBarTest>(argc, argv); }
#include "ToolBarTest.moc"
