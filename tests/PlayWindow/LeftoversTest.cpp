// What a client leaves behind that was killed, and what the next one makes of it. The client is this program, started
// once more.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "Mediora/Film.h"
#include "Mediora/PlayLocalFile.h"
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
#include <QProcess>
#include <QTemporaryDir>
#include <QtTest>

using KestPlayWindow::DownloadInterface;

static const int64_t noon = 1767265200; // of some day

static void startClient(const QString& folder)
{
    const QString error = LoadHall(R"({"id": "door", "name": "Door 1/2"}, {"id": "yard", "name": "Yard"})");
    if (!error.isEmpty()) qFatal("%s", qPrintable(error));
    site::Site* const site = site::Site::Instance();
    site->SetSetting("captureFolder", folder + "/records");
    site->SetSetting("downloadFolder", folder + "/downloads");
    site->Change<site::Recordings>("door", [](site::Recordings& door) { door.list = {{noon, noon + 600, 0}}; });
    KestPlayWindow::InitPlayWindowHost(
        std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
}

static int recordAndDownload(const QString& folder) // until it is killed
{
    startClient(folder);
    site::Site* const site = site::Site::Instance();
    const std::unique_ptr<PaneWindow> pane = makePlayWindow();
    pane->StartPreview("door", 1, false);
    const auto preview = inside(*pane).ui.preview;
    if (!QTest::qWaitFor([&] { return preview->IsPlaying(); }) || !preview->StartRecord()) return 1;
    const auto note = KestPlayWindow::NoteRecord(KestPlayWindow::MediaOwner(*site->FindCamera("yard")));
    const std::string path = site::CreateCaptureFile("Yard", noon * 1000, ".mp4"); // as clips are called
    const auto clip = Mediora::FilmLibrary::Instance().Write(path, {160, 90}, noon);
    QImage picture(160, 90, QImage::Format_RGB32);
    for (int time = 0; time < 5000; time += 40) clip->Add(picture, time);

    site->AddFault({"Download", {}, 1000, {}, -1});
    kest7310::ICamera* const door = site->FindCamera("door");
    auto* const downloads = Fundo::CSingleton<DownloadInterface>::Instance();
    downloads->addDownloadTask(door, noon, noon + 60, {}, "video", nullptr, true, {});
    downloads->addDownlaodRecordTask({door, "rtsp://recorder/Streaming", noon, noon + 60, "http", {}, 0});
    return QApplication::exec();
}

class LeftoversTest : public QObject {
    Q_OBJECT

    static int64_t length(const QString& path) // in seconds; -1: it can't be read
    {
        Mediora::CPlayLocalFile file;
        return file.StartPlay(path.toStdString(), 0, {}) ? file.GetEndTime() - file.GetBegTime() : -1;
    }
    static QStringList files(const QString& folder)
    {
        return QDir(folder).entryList(QDir::Files | QDir::Hidden, QDir::Name);
    }

private slots:
    void recordsAreFiledAndDownloadsRemoved()
    {
        const QTemporaryDir folder;
        const QString records = folder.filePath("records"), downloads = folder.filePath("downloads");
        QProcess client;
        client.setProcessChannelMode(QProcess::ForwardedChannels);
        client.start(QCoreApplication::applicationFilePath(), {"client", folder.path()});
        QTRY_VERIFY_WITH_TIMEOUT(length(records + "/Door 1_2_1.mp4") >= 4, 30000);
        QTRY_COMPARE(files(downloads), QStringList({".http.mp4.part", ".video.mp4.part"}));
        const QStringList before = files(records);
        QCOMPARE(before.size(), 4); // a record, a clip, and a note of each

        startClient(folder.path());
        QTest::qWait(300);
        QCOMPARE(files(records), before); // the other one still runs
        QCOMPARE(files(downloads).size(), 2);

        client.kill();
        QVERIFY(client.waitForFinished());
        QFile own(records + "/Door 1_2_a.mp4"); // whatever users keep there
        QVERIFY(own.open(QIODevice::WriteOnly));
        startClient(folder.path());
        QTRY_COMPARE(site::GetSavedFiles().size(), size_t(2));
        const site::SavedFile record = site::GetSavedFiles()[0], clip = site::GetSavedFiles()[1];
        QCOMPARE(record.ownerID + ", " + record.ownerName, std::string("door, Door 1/2"));
        QVERIFY(QRegularExpression("^Door 1_2_\\d{14}_\\d{14}_1\\.mp4$").match(record.name.c_str()).hasMatch());
        QCOMPARE(clip.ownerID, std::string("yard"));
        for (const site::SavedFile& file : {record, clip}) QVERIFY(length(QString::fromStdString(file.path)) >= 4);
        QTRY_COMPARE(files(downloads), QStringList());
        QTRY_COMPARE(files(records).size(), 5); // both with their pictures, and what is no record of ours
        QVERIFY(own.exists());
    }
};

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    if (app.arguments().value(1) == "client") return recordAndDownload(app.arguments().value(2));
    LeftoversTest test;
    return QTest::qExec(&test, argc, argv);
}
#include "LeftoversTest.moc"
