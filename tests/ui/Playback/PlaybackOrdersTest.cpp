// Whatever a playback does: afterwards it is as it was ordered last, or that couldn't be ordered.
#include "Site/Recordings.h"
#include "Site/SavedFiles.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlaybackPane.h"
#include <QScreen>
#include <QTest>

using namespace KestPlayWindow;
using Menu = PlaybackMenuParam;

// The only recording begins here and lasts an hour, so seconds in this test run from 0 to 3599.
static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

// Serves both as the expected and as the actual state. The second is left out of Text(), because
// it is compared with a tolerance while the rest has to match exactly.
struct Course { // what the player itself tells
    int second = 0;
    bool isReverse = false, standsStill = false, isSmaller = false;
    // Counts steps from normal speed, not a factor: 0 is normal, and ordering "faster" once gives
    // 1.
    int speed = 0;
    QString Text() const
    {
        return QString("%1 %2 at speed %3%4")
            .arg(standsStill ? "stands" : "plays")
            .arg(isReverse ? "backwards" : "forwards")
            .arg(speed)
            .arg(isSmaller ? ", smaller" : "");
    }
};

struct Pane : PlaybackPane {
    Pane() : PlaybackPane({320, 180})
    {
        window->StartPlayback(site::Site::Instance()->FindCamera("door"), noon, noon + 3599, noon);
    }
    bool choose(Menu::PlaybackActionType entry) // false: the control is off
    {
        // Orders go out only if the menu would let a user give them. The signal is emitted
        // directly instead of triggering the action, since an entry such as the smaller picture
        // needs values that come with the choice.
        QAction* action = menu.GetAction(entry);
        if (!action->isEnabled() || !action->isVisible()) return false;
        emit menu.SignalPlaybackMenuTriggered({entry, {}, 1, 0, 0}); // the codes are those of a smaller picture
        return true;
    }
    Course course() const
    {
        // Asks the playback beneath the controller, so that a controller which merely believes
        // that it has turned or paused is found out. A pause and single frames both count as
        // standing still.
        const Rewindo::CBasePlayback& real = *player().GetPlayback();
        return {int(real.GetOSDTime() - noon), real.IsReversePlaybacking(), real.IsPause() || real.IsFrame(),
            real.IsConvertPlaybacking(), real.GetPlaybackSpeed()};
    }
    bool isAs(const Course& expected) const
    {
        // All conditions have to hold at the same poll. For 900 the player may be at 899 to 901;
        // while it plays it soon leaves this range, so the check has to follow the order closely.
        return QTest::qWaitFor(
            [&] {
                const Course now = course();
                return player().IsPlaybacking() && !player().IsAbortToPlayback() && now.Text() == expected.Text()
                    && qAbs(now.second - expected.second) <= 1;
            },
            3000);
    }
    bool isReady(const Course& expected) const // and has told so
    {
        return isAs(expected) && QTest::qWaitFor([this] { return player().IsControlEnabled(Menu::Screenshot); });
    }

    QImage look() const // at a picture that stands still, when all of it is there
    {
        QImage before, now;
        // Ends when two grabs 50 ms apart are equal, which takes at least two rounds as the first
        // is compared with a null image. There is no time limit: with a moving picture it would
        // not return.
        do {
            before = now;
            QTest::qWait(50);
            now = screen()->grabWindow(window->winId()).toImage();
        } while (now.isNull() || now != before);
        return now;
    }
};

class PlaybackOrdersTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // Brings the player into a phase, where it answers late from now on. Returns what it was ordered to do.
    Course enter(const QString& phase, Pane& pane, int lateMs)
    {
        CInstantPlaybackController& player = pane.player();
        // The qualified name picks the version of the base class. Each order is thus tried from a
        // fresh start at 900, whatever the order before it has left behind.
        player.CBaseCameraPlaybackController::StopPlayback();
        player.PlayFrom(noon + 900);
        Course course{900};
        // A QVERIFY would expand to a return without a value, which doesn't compile in a function
        // that returns a Course.
        if (!pane.isReady(course)) qWarning("It does not play");
        if (phase.contains("smaller")) {
            course.isSmaller = pane.choose(Menu::TranscodingPlayback);
            if (!pane.isReady(course)) qWarning("It isn't smaller");
        }
        // What Pause returns goes into the expectation, so a refused pause is expected to play on.
        if (phase.contains("paused")) course.standsStill = player.Pause(true);
        if (phase == "stopped") pane.choose(Menu::Stop);
        if (phase == "ended") {
            course.second = 3599;
            // Sped up, so that the last second passes quickly. The returned course keeps speed 0:
            // whatever is ordered after the end is expected at normal speed.
            player.SetPlaybackSpeed(4);
            player.GoTo(noon + 3599);
            if (!QTest::qWaitFor([&] { return !player.IsControlEnabled(Menu::Stop); })) qWarning("It does not end");
        }
        // Added only now, so that reaching the phase isn't slowed down. The phases below start
        // their own order after this and return without waiting: the next order is to meet them
        // halfway.
        for (const char* call : {"StartPlayback", "SeekRecord"})
            if (lateMs) m_site->AddFault({call, "door", lateMs, {}, -1});
        if (phase == "opening") {
            player.CBaseCameraPlaybackController::StopPlayback();
            player.PlayFrom(noon + 1800);
            course.second = 1800;
        }
        if (phase == "turning") course.isReverse = pane.choose(Menu::BackPlay);
        if (phase == "seeking") {
            player.GoTo(noon + 1800);
            course.second = 1800;
        }
        return course;
    }

private slots:
    void initTestCase() { qputenv("TZ", "UTC"); }
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Main hall"})"), QString());
        m_site->Change<site::Recordings>("door", [](site::Recordings& recordings) {
            recordings.list = {{noon, noon + 3600, 0}};
        });
    }
    // Messages left by one test would otherwise be counted in the next, as manySteps compares the
    // whole list.
    void cleanup() { takeMessages(); }

    void whatWasOrderedLastHolds_data()
    {
        QTest::addColumn<int>("lateMs");
        QTest::addColumn<QString>("off"); // what can't be ordered in this phase
        // Two times nine rows. The words in "off" stand in the order of the table in the test,
        // because the refused names are joined in that order; "seek" can't occur, as it doesn't go
        // through the menu.
        for (const int lateMs : {0, 100}) {
            const auto row = [=](const char* phase, const char* off) {
                QTest::newRow(qPrintable(QString(phase) + (lateMs ? ", late" : ""))) << lateMs << off;
            };
            row("playing", "play");
            row("paused", "faster");
            row("stopped", "next previous faster clip snapshot");
            row("ended", "next previous faster clip");
            row("opening", "play backwards next previous faster clip snapshot");
            row("turning", "play backwards next previous faster clip snapshot");
            row("seeking", "play");
            row("smaller", "backwards");
            row("smaller paused", "faster");
        }
    }
    void whatWasOrderedLastHolds()
    {
        QFETCH(int, lateMs);
        QFETCH(QString, off);
        // The phase is the part of the row's name before the comma: "smaller paused, late" gives
        // "smaller paused".
        const QString phase = QString(QTest::currentDataTag()).section(',', 0, 0);
        const bool isOver = phase == "ended";
        // For each order, how it changes the course that enter() returned. What a function leaves
        // alone has to survive the order: a seek while paused still stands still, and "faster"
        // keeps a smaller picture.
        const struct {
            const char* name;
            Menu::PlaybackActionType entry;
            std::function<void(Course&)> change;
        } orders[]{
            {"seek", Menu::AccuratePositioning, [](Course& is) { is.second = 2700; }},
            {"play", Menu::Play,
                [=](Course& is) {
                    if (isOver) is.second = 0; // once more
                    // Play has two meanings for a smaller picture: if it runs, Play returns to the
                    // full one; if it is paused, Play just lets it go on, still smaller.
                    if (!is.standsStill) is.isSmaller = false;
                    is.standsStill = false;
                }},
            {"backwards", Menu::BackPlay,
                [=](Course& is) {
                    // After a stop, backwards begins at the end of the recording and not at the
                    // place of the stop.
                    if (phase == "stopped") is.second = 3599;
                    is.isReverse = true;
                    is.standsStill = is.isSmaller = false; // recorders can't do that backwards
                }},
            {"next", Menu::SingleFrame, [](Course& is) { is.standsStill = true; }},
            {"previous", Menu::SingleFrameReverse,
                [](Course& is) {
                    is.isReverse = is.standsStill = true;
                    is.isSmaller = false;
                }},
            {"faster", Menu::FastForward, [](Course& is) { ++is.speed; }},
            {"clip", Menu::Recording, [](Course&) {}},
            {"snapshot", Menu::Screenshot, [](Course&) {}},
        };
        Pane pane;
        // Whether a recorder can play backwards is known only after it has answered. Without this
        // wait "backwards" and "previous" could be missing from the menu and land in the list of
        // refused orders.
        QTRY_VERIFY(pane.player().IsSupportReversePlayback() && pane.player().IsPlaybacking());
        QStringList isOff;
        for (const auto& order : orders) {
            Course course = enter(phase, pane, lateMs);
            const std::string lastPicture = pane.player().GetLastSnapshotPath();
            const bool isSeek = order.entry == Menu::AccuratePositioning;
            if (isSeek) pane.player().GoTo(noon + 2700); // on the time line, which never is off
            if (isSeek || pane.choose(order.entry)) {
                order.change(course);
                const QByteArray name = order.name;
                // After the end a snapshot is still possible, yet it must not start the player
                // again. This is the one case where no course is checked.
                const bool isOfLast = isOver && name == "snapshot"; // picture, which needs no player
                QVERIFY2(isOfLast ? !pane.player().IsPlaybacking() : pane.isAs(course),
                    qPrintable(QString("%1: %2 at %3 instead of %4 at %5")
                                   .arg(order.name)
                                   .arg(pane.course().Text())
                                   .arg(pane.course().second)
                                   .arg(course.Text())
                                   .arg(course.second)));
                // A clip can be ordered while the picture stands still, but none is begun then.
                QCOMPARE(pane.player().IsClips(), name == "clip" && !course.standsStill); // it is told why not
                // A new path may appear after a snapshot and after nothing else.
                QTRY_COMPARE(pane.player().GetLastSnapshotPath() != lastPicture, name == "snapshot");
            } else {
                isOff += order.name;
            }
            // Otherwise the late answers would also slow down how the next phase is entered.
            m_site->ClearFaults();
        }
        QCOMPARE(isOff.join(' '), off);
        QVERIFY(!takeMessages().join(' ').contains("PlaybackFailed"));
    }

    void manySteps_data()
    {
        QTest::addColumn<int>("end");
        QTest::addColumn<bool>("isReverse");
        QTest::newRow("to the last picture") << 3599 << false;
        QTest::newRow("to the first picture") << 1 << true;
    }
    void manySteps() // as fast as somebody can click
    {
        QFETCH(int, end);
        QFETCH(bool, isReverse);
        Pane pane;
        CInstantPlaybackController& player = pane.player();
        QTRY_VERIFY(player.IsSupportReversePlayback() && player.IsPlaybacking());
        QVERIFY(player.Pause(true));
        player.GoTo(noon + 900);
        QVERIFY(pane.isReady({900, false, true}));
        for (int i = 0; i < 40; ++i) QVERIFY(player.Step(isReverse));
        // 40 steps are taken for two seconds, thus about 20 pictures each. From 900 this leads to
        // 902 or 898, give or take one. If quick clicks were dropped, it would stay near 900.
        const int wanted = 900 + (isReverse ? -2 : 2);
        QTRY_VERIFY_WITH_TIMEOUT(qAbs(pane.course().second - wanted) <= 1, 10000);
        QVERIFY(pane.isReady({wanted, isReverse, true}));
        // Empties the list, so that the message about the end can be compared exactly below.
        takeMessages();

        player.GoTo(noon + end);
        QVERIFY(pane.isReady({end, isReverse, true}));
        // Each poll is itself a step, until there is no picture left and Step refuses.
        QTRY_VERIFY(!player.Step(isReverse)); // it has ended
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Main hall PlaybackCompleted"));
        // Having ended, it stays at its last picture and doesn't jump back to the beginning.
        QVERIFY(qAbs(pane.course().second - end) <= 1);
        QVERIFY(player.HasLastPicture());
    }

    void aRefusalChangesNothing_data()
    {
        QTest::addColumn<QString>("phase");
        QTest::addColumn<int>("entry");
        const auto row = [](const char* phase, const char* order, int entry) {
            QTest::addRow("%s, %s", phase, order) << QString(phase) << entry;
        };
        // Twelve rows forwards and two backwards. The orders are ones that make the player start
        // anew, which is what the fault in the test refuses.
        for (const char* phase : {"playing", "faster", "paused", "in frames"}) {
            row(phase, "previous", Menu::SingleFrameReverse);
            row(phase, "mask", Menu::PrivacyMask);
            row(phase, "backwards", Menu::BackPlay);
        }
        row("paused backwards", "next", Menu::SingleFrame);
        row("paused backwards", "mask", Menu::PrivacyMask);
    }
    void aRefusalChangesNothing()
    {
        QFETCH(QString, phase);
        QFETCH(int, entry);
        Pane pane;
        CInstantPlaybackController& player = pane.player();
        QTRY_VERIFY(player.IsSupportReversePlayback() && player.IsSupportPrivacyMask() && player.IsPlaybacking());
        Course course{900, phase.contains("backwards")};
        player.GoTo(noon + 900);
        if (course.isReverse) player.Play(true);
        QVERIFY(pane.isReady(course));
        // Moves away from the full second, so that a return to just the right second, but to
        // another picture of it, shows in the comparison of images.
        QTest::qWait(100); // somewhere in this second
        if (phase == "faster") course.speed = player.Fast();
        if (phase == "in frames") course.standsStill = player.Step(false);
        if (phase.startsWith("paused")) course.standsStill = player.Pause(true);
        // look() waits for a picture that doesn't move, so it is left out while playing.
        const QImage before = course.standsStill ? pane.look() : QImage();
        // Course can't tell a pause from single frames, so this is kept separately: "in frames"
        // must not come back as "paused".
        const bool wasPaused = player.IsPause();

        // Refuses one start only. The same order given again at the end therefore succeeds.
        m_site->AddFault({"StartPlayback", "door", 0, {50, 10}, 1});
        QVERIFY(pane.choose(Menu::PlaybackActionType(entry)));
        QStringList told;
        // takeMessages empties the list, so the messages are collected in told and the count
        // covers the whole test. The last line relies on this: still one failure after the second
        // attempt.
        const auto failures = [&] { return (told += takeMessages()).filter("PlaybackFailed NoAnswer").size(); };
        QTRY_COMPARE(failures(), 1);
        // The refused order has to be undone completely: direction, speed, standing still and
        // place are those from before.
        QVERIFY2(pane.isReady(course), qPrintable(pane.course().Text()));
        if (course.standsStill) QCOMPARE(pane.look(), before);
        QCOMPARE(player.IsPause(), wasPaused);
        QVERIFY(pane.menu.IsMenuEnabled()); // the mask is there
        // The player has to be usable, not just look restored: it toggles between playing and
        // standing still, in the old direction.
        player.PlayOrPause(course.isReverse);
        course.standsStill = !course.standsStill;
        QVERIFY2(pane.isAs(course), qPrintable(pane.course().Text()));
        QVERIFY(pane.choose(Menu::PlaybackActionType(entry))); // now it does
        // The mask doesn't change the course but turns the menu off, so either sign shows that the
        // order was carried out.
        QTRY_VERIFY(pane.course().Text() != course.Text() || !pane.menu.IsMenuEnabled());
        QCOMPARE(failures(), 1);
    }
};

QTEST_MAIN(PlaybackOrdersTest)
#include "PlaybackOrdersTest.moc"
