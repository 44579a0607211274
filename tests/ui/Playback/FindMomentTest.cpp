// In the window that plays the past: rules that are drawn, tags, and sound without a picture.
#include "KestGUIToolkit/TableView.h"
#include "KestGUIToolkit/TagEditDialog.h"
#include "PlayWindow/Overlay.h"
#include "Site/Recordings.h"
#include "Site/Tags.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlaybackPane.h"
#include "Support/SetRight.h"
#include "ui/LiveView/CustomCaptureDialog.h"
#include "ui/LiveView/PictureDialogs.h"
#include "ui/Playback/AudioDBDataDelegate.h"
#include "ui/Playback/DigitalZoomDelegate.h"
#include "ui/Playback/PlaybackEditTag.h"
#include "ui/Playback/RuleSearchDelegate.h"
#include <QLineEdit>
#include <QPushButton>
#include <QScreen>
#include <QSignalSpy>
#include <QTest>
#include <QToolButton>

using namespace KestPlayWindow;
using Menu = PlaybackMenuParam;

// Times in the tests are this plus an offset in seconds, so noon + 60 is 12:01:00 and noon + 3599
// the last second of the hour that init() has recorded.
static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

// The fixed size lets tests name points in pixels: (100, 75) is a quarter of the width and of the
// height, and (300, 225) three quarters.
struct Pane : PlaybackPane {
    Pane() : PlaybackPane({400, 300}) {}
    // A player that runs has no picture yet while its OSD time is -1, so both are asked before a
    // test relies on what is shown.
    bool plays() const { return player().IsPlaybacking() && player().GetOSDTime() != -1; }
    void play()
    {
        window->StartPlayback(site::Site::Instance()->FindCamera("door"), noon, noon + 3599, noon + 60);
        QTRY_VERIFY(plays());
    }
    void playSound()
    {
        // Two stretches of sound with a gap from 600 to 900 seconds. soundIsSeenAsBars() jumps to
        // 700 and expects to land on 900, so these numbers belong together.
        QVector<CParsePlaybackFile::Segment> segments(2);
        const int times[][2]{{0, 600}, {900, 1200}};
        for (int i = 0; i < 2; ++i) {
            segments[i].begin = QDateTime::fromSecsSinceEpoch(noon + times[i][0]);
            segments[i].end = QDateTime::fromSecsSinceEpoch(noon + times[i][1]);
        }
        window->StartSegmentsPlayback(site::Site::Instance()->FindElement("steps"), segments.toList(), noon);
        QTRY_VERIFY(plays());
    }
    // Emits the signal of the pane's own menu directly, without its QAction, so an entry takes
    // effect here even when it is hidden. It returns only when the slots have run, including any
    // dialog that they run modally.
    void choose(Menu::PlaybackActionType entry) { emit menu.SignalPlaybackMenuTriggered({entry, {}}); }
    // Looked up by object name at each call, so it is null as long as no rule has been asked for.
    // Two tests check just that.
    QToolButton* button() const { return findChild<QToolButton*>("m_pRuleSearchBtn"); }
    bool drag(QPoint from, QPoint to, Qt::MouseButton button = Qt::LeftButton) // false: it drags the play window, too
    {
        QTest::mousePress(window, button, {}, from);
        // The move is built by hand and sent with sendEvent(), because its accepted flag is read
        // afterwards. No button changes during a move, so the held one goes into the buttons
        // argument alone.
        QMouseEvent move(QEvent::MouseMove, QPointF(to), Qt::NoButton, button, {});
        QApplication::sendEvent(window, &move);
        QTest::mouseRelease(window, button, {}, to);
        return move.isAccepted();
    }
};

// Except for theNewestLevelsAreKept(), the tests build a Pane on the site that init() loads anew.
// They choose menu entries or send mouse and wheel events, then wait for the effect on the player,
// the attached draw delegate, the pixels on the screen or the messages. Messages are shared by the
// whole process, so a test takes those it has caused before it ends.
class FindMomentTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // A rule keeps its points as fractions of the picture, so 0.25, 0.25 becomes "100,75" here.
    // Rounding hides small errors of the division.
    static QString corners(const QPolygonF& rule) // in pixels of the pane
    {
        QStringList texts;
        for (const QPointF& point : rule)
            texts += QString("%1,%2").arg(qRound(point.x() * 400)).arg(qRound(point.y() * 300));
        return texts.join(' ');
    }
    // Returns a copy, so a list that a test has kept stays as it was when tags change later.
    std::vector<site::Tag> tags() const { return m_site->Get<site::Tags>("door").tags; }

    // Leaves the player paused, which callers have to undo if they need it running. The wait lets
    // the paused picture reach the screen, since the pixels are grabbed from there. Scaling down
    // to 4 by 3 averages fine detail away, so only a different part of the picture makes a clear
    // difference.
    static QImage look(const Pane& pane) // at a paused picture, in 12 pixels
    {
        pane.player().Pause(true);
        QTest::qWait(200);
        const QImage picture = pane.screen()->grabWindow(pane.window->winId()).toImage();
        return picture.scaled(4, 3, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    }
    // Sums the differences in grey over the 12 pixels and allows less than 96, that is 8 for each
    // on average. If each differs by 7, the sum is 84 and they are alike; with 8 it is 96 and they
    // are not. Index 7 is column 3 of row 1.
    static bool areAlike(const QImage& a, const QImage& b)
    {
        int difference = 0;
        for (int i = 0; i < 12; ++i) difference += qAbs(qGray(a.pixel(i % 4, i / 4)) - qGray(b.pixel(i % 4, i / 4)));
        return difference < 12 * 8;
    }

private slots:
    // Messages give times of day, such as 12:15:00, which the tests compare as text. The zone is
    // set before the first test converts a time.
    void initTestCase() { qputenv("TZ", "UTC"); }
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Main hall"}, {"id": "steps", "name": "Steps", "hears": "door"},
                             {"id": "yard", "name": "Yard"})"),
            QString());
        // Both cameras get one hour from the day before, 12:00 to 13:00, and the same hour of the
        // day itself. aRuleStaysWithItsCamera() needs the earlier one.
        for (const char* camera : {"door", "yard"})
            m_site->Change<site::Recordings>(camera, [](site::Recordings& recordings) {
                recordings.list = {{noon - 86400, noon - 82800, 0}, {noon, noon + 3600, 0}};
            });
        // Drops whatever loading has told, so that a test finds only its own messages.
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    // All points are pixels of the 400 by 300 pane. Before a drag, the area spans (100, 75) to
    // (300, 225), and the line joins these two corners.
    void rulesAreDragged_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<QPoint>("from");
        QTest::addColumn<QPoint>("to");
        QTest::addColumn<QString>("expected");
        const int area = CRuleSearchDelegate::Area, line = CRuleSearchDelegate::Line;
        const QString wholeArea = "100,75 100,225 300,225 300,75", wholeLine = "100,75 300,225";
        // Pressed 4 pixels beside the corner, which still takes it. The corner then goes to the
        // pointer itself, (50, 60), and doesn't keep the 4 pixels of distance.
        QTest::newRow("corner") << area << QPoint(104, 75) << QPoint(50, 60) << "50,60 100,225 300,225 300,75";
        // At 5 pixels the corner is out of reach, and since the point lies outside the area, the
        // area isn't moved either.
        QTest::newRow("no corner") << area << QPoint(95, 75) << QPoint(50, 60) << wholeArea;
        QTest::newRow("corner beyond the edge")
            << area << QPoint(300, 225) << QPoint(500, 400) << "100,75 100,225 400,300 300,75";
        // Pressed inside, the whole area follows the pointer by (10, -10), so 100,75 becomes
        // 110,65.
        QTest::newRow("all of it") << area << QPoint(200, 150) << QPoint(210, 140) << "110,65 110,215 310,215 310,65";
        // The pointer goes 180 to the left, but the area has only 100 left to the edge. It stops
        // at 0 and keeps its width of 200 instead of being squeezed.
        QTest::newRow("against the edge") << area << QPoint(200, 150) << QPoint(20, 150) << "0,75 0,225 200,225 200,75";
        // The line passes through (200, 150), so this press is about one pixel away from it and
        // moves both ends by 10.
        QTest::newRow("line") << line << QPoint(202, 150) << QPoint(212, 150) << "110,75 310,225";
        // Ten pixels below the line is a distance of 8 at right angles to it, which is too far.
        QTest::newRow("beside the line") << line << QPoint(200, 160) << QPoint(212, 160) << wholeLine;
        // (340, 255) lies exactly on the line if it were prolonged, 50 pixels past its end. Only
        // the stretch between the ends may be taken.
        QTest::newRow("where the line would go on") << line << QPoint(340, 255) << QPoint(0, 0) << wholeLine;
        QTest::newRow("its end") << line << QPoint(300, 225) << QPoint(320, 80) << "100,75 320,80";
    }
    void rulesAreDragged()
    {
        QFETCH(int, type);
        QFETCH(QPoint, from);
        QFETCH(QPoint, to);
        Pane pane;
        CRuleSearchDelegate rule(pane.window);
        Shapes shapes;
        // Connected before Attach(), so that what is drawn on attaching is caught as well.
        connect(&rule, &CRuleSearchDelegate::SignalDrawDigitalZoom, [&](const Shapes& next) { shapes = next; });
        rule.SetRuleType(type);
        QVERIFY(rule.Attach(pane.window));
        // The button sits 5 pixels to the right of the rule's last lower corner, (300, 225), for
        // an area as for a line.
        QCOMPARE(pane.button()->pos(), QPoint(305, 225));
        pane.drag(from, to);
        // It starts in the middle, where a left drag could take the whole rule, so a rule that
        // ignored the button would miss the expected corners.
        pane.drag({200, 150}, {230, 170}, Qt::RightButton); // that one is for the menu
        QTEST(corners(rule.GetRulePolygon()), "expected");
        // With a corner at (400, 300), a place to the right of it would be outside the pane, so
        // the button has to give way.
        QVERIFY(pane.rect().contains(pane.button()->geometry()));
        pane.window->resize(200, 150); // it stays what it is
        QCOMPARE(shapes[0].kind, int(type == CRuleSearchDelegate::Line ? LineShape : PolygonShape));
        // The fractions stay while the drawn pixels follow the new size: a corner at 50 of 400 is
        // 0.125, and is drawn at 25 of 200.
        QCOMPARE(shapes[0].points[0].first, int(rule.GetRulePolygon()[0].x() * 200));
        rule.Detach();
        QVERIFY(shapes.isEmpty() && pane.button()->isHidden());
    }

    // The test records 12:00 to 12:10 and 12:20 to 13:00. Minute 15 is in the gap: forwards it
    // leads to the next beginning, 12:20, and backwards to the previous end, 12:10.
    void aTimeInAGapTellsWhereItLeads_data()
    {
        QTest::addColumn<int>("minute");
        QTest::addColumn<bool>("isReverse");
        QTest::addColumn<bool>("isStopped");
        QTest::addColumn<QString>("message");
        const char *later = "Main hall: No recording at 12:15:00 Now at 12:20:00",
                   *earlier = "Main hall: No recording at 12:15:00 Now at 12:10:00";
        QTest::newRow("recorded") << 5 << false << false << "";
        QTest::newRow("gap") << 15 << false << false << later;
        QTest::newRow("gap, after a stop") << 15 << false << true << later;
        QTest::newRow("gap, backwards") << 15 << true << false << earlier;
    }
    void aTimeInAGapTellsWhereItLeads()
    {
        QFETCH(int, minute);
        QFETCH(bool, isReverse);
        QFETCH(bool, isStopped);
        // Takes the place of the list from init(), which has no gap within this hour.
        m_site->Change<site::Recordings>("door", [](site::Recordings& recordings) {
            recordings.list = {{noon, noon + 600, 0}, {noon + 1200, noon + 3600, 0}};
        });
        Pane pane;
        pane.play();
        // Whether it can play backwards is known only some time after the start, so Play(true) has
        // to wait for it.
        QTRY_VERIFY(pane.player().IsSupportReversePlayback());
        if (isReverse) pane.player().Play(true);
        QTRY_VERIFY(pane.player().IsReversePlaybacking() == isReverse && !pane.player().IsAbortToPlayback());
        // A stopped player must take the jump too, and tell the same as a running one.
        if (isStopped) pane.choose(Menu::Stop);
        const QDateTime time = QDateTime::fromSecsSinceEpoch(noon + minute * 60);
        emit pane.menu.SignalPlaybackMenuTriggered({Menu::AccuratePositioning, time});
        // Read without waiting: the message has to be there when the signal returns, before the
        // picture of the new time.
        QTEST(takeMessages().join(' '), "message");
        // The place is where the player was sent, and the OSD time is what it shows. Once they
        // agree, the jump is over and its result can be measured.
        QTRY_VERIFY(pane.player().GetOSDTime() == pane.player().GetPlace());
        const int64_t place = minute == 5 ? noon + 300 : isReverse ? noon + 600 : noon + 1200;
        QTRY_VERIFY(qAbs(pane.player().GetOSDTime() - place) <= 1);
    }

    void camerasThatPlayTogether()
    {
        // Stands in for the host's controller of several windows. It records the time it is given
        // and whether it was told to stop. It is declared before the pane and so outlives the
        // window that holds its address.
        struct : SyncPlaybackController {
            bool IsSyncPlaybacking() const override { return isOn; }
            void StopSyncPlayback() override { isOn = false; }
            void SetSyncPlaybackTime(time_t chosen) override { time = chosen; }
            bool isOn = true;
            time_t time = 0;
        } others;
        QCOMPARE(LoadSite(R"({"devices": [{"id": "old", "name": "Recorder", "reverseMode": 2}], "groups": [
                       {"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Main hall", "deviceID": "old"}]}]})"),
            QString());
        // The site has just been replaced by one with another device, so its camera is given
        // recordings again.
        m_site->Change<site::Recordings>("door", [](site::Recordings& recordings) {
            recordings.list = {{noon, noon + 3600, 0}};
        });
        Pane pane;
        pane.window->SetSyncPlaybackController(&others);
        pane.play();
        emit pane.menu.SignalPlaybackMenuTriggered({Menu::AccuratePositioning, QDateTime::fromSecsSinceEpoch(noon)});
        // While cameras play together, a chosen time goes to the controller, not just to this
        // player.
        QCOMPARE(others.time, time_t(noon));
        QTRY_VERIFY(!pane.player().GetConvertResolutions().isEmpty()); // what it can do is known
        // The device of this site has another reverse mode, and with it the entry for playing
        // backwards must be gone.
        QVERIFY(!pane.menu.GetAction(Menu::BackPlay)->isVisible());
        pane.choose(Menu::Pause);
        QTRY_VERIFY(pane.player().IsPause());
        // First the question is declined: the cameras stay together and this one stays paused.
        // Then it is accepted: the controller is stopped and this one plays.
        for (const bool leaves : {false, true}) { // this one can't play with others
            // The timer is started before the entry is chosen, because choose() doesn't return
            // until the question is answered. The timer fires in the event loop of that dialog.
            QTimer::singleShot(50, [=] {
                auto* question = qobject_cast<QDialog*>(QApplication::activeModalWidget());
                leaves ? question->accept() : question->reject();
            });
            pane.choose(Menu::Play);
            QCOMPARE(others.isOn, !leaves);
            QTRY_COMPARE(pane.player().IsPause(), !leaves);
        }
        const QDateTime time = QDateTime::fromSecsSinceEpoch(noon + 1800);
        emit pane.menu.SignalPlaybackMenuTriggered({Menu::AccuratePositioning, time});
        QCOMPARE(pane.player().GetPlace(), time_t(noon + 1800)); // it plays alone again
        QCOMPARE(others.time, time_t(noon));
    }

    void aPageOfTheHostsOwn() // names pictures, and changes the menu
    {
        Pane pane;
        PictureDialogs::Offer(*pane.window);
        pane.play();
        pane.choose(Menu::CustomCapture);
        QTRY_VERIFY(pane.findChild<CCustomCaptureDialog*>());
        pane.findChild<CCustomCaptureDialog*>()->reject(); // deletes the picture

        // Declared after the pane, so it is destroyed first. The window must have its first menu
        // back by then, which happens further down.
        auto other = std::make_unique<CPlaybackMenuManager>(&pane); // it asks for nothing more of the first one
        other->CreateMenu(allPlaybackEntries());
        pane.choose(Menu::CustomCapture); // its picture comes later
        // Zoom and recording are switched on through the first menu, to see below that the second
        // one shows them as on when it takes over.
        pane.choose(Menu::DigitalZoom);
        pane.choose(Menu::Recording);
        pane.window->SetPlaybackMenuManager(other.get());
        // The picture was ordered before the menus were exchanged, and its dialog must appear all
        // the same.
        QTRY_VERIFY(pane.findChild<CCustomCaptureDialog*>()->isVisible());
        pane.findChild<CCustomCaptureDialog*>()->reject();
        // Still emitted by the first menu. The window must no longer listen to it, so neither this
        // nor the rule below has an effect.
        pane.choose(Menu::Pause);
        QVERIFY(!pane.player().IsPause());
        pane.choose(Menu::EnableTraversingPlane);
        QVERIFY(!pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::RuleSearch));
        QVERIFY(ActionSet::IsOn(*other->FindEntry(Menu::DigitalZoom)));
        QVERIFY(ActionSet::IsOn(*other->FindEntry(Menu::Recording)));
        emit other->SignalPlaybackMenuTriggered({Menu::Pause, {}});
        QTRY_VERIFY(pane.player().IsPause() && !other->GetAction(Menu::Pause)->isVisible());
        pane.window->SetPlaybackMenuManager(&pane.menu); // the other one goes before the window
        // Ends the recording that was begun while the first menu was in use. That menu has missed
        // the exchange in between and must still show the entry as off.
        pane.player().StopClips();
        QVERIFY(!ActionSet::IsOn(*pane.menu.FindEntry(Menu::Recording)));
        // Each try takes the messages away, so those that come before the one about the file are
        // dropped.
        const auto isFiled = [] { return takeMessages().join(' ').contains(".mp4"); };
        QVERIFY(QTest::qWaitFor(isFiled, 10000)); // else the next test is told
    }

    void theRuleIsSearched()
    {
        Pane pane;
        pane.play();
        const QAction* entry = pane.menu.GetAction(Menu::EnableTraversingPlane);
        const QString text = entry->text();
        // Without a rule the drag isn't accepted and is left to the play window. With the rule
        // below, the same drag is.
        QVERIFY(!pane.drag({100, 75}, {100, 180}));
        pane.choose(Menu::EnableTraversingPlane);
        QVERIFY(entry->text() != text);
        QVERIFY(pane.drag({100, 75}, {100, 180})); // across the hall
        // Now both points lie at a height of 180, and the rule runs level from 100 to 300.
        pane.drag({300, 225}, {300, 180});
        // The answer is held back for a moment, so that the button can be seen disabled between
        // the click and the result.
        m_site->AddFault({"SearchRecordFilesTarget", "door", 300, {}, 1});
        QSignalSpy changes(&pane.player(), &CInstantPlaybackController::SignalMomentsChanged);
        QTest::mouseClick(pane.button(), Qt::LeftButton);
        QTRY_VERIFY(!pane.button()->isEnabled());
        QTRY_VERIFY(pane.button()->isEnabled());
        const auto hits = [&] { return pane.player().GetRules()->GetHits(); };
        QVERIFY(!hits().empty() && !changes.isEmpty()); // time lines show them
        const size_t found = hits().size();
        const int64_t next = hits()[1]->GetFileBegTime();
        // After the search, playback has to go on from the first hit to the second without anybody
        // asking for it.
        QTRY_VERIFY(pane.player().GetOSDTime() >= next);

        // Kept for the end, because the hint about zooming is thrown away next and must not take
        // the message about the hits with it.
        QStringList messages = takeMessages();
        // Zooming takes the place of the rule and hides its button but not the result. Choosing it
        // again brings the rule back.
        pane.choose(Menu::DigitalZoom); // the hits go on
        takeMessages();                 // how to zoom
        QVERIFY(pane.button()->isHidden() && !hits().empty());
        pane.choose(Menu::DigitalZoom);
        QVERIFY(pane.button()->isVisible());
        // The qualified name calls the base class's version directly, without the override. The
        // rule then leaves the window but its button stays, so that a click can start the hits
        // again.
        pane.player().CBaseCameraPlaybackController::StopPlayback();
        QTRY_VERIFY(!pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::RuleSearch));
        QVERIFY(pane.button()->isVisible());
        QTest::mouseClick(pane.button(), Qt::LeftButton); // once more
        QTRY_VERIFY(pane.plays() && pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::RuleSearch));
        // Only switching the rule off drops the hits and gives the entry its first text back.
        pane.choose(Menu::EnableTraversingPlane);
        QVERIFY(pane.button()->isHidden() && hits().empty());
        QCOMPARE(entry->text(), text);
        messages += takeMessages();
        messages.removeDuplicates(); // each time that the hits begin
        QCOMPARE(messages, QStringList("Found" + QString::number(int(found)) + "Times"));
    }

    void aRuleStaysWithItsCamera()
    {
        Pane pane;
        pane.play();
        pane.choose(Menu::EnableTraversingPlane);
        pane.drag({100, 75}, {100, 180}); // across the hall
        pane.drag({300, 225}, {300, 180});
        const auto rule = [&] { return corners(pane.window->findChild<CRuleSearchDelegate*>()->GetRulePolygon()); };
        const QString drawn = rule();
        // Held back far longer than the test runs, so this search is still open when the next
        // playback starts.
        m_site->AddFault({"SearchRecordFilesTarget", "door", 10000, {}, 1}); // nobody waits for it any more
        QTest::mouseClick(pane.button(), Qt::LeftButton);
        QTRY_VERIFY(!pane.button()->isEnabled());

        // The hour of the day before, from the same camera. The rule must come back with its first
        // picture, and the button must be enabled although the old search has no answer.
        pane.window->StartPlayback(m_site->FindCamera("door"), noon - 86400, noon - 82801, noon - 86400);
        QVERIFY(pane.button()->isHidden());
        QTRY_VERIFY(pane.button()->isVisible() && pane.button()->isEnabled());
        QVERIFY(pane.player().GetOSDTime() < noon);
        QCOMPARE(rule(), drawn);
        QTest::mouseClick(pane.button(), Qt::LeftButton);
        QTRY_VERIFY(!pane.player().GetRules()->GetHits().empty());
        // The last hit is from the day before, so the result belongs to what plays now and not to
        // the first search.
        QVERIFY(pane.player().GetRules()->GetHits().back()->GetFileBegTime() < noon);
        QVERIFY(takeMessages().value(0).startsWith("Found"));

        const QAction* entry = pane.menu.GetAction(Menu::EnableTraversingPlane);
        const QString text = entry->text();
        pane.window->StartPlayback(m_site->FindCamera("yard"), noon, noon + 3599, noon + 60);
        QTRY_VERIFY(pane.plays());
        // The checks that follow expect that nothing happens. The wait gives a rule that came back
        // late the time to show itself.
        QTest::qWait(100);
        QVERIFY(pane.button()->isHidden() && pane.player().GetRules()->GetHits().empty());
        QVERIFY(entry->text() != text);
    }

    void aRuleIsDrawnOnTheWholePicture()
    {
        Pane pane;
        pane.play();
        // Before the size is known, the picture may be laid out differently, and later looks would
        // differ from this one for that reason alone.
        QTRY_VERIFY(!pane.window->GetPictureSize().isEmpty()); // the play window keeps its proportions
        const QImage whole = look(pane);
        pane.choose(Menu::DigitalZoom);
        // Collects how many shapes each signal brings. As it listens from before the right drag,
        // the list also shows that this drag draws nothing.
        QList<int> drawn; // shapes
        connect(pane.window->findChild<CDigitalZoomDelegate*>(), &CDigitalZoomDelegate::SignalDrawDigitalZoom,
            [&](const Shapes& shapes) { drawn += shapes.size(); });
        pane.drag({50, 50}, {150, 125}, Qt::RightButton); // that one is for the menu
        QVERIFY(!pane.window->IsZoomed());
        const auto seen = [&pane] { return pane.screen()->grabWindow(pane.window->winId()).toImage(); };
        const QImage still = seen();
        // Done step by step and not with drag(), because the frame has to be seen between the move
        // and the release.
        QTest::mousePress(pane.window, Qt::LeftButton, {}, {50, 50});
        QMouseEvent move(QEvent::MouseMove, QPointF(150, 125), Qt::NoButton, Qt::LeftButton, {});
        QApplication::sendEvent(pane.window, &move);
        QTRY_VERIFY(seen() != still); // the frame is there, until it is chosen
        QTest::mouseRelease(pane.window, Qt::LeftButton, {}, {150, 125});
        // One shape while the frame is pulled, then an empty list that takes it away on release.
        QCOMPARE(drawn, QList<int>({1, 0}));
        QTRY_VERIFY(!areAlike(look(pane), whole));
        const QImage part = look(pane);
        // A rule is given in fractions of the whole picture, so the zoom has to step back while it
        // is drawn. Choosing the entry again must return to the same part.
        pane.choose(Menu::EnableTraversingPlane);
        QTRY_VERIFY(areAlike(look(pane), whole));
        pane.choose(Menu::EnableTraversingPlane);
        QTRY_VERIFY(areAlike(look(pane), part));
        QVERIFY(pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::DigitalZoom));
        pane.choose(Menu::EnableTraversingPlane);
        pane.choose(Menu::Stop);
        QTRY_VERIFY(!pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::RuleSearch));
        pane.choose(Menu::Play); // what plays next is whole
        QTRY_VERIFY(pane.player().IsNormalPlaying() && !pane.player().IsAbortToPlayback());
        // Above, going back and forth between rule and zoom restored the part. After a new start
        // there must be nothing left to restore.
        pane.choose(Menu::EnableTraversingPlane);
        QVERIFY(!pane.window->IsZoomed());
    }

    void theWheelLooksCloserWhateverTheMouseDoes()
    {
        Pane pane;
        // Sends one event of 120 for each notch, the usual step of a wheel. A positive number
        // looks closer and a negative one further away.
        const auto turn = [&pane](int notches) {
            const QPointF place(100, 100);
            for (int i = 0; i < qAbs(notches); ++i) {
                QWheelEvent event(place, pane.window->mapToGlobal(place.toPoint()), {}, {0, notches < 0 ? -120 : 120},
                    {}, {}, Qt::NoScrollPhase, false);
                QCoreApplication::sendEvent(pane.window, &event);
            }
        };
        // Names what is attached. Each case below compares it before and after, since the wheel
        // must put back whatever it has replaced.
        const auto mode = [&pane] {
            return pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::DigitalZoom) ? "zoom"
                : pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::RuleSearch)   ? "search"
                                                                                           : "none";
        };
        turn(3); // there is no picture
        QCOMPARE(mode(), "none");
        pane.play();
        // This also pauses the player, so the later looks differ by the zoom and not by what moves
        // in the hall.
        const QImage whole = look(pane);
        const QAction* entry = pane.menu.FindEntry(Menu::DigitalZoom);
        // Entry 0 means that none is chosen. The cases build on each other: the second leaves the
        // rule on, and the third replaces it by the zoom.
        const struct {
            int entry;
            const char* before;
        } cases[]{{0, "none"}, {Menu::EnableTraversingPlane, "search"}, {Menu::DigitalZoom, "zoom"}};
        for (const auto& c : cases) {
            if (c.entry) pane.choose(Menu::PlaybackActionType(c.entry));
            turn(-2); // nothing is smaller than the whole picture
            QCOMPARE(mode(), c.before);
            QSignalSpy touched(pane.window, &CBasePlaybackDisplayWnd::SignalTouched);
            turn(6);
            QCOMPARE(mode(), "zoom");
            // The signal comes only when the wheel itself begins the zoom, not when its entry was
            // already on.
            QCOMPARE(touched.isEmpty(), c.entry == Menu::DigitalZoom); // else Escape would not reach it
            QVERIFY(pane.window->IsZoomed() && ActionSet::IsOn(*entry));
            QTRY_VERIFY(!areAlike(look(pane), whole));
            // Five of the six notches back leave one, so it is still zoomed. The last one reaches
            // the whole picture and ends the zoom, unless its entry was chosen.
            turn(-5);
            QCOMPARE(mode(), "zoom");
            turn(-1);
            QCOMPARE(mode(), c.before);
            QTRY_VERIFY(areAlike(look(pane), whole));
            // QByteArray makes this compare the text, where two char pointers would be compared as
            // addresses.
            QCOMPARE(ActionSet::IsOn(*entry), mode() == QByteArray("zoom"));
        }
        pane.choose(Menu::DigitalZoom); // the rule is seen again
        // Three ways to end a zoom begun by the wheel. After each, the picture is whole and the
        // rule is back at once, however close the zoom was.
        const std::pair<const char*, std::function<void()>> ends[]{
            {"a click",
                [&] {
                    QTest::mouseClick(pane.window, Qt::LeftButton, {}, {50, 50});
                }},
            {"Escape", [&] { pane.window->EndGesture(); }}, {"its entry", [&] { pane.choose(Menu::DigitalZoom); }}};
        for (const auto& [name, end] : ends) {
            turn(2);
            pane.drag({50, 50}, {250, 200}); // even closer
            QVERIFY2(pane.window->IsZoomed(), name);
            end();
            QVERIFY2(!pane.window->IsZoomed() && mode() == QByteArray("search"), name);
        }
        pane.choose(Menu::Stop);
        QTRY_VERIFY(mode() == QByteArray("none"));
        turn(3); // no picture is left
        QCOMPARE(mode(), "none");
    }

    void theNextPlaybackIsWhole() // the player remembers what it has shown last
    {
        Pane pane;
        pane.play();
        const QImage whole = look(pane);
        pane.choose(Menu::DigitalZoom);
        pane.drag({50, 50}, {150, 125});
        // QTRY_VERIFY calls look() anew on each try, so it pauses the player each time and sees
        // the newest picture.
        QTRY_VERIFY(!areAlike(look(pane), whole));
        pane.choose(Menu::Stop);
        QTRY_VERIFY(!pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::DigitalZoom));
        pane.choose(Menu::Play);
        QTRY_VERIFY(pane.player().IsNormalPlaying() && !pane.player().IsAbortToPlayback());
        QTest::qWait(200);
        QTRY_VERIFY(areAlike(look(pane), whole));
    }

    void failuresAndNobody()
    {
        Pane pane;
        pane.play();
        pane.choose(Menu::EnableMotionDetection);
        // Two refusals with different codes, one for each click in the loop. Each must give a
        // single message that begins with the camera's name and leave the button ready for another
        // try.
        m_site->AddFault({"SearchRecordFilesTarget", "door", 0, {50, 23}, 1});
        m_site->AddFault({"SearchRecordFilesTarget", "door", 20, {50, 10}, 1});
        for (int i = 0; i < 2; ++i) {
            QTest::mouseClick(pane.button(), Qt::LeftButton);
            QTRY_COMPARE(findMessages().size(), 1);
            QVERIFY(takeMessages()[0].startsWith("Main hall")); // not that nobody was there
            QTRY_VERIFY(pane.button()->isEnabled());
        }
        pane.choose(Menu::EnableTraversingPlane);
        // Pulls the rule into the upper left corner, 3 pixels wide, so the search succeeds but
        // finds nobody. This must be told too, and playback must go on.
        pane.drag({100, 75}, {0, 0});
        pane.drag({300, 225}, {3, 3});
        QTest::mouseClick(pane.button(), Qt::LeftButton);
        QTRY_COMPARE(findMessages().size(), 1);
        takeMessages(); // nobody walks there
        QVERIFY(pane.plays());
    }

    void noRuleIsLeftWithoutItsPicture()
    {
        Pane pane;
        pane.play();
        // Called only for its pause. On a still picture, the rule is what can make the pixels
        // differ below.
        look(pane);
        const auto seen = [&pane] { return pane.screen()->grabWindow(pane.window->winId()).toImage(); };
        const QImage still = seen();
        pane.choose(Menu::EnableMotionDetection);
        QVERIFY(pane.button()->isVisible());
        QTRY_VERIFY(seen() != still); // the rule is drawn there
        // Listens from before the stop, so the signal can't be missed however early it comes.
        QSignalSpy stopped(pane.window, &CInstantPlaybackDisplayWnd::SignalPlaybackStopped);
        pane.window->StopPlayback();
        QTRY_COMPARE(stopped.size(), 1);
        QVERIFY(pane.button()->isHidden());
    }

    void theRuleStaysWithTheLastPicture()
    {
        Pane pane;
        pane.play();
        pane.choose(Menu::EnableMotionDetection);
        // Jumps to the last second of the range at a higher speed, so that the end is reached
        // within the time QTRY_VERIFY waits.
        QVERIFY(pane.player().SetPlaybackTime(noon + 3599) && pane.player().SetPlaybackSpeed(4));
        QTRY_VERIFY(!pane.player().IsControlEnabled(Menu::Stop)); // it has told its end
        // At the end there is nothing to stop, but the last picture is still there. What works on
        // a picture stays available: screenshots, the rule and the zoom.
        QVERIFY(pane.player().IsControlEnabled(Menu::Screenshot));
        QVERIFY(pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::RuleSearch));
        QVERIFY(pane.button()->isVisible());
        pane.choose(Menu::DigitalZoom);
        pane.drag({50, 50}, {150, 125});
        QVERIFY(pane.window->IsZoomed());
        takeMessages();
    }

    void aMomentIsTagged()
    {
        Pane pane;
        pane.play();
        pane.choose(Menu::AddDefaultTag);
        QCOMPARE(tags().size(), size_t(1));
        // The dialog pauses playback while a name is typed and must then restore the state from
        // before, running or paused.
        for (const bool wasPaused : {false, true}) {
            pane.player().Pause(wasPaused);
            // Started first, because choose() returns only after the dialog is closed. The timer
            // types into it meanwhile.
            QTimer::singleShot(50, [&] {
                QVERIFY(pane.player().IsPause()); // what is named stays in sight
                auto* dialog = pane.findChild<KestGUIToolkit::CTagEditDialog*>();
                // Without a name there is nothing to confirm.
                QVERIFY(!dialog->GetConfirmBtn()->isEnabled());
                QTest::keyClicks(dialog->findChild<QLineEdit*>(), "Trolley");
                QTest::keyClick(dialog, Qt::Key_Return);
            });
            pane.choose(Menu::AddCustomTag);
            QCOMPARE(pane.player().IsPause(), wasPaused);
        }
        // One tag by default and two with a name.
        QCOMPARE(tags().size(), size_t(3));
        QCOMPARE(tags().back().name, std::string("Trolley"));
        QVERIFY(tags().back().time >= noon + 60 && tags().back().time < noon + 70);
        takeMessages();

        pane.player().Pause(false);
        pane.choose(Menu::EditTag);
        auto* dialog = pane.findChild<CPlaybackEditTag*>();
        auto* view = dialog->findChild<KestGUIToolkit::CTableView*>();
        QCOMPARE(dialog->windowTitle(),
            QCoreApplication::translate("KestPlayWindow::CPlaybackEditTag", "EditTag") + " (Main hall)");
        QTRY_COMPARE(view->model()->rowCount(), 3);
        // Clicks the middle of a cell. In the columns used here, 1 is the name, 3 renames, 4
        // deletes and 5 goes to the tag's time.
        const auto click = [&](int row, int column) {
            QTest::mouseClick(
                view->viewport(), Qt::LeftButton, {}, view->visualRect(view->model()->index(row, column)).center());
        };
        const std::vector<site::Tag> before = tags();
        click(2, 1);                 // the name does nothing
        QTimer::singleShot(100, [] { // it asks first
            qobject_cast<KestGUIToolkit::CBaseDialogWithBottom*>(QApplication::activeModalWidget())
                ->GetConfirmBtn()
                ->click();
        });
        click(2, 4); // delete
        QTRY_COMPARE(view->model()->rowCount(), 2);
        QTRY_COMPARE(findMessages().size(), 1);
        takeMessages();
        // Row 2 was the last of three tags. The second is last now, so the right one was deleted.
        QCOMPARE(tags().back().time, before[1].time);
        m_site->AddFault({"ModifyLabelFile", "door", 0, {50, 23}, 1});
        // Returns true as soon as any message appears, whether the device has refused or renamed.
        // The first call meets the fault above and the second succeeds, so the callers look at the
        // result themselves.
        const auto rename = [&] {
            QTimer::singleShot(100, [] {
                auto* naming = qobject_cast<KestGUIToolkit::CTagEditDialog*>(QApplication::activeModalWidget());
                QTest::keyClicks(naming->findChild<QLineEdit*>(), "Visitor");
                QTest::keyClick(naming, Qt::Key_Return);
            });
            click(1, 3);
            return QTest::qWaitFor([] { return !findMessages().isEmpty(); });
        };
        QVERIFY(rename()); // which the device refuses
        for (const QString& message : takeMessages())
            QVERIFY2(message.contains("ModifyingTagFailed"), qPrintable(message));
        // Only the second tag may have changed. The typed text is looked for within its name, not
        // compared with the whole of it.
        QVERIFY(rename() && tags()[0].name == before[0].name && tags()[1].name.find("Visitor") != std::string::npos);
        takeMessages();
        // Moves ten minutes on, so that the way back to a tag near noon + 60 can be told from
        // standing still.
        pane.player().SetPlaybackTime(noon + 600);
        QTRY_VERIFY(pane.plays() && pane.player().GetOSDTime() >= noon + 600);
        pane.player().Pause(true);
        click(0, 5); // go there
        QTRY_VERIFY(pane.player().GetOSDTime() < noon + 70);
        QTRY_VERIFY(pane.player().IsNormalPlaying());
        // Single frames are another state than pause. Going to a tag must leave this one as well,
        // and further down also start again after a stop.
        pane.player().Step(false);
        QTRY_VERIFY(pane.player().IsFrame());
        click(1, 5);
        QTRY_VERIFY(pane.player().IsNormalPlaying());
        pane.choose(Menu::Stop);
        click(1, 5);
        QTRY_VERIFY(pane.plays() && pane.player().IsNormalPlaying());
        dialog->reject();
        QVERIFY(pane.player().IsNormalPlaying());
        // The dialog is hidden, not deleted, when it closes. The same object is used again, which
        // is why the pointer from above still holds.
        pane.choose(Menu::EditTag);
        pane.window->StopPlayback();
        QVERIFY(dialog->isHidden());
        pane.window->StartPlayback(m_site->FindCamera("yard"), noon, noon + 3599, noon + 60);
        // While hidden, it follows the window to the next camera.
        QTRY_VERIFY(dialog->windowTitle().endsWith(" (Yard)"));
    }

    void aRefusedDownloadIsNotAnnounced()
    {
        Pane pane;
        setRight(Right::RemoteDownload, "door", false);
        pane.window->DownloadPlaybackFiles(m_site->FindCamera("door"), noon, noon + 60, {});
        // Compares the whole list, so a message that the download has begun would fail this too.
        QCOMPARE(takeMessages(), QStringList("TheUserHasNoPermission"));
    }

    void aTagIsNotGivenToTheNextCamera()
    {
        Pane pane;
        pane.play();
        kest7310::ICamera* yard = m_site->FindCamera("yard");
        // While the name is asked for, the window goes over to another camera. The test waits
        // until the player's tags are those of the new one, so that a tag added to whatever plays
        // now would land there.
        QTimer::singleShot(50, [&] { // another window has ordered it
            pane.window->StartPlayback(yard, noon, noon + 3599, noon + 60);
            QTRY_VERIFY(pane.player().GetTags()->GetCamera() == yard && pane.player().GetOSDTime() != -1);
            auto* dialog = pane.findChild<KestGUIToolkit::CTagEditDialog*>();
            QTest::keyClicks(dialog->findChild<QLineEdit*>(), "Trolley");
            QTest::keyClick(dialog, Qt::Key_Return);
        });
        pane.choose(Menu::AddCustomTag);
        // The name was meant for a moment of the first camera, which is no longer shown, so
        // neither camera gets the tag.
        QVERIFY(m_site->Get<site::Tags>("yard").tags.empty() && tags().empty());
    }

    void theNextCameraKeepsItsMask()
    {
        Pane pane;
        pane.play();
        kest7310::ICamera* yard = m_site->FindCamera("yard");
        // Holds the answer back for longer than the 50 ms of the timer, so the other camera starts
        // while choose() is still waiting.
        m_site->AddFault({"GetUserIndexId", {}, 400, {}, 1}); // the device takes its time
        QTimer::singleShot(50, [&] {
            pane.window->StartPlayback(yard, noon, noon + 3599, noon + 60);
            QTRY_VERIFY(pane.player().GetElement() == yard && pane.plays());
        });
        pane.choose(Menu::PrivacyMask);
        QCOMPARE(pane.player().GetElement(), static_cast<kest7310::IElement*>(yard));
        // The answer belongs to the camera that played when it was asked for. Applied now, it
        // would uncover the picture of the other one.
        QVERIFY(!pane.player().IsUnmasked());
        QVERIFY(!pane.button()); // nor is a rule asked for
    }

    void theWindowIsClosedWhileATagIsNamed()
    {
        // Held by pointer, so that the timer can destroy it in the middle of choose(). Whatever
        // runs after the dialog must not touch the window, its menu or the player any more.
        auto pane = std::make_unique<Pane>();
        pane->play();
        QTimer::singleShot(50, [&] { pane.reset(); });
        pane->choose(Menu::AddCustomTag);
        // Null only if the timer fired while choose() was waiting, so this shows that the window
        // really went during the dialog.
        QVERIFY(!pane);
        QVERIFY(tags().empty());
    }

    void soundIsSeenAsBars()
    {
        Pane pane;
        QSignalSpy failures(pane.window, &CInstantPlaybackDisplayWnd::SignalStartPlaybackFailed);
        // An empty list is refused by the return value and also by one signal.
        QVERIFY(!pane.window->StartSegmentsPlayback(m_site->FindElement("steps"), {}, noon));
        QCOMPARE(failures.size(), 1);
        pane.playSound();
        QTRY_VERIFY(pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::AudioLevel));
        // A bar is one pixel wide: at half the height, column 0 has the link colour of the palette
        // and column 1 has not.
        const auto isDrawn = [&] {
            const QImage picture = pane.screen()->grabWindow(pane.window->winId()).toImage();
            const QColor colour = QGuiApplication::palette().color(QPalette::Link);
            return picture.pixelColor(0, 150) == colour && picture.pixelColor(1, 150) != colour;
        };
        QTRY_VERIFY(isDrawn());
        pane.player().SetPlaybackTime(noon + 700); // a gap
        QTRY_VERIFY(pane.player().GetOSDTime() >= noon + 900);

        // These need a picture. Each is refused with exactly one message, and the bars stay.
        for (const auto entry : {Menu::DigitalZoom, Menu::AddDefaultTag, Menu::AddCustomTag, Menu::EditTag,
                 Menu::Screenshot, Menu::EnableTraversingPlane}) {
            pane.choose(entry);
            QCOMPARE(takeMessages(),
                QStringList(QCoreApplication::translate(
                    "KestPlayWindow::CBasePlaybackDisplayWnd", "TheOperationIsNotSupportedByTheChannel")));
        }
        QVERIFY(!pane.button() && pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::AudioLevel));
        pane.play(); // a camera again
        QTRY_VERIFY(!pane.window->IsDrawDelegateAttached(CAbstractDrawDelegate::AudioLevel));
    }

    void theNewestLevelsAreKept()
    {
        QWidget picture;
        picture.resize(800, 600);
        CAudioDBDataDelegate sound(&picture);
        Shapes bars;
        connect(&sound, &CAudioDBDataDelegate::SignalDrawDigitalZoom, [&](const Shapes& next) { bars = next; });
        sound.Attach(&picture);
        // One level more than is kept. The first is 50 and the others are 10, so the oldest can be
        // told from the rest.
        for (int i = 0; i < 234; ++i) sound.OnDBData(float(i ? 10 : 50));
        QTRY_COMPARE(bars.size(), 234); // with the mark behind the newest one
        // Half of the height of 600 is 300, and a level of 10 reaches up to 290. The first bar is
        // no longer the 50, so that one was dropped.
        QCOMPARE(bars[0].points[0].second, 290);
        // 699 is 233 times 3: 233 levels, three pixels apart, with the mark after them.
        QCOMPARE(bars.last().points[0].first, 699);
        picture.resize(400, 600);
        QTest::qWait(100);
        sound.OnDBData(10);
        // In the narrower picture fewer levels have room, so the older ones must go and not the
        // newest.
        QTRY_VERIFY(bars.last().points[0].first < 400); // where somebody can see it
        sound.Detach();
        QVERIFY(bars.isEmpty());
    }
};

// Creates the QApplication that the widgets need and runs the slots. The .moc file is included
// below because the class with Q_OBJECT is defined in this source file.
QTEST_MAIN(FindMomentTest)
#include "FindMomentTest.moc"
