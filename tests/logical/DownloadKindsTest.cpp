// What is fetched in other ways than by the recorder's downloader: records over HTTP, pictures, the video of tasks, and
// the moments that a search for targets finds.
#include "Mediora/Film.h"
#include "PlayWindow/Leftovers.h"
#include "Site/OpenStream.h"
#include "Support/DownloadSite.h"
#include "Support/FullDisk.h"
#include "Support/Logged.h"
#include "Support/SetRight.h"
#include "controller/Playback/TaskPlaybackController.h"
#include <random>

using namespace KestPlayWindow;

// Each test gets a fresh site from init() and scripts what the recorder does with faults given to
// m_site. It then waits on states(), one letter for each row of the download list: R while it
// runs, P paused, F failed, D done. The rows stand in the order in which the tasks were added, so
// "DF" means that the first is done and the second has failed.
class DownloadKindsTest : public DownloadSite {
    Q_OBJECT

    QByteArray m_record; // that the recorder has: noise, which needs much room

    // Opening for writing empties the file that init() registered, so nothing of the old record
    // stays behind a shorter text. QVERIFY returns just from this helper: the calling test runs on
    // after a failure.
    void serve(const QByteArray& content) // the recorder has this in place of a record
    {
        QFile file(QString::fromStdString(m_site->Get<site::HttpAccess>("recorder").file));
        QVERIFY(file.open(QIODevice::WriteOnly) && file.write(content) == content.size());
    }

    kest7310::ICamera* door() const { return m_site->FindCamera("door"); }
    RecordDownloadItem record(const std::string& name, int64_t begin = noon) const
    {
        return {door(), site::PlaybackAddress(*door(), begin, begin + 60), begin, begin + 60, name, {}, 0};
    }
    // The faults are used up in their order: the first lets that many blocks pass without an
    // error, the second then fails once. Two calls of cut(2) thus give two blocks, a break, two
    // blocks, a break.
    void cut(int blocks) // the connection breaks behind so many of 64 KB
    {
        m_site->AddFault({"HttpTransfer", {}, 0, {}, blocks});
        m_site->AddFault({"HttpTransfer", {}, 0, {50, 10}, 1});
    }
    bool addPictures(const std::map<std::string, int>& names)
    {
        return m_downloads->addDownloadPicTask(
            0, names, m_folder->filePath("alarms").toStdString(), door()->GetChannelRecord(), {}, false);
    }
    QStringList pictures() const { return QDir(m_folder->filePath("alarms")).entryList(QDir::Files | QDir::Hidden); }
    bool addTargets(const std::string& condition, int64_t seconds, bool isHeard = true)
    {
        auto* microphone = isHeard ? dynamic_cast<kest7310::IAudioInput*>(m_site->FindElement("desk")) : nullptr;
        return m_downloads->addDownloadWithAudioTask(
            door(), microphone, noon, noon + seconds, {}, "targets", nullptr, true, true, condition);
    }

private slots:
    // Makes one film for all tests and keeps its bytes in memory, since the folder goes away with
    // this function. Its 25 pictures (0 to 960 ms in steps of 40) are noise that hardly shrinks
    // when coded, so the file passes 1 MB and lasts for more blocks of 64 KB than the tests let
    // through before they break or pause a transfer.
    void initTestCase()
    {
        const QTemporaryDir folder;
        const std::string path = folder.filePath("record.mp4").toStdString();
        const auto film = Mediora::FilmLibrary::Instance().Write(path, {640, 360}, noon);
        std::mt19937 random(1);
        QImage picture(640, 360, QImage::Format_RGB32);
        for (int time = 0; time < 1000; time += 40) {
            // A 32-bit picture has no gaps between its rows, so 640 * 360 numbers fill it exactly.
            // std::ref makes the generator go on from picture to picture; a copy would start from
            // the same state each time and give 25 equal pictures.
            std::generate_n(reinterpret_cast<quint32*>(picture.bits()), 640 * 360, std::ref(random));
            film->Add(picture, time);
        }
        film->Close();
        QFile file(QString::fromStdString(path));
        QVERIFY(file.open(QIODevice::ReadOnly));
        m_record = file.readAll();
        QVERIFY(m_record.size() > 1000000);
    }
    void init()
    {
        // The camera's name holds slashes, dots and a colon: files named after the camera must
        // still land in the download folder.
        QCOMPARE(open(R"({"id": "door", "name": "Main: ../../door"}, {"id": "desk", "name": "Desk", "hears": "door"},
                         {"id": "count", "name": "Counting", "analyses": "door"})"),
            QString());
        QTemporaryFile file;
        QVERIFY(file.open() && file.write(m_record) == m_record.size());
        // The site reads this file after the QTemporaryFile is gone, so it must not be removed
        // with it; cleanup() does that instead.
        file.setAutoRemove(false);
        m_site->Change<site::HttpAccess>("recorder", [&](site::HttpAccess& access) {
            access = {"keeper", "a:b c", false, true, file.fileName().toStdString()};
        });
    }
    void cleanup()
    {
        QFile::remove(QString::fromStdString(m_site->Get<site::HttpAccess>("recorder").file));
        close();
    }

    void aCutTransferGoesOn_data()
    {
        QTest::addColumn<bool>("isMapped");
        QTest::addColumn<bool>("tellsLength");
        QTest::newRow("with length") << false << true;
        QTest::newRow("without length") << false << false;
        QTest::newRow("behind a router") << true << true;
    }
    // A failed transfer keeps its hidden part file and goes on from the end of it. An error page
    // that comes in between must neither be added to the part nor replace it, which the unchanged
    // size shows.
    void aCutTransferGoesOn()
    {
        QFETCH(bool, isMapped);
        QFETCH(bool, tellsLength);
        m_site->Change<site::HttpAccess>("recorder", [=](site::HttpAccess& access) {
            access.isMapped = isMapped;
            access.tellsLength = tellsLength;
        });
        // Five cuts are more than the three attempts use up, so the last attempt breaks, too.
        // Three attempts of two blocks leave 3 * 2 * 65536 = 393216 bytes, above the 300000 asked
        // for below and well under the whole record.
        for (int i = 0; i < 5; ++i) cut(2);
        QVERIFY(m_downloads->addDownlaodRecordTask(record("name")));
        QTRY_COMPARE(states(), QString("F")); // after three attempts
        QVERIFY(show(0, Centre::ProgressRole).toInt() < 100);
        QCOMPARE(files(), QStringList(".name.mp4.part"));
        const int size = read(".name.mp4.part").size();
        QVERIFY(size > 300000);
        m_site->ClearFaults();
        m_site->AddFault({"HttpPage", {}, 0, {50, 10}, 3});
        operate(0, "continue");
        // The row reads F already before it goes on, so a wait for that state would end at once;
        // the wait is for the new reason instead.
        QTRY_COMPARE(show(0, Centre::ReasonRole).toString(), QString("InvalidRequest"));
        QCOMPARE(read(".name.mp4.part").size(), size);
        operate(0, "continue");
        QTRY_COMPARE(states(), QString("D"));
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(files(), QStringList("name.mp4"));
        // The whole content is compared: a byte lost or taken twice where the pieces join would
        // show here.
        QVERIFY(read("name.mp4") == m_record);
        QCOMPARE(show(0, Centre::SizeRole).toInt(), m_record.size());
        QCOMPARE(site::GetSavedFiles().back().path, m_folder->filePath("name.mp4").toStdString());
    }

    void paused() // at once, also while the recorder is silent
    {
        m_site->AddFault({"HttpTransfer", {}, 0, {}, 3});
        // The fourth block hangs for two seconds. A pause that waited for it would break the limit
        // of 1900 ms below.
        m_site->AddFault({"HttpTransfer", {}, 2000, {}, 1});
        QVERIFY(m_downloads->addDownlaodRecordTask(record("name")));
        QTRY_VERIFY(read(".name.mp4.part").size() > 100000);
        QElapsedTimer timer;
        timer.start();
        for (const char* operation : {"pause", "continue", "pause"}) operate(0, operation);
        m_downloads->addDownlaodRecordTask(record("name")); // another one of the same name
        operate(0, "continue");
        QTRY_COMPARE(states(), QString("DD"));
        QVERIFY(timer.elapsed() < 1900);
        QCOMPARE(files().size(), 2);
        for (const QString& name : files()) QVERIFY(read(name) == m_record);
        idleFaults(); // how far it has come depends on the machine
    }

    void pausedOnAFullDisk() // where its file can't be marked as one that waits
    {
        m_site->AddFault({"HttpTransfer", {}, 0, {}, 3});
        m_site->AddFault({"HttpTransfer", {}, 2000, {}, 1});
        QVERIFY(m_downloads->addDownlaodRecordTask(record("name")));
        QTRY_VERIFY(read(".name.mp4.part").size() > 100000);
        // If the part still grew after its size was read, the writing of data would hit the limit
        // and not the pause.
        QTest::qWait(100); // for the rest of what was sent
        {
            // The limit leaves 10 bytes of room above the present size and ends with this block,
            // so "continue" no longer meets it. The task has to reach P nevertheless and to go on
            // from its part later.
            const FullDisk full(rlim_t(read(".name.mp4.part").size()) + 10);
            operate(0, "pause");
            QTRY_COMPARE(states(), QString("P"));
        }
        m_site->ClearFaults();
        operate(0, "continue");
        QTRY_COMPARE(states(), QString("D"));
        QVERIFY(read("name.mp4") == m_record);
        idleFaults(); // how far it has come depends on the machine
    }

    void aFullDiskPausesIt()
    {
        // The transfer hangs for a minute, so the task has to notice the full disk while it waits
        // for data, not by a write that fails.
        m_site->AddFault({"HttpTransfer", {}, 60'000, {}, 1});
        QVERIFY(m_downloads->addDownlaodRecordTask(record("name")));
        QTRY_COMPARE(states(), QString("R"));
        m_site->SetSetting("diskFull", true);
        QTRY_COMPARE(states(), QString("P"));
        m_site->SetSetting("diskFull", false);
    }

    void whatWaitsHoldsNoFileOpen() // and yet no client takes its file for a leftover
    {
        // Adds two rows, one over HTTP and one through the recorder's downloader. After both calls
        // the rows are 0 "http paused", 1 "paused", 2 "http failed" and 3 "failed".
        const auto add = [this](const std::string& name) {
            auto* microphone = dynamic_cast<kest7310::IAudioInput*>(m_site->FindElement("desk"));
            return m_downloads->addDownlaodRecordTask(record("http " + name))
                && m_downloads->addDownloadWithAudioTask(
                    door(), microphone, noon, noon + 3, {}, name, nullptr, true, true);
        };
        slowDown();
        m_site->AddFault({"HttpTransfer", {}, 0, {}, 3});
        m_site->AddFault({"HttpTransfer", {}, 1000, {}, 1});
        QVERIFY(add("paused"));
        QTRY_VERIFY(read(".http paused.mp4.part").size() > 100000);
        operate(0, "pause");
        QTRY_VERIFY(show(1, Centre::ProgressRole).toInt() > 20);
        // Shows that openFiles() does see the files of running downloads; without this the empty
        // list further down would prove nothing.
        QVERIFY(openFiles().size() > 3);
        operate(1, "pause");
        QTRY_COMPARE(states(), QString("PP"));
        m_site->ClearFaults();
        m_site->AddFault({"Download", {}, 0, {}, 2});
        m_site->AddFault({"Download", {}, 0, {50, 10}, -1});
        for (int i = 0; i < 3; ++i) cut(2);
        QVERIFY(add("failed"));
        QTRY_COMPARE(states(), QString("PPFF"));
        QCOMPARE(openFiles(), QStringList());
        const QStringList waiting = files();
        QCOMPARE(waiting.size(), 8);
        // The files are all closed by now, so an open file can't tell TidyUp() that they are still
        // needed. It must leave all eight even so.
        KestPlayWindow::TidyUp();
        QTest::qWait(100);
        QCOMPARE(files(), waiting);

        m_site->ClearFaults();
        const int64_t sent = m_site->Get<site::Recorder>("recorder").sent;
        for (int row = 0; row < 4; ++row) operate(row, "continue");
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DDDD"), 20000);
        // Each film of the recorder lasts 3 seconds, so two that began anew would add 2 * 3 = 6.
        QVERIFY(m_site->Get<site::Recorder>("recorder").sent - sent < 6); // none begins anew
        QCOMPARE(files(), QStringList({"failed.mp4", "http failed.mp4", "http paused.mp4", "paused.mp4"}));
        for (const char* name : {"http failed.mp4", "http paused.mp4"}) QVERIFY(read(name) == m_record);
        QVERIFY(read("paused.mp4") == read("failed.mp4"));
    }

    void aNameThatIsTakenMeanwhileStaysWithItsFile()
    {
        m_site->AddFault({"HttpTransfer", {}, 0, {}, 3});
        m_site->AddFault({"HttpTransfer", {}, 500, {}, 1});
        QVERIFY(m_downloads->addDownlaodRecordTask(record("name")));
        QTRY_VERIFY(read(".name.mp4.part").size() > 100000);
        QFile other(m_folder->filePath("name.mp4"));
        // NewOnly makes the opening fail if name.mp4 exists, so this also checks that the download
        // shows just its part file until it is done.
        QVERIFY(other.open(QIODevice::WriteOnly | QIODevice::NewOnly) && other.write("evidence") > 0);
        other.close();
        QTRY_COMPARE(states(), QString("D"));
        QCOMPARE(read("name.mp4"), QByteArray("evidence"));
        // The final name is looked at again at the end: the other file stays, the record moves to
        // a free name, and the entry of saved files has to tell that name.
        QVERIFY(read("name-1.mp4") == m_record);
        QCOMPARE(site::GetSavedFiles().back().path, m_folder->filePath("name-1.mp4").toStdString());
        QVERIFY(m_downloads->addDownlaodRecordTask(record("name"))); // whose name was taken before
        QTRY_COMPARE(states(), QString("DD"));
        QCOMPARE(files().size(), 3);
    }

    void refused_data()
    {
        QTest::addColumn<QByteArray>("call");
        QTest::addColumn<QString>("reason");
        QTest::newRow("login") << QByteArray("HttpLogin") << "WrongLogin";
        QTest::newRow("error page") << QByteArray("HttpRequest") << "InvalidRequest";
        QTest::newRow("error page as a video") << QByteArray("HttpPage") << "InvalidRequest";
        QTest::newRow("no answer") << QByteArray("HttpConnect") << "NoAnswer";
    }
    void refused() // it leaves no file, and nobody reads of the login
    {
        QFETCH(QByteArray, call);
        Logged log;
        m_site->AddFault({call.toStdString(), {}, 0, {50, 10}});
        QVERIFY(m_downloads->addDownlaodRecordTask(record("name")));
        QTRY_COMPARE(states(), QString("F"));
        QTEST(show(0, Centre::ReasonRole).toString(), "reason");
        QCOMPARE(files({}), QStringList());
        const QString messages = takeMessages().join(' ');
        // The message must have come before its text is searched, or the absence of the login
        // would mean nothing.
        QVERIFY(messages.contains("DownloadException"));
        for (const char* secret : {"keeper", "a:b c"}) {
            QVERIFY(!log.Text().contains(secret));
            QVERIFY(!messages.contains(secret));
        }
        operate(0, "delete");
        QTRY_COMPARE(files(), QStringList());
    }

    void recordsNeedTheRight()
    {
        setRight(Right::RemoteDownload, "door", false);
        QVERIFY(!m_downloads->addDownlaodRecordTask(record("one")));
        QVERIFY(!m_downloads->addDownloadRecordTasks({record("one"), record("two")}));
        QCOMPARE(states(), QString());
        QCOMPARE(takeMessages().value(0), QString("TheUserHasNoPermission"));
        setRight(Right::RemoteDownload, "door", true);
        // The empty item has no camera. It is left out without failing the call, so one row comes
        // from two items.
        QVERIFY(m_downloads->addDownloadRecordTasks({{}, record("two")})); // all that can be
        QTRY_COMPARE(states(), QString("D"));
    }

    void whatNoPlayerCanShowIsNotSaved()
    {
        const size_t before = site::GetSavedFiles().size();
        Logged log;
        // Counts the log entries of saved downloads: none for the two unusable files, one for each
        // once they are saved.
        const auto countLogged = [&log] { return log.Text().count("operation 805"); };
        // The HTTP record is replaced by a text that is no film, and the recorder's download gets
        // an error while it writes. Either way the task fails with RecordNotUsable and leaves no
        // file, but can be continued.
        serve("The recorder restarts.");
        m_site->AddFault({"WriteDownload", {}, 0, {50, 10}, 1});
        QVERIFY(m_downloads->addDownlaodRecordTask(record("http")));
        QVERIFY(m_downloads->addDownloadTask(door(), noon, noon + 1, {}, "recorder", nullptr, true, {}));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("FF"), 20000);
        for (const int row : {0, 1}) QCOMPARE(show(row, Centre::ReasonRole).toString(), QString("RecordNotUsable"));
        QCOMPARE(files({}), QStringList());
        QCOMPARE(site::GetSavedFiles().size(), before);
        QCOMPARE(countLogged(), 0);

        serve(m_record);
        for (const int row : {0, 1}) operate(row, "continue");
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DD"), 20000);
        QCOMPARE(files(), QStringList({"http.mp4", "recorder.mp4"}));
        QCOMPARE(site::GetSavedFiles().size(), before + 2);
        QCOMPARE(countLogged(), 2);
    }

    void aRecordOfNothing()
    {
        // An empty answer has a reason of its own, other than the RecordNotUsable that a text in
        // place of a record gives.
        serve({});
        QVERIFY(m_downloads->addDownlaodRecordTask(record("name")));
        QTRY_COMPARE(states(), QString("F"));
        QCOMPARE(show(0, Centre::ReasonRole).toString(), QString("NothingRecorded"));
    }

    void aFolderThatWasDeletedIsMadeAgain()
    {
        const auto add = [this](const char* overHttp, const char* name) {
            return m_downloads->addDownlaodRecordTask(record(overHttp))
                && m_downloads->addDownloadTask(door(), noon, noon + 5, {}, name, nullptr, true, {});
        };
        QVERIFY(QDir(m_folder->path()).removeRecursively());
        QVERIFY(add("a", "b"));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DD"), 20000);
        slowDown();
        m_site->AddFault({"HttpTransfer", {}, 0, {}, 3});
        m_site->AddFault({"HttpTransfer", {}, 1000, {}, 1});
        QVERIFY(add("c", "d"));
        // Both part files have to be there before the folder goes, so that the tasks lose files
        // they are working on.
        QTRY_COMPARE(files().filter(".part").size(), 2);
        QVERIFY(QDir(m_folder->path()).removeRecursively());
        QTRY_COMPARE(states(), QString("DDFF"));
        for (const int row : {2, 3}) QCOMPARE(show(row, Centre::ReasonRole).toString(), QString("FileNotWritten"));
        m_site->ClearFaults();
        for (const int row : {2, 3}) operate(row, "continue");
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DDDD"), 20000);
        QCOMPARE(files(), QStringList({"c.mp4", "d.mp4"}));
    }

    void namesStayInTheFolder()
    {
        // The download folder is one level below the test's own, so a name with "../" that got out
        // would land where the test looks for strays.
        const QDir folder(m_folder->filePath("downloads"));
        m_site->SetSetting("downloadFolder", folder.path());
        // File names on the usual file systems end at 255 bytes, so 300 letters have to be
        // shortened.
        const std::string longName(300, 'x');
        for (const std::string& name : {std::string("../a:b"), longName, std::string("../a:b"), longName})
            QVERIFY(m_downloads->addDownlaodRecordTask(record(name)));
        // The three are added in one call, so their files may not be there yet when the names are
        // chosen; the names must still differ.
        const RecordDownloadItem same = record("/same");
        QVERIFY(m_downloads->addDownloadRecordTasks({same, same, same}));
        QVERIFY(m_downloads->addDownloadTask(door(), noon, noon + 1, {}, {}, nullptr, true, {}));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString(8, 'D'), 20000);
        QCOMPARE(QDir(m_folder->path()).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
            QStringList("downloads"));
        const QStringList names = folder.entryList(QDir::Files | QDir::Hidden, QDir::Name);
        QCOMPARE(names.size(), 8);
        // The eight tasks are two "../a:b", two long ones, three "/same" and one without a name.
        // The second of each pair, two of the three and the nameless one take the camera's name: 1
        // + 1 + 2 + 1 = 5.
        QCOMPARE(names.filter("Main").size(), 5); // of the camera, where a name was taken or missing
    }

    void whatTheDownloadCentreDoesNotHear()
    {
        RecordDownloadTaskOtherParam silent;
        // Such a task gets no row in the list, so the test follows it by the signal: state 3 when
        // the file is saved, 6 when it fails.
        silent.bNoProgressReport = true;
        silent.strRequestBody = "<downloadRequest/>";
        QStringList told;
        connect(m_downloads.get(), &DownloadInterface::signalChangeFile, this,
            [&](CPlaybackDownloadEvent::StateType state, const QString& path) {
                told << QString("%1 %2").arg(state).arg(QFileInfo(path).fileName());
            });
        QVERIFY(m_downloads->addDownlaodRecordTask(record("silent"), silent));
        QTRY_COMPARE(told, QStringList("3 silent.mp4"));
        QCOMPARE(states(), QString());
        m_site->AddFault({"HttpConnect", {}, 0, {50, 10}});
        QVERIFY(m_downloads->addDownlaodRecordTask(record("failed"), silent));
        QTRY_COMPARE(told.size(), 2);
        QVERIFY(told[1].startsWith("6 "));
        m_site->ClearFaults();
        QVERIFY(m_downloads->addDownlaodRecordTask(record("heard")));
        QTRY_COMPARE(states(), QString("D"));
    }

    void picturesOfAlarms()
    {
        m_site->Change<site::Recordings>("door", [](site::Recordings& recordings) {
            // Of the three recordings the two of kind 2 have an alarm picture, the one of kind 0
            // has none.
            recordings.list = {{noon, noon + 60, 2}, {noon + 60, noon + 90, 0}, {noon + 90, noon + 99, 2}};
        });
        std::map<std::string, int> names;
        for (const std::string& name : site::FindAlarmPictures("door", noon, noon + 99)) names[name] = 0;
        QCOMPARE(names.size(), size_t(2));
        m_site->AddFault({"DownloadPicture", {}, 0, {}, 1});
        m_site->AddFault({"DownloadPicture", {}, 0, {50, 10}, -1});
        QVERIFY(addPictures(names));
        QTRY_COMPARE(states(), QString("F"));
        QCOMPARE(pictures().size(), 1);
        QTRY_VERIFY(!findMessages().isEmpty()); // a little later than the list knows it
        takeMessages();
        m_site->ClearFaults();
        m_site->SetSetting("diskFull", true);
        operate(0, "continue");
        const QString reason = "Main: ../../doorDownloadException InsufficientDiskSpacevbnDqtcm";
        QVERIFY(QTest::qWaitFor([&] { return takeMessages().contains(reason); }));
        m_site->SetSetting("diskFull", false);
        operate(0, "continue");
        QTRY_COMPARE(states(), QString("D"));
        QTRY_VERIFY(!findMessages().isEmpty()); // where they are
        takeMessages();
        // Two, not three: the picture from the first attempt is not saved a second time under
        // another name.
        QCOMPARE(pictures().size(), 2);
        QVERIFY(QImage(m_folder->filePath("alarms/") + pictures()[0]).width() > 1000);
        QCOMPARE(show(0, Centre::PathRole).toString(), m_folder->filePath("alarms/"));
        QVERIFY(!addPictures({}) && !m_downloads->addDownloadPicTask(0, names, {}, door()->GetChannelRecord()));
    }

    void theVideoOfATaskWhileItPlays()
    {
        m_site->SetSetting("downloadFormat", 1);
        QWidget window;
        window.show();
        auto* task = dynamic_cast<kest7310::ITask*>(m_site->FindElement("count"));
        TaskPlaybackController player(nullptr);
        QVERIFY(player.StartPlayback(&window, task, noon, noon + 600, noon));
        QTRY_VERIFY(player.GetOSDTime() >= noon);
        // The search results come from the player through GetSearch(). Should the download search
        // for itself, it would meet this error.
        m_site->AddFault({"SearchRecordFiles", {}, 0, {50, 10}}); // nobody is asked again
        // The dot in "a.b" must not be taken for the start of an extension, which would cut the
        // name.
        for (int i = 0; i < 2; ++i)
            QVERIFY(m_downloads->addTaskVideoDownloadTask(task, noon, noon + 2, {}, "a.b", player.GetSearch()));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DD"), 20000);
        QVERIFY(player.IsPlaybacking());
        QCOMPARE(files(), QStringList({"a.b-1.avi", "a.b.avi"}));
        const site::SavedFile saved = site::GetSavedFiles().back();
        QVERIFY(saved.name.find(".mp4") != std::string::npos && saved.path.find(".avi") != std::string::npos);
        QCOMPARE(takeMessages().filter(QRegularExpression("^Saved a.b.*avi")).size(), 2);
    }

    void aFilmIsOfTheKindThatTheUserHasChosen()
    {
        m_site->SetSetting("downloadFormat", 1);
        // With a microphone the film stays an .mp4 although the format is set to 1. The setting
        // shows in the other film, whose first bytes RIFF mark an AVI file.
        auto* microphone = dynamic_cast<kest7310::IAudioInput*>(m_site->FindElement("desk"));
        QVERIFY(m_downloads->addDownloadTask(door(), noon, noon + 2, {}, "film", nullptr));
        QVERIFY(m_downloads->addDownloadWithAudioTask(door(), microphone, noon, noon + 2, {}, "with sound", nullptr));
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DD"), 20000);
        QCOMPARE(files(), QStringList({"film.avi", "with sound.mp4"}));
        QVERIFY(read("film.avi").startsWith("RIFF"));
        QCOMPARE(show(0, Centre::PathRole).toString(), m_folder->filePath("film.avi"));
    }

    void onlyWhereSomebodyPasses()
    {
        QVERIFY(addTargets("line 0,0.6 1,0.6", 30, false)); // of a camera without a microphone, too
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("D"), 20000);
        const site::SavedFile saved = site::GetSavedFiles().back();
        const int64_t sent = m_site->Get<site::Recorder>("recorder").sent;
        // Less than 30 is sent for an interval of 30 seconds, so the recorder was not asked for
        // all of it.
        QVERIFY(sent > 0 && sent < 30 && saved.begin >= noon);
        takeMessages();

        QVERIFY(addTargets("line 0,0 0.01,0", 30)); // in the sky
        QTRY_COMPARE(states(), QString("DF"));
        QCOMPARE(takeMessages(), QStringList("Main: ../../doorNoFileFound"));

        // The search hangs for a minute and the wait of 100 ms lets it begin, so the pause hits a
        // task that has not got to its download yet.
        m_site->AddFault({"SearchRecordFilesTarget", {}, 60'000, {}});
        QVERIFY(addTargets("line 0,0.6 1,0.6", 30));
        QTRY_COMPARE(states(), QString("DFR"));
        QTest::qWait(100);
        operate(2, "pause");
        m_site->ClearFaults();
        m_site->AddFault({"SearchRecordFilesTarget", {}, 20, {50, 10}, 1});
        operate(2, "continue");
        QTRY_COMPARE(states(), QString("DFF"));
        // Exactly one message: the pause during the search must not be told as a failure.
        QCOMPARE(takeMessages(), QStringList("Main: ../../doorDownloadExceptionNoAnswer"));
        operate(2, "continue");
        QTRY_COMPARE_WITH_TIMEOUT(states(), QString("DFD"), 20000);

        m_site->AddFault({"SearchRecordFilesTarget", {}, 60'000, {}});
        QVERIFY(addTargets("line 0,0.6 1,0.6", 30));
        QTest::qWait(100);
        QElapsedTimer timer;
        timer.start();
        // The search still hangs here, and the object has to go without waiting out the minute.
        // This must stay the last step, as m_downloads is null from here on.
        m_downloads.reset(); // as at the end of the program
        QVERIFY(timer.elapsed() < 2000);
    }
};

QTEST_MAIN(DownloadKindsTest)
#include "DownloadKindsTest.moc"
