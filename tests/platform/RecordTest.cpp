/*
 * Records a live preview into files and checks the files, the order of the notices and what
 * happens when the camera, the disk or the folder fails. A preview tells its states as numbers in
 * one text, which the tests wait for before they look at files, since files are completed in the
 * background. Paths of complete files come through a callback that can arrive after the preview
 * has gone. Other tests write a film directly, convert a record, take snapshots and ask the
 * catalogue for capture times.
 */
#include "Hubstore/Hubstore.h"
#include "Mediora/Film.h"
#include "Mediora/FormatConverter.h"
#include "Mediora/PlayLocalFile.h"
#include "Panelstore/SystemStatusMonitor.h"
#include "Support/FullDisk.h"
#include "Support/HangingDrive.h"
#include "Support/LoadSite.h"
#include "Support/PreviewNotices.h"
#include <QSet>
#include <QTest>
#include <future>

class RecordTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    // A new folder for each test, so the numbers in the file names begin at 1 again. It is deleted
    // with its contents when it is replaced.
    std::unique_ptr<QTemporaryDir> m_folder;

    struct Preview : Livecast::CPreviewICamera {
        Preview()
        {
            SetParam(site::Site::Instance()->FindCamera("door"));
            RegisterObserver(&notices);
            StartPreview(0, 1, 0, false); // without a window, 640x360
        }
        // Unregisters while the notices still exist: members are destroyed before the base class
        // gets its turn.
        ~Preview() override { AsyncUnregisterObserver(&notices); }
        // Asks for the end of the text, so it holds after a later start of the stream as well.
        bool Plays() const { return notices.Text().endsWith("13 9 17"); }
        bool Record()
        {
            // The callback holds its own share of the list, so a path that comes after the preview
            // has gone still has a place to go. The lock keeps it apart from a reader in Files.
            return StartRecord([files = files](const std::string& path) {
                std::lock_guard lock(files->mutex);
                files->paths << QString::fromStdString(path);
            });
        }
        QStringList Files() const // that are complete
        {
            std::lock_guard lock(files->mutex);
            return files->paths;
        }
        Notices notices{*this};

    private:
        struct Written {
            std::mutex mutex;
            QStringList paths;
        };
        const std::shared_ptr<Written> files = std::make_shared<Written>(); // some come when this has gone
    };

    // The channel is named "Door 1/2: main"; slash and colon can't stay in a file name and become
    // underscores.
    QString Record(int number) const { return m_folder->filePath(QString("Door 1_2_ main_%1.mp4").arg(number)); }
    // Seconds of the record; -1: it can't be read.
    static int64_t length(const QString& path)
    {
        // Opens the file anew each time, so it can be asked again and again while the record is
        // still growing.
        Mediora::CPlayLocalFile file;
        if (!file.StartPlay(path.toStdString(), 0, {})) return -1;
        return file.GetEndTime() - file.GetBegTime();
    }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"({"id": "door", "name": "Door 1/2: main"})"), QString());
        m_folder = std::make_unique<QTemporaryDir>();
        m_site->SetSetting("captureFolder", m_folder->path());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void whatHasNoPictureCannotBeKept()
    {
        // The stream is held up for a minute, so there is no picture yet when the record and the
        // snapshot are asked for. Both must refuse at once instead of waiting.
        m_site->AddFault({"StartPreview", "door", 60000, {}, 1}); // the camera takes its time
        Preview preview;
        QVERIFY(!preview.StartRecord());
        QVERIFY(!preview.Snapshot());
    }

    void aRecordCanBeReadAndConverted()
    {
        Preview preview;
        QTRY_VERIFY(preview.Plays());
        const QString record = Record(1);
        // Taken before the record starts, as the lower bound for the time that the file gives as
        // its begin.
        const int64_t begin = QDateTime::currentSecsSinceEpoch();
        QVERIFY(preview.StartRecord());
        QVERIFY(preview.IsRecord());
        QTRY_VERIFY_WITH_TIMEOUT(length(record) >= 1, 30000); // a busy computer begins late
        preview.StopRecord();
        QVERIFY(!preview.IsRecord());
        // StopRecord returns before the file is complete; these states tell that it is.
        QTRY_VERIFY(preview.notices.Text().contains("4 3"));
        QVERIFY(preview.notices.Text().startsWith("0 13 9 17 2 "));
        // This record was started without the preview's own callback, so its path is looked up in
        // the notices. If there is none, value gives an empty string and the comparison fails.
        QCOMPARE(preview.notices.Files().value(0), record);
        const int64_t end = QDateTime::currentSecsSinceEpoch();

        Mediora::CPlayLocalFile file;
        QVERIFY(file.StartPlay(record.toStdString(), 0, {}));
        // The end was cut to a whole second, while the file's may be rounded up: a record that
        // stops at 100.4 may end at 101.
        QVERIFY(file.GetBegTime() >= begin && file.GetEndTime() <= end + 1);
        const int64_t recorded = file.GetEndTime() - file.GetBegTime();
        QVERIFY(recorded >= 1);
        const QString picture = m_folder->filePath("first.jpg");
        QVERIFY(file.SnapshotByCBFunc(picture.toStdString(), 0));
        QCOMPARE(QImage(picture).size(), QSize(640, 360));

        // Declared before the converter, so that it outlives it. The state is atomic because it
        // may be told from another thread than the one that waits here.
        struct : Mediora::CFormatConvertObserver {
            void UpdateConvertState(const Param& param) override { state = param.state; }
            std::atomic<int> state{0};
        } observer;
        Mediora::CAVIConverter converter;
        converter.RegisterObserver(&observer);
        const QString converted = m_folder->filePath("record.avi");
        converter.setConvertParam(record.toStdString(), converted.toStdString());
        // The converter refuses to start until it has been given the header of the stream that the
        // record came from.
        QVERIFY(!converter.startConvert(true)); // without the stream's header
        const std::string header = preview.GetRealStream()->GetHeader();
        converter.inputHeader(header.data(), int(header.size()));
        QVERIFY(converter.startConvert(true));
        QTRY_COMPARE(observer.state.load(), 1);
        QCOMPARE(length(converted), recorded);

        // The state is still 1 from the conversion before, so it is reset to make the next answer
        // recognizable.
        observer.state = 0;
        // The source is now a JPEG, which isn't a record. The conversion starts all the same and
        // fails later with state 2, and the good file that stood at the target is gone afterwards.
        converter.setConvertParam(picture.toStdString(), converted.toStdString());
        QVERIFY(converter.startConvert(true));
        QTRY_COMPARE(observer.state.load(), 2);
        QVERIFY(!QFile::exists(converted));
        converter.AsyncUnregisterObserver(&observer);
    }

    void aRecordOutlivesItsWriter()
    {
        const QString record = m_folder->filePath("record.mp4");
        QImage picture(640, 360, QImage::Format_RGB32);
        picture.fill(Qt::darkGreen);
        // Steps of 40 ms give 120 pictures up to 4760, steps of 500 ms give 10 up to 4500. Either
        // way four seconds are full and the fifth has begun.
        for (const int step : {40, 500}) { // on a slow disk pictures are few
            const auto film = Mediora::FilmLibrary::Instance().Write(record.toStdString(), {640, 360}, 0);
            for (int time = 0; time < 4800; time += step) film->Add(picture, time);
            QCOMPARE(length(record), int64_t(4)); // this is left if the program dies now
            // Closing completes the file with the second that has begun, so the length goes from 4
            // to 5.
            film->Close();
            QCOMPARE(length(record), int64_t(5));
        }
    }

    void anotherStreamGoesOnInAnotherFile()
    {
        Preview preview;
        QTRY_VERIFY(preview.Plays());
        QVERIFY(preview.Record());
        QTRY_VERIFY(QFile::exists(Record(1)));
        // The other stream has pictures of 960x540 instead of 640x360. The record isn't stopped
        // but goes on in a second file, so that each file has one size throughout.
        QVERIFY(preview.SetStreamType(3, false));
        QTRY_VERIFY(QFile::exists(Record(2)));
        QVERIFY(preview.IsRecord());
        preview.StopPreview();
        // Stopping the preview ends the record too. Both paths are awaited, in the order in which
        // the files were begun.
        QTRY_COMPARE(preview.Files(), QStringList({Record(1), Record(2)}));
        for (const auto& [number, size] : {std::pair(1, QSize(640, 360)), std::pair(2, QSize(960, 540))}) {
            Mediora::CPlayLocalFile file;
            const QString picture = m_folder->filePath("first.jpg");
            QVERIFY(file.StartPlay(Record(number).toStdString(), 0, {}));
            QVERIFY(file.SnapshotByCBFunc(picture.toStdString(), 0));
            QCOMPARE(QImage(picture).size(), size);
        }
    }

    void faults()
    {
        Preview preview;
        QTRY_VERIFY(preview.Plays());
        // Without a delay the fault hits the call itself: it returns false, and the code is left
        // as the last error.
        m_site->AddFault({"StartRecord", "door", 0, {50, 23}, 1});
        QVERIFY(!preview.StartRecord());
        QCOMPARE(Fundo::Error::GetLastError().code, 23);

        QVERIFY(preview.Record());
        QTRY_VERIFY(preview.notices.Text().contains("17 2"));
        QTRY_VERIFY(QFile::exists(Record(1))); // it gets one picture at least
        m_site->SetOnline("door", false);
        // The lost camera is told with its error, then the 4 for the file. There is no 3, because
        // the record is only waiting for the camera to come back.
        QTRY_VERIFY(preview.notices.Text().endsWith("7(50,7) 4"));
        m_site->SetOnline("door", true);
        QTRY_VERIFY(preview.notices.Text().endsWith("6 13 9 17")); // goes on in another file
        QTRY_VERIFY(QFile::exists(Record(2)));
        QVERIFY(preview.IsRecord());
        m_site->SetSetting("diskFull", true);
        const auto* monitor = KestGUIToolkit::CObjectSingleton<Panelstore::CSystemStatusMonitor>::Instance();
        QVERIFY(!monitor->IsRecordSapceEnough() && !monitor->IsSnapshotSpaceEnough());
        // A full disk ends the record for good, unlike a lost camera: here the 3 follows, and
        // IsRecord turns false.
        QTRY_VERIFY(preview.notices.Text().contains("5 4 3"));
        QVERIFY(!preview.IsRecord());
        m_site->SetSetting("diskFull", false);
        m_site->SetSetting("captureFolder", "/proc"); // with a size of 0; downloads still have room
        // Only the check for snapshots follows the capture folder here; the one for records still
        // finds room.
        QVERIFY(monitor->IsRecordSapceEnough() && !monitor->IsSnapshotSpaceEnough());
        m_site->SetSetting("captureFolder", m_folder->path());

        // The third file is begun, but writing fails. Its path is told like the others, though it
        // can't be read.
        m_site->AddFault({"WriteRecord", "door", 0, {50, 10}, 1});
        QVERIFY(preview.Record());
        QTRY_VERIFY(QFile::exists(Record(3)));
        preview.StopPreview(); // tells the record's end before its own
        QVERIFY(preview.notices.Text().endsWith(" 3 1"));
        QTRY_COMPARE(preview.Files().size(), 3);
        const QStringList files = preview.Files();
        QVERIFY(length(files[0]) >= 0);
        QVERIFY(length(files[1]) >= 0);
        // The last error must be looked at right after this call, before another one sets it. A
        // damaged file gives 16 and a missing one 3, so they can be told apart.
        QCOMPARE(length(files[2]), int64_t(-1));
        QCOMPARE(Fundo::Error::GetLastError().code, 16);
        QCOMPARE(length("/no/such/file.mp4"), int64_t(-1)); // that is no reason to delete one
        QCOMPARE(Fundo::Error::GetLastError().code, 3);
    }

    void whatWasRecordedOutlivesAFullDisk()
    {
        Preview preview;
        QTRY_VERIFY(preview.Plays());
        QVERIFY(preview.Record());
        QTRY_VERIFY_WITH_TIMEOUT(length(Record(1)) >= 4, 30000);
        // The limit is the file's present size and 100 bytes more, so the record soon runs into it
        // with at least four seconds already written.
        const FullDisk disk(rlim_t(QFileInfo(Record(1)).size() + 100)); // another program has filled it
        QTRY_VERIFY(preview.notices.Text().contains("5 4 3"));
        // Not awaited: by the time the 3 is heard, the path must have been told.
        QCOMPARE(preview.Files(), QStringList(Record(1)));
        QVERIFY(length(Record(1)) >= 4);
    }

    void aRecordThatIsDeletedGoesOn()
    {
        Preview preview;
        QTRY_VERIFY(preview.Plays());
        QVERIFY(preview.Record());
        QTRY_VERIFY(QFile::exists(Record(1)));
        QTest::qWait(100);
        // On Linux an open file can be deleted and still be written to without an error, so the
        // recorder has to notice by itself that its file has gone.
        QVERIFY(QDir(m_folder->path()).removeRecursively());
        QTRY_VERIFY_WITH_TIMEOUT(preview.notices.Text().endsWith(" 2 5(54,3)"), 2000);
        QVERIFY(preview.IsRecord());
        // The folder has been made again, and as it is empty the new file gets number 1 once more.
        QTRY_VERIFY(length(Record(1)) >= 0);

        QVERIFY(QDir(m_folder->path()).removeRecursively());
        // An ordinary file with the folder's name keeps the folder from being created, so this
        // time the record has to end.
        QFile inTheWay(m_folder->path());
        QVERIFY(inTheWay.open(QIODevice::WriteOnly)); // nobody can make the folder again
        QTRY_VERIFY2_WITH_TIMEOUT(preview.notices.Text().endsWith(" 5 3"), qPrintable(preview.notices.Text()), 2000);
        QVERIFY(!preview.IsRecord());
        // Neither deleted file was completed, so no path may be told.
        QCOMPARE(preview.Files(), QStringList());
        QVERIFY(inTheWay.remove());
    }

    void nobodyWaitsForADriveThatHangs()
    {
        // Held by a pointer so that its destruction can be timed on its own.
        auto preview = std::make_unique<Preview>();
        QTRY_VERIFY(preview->Plays());
        std::promise<std::string> written;
        std::future<std::string> file = written.get_future();
        QVERIFY(preview->StartRecord([&](const std::string& path) { written.set_value(path); }));
        QTRY_VERIFY_WITH_TIMEOUT(length(Record(1)) >= 1, 30000);
        {
            const HangingDrive drive;
            QTest::qWait(1200); // each second it is asked for its room
            QElapsedTimer timer;
            timer.start();
            preview.reset();
            QVERIFY(timer.elapsed() < 200);
            // The preview has gone, but its file isn't complete: the path is told once the drive
            // answers again.
            QVERIFY(file.wait_for(std::chrono::seconds(0)) == std::future_status::timeout);
        }
        // Must stay outside the block: get waits for the path, which can't come as long as the
        // drive hangs.
        QCOMPARE(QString::fromStdString(file.get()), Record(1));
        QVERIFY(length(Record(1)) >= 1);
    }

    void aSnapshotWaitsForNobody()
    {
        // Declared outside the block because the callbacks fill them after the preview has gone.
        std::promise<std::string> written[4];
        {
            Preview preview;
            QTRY_VERIFY(preview.Plays());
            m_site->AddFault({"Snapshot", "door", 0, {50, 23}, 1});
            QVERIFY(!preview.Snapshot());

            m_site->AddFault({"Snapshot", "door", 500, {}, 4}); // a slow disk
            for (auto& each : written)
                QVERIFY(preview.Snapshot([&each](const std::string& path) { each.set_value(path); }));
            preview.StopPreview();
        }
        QSet<QString> paths;
        for (auto& each : written) {
            std::future<std::string> path = each.get_future();
            // Checked for the first one alone. While its path is awaited the others may be
            // finished too.
            if (paths.isEmpty()) QVERIFY(path.wait_for(std::chrono::seconds(0)) == std::future_status::timeout);
            const QString file = QString::fromStdString(path.get());
            QCOMPARE(QImage(file).size(), QSize(640, 360));
            paths += file;
        }
        // A set keeps equal paths once, so four entries mean that pictures taken at the same
        // moment didn't overwrite each other.
        QCOMPARE(paths.size(), 4); // all at the same time
    }

    void theCatalogueKnowsPictures()
    {
        auto* catalogue = hubstore::CLocalDataManagerDelegate().GetLocalFileCatalogue();
        const std::string first = catalogue->AddPicture("door", std::string("Door"), "a.jpg", "/a.jpg", 7);
        QVERIFY(first != catalogue->AddRecordFile("door", CameraChannelRecord(), "a.mp4", "/a.mp4", "/b.jpg", 9, 1, 2));
        QCOMPARE(catalogue->GetCaptureTime("/a.jpg"), int64_t(7));
        // This picture is known only as part of a record, so it has no capture time of its own and
        // gives -1.
        QCOMPARE(catalogue->GetCaptureTime("/b.jpg"), int64_t(-1));
    }
};

QTEST_MAIN(RecordTest)
#include "RecordTest.moc"
