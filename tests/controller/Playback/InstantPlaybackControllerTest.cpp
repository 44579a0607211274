/*
 * Plays recordings of a simulated site through CInstantPlaybackController and checks what it
 * signals, which messages appear and at which time the picture stands. Before each test the site
 * is loaded with three cameras, whose recordings and tags the tests then change, and faults make
 * chosen calls fail or answer late. A Pane holds the player and notes its signals in order. Many
 * tests first play to the end of what was found, wait for the message about it and take it away,
 * and then call Play to see how the search for newer recordings goes on. Playback and answers run
 * in the event loop, so results are mostly awaited with QTRY macros.
 */
#include "PlayWindow/RecorderClocks.h"
#include "Site/Recordings.h"
#include "Site/Tags.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "controller/Playback/InstantPlaybackController.h"
#include <QSignalSpy>
#include <QTest>

using namespace KestPlayWindow;

static const int64_t noon = 1767268800; // 2026-01-01 12:00 UTC

// A visible window with its own player. The signals are noted as words in heard, so that one
// comparison covers which came, how often and in what order.
struct Pane : QWidget {
    Pane()
    {
        resize(320, 180);
        show();
        hear(&CInstantPlaybackController::SignalSearchFileSucc, "found");
        hear(&CInstantPlaybackController::SignalSearchCameraFileFailed, "not found");
        hear(&CInstantPlaybackController::SignalSignalStartPlaybackFailed, "not started");
        hear(&CInstantPlaybackController::SignalPlaybackStarted, "started");
    }
    // A template because the signals may have different parameters. The lambda takes none, and Qt
    // then drops the arguments. Only the pointer to the text is kept, so it has to be a literal or
    // live as long as the pane.
    template <class Signal> void hear(Signal signal, const char* text)
    {
        connect(&player, signal, this, [=] { heard += text; });
    }
    // Searches two hours around noon, but begins to play at the given second after it. So a start
    // can lie behind all recordings, as with 1300, and the search still finds some.
    bool start(const char* cameraID, int second = 0)
    {
        auto* camera = site::Site::Instance()->FindCamera(cameraID);
        return player.StartPlayback(this, camera, noon - 3600, noon + 3600, noon + second);
    }

    CInstantPlaybackController player{this};
    QStringList heard;
};

class InstantPlaybackControllerTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Taken once, so that times such as m_now - 50 mean the same second in the data rows, the
    // recordings and the checks, however long the tests run.
    const int64_t m_now = QDateTime::currentSecsSinceEpoch();

    // Replaces the camera's list by a single recording with a fixed start. A later end makes the
    // same recording longer: going from m_now - 50 to m_now - 40 adds ten seconds behind those
    // already played.
    void recordUntil(int64_t end) const
    {
        m_site->Change<site::Recordings>("door", [=](site::Recordings& recordings) {
            recordings.list = {{m_now - 60, end, 0}};
        });
    }
    // Starts at m_now - 51 in a recording that ends at m_now - 50, so the end comes after about a
    // second. The message of the end is taken away, and the caller can count new ones from zero.
    void playLastSecond(Pane& pane) const // of what was recorded today
    {
        recordUntil(m_now - 50);
        pane.player.StartPlayback(&pane, m_site->FindCamera("door"),
            QDate::currentDate().startOfDay().toSecsSinceEpoch(), QDate::currentDate().endOfDay().toSecsSinceEpoch(),
            m_now - 51);
        QTRY_COMPARE(pane.heard, QStringList({"found", "started"}));
        QTRY_COMPARE(findMessages().size(), 1); // of the end
        takeMessages();
    }
    // The search covers only noon + 590 to noon + 599, while the recordings of init go on until
    // noon + 1200. After the end there is thus more of the same day that this search hasn't found.
    void playPartOfADay(Pane& pane) const // of an earlier one, to its end
    {
        QVERIFY(pane.player.StartPlayback(&pane, m_site->FindCamera("door"), noon + 590, noon + 599, noon + 598));
        QTRY_COMPARE(pane.heard, QStringList({"found", "started"}));
        QTRY_COMPARE(findMessages().size(), 1); // of the end
        takeMessages();
    }

private slots:
    // Runs before each test and each data row, so changes to recordings and tags don't reach the
    // next one.
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Gate"}, {"id": "yard", "name": "Yard"},
                             {"id": "empty", "name": "Cellar", "recordings": {"list": []}})"),
            QString());
        for (const char* camera : {"door", "yard"})
            m_site->Change<site::Recordings>(camera, [](site::Recordings& recordings) {
                // Two recordings that meet at noon + 600 without a gap. They differ in their last
                // value and count as two files.
                recordings.list = {{noon, noon + 600, 0}, {noon + 600, noon + 1200, 1}};
            });
        // Tests count messages exactly, so none may be left from loading.
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void playsWhatItFinds()
    {
        Pane pane;
        // Second 700 lies in the second recording, so the player must pick the right file and not
        // simply the first.
        QVERIFY(pane.start("door", 700));
        QTRY_COMPARE_WITH_TIMEOUT(pane.heard, QStringList({"found", "started"}), 20000); // the first picture of all
        QCOMPARE(pane.player.GetOSDTime(), noon + 700);
        QCOMPARE(pane.player.GetFiles().size(), 2u);
        QTRY_VERIFY(pane.player.IsSupportTag()); // what the camera can do was asked meanwhile
        pane.player.StopPlayback();
        QVERIFY(!pane.player.IsEnable());
        QVERIFY(pane.player.GetFiles().empty());
        pane.heard.clear();
        // The end lies before the begin. The refusal has to be signalled as well as returned, and
        // already during the call, since the check below doesn't wait.
        QVERIFY(!pane.player.StartPlayback(&pane, m_site->FindCamera("door"), noon, noon - 1, noon));
        QCOMPARE(pane.heard, QStringList("not found")); // else somebody waits for it
    }

    // The signals tell at which step it failed: "not found" alone if the search gave nothing back,
    // "found" and then "not started" if it answered but nothing could be played. An empty result
    // still counts as found. The last column is the number of messages for the user, which is 0
    // for a missing camera and for an empty one.
    void failuresAreToldOnce_data()
    {
        QTest::addColumn<QString>("camera");
        QTest::addColumn<QString>("call");
        QTest::addColumn<int>("delay");
        QTest::addColumn<int>("second");
        QTest::addColumn<QStringList>("expected");
        QTest::addColumn<int>("messages");
        QTest::newRow("no camera") << "none"
                                   << "" << 0 << 0 << QStringList("not found") << 0;
        QTest::newRow("search refused") << "door"
                                        << "SearchRecordFiles" << 0 << 0 << QStringList("not found") << 1;
        QTest::newRow("search failed") << "door"
                                       << "SearchRecordFiles" << 20 << 0 << QStringList("not found") << 1;
        QTest::newRow("start refused") << "door"
                                       << "StartPlayback" << 0 << 0 << QStringList({"found", "not started"}) << 1;
        // 1300 is a hundred seconds behind the end of the last recording.
        QTest::newRow("nothing behind") << "door"
                                        << "" << 0 << 1300 << QStringList({"found", "not started"}) << 1;
        QTest::newRow("nothing recorded") << "empty"
                                          << "" << 0 << 0 << QStringList({"found", "not started"}) << 0;
    }
    void failuresAreToldOnce()
    {
        QFETCH(QString, camera);
        QFETCH(QString, call);
        QFETCH(int, delay);
        QFETCH(int, second);
        QFETCH(QStringList, expected);
        if (!call.isEmpty()) m_site->AddFault({call.toStdString(), camera.toStdString(), delay, {50, 17}});
        Pane pane;
        // The result is not checked, because a failure may come during the call or, with a delay
        // of 20, only afterwards.
        pane.start(qPrintable(camera), second);
        QTRY_COMPARE(pane.heard, expected);
        // QTRY_COMPARE is content with the first match. Only the second look, 50 ms later, would
        // show a failure that is told twice.
        QTest::qWait(50);
        QCOMPARE(pane.heard, expected);
        QTEST(takeMessages().size(), "messages");
    }

    void theLastCameraIsPlayed()
    {
        // The answer for the first camera is held back for 200 ms, and the second camera is
        // started after 50.
        m_site->AddFault({"SearchRecordFiles", "door", 200, {}});
        Pane pane;
        QVERIFY(pane.start("door"));
        QTest::qWait(50);
        QVERIFY(pane.start("yard"));
        QTRY_COMPARE(pane.heard, QStringList({"found", "started"}));
        // Long enough for the late answer to arrive. It must neither add signals nor put the first
        // camera back.
        QTest::qWait(250);
        QCOMPARE(pane.heard.size(), 2);
        QCOMPARE(pane.player.GetElement()->GetID(), std::string("yard"));
    }

    void aLateFailureTakesNoToolsAway() // of the search before
    {
        Pane first; // whose picture takes longer than the answers
        QVERIFY(first.start("yard"));
        QTRY_COMPARE_WITH_TIMEOUT(first.heard.size(), 2, 20000);
        // The first question about the abilities is to fail, but only after 200 ms.
        m_site->AddFault({"GetRecordAbility", "", 200, {50, 10}, 1});
        Pane pane;
        QVERIFY(pane.start("door"));
        QTRY_COMPARE(pane.heard.size(), 2);
        // Has to come before that failure, so that the player has an answer for the new search
        // when the failure of the old one arrives.
        QVERIFY(pane.start("door"));
        QTRY_VERIFY(pane.player.IsSupportTag());
        m_site->AddFault({"GetRecordAbility", "", 20, {50, 10}, 1}); // it is asked once more
        // Outlasts both the 200 ms of the old failure and the 20 ms of the new one.
        QTest::qWait(300);
        QVERIFY(pane.player.IsSupportTag());
    }

    // The first answer fails after 20 ms, so tags can only become available if the player asks
    // again by itself.
    void aLostAnswerTakesNoToolsAway()
    {
        m_site->AddFault({"GetRecordAbility", "", 20, {50, 10}, 1});
        Pane pane;
        QVERIFY(pane.start("door"));
        QTRY_VERIFY(pane.player.IsSupportTag());
    }

    // The cameras have one and two tags, so the count tells whose are loaded.
    void tagsAreThoseOfTheCamera()
    {
        m_site->Change<site::Tags>("door", [](site::Tags& tags) { tags.Add(noon + 10, "Trolley"); });
        m_site->Change<site::Tags>("yard", [](site::Tags& tags) {
            for (const int second : {10, 20}) tags.Add(noon + second, "Van");
        });
        Pane pane;
        QSignalSpy changes(&pane.player, &CInstantPlaybackController::SignalMomentsChanged);
        const auto count = [&pane] {
            Rewindo::PlaybackFiles tags;
            pane.player.GetTags()->GetFiles(tags);
            return int(tags.size());
        };
        QVERIFY(pane.start("door"));
        QTRY_VERIFY(count() == 1 && !changes.isEmpty());
        changes.clear();
        CSearchLabelFileController& tags = *pane.player.GetTags();
        // The new tag's position is returned, which is 1 behind the existing 0.
        QCOMPARE(tags.AddLabel(noon + 20, 0, "Cart"), 1u);
        // The order matters: once tag 0 is deleted, the new one would no longer be at position 1.
        QVERIFY(tags.ModifyLabel(1, "Van") && tags.DeleteLabel(0));
        QCOMPARE(changes.size(), 3); // time lines show each
        QVERIFY(pane.start("yard"));
        // The first camera has one tag left after the deletion, so 2 can only come from the
        // second.
        QTRY_COMPARE(count(), 2);
        takeMessages();
    }

    // Three calls of Play after the end: nothing newer, a failed search, and a search that finds
    // ten more seconds. The first two must leave the player able to go on.
    void afterTodaysLastRecordNewerOnesArePlayed()
    {
        Pane pane;
        const auto isOver = [&pane] { return !pane.player.IsPlaybacking(); };
        playLastSecond(pane);
        pane.player.Play(false); // nothing yet
        QTRY_COMPARE(findMessages().size(), 1);
        QVERIFY(takeMessages()[0].contains("NothingRecorded"));
        QVERIFY(isOver());
        recordUntil(m_now - 40);
        // Lies in the new part, between m_now - 50 and m_now - 40, so the tags have to be loaded
        // again together with the recordings.
        m_site->Change<site::Tags>("door", [this](site::Tags& tags) { tags.Add(m_now - 45, "Trolley"); });
        m_site->AddFault({"SearchRecordFiles", "door", 50, {50, 10}, 1});
        pane.player.Play(false); // the recorder doesn't answer
        QTRY_COMPARE(findMessages().size(), 1);
        takeMessages();
        QCOMPARE(pane.player.GetFiles().size(), 1u); // what was found before is not lost
        pane.heard.clear();
        pane.player.Play(false);
        QTRY_COMPARE(pane.heard, QStringList({"found", "started"}));
        // Goes on where the old end was, without repeating or skipping much: the position must be
        // within the first two seconds of the new part.
        QVERIFY(pane.player.GetOSDTime() >= m_now - 50 && pane.player.GetOSDTime() < m_now - 48);
        Rewindo::PlaybackFiles tags;
        QTRY_VERIFY(pane.player.GetTags()->GetFiles(tags) && tags.size() == 1); // theirs, too
        QCOMPARE(takeMessages(), QStringList());
    }

    // The places lie on another camera, in the part that was already found (before m_now - 50),
    // and in the part that the running search is yet to bring.
    void whatIsChosenWhileNewerOnesAreSearchedCounts_data()
    {
        QTest::addColumn<QString>("camera");
        QTest::addColumn<int64_t>("place");
        QTest::newRow("another camera") << "yard" << noon + 300;
        QTest::newRow("what was recorded before") << "door" << m_now - 58;
        QTest::newRow("what is new") << "door" << m_now - 30;
    }
    void whatIsChosenWhileNewerOnesAreSearchedCounts()
    {
        QFETCH(QString, camera);
        QFETCH(int64_t, place);
        Pane pane;
        playLastSecond(pane);
        recordUntil(m_now - 10);
        // Keeps the search open for 200 ms, so that the choice below falls into it.
        m_site->AddFault({"SearchRecordFiles", "door", 200, {}, 1});
        pane.player.Play(false);
        if (camera == "door") pane.player.GoTo(place);
        else QVERIFY(pane.start(qPrintable(camera), int(place - noon)));
        // Lets the held answer arrive first. If it took over the playback, camera or time would be
        // wrong in the checks that follow.
        QTest::qWait(300);
        QTRY_VERIFY(pane.player.IsPlaybacking() && !pane.player.IsAbortToPlayback());
        QCOMPARE(pane.player.GetElement()->GetID(), camera.toStdString());
        QVERIFY(pane.player.GetOSDTime() >= place && pane.player.GetOSDTime() <= place + 1);
    }

    void whatWasSeenMeanwhileHidesNoNewerOnes()
    {
        Pane pane;
        playLastSecond(pane);
        recordUntil(m_now - 40);
        m_site->AddFault({"SearchRecordFiles", "door", 200, {}, 1});
        pane.player.Play(false);
        // Plays the known last second again. The search it interrupts must not count as done, or
        // the next Play would find nothing newer.
        pane.player.PlayFrom(m_now - 51);       // while they are searched
        QTRY_COMPARE(findMessages().size(), 1); // of the end, again
        takeMessages();
        pane.player.Play(false);
        QTRY_VERIFY(pane.player.IsPlaybacking() && pane.player.GetOSDTime() >= m_now - 50);
        QCOMPARE(takeMessages(), QStringList());
    }

    void theRestOfADayComesAlsoAfterAClickDuringItsSearch()
    {
        Pane pane;
        playPartOfADay(pane);
        m_site->AddFault({"SearchRecordFiles", "door", 200, {}, 1});
        pane.player.Play(false);
        pane.player.PlayFrom(noon + 598);
        QTRY_COMPARE(findMessages().size(), 1); // of the end, again
        takeMessages();
        pane.player.Play(false);
        // The time can still be -1 when playback has begun, so the check waits until there is a
        // real one.
        QTRY_VERIFY(pane.player.IsPlaybacking() && pane.player.GetOSDTime() != -1 && !pane.player.IsAbortToPlayback());
        // The first search ended at noon + 599, so anything from noon + 600 on comes from the
        // later one.
        QVERIFY2(pane.player.GetOSDTime() >= noon + 600, qPrintable(QString::number(pane.player.GetOSDTime() - noon)));
    }

    // The first search ends three seconds before midnight, and the next recording begins exactly
    // at midnight. Going on must therefore cross from one day's recordings into the next.
    void aLookBackGoesOnPastMidnight()
    {
        const int64_t midnight = noon + 12 * 3600;
        m_site->Change<site::Recordings>("door", [=](site::Recordings& recordings) {
            recordings.list = {{midnight - 600, midnight, 0}, {midnight, midnight + 600, 0}};
        });
        Pane pane;
        QVERIFY(
            pane.player.StartPlayback(&pane, m_site->FindCamera("door"), midnight - 60, midnight - 3, midnight - 4));
        QTRY_COMPARE_WITH_TIMEOUT(findMessages().size(), 1, 10000); // of the end
        takeMessages();
        pane.player.Play(false);
        QTRY_VERIFY(pane.player.IsNormalPlaying() && pane.player.GetOSDTime() >= midnight);
    }

    void whatWasFoundStaysHoweverOftenItIsPlayed_data()
    {
        QTest::addColumn<int>("daysAgo");
        QTest::newRow("nothing today") << 1;
        QTest::newRow("nothing for days") << 3;
    }
    void whatWasFoundStaysHoweverOftenItIsPlayed()
    {
        QFETCH(int, daysAgo);
        // An hour before the midnight that ends the day in question. With daysAgo 1 that is 23:00
        // yesterday, with 3 it is 23:00 three days ago.
        const int64_t end = QDate::currentDate().addDays(1 - daysAgo).startOfDay().toSecsSinceEpoch() - 3600;
        m_site->Change<site::Recordings>("door", [=](site::Recordings& recordings) {
            recordings.list = {{end - 600, end, 0}};
        });
        Pane pane;
        QVERIFY(pane.player.StartPlayback(&pane, m_site->FindCamera("door"), end - 2, end - 1, end - 2));
        // Each turn needs exactly one message, whether Play found nothing newer or played the end
        // again. Repeating it shows whether the found recordings get lost on the way.
        for (int time = 0; time < 5; ++time) {
            QTRY_COMPARE(findMessages().size(), 1); // of the end, or that there are no newer ones
            takeMessages();
            pane.player.Play(false);
        }
        // A minute before the end and outside the two seconds first asked for, but within the ten
        // minutes recorded.
        pane.player.PlayFrom(end - 60);
        QTRY_VERIFY(pane.player.IsNormalPlaying() && pane.player.GetOSDTime() >= end - 60);
        QVERIFY(pane.player.GetOSDTime() < end - 50);
        takeMessages();
    }

    // The recorder's date is a day before or after ours, so "today" has to be judged by its clock.
    void aRecorderWithAnotherDayGoesOn_data()
    {
        QTest::addColumn<int>("days"); // before ours
        QTest::newRow("ahead") << 1;
        QTest::newRow("behind") << -1;
    }
    void aRecorderWithAnotherDayGoesOn()
    {
        QFETCH(int, days);
        const int64_t begin = QDate::currentDate().addDays(days).startOfDay().toSecsSinceEpoch();
        const QString site =
            R"({"devices": [{"id": "%1", "name": "Recorder", "recorder": {"clockAhead": %2}}], "groups": [
            {"id": "hall", "name": "Hall", "channels": [{"id": "door", "name": "Gate", "deviceID": "%1"}]}]})";
        // Sets the recorder's clock to 01:00 of its own day. At 15:00 here, "ahead" gives 36000
        // seconds and "behind" gives -136800. The row's name is also the device ID, so the rows
        // don't share a recorder.
        QCOMPARE(LoadSite(site.arg(QTest::currentDataTag()).arg(begin + 3600 - time(nullptr)).toUtf8()), QString());
        // Hides the method of the same name, as the recording here begins with the recorder's day
        // and not a minute before now.
        const auto recordUntil = [=](int64_t end) {
            m_site->Change<site::Recordings>("door", [=](site::Recordings& recordings) {
                recordings.list = {{begin, end, 0}};
            });
        };
        auto* clocks = RecorderClocks::Instance();
        clocks->AskEarly(QTest::currentDataTag());
        // Playback starts only once the difference is known, so the test doesn't depend on which
        // answer comes first.
        QTRY_VERIFY(clocks->GetAhead(QTest::currentDataTag()));
        recordUntil(begin + 600);
        Pane pane;
        QVERIFY(pane.player.StartPlayback(&pane, m_site->FindCamera("door"), begin + 590, begin + 599, begin + 598));
        // The recording grows to begin + 602, + 604 and + 1200. The first two are short enough to
        // reach their end again. Only after the third can the time pass begin + 604, as the last
        // check demands.
        for (const int more : {2, 4, 600}) {
            QTRY_COMPARE(findMessages().size(), 1); // of the end
            takeMessages();
            recordUntil(begin + 600 + more);
            pane.player.Play(false);
        }
        QTRY_VERIFY(pane.player.IsNormalPlaying() && pane.player.GetOSDTime() >= begin + 604);
    }

    void aSilentRecorderIsAskedAgainForTheRestOfADay()
    {
        Pane pane;
        playPartOfADay(pane);
        // One failed search may cost a message, but the rest of the day must not be taken as
        // searched: the second Play has to ask again.
        m_site->AddFault({"SearchRecordFiles", "door", 20, {50, 10}, 1});
        pane.player.Play(false);
        QTRY_COMPARE(findMessages().size(), 1);
        pane.player.Play(false);
        QTRY_VERIFY(pane.player.IsPlaybacking() && pane.player.GetOSDTime() != -1 && !pane.player.IsAbortToPlayback());
        QVERIFY(pane.player.GetOSDTime() >= noon + 600);
    }

    // The first camera would answer only after a minute. Stopping must give the search up at once,
    // and the next camera must play within a second, including the 50 ms of waiting here.
    void nobodyWaitsForASilentDevice()
    {
        const int minute = 60'000;
        m_site->AddFault({"SearchRecordFiles", "door", minute, {}});
        Pane pane;
        QVERIFY(pane.start("door"));
        QElapsedTimer timer;
        timer.start();
        pane.player.StopPlayback();
        QTest::qWait(50);
        QCOMPARE(pane.heard, QStringList()); // it was given up, which is no failure
        QVERIFY(pane.start("yard"));
        QTRY_COMPARE(pane.heard, QStringList({"found", "started"}));
        QVERIFY(timer.elapsed() < 1000);
    }

    void theCloudsSessionLastsAsLongAsThePlayback()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "cloud", "name": "Cloud", "accessMode": 1}], "groups": [
                       {"id": "hall", "name": "Hall", "channels": [
                           {"id": "distant", "name": "Yard", "deviceID": "cloud"}]}]})"),
            QString());
        m_site->Change<site::Recordings>("distant", [](site::Recordings& recordings) {
            recordings.list = {{noon, noon + 600, 0}};
        });
        Pane pane;
        QVERIFY(pane.start("distant"));
        QTRY_COMPARE(pane.heard, QStringList({"found", "started"}));
        QCOMPARE(pane.player.GetPlinqSession(), std::string("session-distant"));
        QVERIFY(!pane.player.GetTags()->GetCamera()); // clouds know none
        QSignalSpy failures(&pane.player, &CInstantPlaybackController::SignalPlinqPlayException);
        // Neither kind may be signalled as a failure. The signal sent by the search below has to
        // be passed on exactly once.
        for (const int kind : {1, 2}) pane.player.PlinqPlayCallback(kind, 0, 0); // that all is well
        QVERIFY(failures.isEmpty());
        emit pane.player.GetSearch()->SignalPlinqPlay(0, 50, 10);
        QCOMPARE(failures.size(), 1);
        pane.player.StopPlayback();
        // Joined, the two texts are empty only if both are, so one comparison shows that player
        // and search have dropped the session.
        QCOMPARE(pane.player.GetPlinqSession() + pane.player.GetSearch()->GetSession(), std::string());
    }

    void playsFilesThatItIsGiven()
    {
        // The player gives back this very pointer, so the file must outlive it. Declared before
        // the pane, it is destroyed after it.
        Rewindo::CDVRContinuousFile file(0, "1", 1, noon, noon + 60, 0);
        Pane pane;
        kest7310::ICamera* camera = m_site->FindCamera("door");
        QVERIFY(pane.player.StartPlaybackWithFiles(&pane, camera, {&file}, noon + 10));
        QTRY_COMPARE(pane.heard, QStringList({"found", "started"}));
        QCOMPARE(pane.player.GetFiles(), Rewindo::PlaybackFiles{&file});
        pane.heard.clear();
        // The file ends at noon + 60, so nothing can be played at noon + 90. Both signals come
        // during the call, as the check doesn't wait.
        QVERIFY(!pane.player.StartPlaybackWithFiles(&pane, camera, {&file}, noon + 90));
        QCOMPARE(pane.heard, QStringList({"found", "not started"}));
        QVERIFY(pane.start("door"));
        QTRY_COMPARE(pane.player.GetFiles().size(), 2u); // those that were given are forgotten
    }
};

// The panes are widgets and need a full QApplication.
QTEST_MAIN(InstantPlaybackControllerTest)
#include "InstantPlaybackControllerTest.moc"
