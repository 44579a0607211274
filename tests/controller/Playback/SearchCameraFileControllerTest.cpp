/*
 * Checks the search for the records of a camera: its signals, its results and what it remembers.
 * init() gives two cameras the same daily records and a fresh controller, whose signals are noted
 * in m_heard. A test starts a search, then calls heard(), which runs the event loop until the
 * search is complete, and reads the result with days(). Faults added to the site delay or fail the
 * next request, which makes overlapping searches repeatable.
 */
#include "controller/Playback/SearchCameraFileController.h"
#include "Site/Recordings.h"
#include "Support/Heard.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include <QTest>
#include <ctime>

using KestPlayWindow::CSearchCameraFileController;

class SearchCameraFileControllerTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<CSearchCameraFileController> m_search;
    QStringList m_heard;

    // Goes by local time, so the time zone has to be set first. at(30) - at(29) is 23 hours, not
    // 24.
    static int64_t at(int day, int hour = 0, int minute = 0) // in March 2026, in which the clocks change on the 29th
    {
        return QDateTime(QDate(2026, 3, day), QTime(hour, minute)).toSecsSinceEpoch();
    }
    // Returns "nothing" if no search ends in time. Otherwise it empties the list as it returns it,
    // so the next call tells only of what came later.
    QString heard() // until the search is over
    {
        if (!QTest::qWaitFor([this] { return m_heard.contains("complete"); })) return "nothing";
        return std::exchange(m_heard, {}).join(' ');
    }
    // Gives the days in the order of the list, so "3 4" also proves the sorting, and a record that
    // was found twice would show twice.
    QString days() // of the records that were found
    {
        Rewindo::PlaybackFiles files;
        m_search->GetFiles(files);
        QStringList days;
        for (const auto* file : files) days += QDateTime::fromSecsSinceEpoch(file->GetFileBegTime()).toString("d");
        return days.join(' ');
    }

private slots:
    void initTestCase()
    {
        qputenv("TZ", "Europe/Berlin");
        // Makes the C library take up the new time zone as well.
        tzset();
    }
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Gate"}, {"id": "yard", "name": "Yard"})"), QString());
        std::vector<site::Recording> daily;
        // Twenty minutes late in the evening, from the 1st to the 30th. A search from at(3) to
        // at(5) therefore finds the 3rd and the 4th; the record of the 5th begins after its end.
        for (int day = 1; day < 31; ++day) daily.push_back({at(day, 23, 30), at(day, 23, 50)});
        for (const char* camera : {"door", "yard"})
            m_site->Change<site::Recordings>(camera, [&](site::Recordings& records) { records.list = daily; });
        m_search = std::make_unique<CSearchCameraFileController>(nullptr);
        const auto hear = [this](auto signal, const char* text) {
            connect(m_search.get(), signal, [=] { m_heard += text; });
        };
        hear(&CSearchCameraFileController::SignalSearchFileStart, "start");
        hear(&CSearchCameraFileController::SignalSearchFileSucc, "found");
        hear(&CSearchCameraFileController::SignalSearchFileFailed, "failed");
        hear(&CSearchCameraFileController::SignalSearchFileInterrupt, "interrupted");
        hear(&CSearchCameraFileController::SignalSearchFileComplete, "complete");
        // The list outlives the controller of the test before, so it is emptied here.
        m_heard.clear();
        takeMessages();
    }
    void cleanup()
    {
        QCOMPARE(idleFaults(), QString());
        m_search.reset();
    }

    void outcomes_data()
    {
        QTest::addColumn<int>("delayMs");
        QTest::addColumn<int>("error");
        QTest::addColumn<QString>("expected");
        QTest::newRow("found") << 20 << 0 << "start found complete";
        QTest::newRow("refused") << 0 << 10 << "start failed complete";
        QTest::newRow("failed later") << 20 << 10 << "start failed complete";
    }
    void outcomes()
    {
        QFETCH(int, delayMs);
        QFETCH(int, error);
        // The fault holds for one request: a delay in milliseconds, then the error, if there is
        // one.
        m_site->AddFault({"SearchRecordFiles", "door", delayMs, {error ? 50 : 0, error}, 1});
        const bool isAccepted = m_search->SearchRecordFiles(m_site->FindCamera("door"), at(3), at(5));
        // A request that fails at once makes the call return false, yet its signals come as for a
        // later failure. With a delay the call has succeeded before the error is known.
        QCOMPARE(isAccepted, delayMs > 0);
        QCOMPARE(m_search->IsSearching(), isAccepted);
        QTEST(heard(), "expected");
        QVERIFY(!m_search->IsSearching());
        QCOMPARE(days(), QString(error ? "" : "3 4"));
        const QStringList messages = takeMessages();
        QCOMPARE(messages.size(), error ? 1 : 0);
        if (error) QVERIFY(messages[0].contains("Gate"));
    }

    void anotherCameraTakesItsPlace()
    {
        // A minute is far longer than heard() waits, so this first search can't end by itself
        // during the test.
        m_site->AddFault({"SearchRecordFiles", "door", 60000, {}, 1});
        QVERIFY(m_search->SearchRecordFiles(m_site->FindCamera("door"), at(3), at(5)));
        QTRY_COMPARE(m_heard, QStringList("start"));
        QVERIFY(m_search->SearchRecordFiles(m_site->FindCamera("yard"), at(7), at(8)));
        // The search that was replaced leaves just its start behind: neither an end nor a message
        // is heard of it.
        QCOMPARE(heard(), QString("start start found complete"));
        QCOMPARE(m_search->GetElementName(), std::string("Yard"));
        QCOMPARE(days(), QString("7"));
        QCOMPARE(takeMessages(), QStringList());
    }

    void clearedWhileItSearches()
    {
        m_site->AddFault({"SearchRecordFiles", "door", 60000, {}, 1});
        QVERIFY(m_search->SearchRecordFiles(m_site->FindCamera("door"), at(3), at(5)));
        m_search->ClearSearch();
        // Clearing ends the search with a signal of its own, and complete still follows, so a
        // listener can rely on that one.
        QCOMPARE(heard(), QString("start interrupted complete"));
        QCOMPARE(days(), QString());
    }

    void deletedByWhoeverHearsThatItIsCleared()
    {
        kest7310::ICamera* door = m_site->FindCamera("door");
        const std::function<bool(CSearchCameraFileController&)> searches[]{
            [=](auto& search) { return search.SearchRecordFiles(door, at(3), at(5)); },
            [=](auto& search) { return search.SearchRecordFilesByATMInfo(door, at(3), at(5), 0, 0, {}, 0, 0); },
            [=](auto& search) { return search.SearchRecordFilesByDays(door, at(3), at(5), false); }};
        for (const auto& search : searches) {
            auto hosts = std::make_unique<CSearchCameraFileController>(nullptr);
            // The controller is destroyed inside its own signal. The search that sent it has to
            // notice this, return false and leave its members alone.
            connect(hosts.get(), &CSearchCameraFileController::SignalClearSearch, this, [&] { hosts.reset(); });
            QVERIFY(!search(*hosts));
            QVERIFY(!hosts);
        }
    }

    void onlyNewDaysAreSearched()
    {
        kest7310::ICamera* door = m_site->FindCamera("door");
        const auto search = [&](int first, int last, bool isIncremental) {
            // The end is the last second of the last day. at(last + 1) - 1 also holds for a day
            // that isn't 24 hours long.
            return m_search->SearchRecordFilesByDays(door, at(first), at(last + 1) - 1, isIncremental);
        };
        QVERIFY(search(3, 4, false));
        QCOMPARE(heard(), QString("start found complete"));
        QCOMPARE(days(), QString("3 4"));

        m_site->AddFault({"SearchRecordFiles", "door", 10, {50, 10}, 1});
        // With the 3rd and 4th known, days 1 to 6 fall into two gaps, 1 to 2 and 5 to 6. One call
        // searches one gap. Here the first fails, so its days stay unknown and are asked for
        // again.
        QVERIFY(search(1, 6, true));
        QCOMPARE(heard(), QString("start failed complete"));
        m_site->AddFault({"SearchRecordFiles", "door", 60000, {}, 1});
        QVERIFY(search(1, 6, true)); // the same days again
        QTRY_COMPARE(m_heard, QStringList("start"));
        QCOMPARE(days(), QString()); // the list may grow under whoever reads it
        // Drops the start of the search that hangs, so that the next check hears only its
        // replacement.
        m_heard.clear();
        QVERIFY(search(1, 6, true)); // in its place
        QCOMPARE(heard(), QString("start found complete"));
        // Only the first gap was asked for, up to the last second of the 2nd. The next call takes
        // the 5th and 6th.
        QCOMPARE(m_search->GetBeginTime(), at(1));
        QCOMPARE(m_search->GetEndTime(), at(3) - 1);
        QCOMPARE(days(), QString("1 2 3 4"));
        QVERIFY(search(1, 6, true));
        QCOMPARE(heard(), QString("start found complete"));
        QCOMPARE(days(), QString("1 2 3 4 5 6"));
        // Nothing is missing any more, so the call returns false without a signal and the records
        // stay.
        QVERIFY(!search(1, 6, true));
        QCOMPARE(m_heard, QStringList());
        QCOMPARE(days(), QString("1 2 3 4 5 6"));
        m_search->ClearFilesByTime(at(3), at(5) - 1);
        QCOMPARE(days(), QString("1 2 5 6"));
        QVERIFY(search(1, 6, true)); // they aren't known any more
        QCOMPARE(heard(), QString("start found complete"));
        QCOMPARE(days(), QString("1 2 3 4 5 6"));
        // An end this far in the future is refused instead of overflowing in the calculation of
        // days.
        QVERIFY(!m_search->SearchRecordFilesByDays(door, 0, std::numeric_limits<int64_t>::max() / 1000, false));
    }

    void manyDaysHoldNobodyUp()
    {
        // That is almost 2.9 million days in each direction, so going through them one by one
        // would take too long.
        const int64_t farthest = 250'000'000'000; // in eight thousand years
        for (const bool isIncremental : {false, true}) {
            // The request fails after 10 ms, so nearly all of the measured time is spent by the
            // controller itself.
            m_site->AddFault({"SearchRecordFiles", "door", 10, {50, 10}, 1});
            QElapsedTimer clock;
            clock.start();
            QVERIFY(m_search->SearchRecordFilesByDays(
                m_site->FindCamera("door"), -farthest, isIncremental ? farthest : at(3) - 1, isIncremental));
            QCOMPARE(heard(), QString("start failed complete"));
            QVERIFY2(clock.elapsed() < 1000, qPrintable(QString::number(clock.elapsed())));
        }
    }

    void theDayOnWhichTheClocksChange()
    {
        kest7310::ICamera* door = m_site->FindCamera("door");
        // Without the incremental flag the hour is searched as given, and the record at 23:30 is
        // outside of it.
        QVERIFY(m_search->SearchRecordFilesByDays(door, at(29, 12), at(29, 13), false));
        QCOMPARE(heard(), QString("start found complete"));
        QCOMPARE(days(), QString());
        QVERIFY(m_search->SearchRecordFilesByDays(door, at(29, 12), at(29, 13), true)); // the whole of it
        QCOMPARE(heard(), QString("start found complete"));
        // The day loses an hour, and the end is its last second: 23 * 3600 - 1 = 82799.
        QCOMPARE(m_search->GetEndTime() - m_search->GetBeginTime(), int64_t(23 * 3600 - 1));
        QCOMPARE(days(), QString("29"));
    }

    void timesOfRecords()
    {
        QVERIFY(m_search->SearchRecordFiles(m_site->FindCamera("door"), at(3), at(5)));
        QCOMPARE(heard(), QString("start found complete"));
        QVERIFY(m_search->HasFileInTimeRange(at(3, 23, 35), at(3, 23, 40))); // inside of one
        QVERIFY(m_search->HasFileInTimeRange(at(3, 12), at(4, 12)));         // around it
        // A range that begins in the middle of a record counts too; overlapping is enough.
        QVERIFY(m_search->HasFileInTimeRange(at(3, 23, 40), at(4, 12)));
        QVERIFY(!m_search->HasFileInTimeRange(at(4, 1), at(4, 12)));
        // Starts as true, so that the check shows that the call itself has written false.
        bool isWhole = true;
        QVERIFY(m_search->CalculateTotalSizeByTime(isWhole, at(3), at(4)) > 0 && !isWhole);
        m_search->ClearFilesByTime(at(3), at(4));
        QCOMPARE(days(), QString("4"));
        m_search->ClearSearch();
        isWhole = true;
        // Without records the size is 0, and the flag is written nonetheless.
        QVERIFY(!m_search->CalculateTotalSizeByTime(isWhole, at(3), at(4)) && !isWhole);
    }

    void othersThanTheRecordsOfACamera()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                          {"id": "cloud", "name": "Cloud", "accessMode": 1}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Gate", "deviceID": "recorder"},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder", "hears": "door"},
                           {"id": "distant", "name": "Yard", "deviceID": "cloud"}]}]})"),
            QString());
        const auto record = [this](const char* element, const std::vector<site::Recording>& list) {
            m_site->Change<site::Recordings>(element, [&](site::Recordings& records) { records.list = list; });
        };
        // The desk has a record on one day and the door on two, so the result tells which of them
        // was searched.
        record("desk", {{at(3, 8), at(3, 9)}});
        record("door", {{at(3, 8), at(3, 9)}, {at(4, 8), at(4, 9)}});
        kest7310::IElement* desk = m_site->FindElement("desk");
        QVERIFY(m_search->SearchAudioRecordFilesByDays(desk, at(3), at(5), false));
        QCOMPARE(heard(), QString("start found complete"));
        QCOMPARE(days(), QString("3"));
        // The late end of the abandoned search may arrive at different moments, hence the many
        // rounds. The start of that search may be heard first, which is why only the end of the
        // text is compared.
        for (int i = 0; i < 50; ++i) { // the end of a search that was left is none of the next one
            m_site->AddFault({"SearchRecordFiles", "desk", 60000, {}, 1});
            QVERIFY(m_search->SearchAudioRecordFilesByDays(desk, at(3), at(5), false));
            QVERIFY(m_search->SearchRecordFilesByDays(m_site->FindCamera("door"), at(3), at(5), false));
            QVERIFY(heard().endsWith("start found complete"));
            QCOMPARE(days(), QString("3 4"));
        }
        const int byAlarm = 2, everyKind = 255;
        for (const int kind : {byAlarm, everyKind}) {
            // The records were entered without a kind, so a search for kind 2 ends well but finds
            // none, while 255 lets them through.
            QVERIFY(m_search->SearchRecordFilesByATMInfo(m_site->FindCamera("door"), at(3), at(5), kind, 0, {}, 0, 0));
            QCOMPARE(heard(), QString("start found complete"));
            QCOMPARE(days(), QString(kind == everyKind ? "3 4" : ""));
        }
        QVERIFY(m_search->SearchPlinqRecordFiles(m_site->FindCamera("distant"), at(3), at(5)));
        QCOMPARE(heard(), QString("start found complete"));
        QVERIFY(m_search->SearchPlinqRecordFilesSync(m_site->FindCamera("distant"), at(3), at(5)));
        QCOMPARE(m_search->GetPlinqSearchSession(), std::string("session-distant"));
        QCOMPARE(days(), QString("3 4")); // what was found before stays
        // A call without a camera fails and also empties the session.
        QVERIFY(!m_search->SearchPlinqRecordFilesSync(nullptr, at(3), at(5)));
        QCOMPARE(m_search->GetPlinqSearchSession(), std::string()); // nor is anything fetched in the one before
    }

    void theCloudsFailureIsNotThatOfTheNextSearch()
    {
        int failures = 0;
        // Counts only the calls with kind 0, which stand for a failure.
        KestPlayWindow::CloudSearch search([&failures](int kind, int, int) { failures += kind == 0; });
        // The C-style cast reaches the observer base even where a static_cast would be refused
        // access to it.
        auto& cloud = (Rewindo::CSearchObserver&)search; // the simulated one never fails by itself
        Rewindo::CSearchObserver::Param failure;
        failure.state = 12;
        // Each round reports a failure and starts a search right after it. That failure belongs to
        // what was before and must not be counted against the new search.
        for (int i = 0; i < 2; ++i) {
            cloud.UpdateSearchState(failure);
            QVERIFY(search.Start(m_site->FindCamera("door"), at(3), at(5)));
        }
        // This one hits the search that is running now. It is passed on through the event loop,
        // and a total of exactly 1 shows that the two earlier ones were dropped.
        cloud.UpdateSearchState(failure);
        QTRY_VERIFY(failures);
        QCOMPARE(failures, 1);
    }
};

QTEST_MAIN(SearchCameraFileControllerTest)
#include "SearchCameraFileControllerTest.moc"
