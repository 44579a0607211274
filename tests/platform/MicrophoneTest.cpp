/*
 * Listens to one simulated microphone and checks its preview, its records and its place in the
 * tree of elements. init() loads the same small hall for each test, and AddFault() then arranges
 * failures of named calls. The Microphone helper observes its own preview and gathers the notices
 * as text, so a test compares whole histories such as "0 9 2 3". Records are judged by the
 * finished files, whose headers secondsOf() checks against their real size.
 */
#include "KestGUIToolkit/ItemDataRole.h"
#include "Livecast/AudioPreview.h"
#include "Livecast/PlaceSound.h"
#include "Panelstore/LogicModel.h"
#include "Support/FullDisk.h"
#include "Support/HangingDrive.h"
#include "Support/Heard.h"
#include "Support/LoadSite.h"
#include <QDir>
#include <QTemporaryDir>
#include <QTest>
#include <QtEndian>
#include <future>

// Notices come as status numbers in order of arrival, followed by the two numbers of the error in
// brackets if there is one. As the tests use them, 2 begins a record and 3 ends it, 5 ends it
// after a failed write, and 1 ends the preview.
class MicrophoneTest : public QObject {
    Q_OBJECT

    struct Microphone : Livecast::PreviewIAudio, private Livecast::CAudioPreviewObserver {
        Microphone()
        {
            // The element exists once init() has loaded the hall, so a Microphone has to be made
            // inside a test and not as a member of the test class.
            SetParam(dynamic_cast<kest7310::IAudioInput*>(site::Site::Instance()->FindElement("desk-sound")));
            RegisterObserver(this);
            // The lambda captures nothing, so that it can be passed as a plain function; the
            // object comes back through the user pointer.
            RegistDBCallback([](float* level, void* user) { static_cast<Microphone*>(user)->level = *level; }, this);
        }
        ~Microphone() override
        {
            // Done here and not left to the base classes: when their destructors run, m_notices,
            // m_mutex and m_file are already gone, and a late notice would write to them.
            StopAudioPreview();
            AsyncUnregisterObserver(this);
        }
        QString Notices() const { return m_notices.Text(); }
        QString File() const // of the last record that ended
        {
            std::lock_guard lock(m_mutex);
            return m_file;
        }
        // -1 means that nothing was heard yet. A test can set it back to -1 to see whether new
        // levels still come.
        std::atomic<float> level{-1};

    private:
        void UpdateAudioPreviewState(const Param& param) override
        {
            m_notices.Add(param.status, param.error);
            std::lock_guard lock(m_mutex);
            // A notice without text leaves the path as it is, so File() still answers after later
            // notices.
            if (!param.text.empty()) m_file = QString::fromStdString(param.text);
        }
        Heard m_notices;
        mutable std::mutex m_mutex;
        QString m_file;
    };

    // The header has 44 bytes: at 4 stands the file's size less 8, at 40 the size of the sound, at
    // 28 the bytes per second. For example, a file of 3884 bytes with 3840 of sound at 32000 bytes
    // per second gives .12. A record without any sound gives 0, not -1.
    static double secondsOf(const QString& path) // -1 unless the sizes in the file's header are true
    {
        QFile file(path);
        if (!file.open(QIODevice::ReadOnly)) return -1;
        const QByteArray bytes = file.readAll();
        if (bytes.size() < 44 || !bytes.startsWith("RIFF") || bytes.mid(8, 8) != "WAVEfmt ") return -1;
        // Widened to a signed 64-bit number, so that it compares with the sizes below without
        // wrapping.
        const auto number = [&](int at) { return qint64(qFromLittleEndian<quint32>(bytes.constData() + at)); };
        const bool isWhole = number(4) == bytes.size() - 8 && number(40) == bytes.size() - 44;
        return isWhole ? double(number(40)) / double(number(28)) : -1;
    }

    site::Site* const m_site = site::Site::Instance();
    QTemporaryDir m_folder;

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "desk", "name": "Desk"},
            {"id": "desk-sound", "name": "Desk: sound", "hears": "desk"})"),
            QString());
        // Set anew before each test, as some tests choose a folder of their own that is gone when
        // they end.
        m_site->SetSetting("captureFolder", m_folder.path());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    // The height of the tallest thing in the picture serves as its nearness. Seconds above .4
    // count as near and those below .2 as far, among them seconds in which nothing is seen; what
    // lies between is left out. The two means have to differ by more than 10.
    void theNearerTheLouder()
    {
        Livecast::Scene scene("desk", "Desk");
        Livecast::PlaceSound sound("desk-sound");
        double nearSum = 0, farSum = 0;
        int near = 0, far = 0;
        for (int second = 0; second < 200; ++second) {
            // Times are counted from a fixed second and not from the clock, so each run asks for
            // the same 200 seconds.
            const QDateTime now = QDateTime::fromSecsSinceEpoch(1700000000 + second);
            scene.Look(now);
            double height = 0;
            for (const Livecast::Seen& seen : scene.GetSeen()) height = std::max(height, seen.area.height());
            const double level = Livecast::PlaceSound::GetLevel(sound.Listen(now, 1000));
            QVERIFY(level > 0 && level < 60);
            if (height > .4) nearSum += level, ++near;
            if (height < .2) farSum += level, ++far;
        }
        QVERIFY(near > 0 && far > 0);
        QVERIFY2(
            nearSum / near > farSum / far + 10, qPrintable(QString("%1 %2").arg(nearSum / near).arg(farSum / far)));
    }

    void soundIsLostAndComesBack()
    {
        Microphone microphone;
        QVERIFY(microphone.StartAudioPreview());
        QTRY_COMPARE(microphone.Notices(), QString("0 9"));
        QTRY_VERIFY(microphone.level > 0);
        m_site->AddFault({"Sound", "desk-sound", 0, {50, 10}, 1});
        QTRY_COMPARE(microphone.Notices(), QString("0 9 7(50,10) 0 9"));
        // This loss lasts, unlike the one before, so no "0 9" follows. The preview still counts as
        // running until it is stopped.
        m_site->SetOnline("recorder", false);
        QTRY_COMPARE(microphone.Notices(), QString("0 9 7(50,10) 0 9 7(50,7)"));
        QVERIFY(microphone.IsAudioPreview());
        microphone.StopAudioPreview();
        // Compared without waiting: the last notice has to be there when StopAudioPreview()
        // returns.
        QCOMPARE(microphone.Notices(), QString("0 9 7(50,10) 0 9 7(50,7) 1"));
    }

    // Each of the five calls fails once and works when it is tried again, so the order of the
    // steps below decides which fault is met where.
    void refusals()
    {
        for (const char* call :
            {"StartAudioPreview", "ConnectSound", "PlaySound", "SetSoundVolume", "StartAudioRecord"})
            m_site->AddFault({call, "desk-sound", 0, {50, 23}, 1});
        Microphone microphone;
        // Has to return before it reaches SetSoundVolume: the single fault of that call is still
        // needed further down.
        QVERIFY(!microphone.SetVolume(1)); // nothing plays
        QVERIFY(!microphone.StartAudioPreview());
        QCOMPARE(Fundo::Error::GetLastError().code, 23);
        QVERIFY(microphone.StartAudioPreview());
        // This start is accepted and the connection is refused afterwards, so the failure comes as
        // a notice and not as the return value.
        QTRY_COMPARE(microphone.Notices(), QString("8(50,23)"));
        QVERIFY(!microphone.IsAudioPreview()); // to be started again
        QVERIFY(microphone.StartAudioPreview());
        // A failure to play (10) does not end the preview; sound still arrives, and the volume can
        // be set.
        QTRY_COMPARE(microphone.Notices(), QString("8(50,23) 0 9 10(50,23)"));
        QVERIFY(!microphone.SetVolume(1));
        QCOMPARE(microphone.GetVolume(), .5f);
        QVERIFY(microphone.SetVolume(1));
        QCOMPARE(microphone.GetVolume(), 1.f);
        QVERIFY(!microphone.StartAudioRecord());
        QVERIFY(!microphone.IsAudioRecord());
    }

    void recordsAreWhole()
    {
        Microphone microphone;
        QVERIFY(microphone.StartAudioPreview());
        QTRY_COMPARE(microphone.Notices(), QString("0 9"));
        QVERIFY(microphone.StartAudioRecord());
        QTRY_COMPARE(microphone.Notices(), QString("0 9 2"));
        QTest::qWait(300);
        microphone.StopAudioRecord();
        QVERIFY(!microphone.IsAudioRecord());
        QTRY_COMPARE(microphone.Notices(), QString("0 9 2 3"));
        // The file may be finished only after the stop has returned, so its header is read until
        // it is right.
        QTRY_VERIFY(secondsOf(microphone.File()) > .1);

        m_site->AddFault({"WriteSound", "desk-sound", 0, {17, 1}, 1});
        QVERIFY(microphone.StartAudioRecord());
        QTRY_COMPARE(microphone.Notices(), QString("0 9 2 3 2 5"));
        QVERIFY(!microphone.IsAudioRecord());
        // The first write failed, which leaves a header without sound: 0 seconds, but still a file
        // with true sizes.
        QCOMPARE(secondsOf(microphone.File()), 0.);

        QVERIFY(microphone.StartAudioRecord());
        QTest::qWait(100);
        microphone.StopAudioPreview(); // as when its window closes
        // The record has to end (3) before the preview does (1), and both notices are there when
        // the stop returns.
        QCOMPARE(microphone.Notices(), QString("0 9 2 3 2 5 2 3 1"));
        QTRY_VERIFY(secondsOf(microphone.File()) > 0);
        // The colon of "Desk: sound" becomes an underscore in the name of the file. The failed
        // record counts as well. Since m_folder is shared, no test declared above this one may
        // leave a record in it.
        QCOMPARE(QDir(m_folder.path()).entryList({"Desk_ sound_*.wav"}).size(), 3);

        // Here the record has begun before the connection is refused, so its end has to be told
        // ahead of the 8.
        m_site->AddFault({"ConnectSound", "desk-sound", 200, {50, 10}, 1});
        QVERIFY(microphone.StartAudioPreview() && microphone.StartAudioRecord());
        QTRY_VERIFY(microphone.Notices().endsWith("1 2 3 8(50,10)")); // each record that began has an end
    }

    void aDiskThatIsReallyFull()
    {
        Microphone microphone;
        QVERIFY(microphone.StartAudioPreview());
        // With 32000 bytes per second a write of 40 ms has 1280 bytes: 44 + 3 * 1280 = 3884 fit
        // into 5001, a fourth write would need 5164. Had a part of it stayed in the file, the
        // sizes would disagree and secondsOf() would give -1.
        const FullDisk disk(5001);
        QVERIFY(microphone.StartAudioRecord());
        QTRY_VERIFY(microphone.Notices().endsWith("2 5"));
        QCOMPARE(secondsOf(microphone.File()), .12); // three writes of 40 ms; the fourth did not fit
    }

    void aRecordThatIsDeletedGoesOn()
    {
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        Microphone microphone;
        QVERIFY(microphone.StartAudioPreview() && microphone.StartAudioRecord());
        // Waits until the record has created something, or there would be nothing to delete.
        QTRY_VERIFY(!QDir(folder.path()).isEmpty());
        QTest::qWait(100);
        QVERIFY(QDir(folder.path()).removeRecursively());
        QTRY_VERIFY_WITH_TIMEOUT(microphone.Notices().endsWith(" 2 6(54,3)"), 2000);
        QVERIFY(microphone.IsAudioRecord());
        microphone.StopAudioRecord();
        QTRY_VERIFY(secondsOf(microphone.File()) > 0);
    }

    void whatIsHeardAfterALossGetsAFileOfItsOwn() // else its times would be wrong
    {
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        Microphone microphone;
        QStringList written;
        std::mutex mutex;
        // Locked because the path may be reported from another thread while the test is counting.
        const auto note = [&](const std::string& path) {
            std::lock_guard lock(mutex);
            written += QString::fromStdString(path);
        };
        const auto count = [&] {
            std::lock_guard lock(mutex);
            return written.size();
        };
        QVERIFY(microphone.StartAudioPreview() && microphone.StartAudioRecord(note));
        QTRY_VERIFY(!QDir(folder.path()).isEmpty());
        QTest::qWait(100);
        m_site->AddFault({"Sound", "desk-sound", 0, {50, 10}, 1});
        // The loss ends the first file, although the record as a whole goes on.
        QTRY_COMPARE(count(), 1);
        QVERIFY(microphone.IsAudioRecord());
        QTRY_VERIFY(microphone.Notices().endsWith(" 0 9"));
        QTest::qWait(100);
        microphone.StopAudioRecord();
        QTRY_COMPARE(count(), 2);
        // Both files are shorter than a second, so neither holds the gap between them.
        for (const QString& path : written) QVERIFY(secondsOf(path) > 0 && secondsOf(path) < 1);

        QVERIFY(microphone.StartAudioRecord(note));
        QTest::qWait(100);
        m_site->SetOnline("recorder", false);
        QTRY_COMPARE(count(), 3);
        // After the loss the record waits for sound before it begins another file. Stopped in that
        // state, it must not report a fourth, empty one.
        microphone.StopAudioPreview(); // before anything more is heard
        QTest::qWait(50);
        QCOMPARE(count(), 3);
    }

    void nobodyWaitsForADriveThatHangs()
    {
        // Held by a pointer so that it can be destroyed while the drive still hangs.
        auto microphone = std::make_unique<Microphone>();
        QVERIFY(microphone->StartAudioPreview());
        QTRY_COMPARE(microphone->Notices(), QString("0 9"));
        std::promise<std::string> written;
        std::future<std::string> file = written.get_future();
        {
            const HangingDrive drive;
            // A promise can be set just once, so this also relies on the record giving a single
            // file. The callback runs after the microphone is gone, hence the promise is declared
            // outside the block.
            QVERIFY(microphone->StartAudioRecord([&](const std::string& path) { written.set_value(path); }));
            QTest::qWait(300);
            microphone->level = -1;
            QTRY_VERIFY(microphone->level >= 0); // it is still heard
            QElapsedTimer timer;
            timer.start();
            microphone.reset();
            QVERIFY(timer.elapsed() < 200);
            // The file cannot have been reported yet; otherwise the drive did not hang and the
            // short time above would prove nothing.
            QVERIFY(file.wait_for(std::chrono::seconds(0)) == std::future_status::timeout);
        }
        // The drive is free again here. get() waits for the rest to be written, and more than .2
        // of the 300 ms have to be in the file.
        QVERIFY(secondsOf(QString::fromStdString(file.get())) > .2); // nothing was lost meanwhile
    }

    void theTreeHasThemOnRequest()
    {
        Panelstore::LogicNodeParam param;
        param.options[param.Cameras] = true;
        // Options are set one after the other on the same param: the first model is made with
        // cameras only, the second with both.
        const Panelstore::CLogicModel cameras(param, nullptr, nullptr, {});
        param.options[param.Microphones] = true;
        Panelstore::CLogicModel all(param, nullptr, nullptr, {});
        QCOMPARE(cameras.rowCount(cameras.index(0, 0)), 1);
        QCOMPARE(all.rowCount(all.index(0, 0)), 2);

        site::Channel late;
        late.id = late.name = "late";
        late.groupID = "hall";
        late.deviceID = "recorder";
        m_site->AddCamera(late);
        QTRY_COMPARE(all.rowCount(all.index(0, 0)), 3);
        // Taken after the late camera has its row, since a plain QModelIndex is not kept up to
        // date when rows are added or removed.
        const QModelIndex row = all.GetElementIndexByElementID("desk-sound");
        QCOMPARE(row.data().toString(), QString("Desk: sound"));
        QVERIFY(dynamic_cast<kest7310::IAudioInput*>(all.FindElementByElementIndex(row)));
        // The role gives 1 while the element is online and 0 once it is not.
        QCOMPARE(row.data(KestGUIToolkit::SecondaryFilterRole).toInt(), 1);
        m_site->SetOnline("desk-sound", false);
        QTRY_COMPARE(row.data(KestGUIToolkit::SecondaryFilterRole).toInt(), 0);
        m_site->Remove({"desk-sound"});
        QTRY_COMPARE(all.rowCount(all.index(0, 0)), 2);
    }
};

QTEST_MAIN(MicrophoneTest)
#include "MicrophoneTest.moc"
