/*
 * Runs searches for recordings against a site loaded from JSON and checks what the searcher tells
 * and what it finds. The test object is itself the observer: states reach it as numbers and pile
 * up in one text, so a test that searches three times waits for the states of all three. Results
 * are read from the searcher after the expected states have been heard. Faults queued on the site
 * make a search fail, drag on or get replaced. The last tests ask the recorder directly for its
 * clock and abilities.
 */
#include "Featurix/RecordAbility.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Rewindo/Search.h"
#include "Site/Recordings.h"
#include "Support/Heard.h"
#include "Support/LoadSite.h"
#include <QTest>
#include <thread>

class RecordSearchTest : public QObject, public Rewindo::CSearchObserver {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // Made anew for each test, so that files found in one can't turn up in the next.
    std::unique_ptr<Rewindo::CSearchFileCamera> m_search;
    Heard m_states;

    void UpdateSearchState(const Param& param) override { m_states.Add(param.state); }
    bool Search(int64_t begin, int64_t end, const char* cameraID = "door")
    {
        return m_search->SearchRecordFiles({m_site->FindCamera(cameraID), begin, end});
    }
    bool Hears(const QString& expected)
    {
        // Compares the whole text, so a state too many fails just as a missing one does, after two
        // seconds at most.
        return QTest::qWaitFor([&] { return m_states.Text() == expected; }, 2000);
    }
    // The times come out as the files report them, in the same unit as the search's bounds: the
    // door's first record reads 1000-2000:0. The cast throws if a file is of another class.
    QString Found() const // as hours from the search's begin, and the type
    {
        Rewindo::PlaybackFiles files;
        m_search->GetFiles(files);
        QStringList found;
        for (const auto* file : files)
            found << QString("%1-%2:%3")
                         .arg(file->GetFileBegTime())
                         .arg(file->GetFileEndTime())
                         .arg(dynamic_cast<const Rewindo::CDVRContinuousFile&>(*file).recordType);
        return found.join(" ");
    }

private slots:
    void init()
    {
        // LoadSite returns the error as text, empty if all went well. The door's first record has
        // no type and is found as 0.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"},
                                   {"id": "early", "name": "Early", "recorder": {"clockAhead": 90}}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder", "recordings": {"list": [
                               {"begin": 1000, "end": 2000}, {"begin": 2000, "end": 3000, "type": 2},
                               {"begin": 5000, "end": 6000, "type": 1}]}},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder"},
                           {"id": "gate", "name": "Gate", "deviceID": "early"}]}]})"),
            QString());
        m_search = std::make_unique<Rewindo::CSearchFileCamera>();
        m_search->RegisterObserver(this);
        // Forgets what was heard so far, so that the text begins with the test's own first search.
        m_states.Take();
    }
    // A fault that a test has queued but not used up fails that test here.
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void found()
    {
        // The bounds cut through two records. Both are found whole, with their own begin and end.
        QVERIFY(Search(1500, 2500));
        QVERIFY(Hears("0 3"));
        QCOMPARE(Found(), QString("1000-2000:0 2000-3000:2"));
        // 1900 to 2100 spans both records; the 200 seconds are expected to count 256 KiB each,
        // 52428800 bytes in all.
        QCOMPARE(m_search->CalculateTotalSizeByTime(1900, 2100), uint64_t(200 * 256 * 1024));
        QVERIFY(Search(3000, 9000)); // adds
        QVERIFY(Hears("0 3 0 3"));
        QCOMPARE(Found(), QString("1000-2000:0 2000-3000:2 5000-6000:1"));
        // Narrows what is already found, without a search. The first record ends at 2000, where
        // the range begins, and touching isn't enough; the last begins at 5000, after its end.
        m_search->setDateTimeRange(2000, 4000);
        QCOMPARE(Found(), QString("2000-3000:2"));
        // Without this the new search would add to the old files. The range of 2000 to 4000
        // doesn't hide the new one either.
        m_search->SetClearFilesAll();
        QVERIFY(Search(5000, 9000));
        QVERIFY(Hears("0 3 0 3 0 3"));
        QCOMPARE(Found(), QString("5000-6000:1"));
    }

    void failures()
    {
        // The numbers are the delay in milliseconds, the error and how many calls it hits. Without
        // a delay the call itself fails and leaves the code as the last error.
        m_site->AddFault({"SearchRecordFiles", "door", 0, {50, 10}, 1});
        QVERIFY(!Search(0, 9000));
        QCOMPARE(Fundo::Error::GetLastError().code, 10);
        m_site->AddFault({"SearchRecordFiles", "door", 10, {50, 10}, 1});
        // With 10 ms of delay the search does begin, so the call succeeds and the failure is told
        // later, as state 2.
        QVERIFY(Search(0, 9000));
        QVERIFY(Hears("0 2"));

        // Holds up the next two searches for a minute, far beyond what Hears waits for, so they
        // can end only by being interrupted or replaced.
        m_site->AddFault({"SearchRecordFiles", "door", 60000, {}, 2});
        QVERIFY(Search(0, 9000));
        m_search->InterruptSearch();
        QVERIFY(Hears("0 2 0 1"));
        QVERIFY(Search(0, 9000));
        QVERIFY(Search(0, 9000)); // another one takes its place
        QVERIFY(Hears("0 2 0 1 0 1 0 3"));
    }

    void whoeverInterruptsASearchGetsNothingFromIt()
    {
        for (int i = 0; i < 200; ++i) {
            QVERIFY(Search(0, QDateTime::currentSecsSinceEpoch(), "desk"));
            // The pause grows from 0 to 199 microseconds, so that the interruption meets the
            // search at different points of its work.
            std::this_thread::sleep_for(std::chrono::microseconds(i));
            m_search->InterruptSearch();
            m_search->ClearFiles();
            // Each round adds two states: one space after the first round, three after the second.
            // Waiting for both makes sure that the search is over before the list is checked for
            // late files.
            QVERIFY(QTest::qWaitFor([&] { return m_states.Text().count(' ') == 2 * i + 1; }, 2000));
            QCOMPARE(Found(), QString());
        }
    }

    // Seven days without an end, of every kind and with gaps; the present record grows.
    void sevenDays()
    {
        const int64_t day = 24 * 3600, now = QDateTime::currentSecsSinceEpoch();
        QVERIFY(Search(now - 30 * day, now + day, "desk"));
        QVERIFY(Hears("0 3"));
        Rewindo::PlaybackFiles files;
        m_search->GetFiles(files);
        QVERIFY(files.front()->GetFileBegTime() >= now - 7 * day);
        QVERIFY(files.front()->GetFileBegTime() < now - 7 * day + 3600);
        // The clock is read again, because the present record may have grown past the earlier now.
        QVERIFY(files.back()->GetFileEndTime() <= QDateTime::currentSecsSinceEpoch());
        std::set<int> types;
        int gaps = 0;
        for (size_t i = 0; i < files.size(); ++i) {
            types.insert(dynamic_cast<const Rewindo::CDVRContinuousFile&>(*files[i]).recordType);
            // Files must come in order and without overlap; the first has none before it to
            // compare with.
            if (i) QVERIFY(files[i]->GetFileBegTime() >= files[i - 1]->GetFileEndTime());
            gaps += i && files[i]->GetFileBegTime() > files[i - 1]->GetFileEndTime();
        }
        QCOMPARE(types, (std::set<int>{0, 1, 2, 6}));
        QVERIFY(gaps > 10);
    }

    // Whoever asks for the last seconds must ask by the recorder's clock.
    void anotherClock()
    {
        int clock[6];
        uint32_t size = 0;
        const int login = m_site->FindCamera("gate")->GetUserID(0);
        QVERIFY(NET_DVR_GetDVRConfig(login, 118, -1, clock, sizeof clock, &size));
        const QDate date(clock[0], clock[1], clock[2]);
        const QDateTime time(date, {clock[3], clock[4], clock[5]});
        const qint64 ahead = QDateTime::currentDateTime().secsTo(time);
        // The recorder tells whole seconds and is read a little earlier than our clock: 12:01:30
        // against 12:00:00.950 gives 89, not 90.
        QVERIFY(ahead >= 88 && ahead <= 90);
        // Two seconds past the recorder's present there is nothing yet; the margin covers the time
        // the test itself takes.
        QVERIFY(site::FindRecordings("gate", time.toSecsSinceEpoch() + 2, time.toSecsSinceEpoch() + 1000).empty());
        const int64_t now = QDateTime::currentMSecsSinceEpoch();
        QVERIFY(std::abs(site::CameraTime("gate") - now - 90000) < 1000);
    }

    void abilities()
    {
        uint32_t error = 0;
        const int login = m_site->FindCamera("door")->GetUserID(0);
        Featurix::RecordAbility ability;
        QVERIFY(Featurix::RecordAbility::GetRecordAbility(ability, error, login));
        QVERIFY(ability.supportTag && ability.convertResolutions.size() == 3);
        // This fault is queued for the device, not for the channel, and its code comes back
        // through the error argument.
        m_site->AddFault({"GetRecordAbility", "recorder", 0, {50, 23}, 1});
        QVERIFY(!Featurix::RecordAbility::GetRecordAbility(ability, error, login));
        QCOMPARE(error, 23u);
    }
};

QTEST_MAIN(RecordSearchTest)
#include "RecordSearchTest.moc"
