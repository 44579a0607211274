// What a client leaves behind that was killed, and what the next one makes of it. The client is this program, started
// once more.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "Mediora/Film.h"
#include "Mediora/PlayLocalFile.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/Leftovers.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/HostDisk.h"
#include "Site/Recordings.h"
#include "Site/SavedFiles.h"
#include "Support/LoadSite.h"
#include "Support/PlayWindow.h"
#include "logical/DownloadInterface.h"
#include <QApplication>
#include <QDirIterator>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>
#include <unistd.h>

using KestPlayWindow::DownloadInterface;

// Starts this program again as a client that records and downloads into a temporary folder, ends
// it by a kill or a normal quit, and checks what the next client does with the files. The first
// argument chooses the role in main: "client", "namesakes" and "ends" run a client, anything else
// runs the tests. The tests then call startClient in their own process and so become the next
// client. What was filed is read from site::GetSavedFiles, which keeps its entries from test to
// test, and from the lists of files in the folder.
static const int64_t noon = 1767265200; // of some day

// A file's name has fewer bytes.
static const QByteArray yardName = "Yard " + QByteArray("é").repeated(100000);
// These are put behind the door in a JSON list, hence the leading comma. The twin differs from the
// yard in its id alone.
static const QByteArray yard = R"(, {"id": "yard", "name": ")" + yardName + "\"}",
                        namesakes = yard + R"(, {"id": "twin", "name": ")" + yardName + "\"}";

// Used by the started clients and by the tests alike. Whoever passes the same folder shares
// records and downloads with the others; empty otherCameras leave the door as the only camera.
static void startClient(
    const QString& folder, const QByteArray& otherCameras = yard, const QByteArray& door = ".Door 1/2")
{
    const QString error = LoadHall(R"({"id": "door", "name": ")" + door + "\"}" + otherCameras);
    if (!error.isEmpty()) qFatal("%s", qPrintable(error));
    site::Site* const site = site::Site::Instance();
    site->SetSetting("captureFolder", folder + "/records");
    site->SetSetting("downloadFolder", folder + "/downloads");
    // One recording of ten minutes, which covers the minute from noon that the clients download.
    site->Change<site::Recordings>("door", [](site::Recordings& door) { door.list = {{noon, noon + 600, 0}}; });
    KestPlayWindow::InitPlayWindowHost(
        std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
}

// A clip that stays open as long as the object lives. The members are initialised in the order of
// their declaration, so the note is there before the film is, and the film goes first at the end.
struct OpenClip {
    explicit OpenClip(const char* camera, int seconds)
        : note(KestPlayWindow::NoteRecord(KestPlayWindow::MediaOwner(*site::Site::Instance()->FindCamera(camera)))),
          film(Mediora::FilmLibrary::Instance().Write(
              site::CreateRecordFile(yardName.toStdString(), ".mp4"), {160, 90}, noon))
    {
        QImage picture(160, 90, QImage::Format_RGB32);
        // A picture each 40 ms makes 25 a second: 5 seconds give 125 pictures, the last at 4960
        // ms.
        for (int time = 0; time < 1000 * seconds; time += 40) film->Add(picture, time);
    }
    const std::shared_ptr<void> note;
    const std::unique_ptr<Mediora::FilmWriter> film;
};

static int clipNamesakes(const QString& folder) // until it is killed
{
    startClient(folder, namesakes);
    // Both clips are named alike, so their lengths, 5 and 9 seconds, are what tells them apart
    // later.
    const OpenClip first("yard", 5);
    QTest::qSleep(100);
    const OpenClip second("twin", 9);
    return QApplication::exec();
}

static int recordAndDownload(const QString& folder, const QString& doorName) // the same
{
    startClient(folder, yard, doorName.toUtf8());
    site::Site* const site = site::Site::Instance();
    const std::unique_ptr<PaneWindow> pane = makePlayWindow();
    pane->StartPreview("door", 1);
    const auto preview = inside(*pane).ui.preview;
    // An exit here leaves the test without its files, so its wait for them fails.
    if (!QTest::qWaitFor([&] { return preview->IsPlaying(); }) || !preview->StartRecord()) return 1;
    const OpenClip clip("yard", 5);

    site->AddFault({"Download", {}, 1000, {}, -1});
    kest7310::ICamera* const door = site->FindCamera("door");
    auto* const downloads = Fundo::CSingleton<DownloadInterface>::Instance();
    // Two kinds of download, each of which leaves one unfinished file: two clients make the four
    // that the test waits for.
    downloads->addDownloadTask(door, noon, noon + 60, {}, "video", nullptr, true, {});
    downloads->addDownlaodRecordTask({door, "rtsp://recorder/Streaming", noon, noon + 60, "http", {}, 0});
    return QApplication::exec();
}

// Unlike the other clients, this one quits by itself after a second of recording, and its pane is
// destroyed after the event loop has ended. The exit code is 0 if all went well, 1 if the
// recording didn't start.
static int recordToTheEnd(const QString& folder) // of the program
{
    startClient(folder, {});
    const std::unique_ptr<PaneWindow> pane = makePlayWindow();
    pane->StartPreview("door", 1);
    const auto preview = inside(*pane).ui.preview;
    if (!QTest::qWaitFor([&] { return preview->IsPlaying(); }) || !preview->StartRecord()) return 1;
    QTimer::singleShot(1000, qApp, &QApplication::quit);
    return QApplication::exec();
}

class LeftoversTest : public QObject {
    Q_OBJECT

    static int64_t length(const QString& path) // in seconds; -1: it can't be read
    {
        Mediora::CPlayLocalFile file;
        return file.StartPlay(path.toStdString(), 0, {}) ? file.GetEndTime() - file.GetBegTime() : -1;
    }
    // Hidden files have to be listed, as unfinished downloads begin with a dot. Sorting makes two
    // lists comparable, whatever order the directory gives.
    static QStringList files(const QString& folder) // below it, too
    {
        QStringList files;
        for (QDirIterator each(folder, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories); each.hasNext();)
            files += QDir(folder).relativeFilePath(each.next());
        files.sort();
        return files;
    }
    // Makes the folders above the file as well; the file itself is empty.
    static void make(const QString& path)
    {
        QDir().mkpath(QFileInfo(path).path());
        if (!QFile(path).open(QIODevice::WriteOnly)) qFatal("%s isn't made", qPrintable(path));
    }

    // Lets this process set a file aside, then rewrites the mark in it: process 4242 stands there
    // as 0000004242 and becomes 0009999999, and the last byte changes too. The length stays the
    // same, so writing from the start leaves nothing of the old mark.
    static void setAsideElsewhere(const QString& path) // by a client of another computer
    {
        QFile file(path);
        if (!KestPlayWindow::MakeUnfinished(file)) qFatal("%s isn't made", qPrintable(path));
        KestPlayWindow::SetAside(file);
        if (!file.open(QIODevice::ReadWrite)) qFatal("%s can't be read", qPrintable(path));
        QByteArray mark = file.readAll();
        mark.replace(QByteArray::number(getpid()).rightJustified(10, '0'), "0009999999"); // none of this one
        mark.back() = 'x';                                                                // the computer's name
        file.seek(0);
        file.write(mark);
    }

private slots:
    void recordsAreFiledAndDownloadsRemoved()
    {
        const QTemporaryDir folder;
        const QString records = folder.filePath("records"), downloads = folder.filePath("downloads");
        QProcess clients[2]; // which record cameras whose files are called the same
        for (QProcess& client : clients) {
            client.setProcessChannelMode(QProcess::ForwardedChannels);
            // Both names become "_Door 1_2" in a file name, as slash and colon are replaced, so
            // the two clients compete for the same names and get the numbers 1 and 2.
            const char* door = &client == clients ? ".Door 1/2" : ".Door 1:2";
            client.start(QCoreApplication::applicationFilePath(), {"client", folder.path(), door});
        }
        // Four readable seconds show that both clients are well into their records; the long limit
        // includes the start of the programs.
        for (const char* name : {"/_Door 1_2_1.mp4", "/_Door 1_2_2.mp4"})
            QTRY_VERIFY_WITH_TIMEOUT(length(records + name) >= 4, 30000);
        QTRY_COMPARE(files(downloads).filter(QRegularExpression("^\\..*\\.mp4\\.part$")).size(), 4);
        const QStringList before = files(records);
        QCOMPARE(before.size(), 8); // of each client a record, a clip, and a note of each

        // The test is now a third client beside two running ones.
        startClient(folder.path());
        // Nothing is expected to change, so there is nothing to wait for but time in which a wrong
        // step would show.
        QTest::qWait(300);
        QCOMPARE(files(records), before); // the other ones still run
        QCOMPARE(files(downloads).size(), 4);

        clients[0].kill();
        QVERIFY(clients[0].waitForFinished());
        startClient(folder.path());
        // The two downloads of the killed client go, the two of the living one stay.
        QTRY_COMPARE(files(downloads).size(), 2);
        QTest::qWait(300);
        QCOMPARE(files(records), before); // nobody knows which of them the other one still writes

        clients[1].kill();
        QVERIFY(clients[1].waitForFinished());
        make(records + "/_Door 1_2_a.mp4"); // whatever users keep there
        // One of the two clips, whose film is replaced by its finished AVI file below.
        const QString clip = records + '/' + files(records).filter(QRegularExpression("^Yard.*\\.mp4$")).value(0);
        Mediora::FilmLibrary::Instance().Convert( // it was killed when this was done
            clip.toStdString(), QString(clip).replace(".mp4", ".avi").toStdString(), [] { return true; });
        QVERIFY(QFile::remove(clip));
        make(clip + ".jpg");
        // The opposite case: the MP4 file is still whole and the AVI file beside it is worthless,
        // so the record has to come from the former.
        QFile half(records + "/_Door 1_2_1.avi"); // it was killed before that
        QVERIFY(half.open(QIODevice::WriteOnly) && half.write("half") > 0);
        half.close();
        // Unfinished files that fit the names of the door's downloads; they have to be gone at the
        // end.
        for (const char* name : {"/.Door.avi.part", "/Door, alarms/.1.jpg.part"}) make(downloads + name);
        // These look similar but must survive. They are listed in the order in which files()
        // sorts, capitals before small letters, since the lists are compared as they are.
        const QStringList ofOthers{
            ".disk.iso.part", "Films/.film.mp4.part", "Photos/2026/.1.jpg.part", "film.mp4.part"};
        for (const QString& name : ofOthers) make(downloads + '/' + name);
        // A mark of another computer says nothing about processes here, so this file stays
        // although its process number isn't running.
        setAsideElsewhere(downloads + "/.Far.mp4.part");
        // The yard is missing from the site this time; its clips must still be filed under its
        // full name, which is too long to be read from a file name.
        startClient(folder.path(), {});
        // One record and one clip of each of the two clients.
        QTRY_COMPARE(site::GetSavedFiles().size(), size_t(4));
        QStringList owners;
        for (const site::SavedFile& file : site::GetSavedFiles()) {
            owners += QString::fromStdString(file.ownerID + ": " + file.ownerName);
            QVERIFY(length(QString::fromStdString(file.path)) >= 4 && file.begin >= noon);
        }
        owners.sort();
        const QString door = "door: .Door 1/2", yard = "yard: " + yardName; // which was removed since
        QCOMPARE(owners, QStringList({door, door, yard, yard}));
        const QStringList names = files(records);
        // Begin and end as 14 digits each, then the number that keeps the two doors apart.
        QCOMPARE(names.filter(QRegularExpression("^_Door 1_2_\\d{14}_\\d{14}_\\d\\.mp4$")).size(), 2);
        QTRY_COMPARE(files(downloads), QStringList(".Far.mp4.part") + ofOthers);
        QTRY_COMPARE(files(records).size(), 9); // all with their pictures, and what is no record of ours
        QVERIFY(QFile::exists(records + "/_Door 1_2_a.mp4"));
    }

    void whatIsTakenAgainIsNoLeftover()
    {
        const QTemporaryDir folder;
        // SetAside gives the file up and TakeAgain claims it back. The pattern below fits its
        // name, so only the claim can save it.
        QFile file(folder.filePath(".film.mp4.part"));
        QVERIFY(KestPlayWindow::MakeUnfinished(file) && file.write("film") == 4);
        KestPlayWindow::SetAside(file);
        QVERIFY(KestPlayWindow::TakeAgain(file));
        KestPlayWindow::RemoveUnfinished(folder.path(), QRegularExpression("film"));
        QVERIFY(file.exists());
        QCOMPARE(file.size(), 4);
    }

    void withoutAFolderNothingIsNoted()
    {
        const QTemporaryDir folder;
        const QString before = QDir::currentPath();
        // A note with an empty folder would have a relative path and land in the current
        // directory, so that is an empty one for the time being.
        QDir::setCurrent(folder.path());
        const auto note = KestPlayWindow::NoteRecord({}); // its host has no settings
        // Has to come before the directory is set back, or work still in the pool would run in the
        // old one.
        KestPlayWindow::DevicePool::Instance()->waitForDone();
        QDir::setCurrent(before);
        QCOMPARE(files(folder.path()), QStringList());
    }

    void aClientThatEndsLeavesNothing()
    {
        const QTemporaryDir folder;
        // Blocks until the client has ended; a crash or a failed start gives a negative number
        // instead of 0.
        QCOMPARE(QProcess::execute(QCoreApplication::applicationFilePath(), {"ends", folder.path()}), 0);
        const QStringList names = files(folder.path());
        // The film alone may be left: no note of it, and no unfinished file.
        QVERIFY2(names.size() == 1 && names[0].contains(QRegularExpression("/_Door 1_2_\\d{14}_\\d{14}_1\\.mp4$")),
            qPrintable(names.join(", ")));
    }

    void camerasOfOneNameKeepTheirOwn()
    {
        const QTemporaryDir folder;
        QProcess client;
        client.setProcessChannelMode(QProcess::ForwardedChannels);
        client.start(QCoreApplication::applicationFilePath(), {"namesakes", folder.path()});
        // Two clips and a note of each.
        QTRY_COMPARE_WITH_TIMEOUT(files(folder.filePath("records")).size(), 4, 30000);
        // The second clip has to be beyond 8 seconds before the kill, so that it can't be taken
        // for the one of 5.
        QTRY_VERIFY(
            length(folder.filePath("records/") + files(folder.filePath("records")).filter("_2.mp4").value(0)) >= 8);
        client.kill();
        QVERIFY(client.waitForFinished());
        // Earlier tests in this process have filed records, too; only what is added after them
        // counts.
        const size_t before = site::GetSavedFiles().size();
        startClient(folder.path(), namesakes);
        QTRY_COMPARE(site::GetSavedFiles().size(), before + 2);
        for (size_t i = before; i < before + 2; ++i) {
            const site::SavedFile file = site::GetSavedFiles()[i];
            // Less than 6 seconds is the clip of the yard, more is that of the twin. An owner
            // guessed from the name would be wrong for one of them.
            QCOMPARE(file.ownerID, std::string(length(QString::fromStdString(file.path)) < 6 ? "yard" : "twin"));
        }
    }
};

int main(int argc, char** argv)
{
    // Comes first, as the arguments are read from it and the clients need its event loop.
    QApplication app(argc, argv);
    // A client returns here and never reaches the tests, which would start clients of their own.
    if (app.arguments().value(1) == "client") return recordAndDownload(app.arguments()[2], app.arguments()[3]);
    if (app.arguments().value(1) == "namesakes") return clipNamesakes(app.arguments().value(2));
    if (app.arguments().value(1) == "ends") return recordToTheEnd(app.arguments().value(2));
    LeftoversTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "LeftoversTest.moc"
