// Pictures as the user finds them in the chosen folder.
#include "KestGUIToolkit/Singletons.h"
#include "PlayWindow/Leftovers.h"
#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "Support/EncodedPicture.h"
#include "Site/Host.h"
#include "Support/FullDisk.h"
#include "Support/HangingDrive.h"
#include "Support/ListeningDashboard.h"
#include "Support/Messages.h"
#include "Support/RootRights.h"
#include <QDirIterator>
#include <QPainter>
#include <QSignalSpy>
#include <QTest>
#include <optional>

using quorvex::QuorixSavePicMgr;

// Left half black, right half white.
std::string scene(int width, int height, const char* format = "JPG")
{
    // The hard edge in the middle lets cutOuts() tell from two corner pixels which part of the
    // picture a cut-out shows.
    QImage image = plain({width, height}, Qt::black);
    // The painter is a temporary that is gone at the semicolon, so nothing paints on the image any
    // more when it is encoded.
    QPainter(&image).fillRect(width / 2, 0, width / 2, height, Qt::white);
    return encode(image, format);
}

// Each test gets a folder and a saver of its own from init(). It hands over pictures, waits for
// them, mostly with finish(), and compares what is then on the disk and which messages have come
// up. Two requests count as the same picture when they share one binary() object; equal bytes in
// separate objects are separate pictures.
class SavePictureTest : public QObject {
    Q_OBJECT

    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<QuorixSavePicMgr> m_saver;

    std::unique_ptr<QuorixSavePicMgr> makeSaver(const quorvex::SavingLimits& limits = {}) const
    {
        auto saver = std::make_unique<QuorixSavePicMgr>(nullptr, limits);
        saver->SetSavePath(m_folder->path());
        saver->SetSaveEnable(true);
        return saver;
    }
    QByteArray read(const QString& file) const
    {
        QFile f(m_folder->filePath(file));
        // "none" sets a file that is missing apart from one that is there but empty.
        return f.open(QIODevice::ReadOnly) ? f.readAll() : "none";
    }
    QStringList files() const // all, partial and hidden ones too
    {
        QStringList names;
        for (QDirIterator i(m_folder->path(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories); i.hasNext();)
            names << QDir(m_folder->path()).relativeFilePath(i.next());
        // The iterator promises no order, so both sides of a comparison have to be sorted.
        names.sort();
        return names;
    }
    void finish() const // what was asked for so far
    {
        // This extra picture gives the saver something to write even if it refuses what the test
        // has asked for, so there is an AllWritten to wait for.
        const auto last = binary("last");
        m_saver->AddSavePicTask({"End", "last", last});
        // The spy is made after the request, so this relies on the signal coming through the event
        // loop that wait() runs and not out of AddSavePicTask() itself.
        QVERIFY(QSignalSpy(m_saver.get(), &QuorixSavePicMgr::AllWritten).wait());
        QCOMPARE(read("End/last.jpg"), QByteArray("last"));
        // Without this, files() would list the helper's folder among the test's own pictures.
        QDir(m_folder->filePath("End")).removeRecursively();
    }

    static int quit() // as the client does at its end; returns how many milliseconds that takes
    {
        QElapsedTimer time;
        time.start();
        // quit() does nothing before a loop runs, so a timer calls it from inside exec(). Qt emits
        // aboutToQuit on the way out, and whatever is done then counts in the measured time.
        QTimer::singleShot(0, qApp, &QCoreApplication::quit);
        qApp->exec();
        return int(time.elapsed());
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    void init()
    {
        m_folder = std::make_unique<QTemporaryDir>();
        // QTemporaryDir lets in its owner alone. 0x7777 gives everyone the right to read, write
        // and enter, so new folders can still be made here after root rights are given up, and
        // strict rights on a saved file must come from the saver.
        QFile::setPermissions(m_folder->path(), QFile::Permissions(0x7777));
        m_saver = makeSaver();
    }
    // The saver goes before the next init() replaces the folder, which deletes the old one from
    // the disk.
    void cleanup() { m_saver.reset(); }

    void filesStayInTheFolder()
    {
        // 66 of these characters take 198 bytes and 67 would take 201, so the expected names stop
        // at 66. With ".jpg" that is 202 bytes, which leaves room for a number below the usual
        // limit of 255 bytes for a name.
        const QString longName(100, QChar(0x95E8)); // three bytes each
        const struct {
            QString camera, name, file;
        } cases[] = {{"Door", "Face", "Door/Face.jpg"}, {"..", "Face", "_/Face.jpg"}, {"a/b", "../x", "a_b/_._x.jpg"},
            {"", "", "_/_.jpg"}, {longName, longName, longName.left(66) + '/' + longName.left(66) + ".jpg"}};
        // Each file is removed before the next case, for files() must list one name. The empty
        // camera folders may stay, as files() doesn't show folders.
        for (const auto& c : cases) {
            m_saver->AddSavePicTask({c.camera, c.name, binary("bytes")});
            finish();
            QCOMPARE(files(), QStringList(c.file));
            QFile::remove(m_folder->filePath(c.file));
        }
    }

    void theFirstRequestWins()
    {
        const auto whole = binary(scene(400, 200));
        // The cut-out asked for first is the one that is kept. The later requests share the same
        // object, so they add nothing, not even under another camera's name.
        m_saver->AddSavePicTask({"Door", "Sub", whole, {0, 0, 0.5, 0.5}});
        m_saver->AddSavePicTask({"Door", "Bk", whole});
        m_saver->AddSavePicTask({"Gate", "Sub", whole});
        finish();
        QCOMPARE(files(), QStringList("Door/Sub.jpg"));
        // The pictures may show people, so the group and others get no right to read them,
        // although the folder itself is open to everyone.
        const QFile::Permissions others = QFile::ReadGroup | QFile::ReadOther;
        QCOMPARE(QFile::permissions(m_folder->filePath("Door/Sub.jpg")) & others, QFile::Permissions());
    }

    void twoClientsAndOneName()
    {
        // Two savers on one folder stand for two running clients. Neither knows which names the
        // other is taking, yet no number may be skipped and no file overwritten.
        const auto other = makeSaver();
        QSet<QByteArray> expected, found;
        QStringList names;
        for (int i = 0; i < 400; ++i) {
            (i % 2 ? m_saver : other)->AddSavePicTask({"Door", "Face", binary(std::to_string(i))});
            expected << QByteArray::number(i);
            names << (i ? QString("Door/Face%1.jpg").arg(i) : "Door/Face.jpg");
        }
        // Sorted as text, with Face10 before Face2, just as files() does it. The list matches once
        // no partial file is left either.
        names.sort();
        QTRY_COMPARE(files(), names);
        // Which saver gets which number is open, so the contents are compared as a set. One
        // overwritten picture would leave fewer than 400 in it.
        for (const QString& name : names) found << read(name);
        QCOMPARE(found, expected);
    }

    void whatAKilledClientHasLeftIsRemoved()
    {
        const QString killed = "Door/Face_20240102030405_000.jpg.part",
                      running = "Door/Face_20240102030405_0001.jpg.part", ofOthers = "Door/holiday.jpg.part";
        // Opening a file doesn't make its folder, so this has to come first.
        QDir(m_folder->path()).mkdir("Door");
        for (const QString& name : {killed, ofOthers}) QFile(m_folder->filePath(name)).open(QIODevice::WriteOnly);
        QFile file(m_folder->filePath(running));
        // This file object stays alive until the end of the test and marks the picture as still
        // being written. The killed client's file has no such holder and goes, and the holiday
        // file stays because its name lacks the time that the other two carry.
        QVERIFY(KestPlayWindow::MakeUnfinished(file));
        m_saver->AddSavePicTask({"Door", "Face", binary("face")});
        finish();
        QCOMPARE(files(), QStringList({"Door/Face.jpg", running, ofOthers}));
    }

    void aNameIsFreeAgainWhenItsFileIsGone()
    {
        // The second round must start again at Face.jpg and not go on with Face3.jpg, so the names
        // have to follow what is on the disk and not a counter that outlives the files.
        for (int i = 0; i < 2; ++i) {
            for (int n = 0; n < 3; ++n) m_saver->AddSavePicTask({"Door", "Face", binary(std::to_string(n))});
            finish();
            QCOMPARE(files(), QStringList({"Door/Face.jpg", "Door/Face1.jpg", "Door/Face2.jpg"}));
            QCOMPARE(read("Door/Face1.jpg"), QByteArray("1"));
            QDir(m_folder->path()).removeRecursively(); // the chosen folder is made again
        }
    }

    void cutOuts()
    {
        const double nan = std::nan("");
        // A crop holds left, top, width and height as parts of the picture. For 400 x 200, {0.25,
        // 0.25, 0.5, 0.5} starts at (100, 50) and is 200 x 100, with the edge at 200 in its
        // middle. {0.5, 0.5, 9, 9} is clipped to the white lower right quarter. A crop that is
        // empty, lies outside, is narrower than a pixel (0.001 of 400 is 0.4) or isn't a number
        // gives the whole picture.
        const struct {
            protocol::PictureRect crop;
            QSize size; // of the file's picture; empty: it has the bytes that came
            QRgb left, right;
        } cases[] = {
            {{0, 0, 0, 0}, {}, 0, 0},
            {{0.25, 0.25, 0.5, 0.5}, {200, 100}, qRgb(0, 0, 0), qRgb(255, 255, 255)},
            {{0.5, 0.5, 9, 9}, {200, 100}, qRgb(255, 255, 255), qRgb(255, 255, 255)},
            {{2, 2, 1, 1}, {}, 0, 0},
            {{0.1, 0.1, 0.001, 0.5}, {}, 0, 0},
            {{nan, 0, 0.5, 0.5}, {}, 0, 0},
        };
        // JPEG changes the colours a little, so black and white needn't come back exactly.
        const auto isLike = [](QRgb a, QRgb b) { return qAbs(qGray(a) - qGray(b)) < 10; };
        for (const char* format : {"JPG", "PNG"}) {
            for (const auto& c : cases) {
                const std::string bytes = scene(400, 200, format);
                m_saver->AddSavePicTask({"Door", "Face", binary(bytes), c.crop});
                finish();
                const QByteArray file = read("Door/Face.jpg");
                QFile::remove(m_folder->filePath("Door/Face.jpg"));
                // A picture that isn't cut is written byte by byte as it came, so a PNG stays a
                // PNG even under the name Face.jpg.
                QCOMPARE(file.toStdString() == bytes, c.size.isEmpty());
                if (c.size.isEmpty()) continue;
                // Naming the format makes a cut-out of a PNG fail here unless it was written as
                // JPEG.
                const QImage image = QImage::fromData(file, "JPG");
                QCOMPARE(image.size(), c.size);
                QVERIFY(isLike(image.pixel(0, 0), c.left));
                QVERIFY(isLike(image.pixel(c.size.width() - 1, c.size.height() - 1), c.right));
            }
        }
    }

    void whatCannotBeCutCanStillBeSavedWhole()
    {
        const auto broken = binary("not a picture");
        // Cutting needs a picture that can be decoded, so this request leaves no file. It must not
        // count as done either, or the request for the whole picture that follows would be dropped
        // as a repetition.
        m_saver->AddSavePicTask({"Door", "Sub", broken, {0, 0, 0.5, 0.5}});
        m_saver->AddSavePicTask({"Door", "Bk", broken});
        finish();
        QCOMPARE(files(), QStringList("Door/Bk.jpg"));
    }

    void aFailureLeavesNothingAndIsToldOnce()
    {
        const QString door = m_folder->filePath("Door");
        const auto allow = [&](int rights) { QFile::setPermissions(door, QFile::Permissions(rights)); };
        std::optional<FullDisk> disk;
        // Each trouble concerns the Door folder or large files, so the four bytes that finish()
        // writes to End still get through while it lasts.
        const struct {
            const char* reason;
            std::function<void()> begin, end;
        } failures[] = {
            {"Door: This folder can't be written to", [&] { QFile(door).open(QIODevice::WriteOnly); },
                [&] { QFile::remove(door); }},
            {"Door: Permission denied", [&] { QDir().mkdir(door), allow(0x5555), setRootRights(false); },
                [&] { setRootRights(true), allow(0x7777); }},
            {"File too large", [&] { disk.emplace(1000); }, [&] { disk.reset(); }},
        };
        for (const auto& failure : failures) {
            const auto face = binary(std::string(5000, 'x'));
            const auto saveOften = [&] {
                // Twenty requests with one object must give one message while the trouble lasts.
                // Once it is over, the picture that failed before is taken again and gives one
                // file.
                for (int i = 0; i < 20; ++i) m_saver->AddSavePicTask({"Door", "Face", face});
                finish();
            };
            failure.begin();
            saveOften();
            failure.end();
            QCOMPARE(takeMessages(), QStringList(QString("Alarm pictures can't be saved: ") + failure.reason));
            // A partial file would show up here too.
            QCOMPARE(files(), QStringList());

            saveOften();
            QCOMPARE(takeMessages(), QStringList());
            QCOMPARE(files(), QStringList("Door/Face.jpg"));
            QCOMPARE(read("Door/Face.jpg").size(), 5000);
            QDir(door).removeRecursively();
        }
    }

    void theSameTroubleOfManyCamerasIsToldOnce()
    {
        const QStringList cameras{"Door", "Gate", "Hall"};
        const auto save = [&] {
            for (const QString& camera : cameras) m_saver->AddSavePicTask({camera, "Face", binary("face")});
        };
        const auto saveAndListen = [&] {
            save();
            finish();
            return takeMessages();
        };
        // The %1 takes the camera's folder, or nothing when the chosen folder itself is the
        // trouble.
        const QString message = "Alarm pictures can't be saved: %1This folder can't be written to";
        for (const QString& camera : cameras) QFile(m_folder->filePath(camera)).open(QIODevice::WriteOnly);
        QCOMPARE(saveAndListen(), QStringList(message.arg("Door: ")));
        QCOMPARE(saveAndListen(), QStringList());
        QFile::remove(m_folder->filePath("Door")); // who mends only what was told hears of the next one
        QCOMPARE(saveAndListen(), QStringList(message.arg("Gate: ")));

        m_saver->SetSavePath(m_folder->filePath("Hall")); // a file itself
        save();
        // finish() can't serve here, as its own picture couldn't be written either. AllWritten has
        // to come even when every picture has failed.
        QVERIFY(QSignalSpy(m_saver.get(), &QuorixSavePicMgr::AllWritten).wait());
        QCOMPARE(takeMessages(), QStringList(message.arg("")));
    }

    void aDriveWithoutRoomIsLeftAlone()
    {
        const QString message = "Alarm pictures can't be saved: The drive needs at least 2 GB of free space";
        for (const char* drive : {"/proc", "/proc/sys"}) // with a size of 0; no folder can be made there
            for (const QStringList& expected : {QStringList(message), QStringList()}) {
                // Choosing the same folder again must not bring the message back, while the change
                // from /proc to /proc/sys is told anew.
                m_saver->SetSavePath(drive); // again when other settings are saved
                for (const char* camera : {"Door", "Gate"}) m_saver->AddSavePicTask({camera, "Face", binary("face")});
                QVERIFY(QSignalSpy(m_saver.get(), &QuorixSavePicMgr::AllWritten).wait());
                QCOMPARE(takeMessages(), expected);
            }
    }

    void aHangingDriveHoldsUpNobody()
    {
        quorvex::SavingLimits limits;
        limits.answer = std::chrono::milliseconds(500);
        // 19 pictures of 26,000 bytes make 494,000 and still fit; a 20th would make 520,000.
        limits.waitingBytes = 500'000;
        m_saver = makeSaver(limits);
        std::optional<HangingDrive> drive(std::in_place);
        std::string bytes = scene(400, 200);
        bytes.resize(26'000); // 19 of them may wait
        qint64 longest = 0;
        // Face and Body share one object and count as one waiting picture. Of 220 pictures 19 are
        // kept, so 220 - 19 = 201 are lost.
        for (int alarm = 0; alarm < 220; ++alarm) {
            const auto picture = binary(bytes);
            QElapsedTimer time;
            time.start();
            for (const char* card : {"Face", "Body"})
                m_saver->AddSavePicTask({"Door", card, picture, {0, 0, 0.1, 0.1}});
            longest = qMax(longest, time.elapsed());
        }
        // No alarm may take as long as the drive is given to answer, or the caller would have
        // waited for it.
        QVERIFY2(longest < 500, qPrintable(QString::number(longest)));
        QTRY_COMPARE(findMessages().size(), 2);
        const QString lost = "Alarm pictures lost because too many wait to be saved: ";
        // The first loss is told at once. The rest are gathered until the drive answers, and the
        // number told then includes that first one.
        QCOMPARE(takeMessages(), QStringList({lost + "1", "Alarm pictures can't be saved: The drive doesn't answer"}));

        drive.reset();
        QVERIFY(QSignalSpy(m_saver.get(), &QuorixSavePicMgr::AllWritten).wait());
        QCOMPARE(takeMessages(), QStringList(lost + "201"));
        QCOMPARE(files().size(), 19);

        drive.emplace(); // the next time is told anew
        // The count begins anew: 19 pictures fit again and the 20th is the one lost.
        for (int alarm = 0; alarm < 20; ++alarm) m_saver->AddSavePicTask({"Door", "Face", binary(bytes)});
        QCOMPARE(takeMessages(), QStringList(lost + "1"));
        drive.reset();
        QVERIFY(QSignalSpy(m_saver.get(), &QuorixSavePicMgr::AllWritten).wait());
    }

    void anotherFolderHelpsWhenADriveHangs()
    {
        m_saver->SetSavePath("/proc");
        {
            const HangingDrive drive;
            // /proc/self is there on every Linux system, so no folder has to be made for this
            // camera.
            for (int i = 0; i < 3; ++i) m_saver->AddSavePicTask({"self", "Face", binary("face")});
            QTest::qWait(50);
            // The wait before gives the saver time to get stuck on the first picture. The folder
            // is changed while the drive still hangs, and what waits has to move to the new one.
            m_saver->SetSavePath(m_folder->path());
        }
        finish();
        QCOMPARE(files(), QStringList({"self/Face.jpg", "self/Face1.jpg", "self/Face2.jpg"}));
        QTest::qWait(50); // until the former drive answers, which concerns nobody any more
        QCOMPARE(takeMessages(), QStringList());
    }

    void aDriveThatIsAlwaysSlowIsToldOfOnce()
    {
        quorvex::SavingLimits limits;
        limits.answer = std::chrono::milliseconds(20);
        m_saver = makeSaver(limits);
        QStringList told;
        for (int i = 0; i < 3; ++i) {
            // Made before the request, because the signal may already come while the test waits
            // below; wait() alone would then miss it.
            QSignalSpy written(m_saver.get(), &QuorixSavePicMgr::AllWritten);
            {
                const HangingDrive drive;
                m_saver->AddSavePicTask({"Door", "Face", binary("face")});
                // 60 ms is well over the 20 ms allowed, so the drive is late in every round, yet
                // the picture is still written afterwards.
                QTest::qWait(60);
            }
            QVERIFY(!written.isEmpty() || written.wait());
            told += takeMessages();
        }
        QCOMPARE(told, QStringList("Alarm pictures can't be saved: The drive doesn't answer"));
        QCOMPARE(files().size(), 3);
    }

    void theEndWaitsForWhatCanStillBeWritten()
    {
        const std::string large = scene(4000, 2000);
        // Large pictures keep the saver busy beyond the start of quit(). The cut-out is 0.2 of
        // 4000 by 0.2 of 2000, so 800 x 400.
        for (int i = 0; i < 10; ++i) m_saver->AddSavePicTask({"Door", "Face", binary(large), {0.4, 0.8, 0.2, 0.2}});
        quit();
        // Compared without waiting: the files must be complete when exec() returns.
        QCOMPARE(files().size(), 10);
        for (const QString& file : files()) QCOMPARE(QImage(m_folder->filePath(file)).size(), QSize(800, 400));

        quorvex::SavingLimits limits;
        limits.end = std::chrono::milliseconds(100);
        m_saver = makeSaver(limits);
        // It hangs until the test function ends, so the drive is free again when cleanup() deletes
        // the saver.
        const HangingDrive drive;
        m_saver->AddSavePicTask({"Door", "Face", binary("face")});
        const int time = quit();
        // The drive never answers in time, so the end may wait about 100 ms; the rest is room for
        // a slow machine.
        QVERIFY2(time < 3000, qPrintable(QString::number(time)));
    }

    void aClosedDashboardsPicturesAreStillSaved()
    {
        AttributeConfigInfo settings;
        settings.SavePicEnable = true;
        settings.SavePicPath = m_folder->path();
        auto first = listening(settings), second = listening(settings);
        QVERIFY(first && second);
        first.reset();

        // Held by pointer so that it can be released in the middle of the test, after the
        // dashboard is closed.
        const HangingDrive* drive = new HangingDrive;
        protocol::IntelAlarmInfoStruct alarm;
        alarm.FaceContrast.SnapFace.SubPic.guid = "face";
        for (int i = 0; i < 2; ++i) {
            // A new object each time makes these two pictures, although the guid and the bytes are
            // the same.
            alarm.FaceContrast.SnapFace.SubPic.picBinary = binary("face");
            raise(100103, alarm, QDateTime({2024, 1, 2}, {3, 4, 5}).toSecsSinceEpoch());
        }
        QTest::qWait(50);
        second.reset();
        delete drive;
        // The name carries the alarm's local time. The second picture of the same second gets a 1
        // behind it, which gives _0001.
        const QString name = "Main door/Face_Snap_20240102030405_000";
        QTRY_COMPARE(files(), QStringList({name + ".jpg", name + "1.jpg"}));
    }
};

// Pictures and dashboards need the GUI, so the test runs with a full application object.
QTEST_MAIN(SavePictureTest)
#include "SavePictureTest.moc"
