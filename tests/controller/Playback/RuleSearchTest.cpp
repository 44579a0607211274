// Whoever breaks a rule is found in the records, and seen.
#include "Livecast/Scene.h"
#include "Site/Recordings.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "controller/Playback/InstantPlaybackController.h"
#include <QSignalSpy>
#include <QTest>

using namespace KestPlayWindow;

// Offsets are counted in real seconds: midnight + 3 * 3600 is two o'clock for the second time,
// because the clocks go back from three to two at that moment.
static const int64_t midnight = 1792879200; // 2026-10-25 in Berlin, a day of 25 hours

// Rules are given in fractions of the picture, from 0 to 1. Two points make a line, four an area.
static QPolygonF polygon(std::initializer_list<QPointF> points) { return QPolygonF(QVector<QPointF>(points)); }

// A window with its own player, which is already playing the camera when the constructor returns
// or is about to. As a member, the player is built before the constructor's body uses it and
// destroyed before the window beneath it.
struct Pane : QWidget {
    Pane()
    {
        resize(320, 180);
        show();
        // The period ends with the last second of the long day, hence 25 hours less one second.
        // Its start lies ten minutes before the first recording of init().
        player.StartPlayback(
            this, site::Site::Instance()->FindCamera("hall-1"), midnight, midnight + 25 * 3600 - 1, midnight);
    }
    bool plays() const { return player.IsPlaybacking() && !player.IsAbortToPlayback(); }
    // Returns false if the search hasn't ended within ten seconds. A rule that was searched before
    // can be answered inside of Search(), and wait() would miss that signal, so the count of the
    // spy is looked at first.
    bool search(const QPolygonF& rule)
    {
        QSignalSpy ended(&player.GetRules()->GetSearch(), &CSearchTargetFileController::SignalSearchFileComplete);
        player.GetRules()->Search(rule, RuleSearch::Smart);
        return ended.size() || ended.wait(10000);
    }
    CInstantPlaybackController player{this};
};

// The alias Order in the tests below names this same type; without the declaration it couldn't be
// a column.
Q_DECLARE_METATYPE(std::function<void(CInstantPlaybackController&, time_t)>)

class RuleSearchTest : public QObject {
    Q_OBJECT

    QTemporaryDir m_folder;

private slots:
    void initTestCase() { qputenv("TZ", "Europe/Berlin"); }
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "hall-1", "name": "Main hall"})"), QString());
        // Two recordings of twenty minutes, at 600 to 1200 and at 10800 to 12000 seconds after
        // midnight. The tests below rely on these numbers.
        site::Site::Instance()->Change<site::Recordings>("hall-1", [](site::Recordings& recordings) {
            // The hour from two to three comes twice; the third lies in the second one, and has an event in it.
            recordings.list = {{midnight + 600, midnight + 1200, 0},
                {midnight + 3 * 3600, midnight + 3 * 3600 + 1200, 0},
                {midnight + 3 * 3600 + 60, midnight + 3 * 3600 + 120, 1}};
        });
        site::Site::Instance()->SetSetting("captureFolder", m_folder.path());
        // Drops what has piled up so far, so that a test which counts messages starts from none.
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void atEveryHitSomebodyIsThere_data()
    {
        QTest::addColumn<QPolygonF>("rule");
        QTest::addColumn<QString>("name");
        QTest::addRow("area") << polygon({{.4, .8}, {.5, .8}, {.5, .9}, {.4, .9}}) << "Intrusion";
        QTest::addRow("line") << polygon({{.4, .6}, {.55, .6}}) << "LineCrossing";
    }
    // A moment is a hit when somebody is in the area, or has feet on the other side of the line than just before.
    void atEveryHitSomebodyIsThere()
    {
        // The expected moments are worked out here from the scene, apart from the search. The
        // check goes both ways: a span in which nobody is there has no hit, and a hit has somebody
        // in it.
        QFETCH(QPolygonF, rule);
        Pane pane;
        QTRY_VERIFY(pane.plays());
        QVERIFY(pane.search(rule));
        const Rewindo::PlaybackFiles hits = pane.player.GetRules()->GetHits();
        QVERIFY(hits.size() > 4);
        QTEST(pane.player.GetRules()->GetHitName(), "name");

        Livecast::Scene scene("hall-1", "Main hall");
        // Collects the steps people make at this moment and asks whether one of them touches the
        // rule. It is a little more generous than the rule itself, so that rounding at the edges
        // fails neither of the two checks.
        const auto isThere = [&](double seconds) {
            std::vector<QLineF> steps, all;
            for (const double height : {0., .5, 1., 1.5}) {
                // For a line only the feet count, so the loop ends after height 0. For an area the
                // steps at four heights are gathered, as a person may reach into it with another
                // part of the body.
                if (height > 0 && rule.size() == 2) break;
                scene.FindSteps(steps, seconds, height);
                all.insert(all.end(), steps.begin(), steps.end());
            }
            return std::any_of(all.begin(), all.end(), [&](const QLineF& step) {
                // This expects a level line drawn from left to right, or an upright rectangle that
                // starts at its top left corner. For the area above, left is .4, right .5, from
                // .8, and rule[2].y() gives the lower edge, .9.
                const double from = rule[0].y(), left = rule[0].x(), right = rule[1].x();
                const bool isBetween = step.x2() > left - .02 && step.x2() < right + .02;
                // The distances of both ends from the line have opposite signs if the step crosses
                // it. With the line at .6, a step from .59 to .62 gives -.01 * .02, which is
                // negative. Up to 1e-4 counts too, so a step that stays at .605 is taken as
                // touching.
                if (rule.size() == 2) return isBetween && (step.y1() - from) * (step.y2() - from) <= 1e-4;
                return isBetween && step.y2() > from - .02 && step.y2() < rule[2].y() + .02;
            });
        };
        const auto isHit = [&](int64_t second) {
            return std::any_of(hits.begin(), hits.end(), [=](const Rewindo::CPlaybackFile* hit) {
                // The end of a hit no longer belongs to it.
                return hit->GetFileBegTime() <= second && second < hit->GetFileEndTime();
            });
        };
        int quietSpans = 0; // of eight seconds
        // 1200 seconds make 150 spans in each recording, 300 together.
        for (const int64_t begin : {midnight + 600, midnight + 3 * 3600})
            for (int64_t span = begin; span < begin + 1200; span += 8) {
                bool isQuiet = true, isFound = false;
                // Samples every tenth of a second, with both edges of the span: 81 moments. One
                // with somebody in it is enough to make the span count as not quiet.
                for (int i = 0; i <= 80; ++i) isQuiet = isQuiet && !isThere(double(span) + i / 10.);
                for (int i = 0; i < 8; ++i) isFound = isFound || isHit(span + i);
                if (isQuiet) QVERIFY2(!isFound, qPrintable(QString::number(span - midnight)));
                quietSpans += isQuiet;
            }
        QVERIFY2(quietSpans > 10, qPrintable(QString::number(quietSpans))); // else the above says little
        // With 0 as the end before the first hit, the distance check below passes for that one.
        int64_t last = 0;
        for (const Rewindo::CPlaybackFile* hit : hits) {
            bool isSeen = false;
            // Counting in whole tenths keeps rounding errors from adding up, and the end is looked
            // at as well.
            for (int64_t tenth = hit->GetFileBegTime() * 10; tenth <= hit->GetFileEndTime() * 10; ++tenth)
                isSeen = isSeen || isThere(double(tenth) / 10);
            QVERIFY2(isSeen, qPrintable(QString::number(hit->GetFileBegTime() - midnight)));
            // This also proves that the hits are sorted and don't overlap, on which playing them
            // in turn depends.
            QVERIFY(hit->GetFileBegTime() - last >= 5); // else it would be one
            const int64_t second = hit->GetFileBegTime() - midnight;
            QVERIFY((second >= 600 && second < 1200) || (second >= 10800 && second < 12000)); // where it is recorded
            last = hit->GetFileEndTime();
        }
    }

    void hitsPlayOneAfterTheOther()
    {
        Pane pane;
        QTRY_VERIFY(pane.plays());
        // Paused on purpose: finding hits has to set the player going again, which the wait for
        // IsNormalPlaying() below shows.
        pane.player.Pause(true);
        QVERIFY(pane.search(polygon({{.3, .6}, {.7, .6}})));
        const Rewindo::PlaybackFiles hits = pane.player.GetRules()->GetHits();
        QTRY_VERIFY(pane.player.IsNormalPlaying() && pane.player.GetOSDTime() >= hits[0]->GetFileBegTime() - 2);
        // Speed 0 is the normal one; Fast() goes up from there.
        QCOMPARE(pane.player.GetPlaybackSpeed(), 0);
        pane.player.SetSmartPlayControlSpeed(3, 8); // a test has no time
        QTRY_VERIFY(pane.player.GetOSDTime() >= hits[1]->GetFileBegTime());

        // One second before its end, so that the last hit is over soon. Playback then has to stop
        // there, although the recording may go on.
        pane.player.Jump(hits.back()->GetFileEndTime() - 1);
        QTRY_VERIFY(!pane.player.IsPlaybacking()); // the last one is over
        QTRY_COMPARE(findMessages().size(), 1);
        pane.player.GetRules()->Clear();
        QVERIFY(pane.player.GetRules()->GetHits().empty());
        // Without hits this is an ordinary recording again. The 200 ms give a wrong rise in speed
        // the time to show.
        pane.player.PlayFrom(midnight + 700);
        QTRY_VERIFY(pane.plays());
        QTest::qWait(200);
        QCOMPARE(pane.player.GetPlaybackSpeed(), 0);
    }

    void theUserLeavesTheHits_data()
    {
        using Order = std::function<void(CInstantPlaybackController&, time_t place)>;
        // Each row is something a user may do while the hits are played, with a flag that tells
        // whether playback then has left them. The order gets a place between two hits, which some
        // rows ignore.
        QTest::addColumn<Order>("order");
        QTest::addColumn<bool>("areLeft");
        const auto add = [](const char* name, bool areLeft, const Order& order) {
            QTest::addRow("%s", name) << order << areLeft;
        };
        using Player = CInstantPlaybackController;
        // The orders run long after this function has returned, so the rows that use these two
        // helpers capture them by value.
        const auto steps = [](Player& player) { return player.IsFrame() && !player.IsAbortToPlayback(); };
        const auto plays = [](Player& player) { return player.IsNormalPlaying() && !player.IsAbortToPlayback(); };
        add("a recording", true, [](Player& player, time_t place) { player.PlayFrom(place); });
        add("a place", true, [](Player& player, time_t place) { player.GoTo(place); });
        add("a place, paused", true, [](Player& player, time_t place) {
            player.Pause(true);
            player.GoTo(place);
            player.Pause(false);
        });
        add("back and forth", true, [=](Player& player, time_t) {
            player.StartReversePlayback(player.GetOSDTime(), false);
            // A check that fails in here returns from the order alone; the test function goes on
            // behind it, though it is marked as failed.
            QTRY_VERIFY(player.IsReversePlaybacking() && plays(player));
            QCOMPARE(player.GetPlaybackSpeed(), 0);
            player.StartSequencePlayback(player.GetOSDTime(), true);
        });
        add("stop and play", true, [](Player& player, time_t place) {
            // The qualified name calls the function of the base class directly, past any override
            // in the player.
            player.CBaseCameraPlaybackController::StopPlayback();
            player.StartSequencePlayback(place, true);
        });
        add("a clip", true, [](Player& player, time_t) {
            QVERIFY(player.StartClips());
            QTRY_VERIFY(player.IsClips());
            QTest::qWait(50);
        });
        add("a clip, then the hits again", true, [](Player& player, time_t) {
            QVERIFY(player.StartClips());
            QTRY_VERIFY(player.IsClips());
            // Asking for the hits while the clip is still on doesn't bring playback back to them,
            // so this row expects areLeft as well.
            player.GetRules()->Search(polygon({{.3, .6}, {.7, .6}}), RuleSearch::Smart);
        });
        add("pause and play", false, [](Player& player, time_t) {
            player.Pause(true);
            QTest::qWait(50);
            player.Pause(false);
        });
        add("a step", false, [=](Player& player, time_t) {
            player.Frame();
            QTRY_VERIFY(steps(player));
            player.Normal();
        });
    }
    void theUserLeavesTheHits() // then nothing runs away any more, until the hits are asked for again
    {
        using Order = std::function<void(CInstantPlaybackController&, time_t place)>;
        QFETCH(Order, order);
        QFETCH(bool, areLeft);
        Pane pane;
        QTRY_VERIFY(pane.plays());
        QVERIFY(pane.search(polygon({{.3, .6}, {.7, .6}})));
        const Rewindo::PlaybackFiles hits = pane.player.GetRules()->GetHits();
        // Hit i ends the gap that begins behind hit i - 1, so the search starts at 1. A long gap
        // is wanted because the test tells normal playback from flying by whether the gap is
        // crossed quickly.
        size_t gap = 1; // the hit behind the longest one within the first recording
        for (size_t i = 1; i < hits.size() && hits[i]->GetFileBegTime() < midnight + 1200; ++i) {
            const auto length = [&](size_t hit) {
                return hits[hit]->GetFileBegTime() - hits[hit - 1]->GetFileEndTime();
            };
            if (length(i) > length(gap)) gap = i;
        }
        // If one hit ends at 640 and the next begins at 680, place is 643 and next 678. The
        // distance must be more than five seconds, otherwise normal playback might get there
        // within the time that flies() allows.
        const int64_t place = hits[gap - 1]->GetFileEndTime() + 3, next = hits[gap]->GetFileBegTime() - 2;
        QVERIFY(next - place > 5);
        // Jumps into the gap and tells whether the next hit is reached within one second. At
        // normal speed only about one second of the recording would have passed.
        const auto flies = [&] {
            pane.player.Jump(place);
            return QTest::qWaitFor([&] { return pane.plays() && pane.player.GetOSDTime() >= next; }, 1000);
        };
        QTRY_VERIFY(pane.plays() && pane.player.IsNormalPlaying());
        order(pane.player, place);
        QTRY_VERIFY(pane.plays());
        QCOMPARE(flies(), !areLeft);
        QTRY_COMPARE(pane.player.GetPlaybackSpeed(), 0);
        // The rows with a clip are still in that mode here, and the hits can't be taken up again
        // before it has ended.
        pane.player.StopClips();
        QTRY_VERIFY(!pane.player.IsClips());
        // The same rule once more: its hits are remembered, so no search starts, but playback
        // follows them again.
        pane.player.GetRules()->Search(polygon({{.3, .6}, {.7, .6}}), RuleSearch::Smart);
        QVERIFY(!pane.player.GetRules()->GetSearch().IsSearching()); // they are known
        QVERIFY(flies());
        takeMessages();
    }

    void newerRecordsAreSearched()
    {
        // The present is used here instead of the fixed day, with a period that reaches an hour
        // into the future, so that the recording can grow within it.
        const int64_t now = QDateTime::currentSecsSinceEpoch();
        const auto recordUntil = [=](int64_t end) {
            site::Site::Instance()->Change<site::Recordings>("hall-1", [=](site::Recordings& recordings) {
                recordings.list = {{now - 120, end, 0}};
            });
        };
        const QPolygonF everywhere = polygon({{0, 0}, {1, 0}, {1, 1}, {0, 1}});
        recordUntil(now - 60);
        Pane pane;
        pane.player.StartPlayback(
            &pane, site::Site::Instance()->FindCamera("hall-1"), now - 3600, now + 3600, now - 100);
        QTRY_VERIFY(pane.plays());
        QVERIFY(pane.search(everywhere));
        // Plays the last second of the recording to its end, so that the player stops before more
        // is recorded.
        pane.player.PlayFrom(now - 61);
        QTRY_VERIFY(!pane.player.IsPlaybacking());
        recordUntil(now - 10);
        pane.player.Play(false);
        QTRY_VERIFY(pane.plays());
        QVERIFY(pane.search(everywhere));
        // The first recording ended at now - 60, so a later hit can only come from the part added
        // since. The same rule must thus be searched again and not be answered from memory.
        QVERIFY(pane.player.GetRules()->GetHits().back()->GetFileEndTime() > now - 60);
        takeMessages();
    }

    void aClickOnAHitPlaysIt()
    {
        Pane pane;
        QTRY_VERIFY(pane.plays());
        QVERIFY(pane.search(polygon({{.3, .6}, {.7, .6}})));
        const int64_t begin = pane.player.GetRules()->GetHits()[2]->GetFileBegTime();
        // Goes to the begin of the hit and waits until normal forward playback has moved past it,
        // yet by less than five seconds. It has to work out of normal playback, a pause and
        // reverse playback alike.
        const auto playsIt = [&] {
            pane.player.GoTo(begin);
            return QTest::qWaitFor([&] {
                return pane.player.IsSequencePlaybacking() && pane.player.IsNormalPlaying()
                    && pane.player.GetOSDTime() > begin && pane.player.GetOSDTime() < begin + 5;
            });
        };
        QVERIFY(playsIt());
        pane.player.Pause(true);
        QVERIFY(playsIt());
        pane.player.StartReversePlayback(midnight + 1100, false);
        QTRY_VERIFY(pane.player.IsReversePlaybacking() && pane.plays());
        QVERIFY(playsIt());
        pane.player.Pause(true);
        // This call alone would end the pause, as seen above. The next one follows before the
        // event loop runs, so the first must not have started anything yet, and the pause stays.
        pane.player.GoTo(begin); // somebody drags over it
        pane.player.GoTo(begin + 20);
        QTest::qWait(300);
        QVERIFY(pane.player.IsPause());
    }

    void hitsKeepTheirSpeed()
    {
        Pane pane;
        QTRY_VERIFY(pane.plays());
        QVERIFY(pane.search(polygon({{.3, .6}, {.7, .6}})));
        const Rewindo::PlaybackFiles hits = pane.player.GetRules()->GetHits();
        // Playback of a hit begins this much before the hit itself.
        const int64_t begin = hits[0]->GetFileBegTime() - RuleSearch::around;
        pane.player.Jump(begin);
        QTRY_VERIFY(pane.plays() && pane.player.GetOSDTime() > begin); // its first picture sets the speed
        QVector<int> speeds;
        connect(&pane.player, &CInstantPlaybackController::SignalPlaybackEvent, &pane,
            [&] { speeds += pane.player.GetPlaybackSpeed(); });
        // Raises the speed from 0 to 1. It has to be 1 again at the second hit, and 0 must not
        // turn up in between.
        pane.player.Fast();
        QTRY_VERIFY(pane.player.GetOSDTime() >= hits[1]->GetFileBegTime());
        QVERIFY(speeds.contains(1) && !speeds.contains(0)); // between the hits it is very fast

        // A corner moved by .01 makes it a different rule, for which the chosen speed is given up.
        QVERIFY(pane.search(polygon({{.31, .6}, {.7, .6}}))); // another rule
        pane.player.Jump(begin);
        QTRY_VERIFY(pane.plays() && pane.player.GetOSDTime() > begin);
        QCOMPARE(pane.player.GetPlaybackSpeed(), 0);
    }

    void whoHasGoneElsewhereMeanwhileStaysThere()
    {
        Pane pane;
        QTRY_VERIFY(pane.plays());
        const time_t place = midnight + 3 * 3600 + 500;
        const std::pair<const char*, std::function<void()>> orders[] = {
            {"a place", [&] { pane.player.PlayFrom(place); }},
            {"a pause",
                [&] {
                    pane.player.Jump(place);
                    QTRY_VERIFY(pane.plays() && pane.player.GetOSDTime() >= place);
                    pane.player.Pause(true);
                }},
        };
        double corner = .3;
        for (const auto& [name, order] : orders) {
            // Delays the answer to one search by 400 ms, so that the order below comes before the
            // hits do.
            site::Site::Instance()->AddFault({"SearchRecordFilesTarget", "hall-1", 400, {}, 1});
            // The corner moves on with each round, to .31 and .32, because a known rule would be
            // answered without a search and there would be no delay.
            const QPolygonF rule = polygon({{corner += .01, .6}, {.7, .6}});
            pane.player.GetRules()->Search(rule, RuleSearch::Smart);
            order();
            const bool isPaused = pane.player.IsPause();
            QTRY_VERIFY2(!pane.player.GetRules()->GetHits().empty(), name);
            QTest::qWait(200);
            // The place lies 500 seconds into the second recording. Staying within four seconds of
            // it shows that the late hits neither pulled the player to the first one nor made it
            // fly.
            QVERIFY2(pane.plays() && pane.player.GetOSDTime() >= place && pane.player.GetOSDTime() < place + 4, name);
            QCOMPARE(pane.player.IsPause(), isPaused);
        }
    }

    void aLongHitPlaysOnFromWhatIsSeen()
    {
        Pane pane;
        QTRY_VERIFY(pane.plays());
        pane.player.PlayFrom(midnight + 1000);
        QTRY_VERIFY(pane.plays() && pane.player.GetOSDTime() >= midnight + 1000);
        QVERIFY(pane.search(polygon({{0, 0}, {1, 0}, {1, 1}, {0, 1}})));
        // Makes sure of the situation the test is about: the hit began well before the picture
        // that is seen. Starting it from its begin would repeat more than 100 seconds.
        QVERIFY(pane.player.GetRules()->GetHits()[0]->GetFileBegTime() < midnight + 900);
        QTest::qWait(200);
        QTRY_VERIFY(pane.plays());
        QVERIFY(pane.player.GetOSDTime() >= midnight + 1000);
    }

    void nobodyIsThere()
    {
        Pane pane;
        QTRY_VERIFY(pane.plays());
        // A tiny line in the upper left corner, which nobody crosses. A search without hits has to
        // leave playback as it was, not stop it.
        QVERIFY(pane.search(polygon({{0, .01}, {.01, .01}})));
        QVERIFY(pane.player.GetRules()->GetHits().empty());
        QVERIFY(pane.player.IsNormalPlaying());
    }
};

QTEST_MAIN(RuleSearchTest)
#include "RuleSearchTest.moc"
