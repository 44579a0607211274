// What becomes of records that were closed: their names, formats, entries and logs.
#include "Hubstore/Hubstore.h"
#include "Mediora/Film.h"
#include "Mediora/PlayLocalFile.h"
#include "PlayWindow/MediaFiler.h"
#include "Site/SavedFiles.h"
#include "Support/FullDisk.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include <QTest>
#include <thread>

using namespace KestPlayWindow;

// Writes short films, hands them to the MediaFiler as closed records, and checks the files,
// entries, messages and log lines that come of them. The filer works in the background, so most
// tests wait for the number of entries or a message before they look at files; those of Finish
// don't wait, as that is what they test. Filer and site are shared by all tests: init makes a new
// folder and counts the entries so far, and cleanup waits until each new entry has its message.
class MediaFilerTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    MediaFiler* const m_filer = Fundo::CSingleton<MediaFiler>::Instance();
    std::unique_ptr<QTemporaryDir> m_folder;
    size_t m_before = 0; // entries of earlier tests

    // Noon in local time, so the file names contain 20260301120000 in whatever time zone the test
    // runs.
    const int64_t m_noon = QDateTime({2026, 3, 1}, {12, 0}).toSecsSinceEpoch();

    // Writes a real film and describes it as a job. Two seconds give the pictures 0 to 50, the
    // last at 2000 ms; with -1 the loop doesn't run at all, which makes a film without pictures.
    // The film has to be closed before the job is filed.
    RecordJob record(const QString& name, int minute, int seconds = 2) // of a camera that is called as the file
    {
        const QString path = m_folder->filePath(name + ".mp4");
        const auto film = Mediora::FilmLibrary::Instance().Write(path.toStdString(), {160, 90}, m_noon + minute * 60);
        QImage picture(160, 90, QImage::Format_RGB32);
        for (int i = 0; i <= seconds * 25; ++i) {
            picture.fill(qRgb(i % 250, 80, 120));
            film->Add(picture, i * 40);
        }
        film->Close();
        RecordJob job;
        job.media.name = job.media.elementID = name.toStdString();
        job.media.owner.name = job.media.name;
        job.media.host = std::make_shared<hubstore::CLocalDataManagerDelegate>();
        job.path = path.toStdString();
        // Conversion needs a header that isn't empty; eachRecordIsConvertedForItself clears it to
        // make one fail.
        job.streamHeader.assign(40, ' ');
        job.closed = m_noon + minute * 60 + seconds;
        return job;
    }
    // The list of the site grows over all tests, so those that init counted are cut off.
    std::vector<site::SavedFile> entries() const
    {
        auto files = site::GetSavedFiles();
        files.erase(files.begin(), files.begin() + long(m_before));
        return files;
    }
    // Opens each file as well: one that can't be played shows as "no film" instead of its name.
    QString told() const // "OWNER: FILE at MINUTE" of each entry
    {
        QStringList lines;
        for (const site::SavedFile& file : entries()) {
            Mediora::CPlayLocalFile player;
            const bool isPlayed = player.StartPlay(file.path, 0, {});
            lines += QString("%1: %2 at %3")
                         .arg(file.ownerName.c_str(), isPlayed ? file.name.c_str() : "no film")
                         .arg((file.begin - m_noon) / 60);
        }
        return lines.join(", ");
    }
    QStringList files() const { return QDir(m_folder->path()).entryList(QDir::Files, QDir::Name); }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(""), QString());
        m_folder = std::make_unique<QTemporaryDir>();
        // Counted after the site is loaded, so nothing from before the test is taken for its own.
        m_before = site::GetSavedFiles().size();
    }
    void cleanup()
    {
        QTRY_COMPARE(findMessages().size(), int(entries().size())); // each is told
        // Empties the list, so the next test finds only its own messages.
        takeMessages();
    }

    void anEndIsToldWithTheLastFile()
    {
        RecordNotice notice(nullptr);
        const auto record = std::make_shared<OpenRecord>(RecordJob());
        notice.SetRecord(record);
        notice.AddFile("/films/1.mp4"); // it goes on in another one
        // Drops what may have been told so far; from here on only the end counts.
        takeMessages();
        notice.AddReason("Gate: the recording has ended");
        QCOMPARE(takeMessages(), QStringList("Gate: the recording has ended"));
        // The file arrives after the reason, and the message then carries both. It names 2.mp4,
        // not the earlier 1.mp4.
        notice.AddFile("/films/2.mp4");
        QCOMPARE(takeMessages(), QStringList("Gate: the recording has ended Saved 2.mp4 /films"));
    }

    void aRecordIsNamedByItsTimes()
    {
        // The last number moves behind the times: "Gate 1.5_2_7" keeps its "_2" and ends in "_7".
        // "Yard" has no number and gets 1.
        for (const char* name : {"Door_1", "Gate 1.5_2_7", "Yard"}) m_filer->finishRecordFile(record(name, 0));
        QTRY_COMPARE(entries().size(), size_t(3));
        QCOMPARE(files(),
            QStringList({"Door_20260301120000_20260301120002_1.jpg", "Door_20260301120000_20260301120002_1.mp4",
                "Gate 1.5_2_20260301120000_20260301120002_7.jpg", "Gate 1.5_2_20260301120000_20260301120002_7.mp4",
                "Yard_20260301120000_20260301120002_1.jpg", "Yard_20260301120000_20260301120002_1.mp4"}));
        // The entries come in the order of filing, the files in that of their names: the door is
        // first in both, its .jpg before its .mp4.
        const site::SavedFile file = entries()[0];
        QCOMPARE(QString::fromStdString(file.path), m_folder->filePath(files()[1]));
        QCOMPARE(QString::fromStdString(file.picturePath), m_folder->filePath(files()[0]));
        QCOMPARE(QImage(m_folder->filePath(files()[0])).size(), QSize(160, 90));
        QCOMPARE(file.end - file.begin, int64_t(2));
    }

    void noRecordTakesTheNameOfAnother() // two windows that show one camera
    {
        m_filer->finishRecordFile(record("Door_1", 0));
        QTRY_COMPARE(entries().size(), size_t(1));
        const QString first = m_folder->filePath(files()[1]);
        // Number 1 is now used by an .avi and a .jpg only. The next record must still get 2, or it
        // would share its name with another record's files.
        QVERIFY(QFile::rename(first, QString(first).replace(".mp4", ".avi"))); // whatever it is
        m_filer->finishRecordFile(record("Door_1", 0));
        QTRY_COMPARE(entries().size(), size_t(2));
        QCOMPARE(entries()[1].name, std::string("Door_20260301120000_20260301120002_2.mp4"));
        // A film and a picture of each record.
        QCOMPARE(files().size(), 4);

        // From here on records are converted to AVI.
        m_site->SetSetting("recordFormat", 1);
        for (const size_t count : {3, 4}) {
            // With times and number the name would have 276 bytes: 240, 30 for the times, 6 for
            // "_1.mp4". Common file systems take 255, so these records have to do without the
            // times and still not collide.
            m_filer->finishRecordFile(record(QString(240, 'x') + "_1", 0)); // no room for the times
            QTRY_COMPARE(entries().size(), count);
        }
        // The one renamed above and the two converted ones.
        QCOMPARE(files().filter(".avi").size(), 3);
        QCOMPARE(files().filter(".jpg").size(), 4);
    }

    void aNameIsGivenOnce() // whoever asks for it at the same time
    {
        const QString name = m_folder->filePath("Thief.jpg");
        // Many rounds, since two threads meet at the critical moment only now and then.
        for (int round = 0; round < 300; ++round) {
            std::atomic<int> ready{0}, given{0};
            std::vector<std::thread> clients;
            for (const char* each : {"a", "b"})
                clients.emplace_back([&, each, path = m_folder->filePath(each)] {
                    QFile file(path);
                    if (!file.open(QIODevice::WriteOnly) || file.write(each) != 1) return;
                    file.close();
                    // Each waits until the other has its file ready, so that both rename at nearly
                    // the same time.
                    for (++ready; ready < 2;) std::this_thread::yield();
                    // Adds 1 for success and 0 for failure, so the sum is the number of threads
                    // that got the name.
                    given += RenameFile(path, name);
                });
            for (std::thread& client : clients) client.join();
            QCOMPARE(int(given), 1);
            // Thief.jpg and the file of the thread that lost.
            QCOMPARE(files().size(), 2); // the other keeps its own
            for (const QString& file : files()) QVERIFY(QFile::remove(m_folder->filePath(file)));
        }
    }

    void eachRecordIsConvertedForItself()
    {
        m_site->SetSetting("recordFormat", 1);
        // Stands between two good records, so that a failure which spoils the next one or changes
        // the order would show.
        RecordJob failing = record("Gate", 1);
        failing.streamHeader.clear();
        Logged log;
        m_filer->finishRecordFile(record("Door", 0));
        m_filer->finishRecordFile(failing);
        m_filer->finishRecordFile(record("Yard", 2));
        QTRY_COMPARE(entries().size(), size_t(3));
        // The failed one is filed all the same, as the MP4 file it was.
        QCOMPARE(told(),
            QString("Door: Door_20260301120000_20260301120002_1.avi at 0, "
                    "Gate: Gate_20260301120100_20260301120102_1.mp4 at 1, "
                    "Yard: Yard_20260301120200_20260301120202_1.avi at 2"));
        QCOMPARE(files().filter(".mp4").size(), 1); // of the others only the converted file stays
        // The log may lag behind the entries, so this is waited for separately.
        QTRY_COMPARE(log.Text().count("operation 206"), 3);
        for (const int minute : {0, 1, 2}) // each has its own times
            for (const int end : {0, 2}) {
                // Operation 205 belongs to the begin and 206 to the end: for minute 1 they are
                // expected at 60 and 62 seconds after noon.
                const QString line = QString("operation %1 at %2:").arg(205 + end / 2).arg(m_noon + minute * 60 + end);
                QVERIFY2(log.Text().contains(line.toUtf8()), qPrintable(line));
            }
    }

    void aConvertedRecordReplacesNoFile()
    {
        const RecordJob job = record("Door", 0);
        for (const char* name : {"Door.avi", "Door-1.avi"}) {
            QFile other(m_folder->filePath(name));
            QVERIFY(other.open(QIODevice::WriteOnly) && other.write("kept") > 0);
        }
        const auto path = ConvertToAvi(job.path, job.streamHeader, {}, [] { return false; });
        // Door.avi and Door-1.avi are taken, so the next free number is used.
        QCOMPARE(QString::fromStdString(path), m_folder->filePath("Door-2.avi"));
        // Still the four bytes of "kept".
        for (const char* name : {"Door.avi", "Door-1.avi"})
            QCOMPARE(QFileInfo(m_folder->filePath(name)).size(), qint64(4));
        const std::string lost = m_folder->filePath("removed/Door.mp4").toStdString();
        // A conversion that fails returns the path it was given, so the caller goes on with the
        // original.
        QCOMPARE(ConvertToAvi(lost, job.streamHeader, {}, [] { return false; }), lost);
    }

    void whatIsNoRecordIsTold()
    {
        QFile broken(m_folder->filePath("Door_1.mp4"));
        QVERIFY(broken.open(QIODevice::WriteOnly) && broken.write("no film") > 0);
        broken.close();
        RecordJob job;
        job.media.name = "Door";
        job.path = broken.fileName().toStdString();
        // The same job twice: first the file has content that is no film and is kept, then it is
        // empty and is removed. The message is the same.
        for (const bool isEmpty : {false, true}) {
            if (isEmpty) QVERIFY(broken.resize(0));
            m_filer->finishRecordFile(job);
            QTRY_VERIFY(!findMessages().isEmpty());
            QCOMPARE(takeMessages(), QStringList("Door: RecordingFailed RecordNotUsable"));
            QCOMPARE(broken.exists(), !isEmpty); // another player may know more
        }

        // The empty file was removed, so its name is free for a link to a folder, which can be
        // opened by name but not read as a file.
        QVERIFY(QFile::link(m_folder->path(), broken.fileName())); // this one can't be read
        m_filer->finishRecordFile(job);
        QTRY_VERIFY(!findMessages().isEmpty());
        QVERIFY(takeMessages().value(0).startsWith("Door: RecordingFailed"));
        QVERIFY(QFileInfo(broken.fileName()).isSymLink()); // it may be a good one
        QCOMPARE(entries().size(), size_t(0));
    }

    void aRecordWithoutPicturesIsToldByItsName()
    {
        // No second of pictures at all: the file keeps its name without times, and no .jpg appears
        // beside it.
        const RecordJob job = record("Door_1", 0, -1);
        Logged log;
        m_filer->finishRecordFile(job);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Door_1: RecordingFailed RecordNotUsable"));
        QCOMPARE(files(), QStringList("Door_1.mp4"));
        QVERIFY2(log.Text().contains("Door_1.mp4: the record"), log.Text());
    }

    void aFullDiskLeavesNoHalfPicture()
    {
        // The film is written before the disk is full; only the filing happens without room.
        const RecordJob job = record("Door", 0);
        const FullDisk disk(300);
        m_filer->finishRecordFile(job);
        QTRY_COMPARE(entries().size(), size_t(1));
        // The entry comes without a picture, and the film still gets its name, as renaming needs
        // no room for content.
        QCOMPARE(entries()[0].picturePath, std::string());
        QCOMPARE(files(), QStringList("Door_20260301120000_20260301120002_1.mp4"));
    }

    void theEndWaitsForRecordsThatAreClosed()
    {
        RecordJob job = record("Door", 0);
        // Two records are open, but only one has ended. Finish has to wait for that one and must
        // not wait for the other, which stays open throughout.
        auto running = m_filer->Open(job), closing = m_filer->Open(job);
        closing->End();
        std::thread drive([&, path = job.path] { // it takes its time
            QThread::msleep(300);
            // Takes the record out of the shared variable, so the thread holds the last use of it
            // and lets go once the file is handed over.
            std::exchange(closing, nullptr)->File(path);
        });
        m_filer->Finish();
        // Compared without waiting: the entry must be there when Finish returns, though the file
        // came 300 ms late.
        QCOMPARE(entries().size(), size_t(1));
        drive.join();
    }

    void atTheEndAllThatWaitsIsFiled()
    {
        m_site->SetSetting("recordFormat", 1);
        std::vector<RecordJob> jobs;
        // Twenty seconds each, 501 pictures, so that there is still work to do when Finish is
        // called.
        for (int i = 0; i < 4; ++i) jobs.push_back(record("Door_" + QString::number(i + 1), i, 20));
        for (const RecordJob& job : jobs) m_filer->finishRecordFile(job);
        m_filer->Finish();
        QCOMPARE(entries().size(), jobs.size());
        QVERIFY(!told().contains("no film"));
        // Each record is there once, in either format: a half conversion beside its original would
        // make more than four.
        QCOMPARE(files().filter(".avi").size() + files().filter(".mp4").size(), 4); // nothing half converted
    }
};

QTEST_MAIN(MediaFilerTest)
#include "MediaFilerTest.moc"
