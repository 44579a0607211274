// How downloads run: their queue, their ends, and what the user hears of them.
#include "Site/OpenStream.h"
#include "Support/DownloadSite.h"
#include "Support/FullDisk.h"
#include "Support/HangingDrive.h"
#include "Support/SetRight.h"
#include "controller/Download/CameraDownloadController.h"
#include "controller/Playback/SearchCameraFileController.h"
#include <QDialog>
#include <QPushButton>
#include <QTimer>
#include <random>

using namespace KestPlayWindow;

using Change = std::function<void(site::Site&)>;
// Lets a function be a value in a column of test data, as refused_data needs it.
Q_DECLARE_METATYPE(Change)

class DownloadInterfaceTest : public DownloadSite {
    Q_OBJECT

    bool add(
        const char* camera, int64_t seconds, const std::string& name = {}, CSearchCameraFileController* s = nullptr)
    {
        return m_downloads->addDownloadTask(m_site->FindCamera(camera), noon, noon + seconds, {}, name, s, true, {});
    }
    // Null if "desk" were no audio input, as the cast is a dynamic one.
    kest7310::IAudioInput* microphone() const
    {
        return dynamic_cast<kest7310::IAudioInput*>(m_site->FindElement("desk"));
    }
    // The seconds of recording that the recorder has sent so far, over all downloads. Tests
    // compare it with the length of what they asked for, to see whether something was fetched
    // again.
    int64_t sent() const { return m_site->Get<site::Recorder>("recorder").sent; }

private slots:
    void init()
    {
        // The camera's name has a space and the microphone's a comma; messages show the name as it
        // is, while file names are made from it.
        QCOMPARE(open(R"({"id": "door", "name": "Main door"}, {"id": "yard", "name": "Yard"},
                         {"id": "desk", "name": "Desk, sound", "hears": "door"})"),
            QString());
    }
    void cleanup() { close(); }

    void aBrokenConnectionCostsTimeOnly()
    {
        // Twelve seconds for ten breaks, so the recording is longer than the number of times it is
        // interrupted.
        const int breaks = 10, seconds = breaks + 2;
        const auto isTold = [this](const char* name) { // once; a message only stays for some seconds
            QTRY_VERIFY(!findMessages().isEmpty());
            // Comparing the whole list also shows that nothing else was told.
            QCOMPARE(takeMessages(), QStringList(QString("Saved %1.mp4 ").arg(name) + m_folder->path()));
        };
        QVERIFY(add("door", seconds, "quiet"));
        // states() has a letter for each row, in the order of the rows: W waits, R runs, P is
        // paused, F has failed and D is complete.
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("D"), 20000);
        isTold("quiet");
        // Good and bad turns alternate, so the download gets on between two breaks.
        for (int i = 0; i < breaks; ++i) {
            m_site->AddFault({"Download", "door", 0, {}, 1}); // it goes well
            m_site->AddFault({"Download", "door", 0, {50, 10}, 1});
        }
        QVERIFY(add("door", seconds, "broken"));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DD"), 20000);
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(files(), QStringList({"broken.mp4", "quiet.mp4"}));
        // The undisturbed download is the measure: equal bytes mean that no break left a gap or a
        // repetition.
        QVERIFY(!read("quiet.mp4").isEmpty() && read("quiet.mp4") == read("broken.mp4"));
        QCOMPARE(sent(), 2 * seconds); // nothing was fetched twice
        QCOMPARE(show(1, Centre::PathRole).toString(), m_folder->filePath("broken.mp4"));
        QCOMPARE(site::GetSavedFiles().back().path, m_folder->filePath("broken.mp4").toStdString());
        isTold("broken");
    }

    // Pauses, continues and deletes at random while more downloads are queued than can run, then
    // checks that each ends with a file of its own and the right contents. The generator has a
    // fixed seed, so the choices are drawn from the same sequence in each run, though the timing
    // differs.
    void twentyAtRandom()
    {
        const int count = 20, seconds = 2;
        // No camera is named and the count is -1, so each piece of each download takes 20 ms until
        // the faults are cleared. Otherwise they might be complete before anything is done to
        // them.
        m_site->AddFault({"Download", {}, 20, {}, -1});
        // Twenty are more than the sixteen that run at once, so some wait. They share one name,
        // and yet each needs its own path.
        for (int i = 0; i < count; ++i) QVERIFY(add(i % 2 ? "door" : "yard", seconds, "all"));
        std::mt19937 random(7);
        for (int i = 0; i < 300; ++i) {
            const int row = int(random() % count);
            if (states()[row] == 'D') continue;
            // Of 40 values, 0 deletes, the 20 odd ones pause and the other 19 continue.
            const int what = int(random() % 40);
            operate(row, what == 0 ? "delete" : what % 2 ? "pause" : "continue");
            // Replaces the deleted one, so that there are 20 rows again and each row number drawn
            // stays valid.
            if (what == 0) QVERIFY(add("door", seconds, "all"));
            // Lets the event loop run now and then; in between, several operations follow each
            // other without a pause.
            if (i % 3 == 0) QTest::qWait(int(random() % 20));
        }
        // What was left paused would not end by itself.
        for (int row = 0; row < count; ++row)
            if (states()[row] == 'P') operate(row, "continue");
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString(count, 'D'), 60000);
        QSet<QString> paths;
        QSet<QByteArray> contents;
        for (int row = 0; row < count; ++row) {
            const QFileInfo file(show(row, Centre::PathRole).toString());
            paths += file.filePath();
            contents += read(file.fileName());
        }
        QCOMPARE(paths.size(), count);
        // All downloads of a camera cover the same two seconds, so any trace of a pause would show
        // up as a third content.
        QCOMPARE(contents.size(), 2); // one for each camera
    }

    void theyOutliveWhoeverAskedForThem()
    {
        // The search is destroyed before the downloads end, so they must not depend on it, nor on
        // the play window host that is shut down after it.
        auto search = std::make_unique<CSearchCameraFileController>(nullptr);
        QVERIFY(search->SearchRecordFiles(m_site->FindCamera("door"), noon, noon + 3600));
        QVERIFY(add("door", 2, {}, search.get())); // it doesn't know yet
        QTRY_VERIFY(!search->IsSearching());
        // From here on asking the recorder fails, three times. The next add succeeds all the same,
        // so it relies on what the search has found.
        m_site->AddFault({"SearchRecordFiles", {}, 0, {50, 10}, 3});
        QVERIFY(add("door", 2, {}, search.get()));  // nobody is asked
        QVERIFY(!add("yard", 2, {}, search.get())); // it knows nothing of others, or of what was before or after
        auto* door = m_site->FindCamera("door");
        // A second ahead of what was searched; the next one ends two seconds behind it.
        QVERIFY(!m_downloads->addDownloadTask(door, noon - 1, noon + 2, {}, {}, search.get(), true, {}));
        QVERIFY(!m_downloads->addDownloadTask(door, noon, noon + 3602, {}, {}, search.get(), true, {}));
        QVERIFY(!m_downloads->addDownloadTask(door, noon + 700, noon + 900, {}, {}, search.get())); // then it goes on
        search.reset();
        UninitPlayWindowHost();
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DD"), 20000);
        QCOMPARE(files().size(), 2); // of one second: the second has a number
        // Without a given name the file is called after its camera, with the space in "Main door"
        // replaced.
        QVERIFY(files()[0].startsWith("Main_door_Hall_20"));
        const std::vector<site::SavedFile> saved = site::GetSavedFiles();
        QCOMPARE(QFileInfo(QString::fromStdString(saved.back().path)).path(), m_folder->path());
    }

    // The search knows the recording up to now - 30, and by the time of the download it reaches
    // now - 20. The span asked for ends between the two, at now - 24, and has to be saved in full.
    void whatWasRecordedSinceTheSearchComesAlong()
    {
        const int64_t now = QDateTime::currentSecsSinceEpoch();
        kest7310::ICamera* door = m_site->FindCamera("door");
        const auto recordUntil = [&](int64_t end) {
            m_site->Change<site::Recordings>("door", [=](site::Recordings& recordings) {
                recordings.list = {{now - 60, end, 0}};
            });
        };
        recordUntil(now - 30);
        CSearchCameraFileController search(nullptr);
        // Reaches into the future, so the later part lies within the span that was searched
        // although the search has not seen it.
        QVERIFY(search.SearchRecordFiles(door, now - 60, now + 3600)); // all of the day
        QTRY_VERIFY(!search.IsSearching());
        recordUntil(now - 20);
        QVERIFY(m_downloads->addDownloadTask(door, now - 32, now - 24, {}, {}, &search));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("D"), 20000);
        // If only the search's knowledge counted, the file would end at now - 30, six seconds
        // short.
        QCOMPARE(site::GetSavedFiles().back().end, now - 24);
    }

    void aCompleteOneLeavesOnlyItsRow() // whoever deletes its file gets the room, and no downloader is kept
    {
        // receivers() is protected in QObject, so a derived class is needed to count who is
        // connected to the signal. One connection stands for one downloader here.
        struct : CSearchCameraFileController {
            using CSearchCameraFileController::CSearchCameraFileController;
            int countDownloaders() const { return receivers(SIGNAL(SignalPlinqPlay(int, int, int))); }
        } search(nullptr);
        QVERIFY(search.SearchRecordFiles(m_site->FindCamera("door"), noon, noon + 3600));
        QTRY_VERIFY(!search.IsSearching());
        QVERIFY(add("door", 2, "film", &search));
        QCOMPARE(search.countDownloaders(), 1);
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("D"), 20000);
        QCOMPARE(openFiles(), QStringList());
        // The downloader may go a little later than the state changes, hence the wait.
        QTRY_COMPARE(search.countDownloaders(), 0);
        // Continuing a complete one must neither fail nor change its file.
        operate(0, "continue");
        QCOMPARE(show(0, Centre::PathRole).toString(), m_folder->filePath("film.mp4"));
    }

    void removedWithoutAWord()
    {
        std::string guid;
        // Keeps the guid of whichever download reported last, so either of the two may be the one
        // that is removed below.
        connect(m_downloads.get(), &DownloadInterface::signalDownloadProgressStatus, this,
            [&](const protocol::ProgressD& progress) { guid = progress.guid; });
        slowDown();
        QVERIFY(add("door", 600, "film") && add("yard", 600, "other"));
        QTRY_COMPARE(states(), QString("RR"));
        QTRY_VERIFY(!guid.empty());
        protocol::OperateDownloadRequestData command;
        command.operationList.resize(1);
        command.operationList[0].guid = guid;
        command.operationList[0].operationType = "delete";
        m_downloads->RemoveDownloadTasks(command);
        // The unfinished file goes with its task, and the other one's stays.
        QTRY_COMPARE(files(QDir::Hidden).size(), 1);
        // Emptied, so that only a new report can fill it.
        guid.clear();
        QTRY_VERIFY(!guid.empty()); // the other one is still reported
        // Twice, as it is open which of the rows belongs to the download that is left.
        operate(0, "delete");
        operate(0, "delete");
        QTRY_COMPARE(files(QDir::Hidden).size(), 0);
        QCOMPARE(takeMessages(), QStringList());
    }

    void aWaitingOneIsDeletedNotPaused()
    {
        std::string guid; // of the last one
        connect(m_downloads.get(), &DownloadInterface::signalDownloadProgressStatus, this,
            [&](const protocol::ProgressD& progress) {
                // The sixteen others report too, and their guids would overwrite the one that is
                // needed.
                if (progress.name == "last") guid = progress.guid;
            });
        slowDown();
        // Sixteen run at the same time, so the next one has to wait.
        for (int i = 0; i < 16; ++i) QVERIFY(add("door", 600, "running"));
        QVERIFY(add("door", 600, "last"));
        QTRY_VERIFY(!guid.empty() && states() == QString(16, 'R') + 'W');
        protocol::OperateDownloadRequestData command; // of a centre that keeps its row until it has heard of it
        command.operationList.resize(1);
        command.operationList[0].guid = guid;
        command.operationList[0].operationType = "delete";
        // Goes to the downloads directly and not through the centre, so the row is still there to
        // show a wrong state.
        m_downloads->onDownloadOperate(command);
        QVERIFY(!states().contains('P'));
        // The next one has the same name, so its guid can only be told from the former one by
        // starting from empty.
        guid.clear();
        QVERIFY(add("door", 600, "last"));
        QTRY_VERIFY(!guid.empty());
        command.operationList[0].guid = guid;
        command.operationList[0].operationType = "pause";
        m_downloads->onDownloadOperate(command);
        // The counterpart: a waiting one that is really paused does show it.
        QTRY_VERIFY(states().endsWith('P'));
    }

    void refused_data()
    {
        QTest::addColumn<Change>("prepare");
        QTest::addColumn<int>("begin");
        QTest::addColumn<QStringList>("messages");
        // An empty text stands for no message at all, not for an empty message.
        const auto row = [](const char* name, const Change& prepare, int begin, const char* text) {
            QTest::newRow(name) << prepare << begin << (*text ? QStringList(text) : QStringList());
        };
        const auto nothing = [](site::Site&) {};
        row("no span", nothing, 60, "");
        row(
            "no right", [](site::Site&) { setRight(Right::RemoteDownload, "door", false); }, 0,
            "TheUserHasNoPermission");
        row("too early", nothing, -600, "NoFilesForDownloading");
        row(
            "no answer",
            [](site::Site& site) {
                // The recorder fails to answer once; the message then has the camera's name and
                // the reason.
                site.AddFault({"SearchRecordFiles", {}, 5, {50, 10}, 1});
            },
            0, "Main door: SearchingTheFileFailed NoAnswer");
        row(
            "full disk", [](site::Site& site) { site.SetSetting("diskFull", true); }, 0, "NoEnoughHDDSpace");
        // Refused without a word, like the empty span.
        row(
            "full centre", [](site::Site& site) { site.SetSetting("downloadLimit", 0); }, 0, "");
    }
    void refused()
    {
        QFETCH(Change, prepare);
        QFETCH(int, begin);
        prepare(*m_site);
        // The end follows from begin: 60 gives an empty span at noon + 60, 0 gives the first
        // minute, and -600 gives a span that is over a second before noon.
        const int64_t end = begin < 0 ? noon - 1 : noon + 60;
        QVERIFY(
            !m_downloads->addDownloadTask(m_site->FindCamera("door"), noon + begin, end, {}, {}, nullptr, true, {}));
        QTEST(takeMessages(), "messages");
        // A refused download leaves no row behind.
        QCOMPARE(states(), QString());
    }

    void soundAlongOrAlone()
    {
        kest7310::ICamera* camera = m_site->FindCamera("door");
        // Pictures and sound are fetched for one row and end in one file, while the sound alone
        // becomes a .wav of its own.
        QVERIFY(m_downloads->addDownloadWithAudioTask(
            camera, microphone(), noon, noon + 2, {}, "both", nullptr, true, false));
        QVERIFY(m_downloads->addDownloadAudioTask(microphone(), noon, noon + 2, {}, "sound", nullptr));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DD"), 20000);
        QCOMPARE(files(), QStringList({"both.mp4", "sound.wav"}));
        // In an MP4 file these codes mark a track of AAC sound and one of H.264 pictures, so
        // finding both means that the two were joined.
        QVERIFY(read("both.mp4").contains("mp4a") && read("both.mp4").contains("avc1"));
        QCOMPARE(show(1, Centre::PathRole).toString(), m_folder->filePath("sound.wav"));
        QCOMPARE(takeMessages().size(), 2);
    }

    void soundThatCannotBeJoinedWithItsPictures()
    {
        // Fails once, so the attempt after "continue" can succeed.
        m_site->AddFault({"JoinFiles", "door", 0, {50, 10}, 1});
        QVERIFY(m_downloads->addDownloadWithAudioTask(
            m_site->FindCamera("door"), microphone(), noon, noon + 2, {}, "both", nullptr, true, false));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("F"), 20000);
        QTRY_VERIFY(!findMessages().isEmpty());
        QVERIFY(takeMessages()[0].contains("StreamRecombinationException"));
        operate(0, "continue");
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("D"), 20000);
        QVERIFY(read("both.mp4").contains("mp4a"));
    }

    void aRecorderThatIsGone()
    {
        QVERIFY(add("door", 20, "name"));
        slowDown();
        // Something has to be fetched before the recorder goes, or there would be nothing to go on
        // from.
        QTRY_VERIFY(show(0, Centre::ProgressRole).toInt() > 0);
        m_site->SetOnline("recorder", false);
        QTRY_COMPARE(states(), QString("F"));
        QCOMPARE(show(0, Centre::ReasonRole).toString(), QString("NoConnection"));
        QCOMPARE(takeMessages(), QStringList("Main doorDownloadExceptionNoConnection"));
        operate(0, "continue");
        // There is no point in waiting for a recorder that is known to be offline.
        QTRY_COMPARE(states(), QString("F")); // at once
        m_site->SetOnline("recorder", true);
        // Also ends the slowness from above, so that the rest is soon there.
        m_site->ClearFaults();
        operate(0, "continue");
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("D"), 20000);
        // It went on where it had stopped: starting again would have sent more than the 20
        // seconds.
        QCOMPARE(sent(), 20);
    }

    void tooManyStreamsAskForWindowsOnce()
    {
        m_site->Change<site::Recorder>("recorder", [](site::Recorder& recorder) { recorder.streams = 1; });
        // Takes the recorder's one stream and keeps it to the end of the test, so each download
        // below is refused one.
        const site::OpenStream playing("recorder");
        m_site->AddFault({"StartDownload", {}, 1000, {}, -1}); // all of them fail at the same time
        for (const char* name : {"a", "b", "c"}) QVERIFY(add("door", 2, name));
        int dialogs = 0;
        QTimer user;
        connect(&user, &QTimer::timeout, &user, [&] {
            auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
            // Answers the dialog only when all rows have failed, so the later failures meet a
            // dialog that is still open and must not ask again.
            if (!dialog || states().contains(QRegularExpression("[^F]"))) return;
            ++dialogs;
            dialog->accept();
        });
        user.start(200);
        QTRY_COMPARE(dialogs, 1);
        // Time for a second dialog, which would have been counted.
        QTest::qWait(500);
        QCOMPARE(dialogs, 1);
        m_site->ClearFaults();
        QVERIFY(add("door", 2, "d"));
        // A failure after the dialog was answered does ask again.
        QTRY_COMPARE(dialogs, 2);
        QCOMPARE(takeMessages(), QStringList()); // that would tell the same
    }

    void aFullDiskStopsAll()
    {
        // Each piece takes a minute, so the downloads themselves would not run into the full disk
        // during the test. It has to be noticed by a look at the disk that is independent of them.
        m_site->AddFault({"Download", {}, 60'000, {}, -1}); // none of them would notice
        for (int i = 0; i < 18; ++i) QVERIFY(add(i % 2 ? "door" : "yard", 300, "all"));
        // Of 18 the last two wait, and they have to be stopped like the running ones.
        QTRY_VERIFY(states().contains("RW"));
        takeMessages();
        m_site->SetSetting("diskFull", true);
        QTRY_VERIFY(!states().contains(QRegularExpression("[WRD]")));
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("NoEnoughHDDSpace"));
        QTest::qWait(2500); // one more report
        // The disk is still full, but the user has heard of it already.
        QCOMPARE(takeMessages(), QStringList());
        for (int i = 0; i < 2; ++i) QVERIFY(!add("door", 2)); // however soon somebody asks again
        m_site->SetSetting("diskFull", false);
        operate(17, "continue");
        QTRY_COMPARE(states()[17], QChar('R'));
        // The stop must not come back once there is room again.
        QTest::qWait(2500); // the next look at the disk
        QCOMPARE(states()[17], QChar('R'));
    }

    // The setting diskFull stays untouched here, so a look at the disk shows nothing and the
    // downloads have to report it themselves.
    void aDiskThatOnlyDownloadsFindFull() // a quota, or a drive that tells of room where there is none
    {
        m_site->AddFault({"Download", {}, 1000, {}, -1});
        for (const char* camera : {"door", "yard"}) QVERIFY(add(camera, 4));
        QTRY_COMPARE(states(), QString("RR"));
        {
            const FullDisk disk(1000);
            QTRY_VERIFY(!states().contains('R'));
            QTRY_VERIFY(!findMessages().isEmpty());
            QCOMPARE(takeMessages(), QStringList("NoEnoughHDDSpace")); // once for both
        }
        operate(0, "continue");
        QTRY_COMPARE_WITH_TIMEOUT(states()[0], QChar('D'), 20000);
    }

    void aDriveThatHangsHoldsUpNobody()
    {
        slowDown();
        QVERIFY(add("door", 300));
        QTRY_COMPARE(states(), QString("R"));
        auto drive = std::make_unique<HangingDrive>();
        // Makes sure that it is stuck when the pause comes, since a pause between two pieces would
        // prove nothing.
        QTest::qWait(300); // the download waits for it
        QElapsedTimer timer;
        timer.start();
        operate(0, "pause");
        // The pause must not wait for the download to react, as the caller would hang along with
        // the drive.
        QVERIFY(timer.elapsed() < 50);
        QVERIFY(add("yard", 2));
        QVERIFY(timer.elapsed() < 5000);
        drive.reset();
        m_site->ClearFaults();
        // The pause was kept although the download could not obey at once, and the other one ran
        // to its end.
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("PD"), 20000);
    }

    void aRemovedCameraEndsItsOwn() // a microphone's goes on as far as it can
    {
        slowDown();
        QVERIFY(add("door", 300));
        QVERIFY(add("yard", 300));
        QVERIFY(m_downloads->addDownloadAudioTask(microphone(), noon, noon + 300, {}, {}, nullptr));
        QTRY_COMPARE(states(), QString("RRR"));
        m_site->Remove({"door", "desk"});
        // The camera's download is paused and the microphone's fails, while the one of "yard" is
        // not touched.
        QTRY_COMPARE(states(), QString("PRF"));
        operate(0, "continue");
        // Continuing cannot work without the camera, so now this one fails too and gives its
        // reason.
        QTRY_COMPARE(states(), QString("FRF"));
        for (const int row : {0, 2}) QCOMPARE(show(row, Centre::ReasonRole).toString(), QString("ElementRemoved"));
    }

    void theProgramEnds()
    {
        QVERIFY(add("door", 1, "complete"));
        QTRY_COMPARE(states(), QString("D"));
        m_site->AddFault({"Download", {}, 60'000, {}, -1});
        for (int i = 0; i < 20; ++i) QVERIFY(add("yard", 300, "unfinished"));
        // The complete file and those of the sixteen running ones make 17.
        QTRY_VERIFY(files().size() > 16);
        QElapsedTimer timer;
        timer.start();
        // The signal is private to QCoreApplication and cannot be emitted from here, so it is
        // invoked by its name. The test program itself goes on.
        QMetaObject::invokeMethod(qApp, "aboutToQuit");
        // Checked without waiting: after this signal no event loop may run any more, so the
        // unfinished files have to be gone when it returns.
        QCOMPARE(files(), QStringList("complete.mp4"));
        // Each piece takes a minute, so the end must not wait for the downloads to finish theirs.
        QVERIFY(timer.elapsed() < 2000);
    }

    // Uses the controller directly, without the queue, as the speed is set on a single download.
    void theSpeedIsLimitedWhileItDownloads()
    {
        CCameraDownloadController controller(nullptr);
        QStringList events;
        connect(&controller, &CCameraDownloadController::SignalPlaybackDownloadEvent, this,
            [&](const CPlaybackDownloadEvent& event) {
                events << QString("%1 %2 %3")
                              .arg(event.GetState())
                              .arg(event.GetFirstErrorCode())
                              .arg(event.GetSecondErrorCode());
            });
        // Without a camera it is refused, and the reason comes as an event rather than as a
        // message.
        QVERIFY(!controller.SetParams(nullptr, false, 0, nullptr, false));
        QCOMPARE(events, QStringList("6 17 4514"));
        // Nothing is being downloaded yet, so there is no speed to set and the user is told so.
        QVERIFY(!controller.SetDownloadSpeed(100));
        QCOMPARE(takeMessages(), QStringList("TheFlowControlCanOnlyBeSetWhenDownloading"));

        const Rewindo::CDVRContinuousFile file(0, "", 1, noon, noon + 300, 0);
        QVERIFY(controller.SetParams(m_site->FindCamera("door"), false, 0, nullptr, false));
        // The list takes pointers to files that are not const, hence the cast.
        QVERIFY(controller.StartDownloadByTime(
            {const_cast<Rewindo::CDVRContinuousFile*>(&file)}, noon, noon + 300, "slow", nullptr, {}));
        // Accepted now, right after the start; the span of 300 seconds keeps the download from
        // being over too soon.
        QVERIFY(controller.SetDownloadSpeed(1));
        QCOMPARE(takeMessages(), QStringList("CompletedToConfigureTheFlowControl"));
    }
};

// The moc output below has to follow the class, which is declared in this .cpp file.
QTEST_MAIN(DownloadInterfaceTest)
#include "DownloadInterfaceTest.moc"
