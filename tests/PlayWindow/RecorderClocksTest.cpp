// How often recorders are asked for their time, and what time it is for one in between.
#include "PlayWindow/InBackground.h"
#include "PlayWindow/RecorderClocks.h"
#include "Support/LoadSite.h"
#include <QTest>
#include <QThread>

using namespace KestPlayWindow;

// The clocks read the running time from a function that gives milliseconds, so the tests let
// minutes pass by raising m_minutes. Each test begins with a recorder that is an hour ahead.
class RecorderClocksTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    int64_t m_minutes = 0; // that the computer has run
    std::unique_ptr<RecorderClocks> m_clocks;

    int ahead() // of our clock, in seconds; -1: nobody knows
    {
        const auto time = m_clocks->Ask(nullptr, "recorder").content;
        return time ? int(*time - QDateTime::currentSecsSinceEpoch()) : -1;
    }
    // Strikes the next question to a recorder and no other. If nobody asks, it stays idle, which
    // shows that an answer was kept.
    void failOnce() { m_site->AddFault({"NET_DVR_GetDVRConfig", {}, 0, {50, 23}, 1}); }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "recorder": {"clockAhead": 3600}}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1}]}]})"),
            QString());
        m_clocks = std::make_unique<RecorderClocks>([this] { return m_minutes * 60 * 1000; });
    }

    void isAskedOnceInSomeMinutes()
    {
        const auto isAbout = [](int seconds, int expected) { return qAbs(seconds - expected) <= 2; };
        QVERIFY(isAbout(ahead(), 3600));
        failOnce(); // whoever asks now
        // The kept answer is carried on by the running time, without a question: 3600 + 240
        // seconds ahead, as the real clock has hardly moved.
        m_minutes += 4;
        QVERIFY(isAbout(ahead(), 3600 + 4 * 60)); // whatever has become of the computer's own clock
        // Six minutes are too old, so the recorder is asked again and the waiting fault strikes.
        m_minutes += 2;
        QCOMPARE(ahead(), -1);
        QVERIFY(isAbout(ahead(), 3600)); // a failure isn't kept
        QCOMPARE(idleFaults(), QString());
    }

    void tellsWhatTimeItWasWhenItWasAsked()
    {
        // The recorder is asked in another thread, where the clock reads a minute, while the main
        // thread reads 0. The answer therefore counts for a minute later, and now it is 3600 - 60
        // seconds ahead.
        m_clocks = std::make_unique<RecorderClocks>(
            [] { return QThread::currentThread() == qApp->thread() ? 0 : 60 * 1000; }); // so late is the answer
        QVERIFY(qAbs(ahead() - (3600 - 60)) <= 2);
    }

    void isNotBelievedAnything()
    {
        const auto set = [this](int ahead) {
            return LoadSite(QString(R"({"devices": [{"id": "recorder", "name": "Recorder",
                                                     "recorder": {"clockAhead": %1}}],
                                "groups": [{"id": "hall", "name": "Hall", "channels": [
                                    {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1}]}]})")
                                .arg(ahead)
                                .toUtf8());
        };
        const int year = 366 * 24 * 3600;
        for (const int wrong : {-58 * year, 2'000'000'000}) { // before 1970, and in 2090
            QCOMPARE(set(wrong), QString());
            // A time before 1970 is refused; the far one is accepted, though its seconds exceed a
            // signed 32-bit number.
            QCOMPARE(ahead() == -1, wrong < 0);
        }
    }

    void isAskedAgainAfterANewLogin()
    {
        QVERIFY(ahead() > 0);
        m_site->SetOnline("recorder", false);
        // While the recorder is offline, even a fresh answer isn't given.
        QCOMPARE(ahead(), -1);
        m_site->SetOnline("recorder", true);
        failOnce();
        QCOMPARE(ahead(), -1);
    }

    void isAskedOnceAhead()
    {
        for (int time = 0; time < 2; ++time) { // and again when the answer is old
            m_site->AddFault({"NET_DVR_GetDVRConfig", {}, 50, {}, 1});
            failOnce(); // the second question
            // The first question uses up the first fault. A second question would use up the
            // other, which must still be idle below.
            for (int window = 0; window < 2; ++window) m_clocks->AskEarly("recorder");
            DevicePool::Instance()->waitForDone();
            // Lets the main thread take in what the pool has left in its queue.
            QCoreApplication::processEvents();
            QCOMPARE(idleFaults(), QString("NET_DVR_GetDVRConfig at "));
            failOnce(); // whoever asks now
            QVERIFY(ahead() > 0);
            m_site->ClearFaults();
            // Makes the answer too old, so that the next round has to ask anew.
            m_minutes += 6;
        }
    }
};

QTEST_MAIN(RecorderClocksTest)
#include "RecorderClocksTest.moc"
