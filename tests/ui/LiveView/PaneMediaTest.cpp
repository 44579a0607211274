// Snapshots, records and sound of a live picture, as the entries of its menu ask for them.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/PrintCaptureDialog.h"
#include "KestGUIToolkit/PushButton.h"
#include "Livecast/Workers.h"
#include "Mediora/PlayLocalFile.h"
#include "Panelstore/SendEmailDlg.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/LiveStream.h"
#include "Site/SavedFiles.h"
#include "Support/BothKinds.h"
#include "Support/HangingDrive.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include "Support/SetRight.h"
#include "ui/LiveView/CustomCaptureDialog.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QTest>
#include <QToolTip>

using Live = CLiveViewMenuMgr;
using Past = KestPlayWindow::PlaybackMenuParam;
using KestPlayWindow::CCustomCaptureDialog;

// Takes snapshots, makes recordings and switches sound by sending what the menus of a play window
// send. The results are read in up to four places: the files in a temporary folder, the catalogue
// of saved files, the messages on screen and the dialogs of the window. Files are written in the
// background, so many checks wait, and some tests close the window or block the disk in between.
// Each test has a new folder and a newly loaded site, but the catalogue keeps growing, so
// entries() skips what earlier tests have filed.
class PaneMediaTest : public QObject {
    Q_OBJECT

    using Pane = std::unique_ptr<PaneWindow>;

    site::Site* const m_site = site::Site::Instance();
    // Replacing it deletes the former folder with its files.
    std::unique_ptr<QTemporaryDir> m_folder;
    size_t m_before = 0; // entries of earlier tests

    // Needs m_folder, whose path becomes the folder for captures. A test may call it again to get
    // back the rights and settings it started with.
    void load()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder"},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder"},
                           {"id": "gate", "name": "Gate", "deviceID": "recorder"},
                           {"id": "yard", "name": "Yard", "deviceID": "recorder"}]}]})"),
            QString());
        // Each of these three cameras lacks one right, and the door lacks none. A test can so be
        // refused one thing while the camera plays as usual.
        setRight(Right::Capture, "desk", false);
        setRight(Right::Recording, "gate", false);
        setRight(Right::Sound, "yard", false);
        m_site->SetSetting("captureFolder", m_folder->path());
    }
    // Ends the whole run if no picture comes. A QVERIFY would only leave this helper, and the test
    // would go on without a picture.
    static void play(const Pane& pane, const char* camera)
    {
        // Gives a picture of 640 x 360, the size that the recordings' pictures are compared with.
        // Stream 0 is used where a larger one is needed.
        const int subStream = 1;
        pane->StartPreview(camera, subStream);
        if (!QTest::qWaitFor([&] { return inside(*pane).ui.preview->IsPlaying(); })) qFatal("no picture");
    }
    static Pane play(const char* camera)
    {
        Pane pane = makePlayWindow();
        play(pane, camera);
        return pane;
    }
    // A window that plays back the door, with the snapshot entries in its playback menu and none
    // in the live one.
    Pane playPast() const
    {
        Pane pane = makePlayWindow(nullptr, {},
            {Past::OtherCaptureModes, Past::CustomCapture, Past::PrintSnapshot, Past::SendCaptureFileEmail});
        pane->StartInstantPlayback(m_site->FindCamera("door"), 300);
        const auto& player = inside(*pane).ui.playback->GetPlayer();
        // The time is -1 until the first picture is there. Tests that compare the time of a
        // snapshot need a real one.
        const auto plays = [&] {
            return pane->IsInstantPlaybacking() && player.IsPlaybacking() && player.GetOSDTime() != -1;
        };
        if (!QTest::qWaitFor(plays)) qFatal("no picture");
        return pane;
    }
    // StartRecording and AudioOn are switches: chosen a second time, they end what the first
    // choice began.
    static void choose(const Pane& pane, Live::LiveViewActionType entry)
    {
        pane->OnLiveViewActionTriggered(entry, -1, 1);
    }
    // The window uses the same dialog again, so finding it isn't enough: this waits until the name
    // in it differs from the one before. A hidden dialog counts as having no name. The pointer is
    // good only as long as the window.
    static CCustomCaptureDialog* nameNext(const Pane& pane) // the dialog, with a new picture
    {
        const auto name = [&] {
            auto* dialog = pane->findChild<CCustomCaptureDialog*>();
            return dialog && dialog->isVisible() ? dialog->findChild<QLineEdit*>()->text() : QString();
        };
        const QString before = name();
        choose(pane, Live::CustomCapture);
        if (!QTest::qWaitFor(
                [&] { return !name().isEmpty() && name() != before; }, 20000)) // the first one loads all figures
            qFatal("no dialog");
        return pane->findChild<CCustomCaptureDialog*>();
    }
    QStringList entries() const // "OWNER NAME"
    {
        QStringList entries;
        const auto files = site::GetSavedFiles();
        for (size_t i = m_before; i < files.size(); ++i)
            entries += QString::fromStdString(files[i].ownerName + ' ' + files[i].name);
        return entries;
    }
    // Also lists pictures that still wait for a name; entries() has them only once they are filed.
    QStringList files() const { return QDir(m_folder->path()).entryList(QDir::Files, QDir::Name); }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        // Comes before load(), which hands the folder's path to the site.
        m_folder = std::make_unique<QTemporaryDir>();
        load();
        // With 7 entries from earlier tests, entries() begins at index 7. It is read before the
        // test does anything, so its own first file is counted.
        m_before = site::GetSavedFiles().size();
        // Removes messages that are still on screen, as several tests compare the complete list.
        takeMessages();
    }
    void cleanup()
    {
        // Finish() comes first, so that what the last files still have to report is handled by the
        // events below and not in the next test.
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish(); // no file is told in the next test
        QCoreApplication::processEvents();
        QCOMPARE(idleFaults(), QString());
    }

    // A recording ends when its entry is chosen again, when another camera is shown and when the
    // window goes. In all three cases one playable file is filed under the camera it was made of.
    void whateverEndsARecordItIsFiled()
    {
        // The cases run on in one window. The second leaves it on the desk, which is why the third
        // expects "Desk"; the third destroys the window and has to be the last.
        const struct {
            const char* camera;
            std::function<void(Pane&)> end;
        } cases[]{
            {"Door", [](Pane& pane) { choose(pane, Live::StartRecording); }},
            {"Door", [](Pane& pane) { play(pane, "desk"); }},
            {"Desk", [](Pane& pane) { pane.reset(); }},
        };
        Pane pane = play("door");
        for (const auto& c : cases) {
            choose(pane, Live::StartRecording);
            QVERIFY(inside(*pane).ui.preview->IsLocalRecording());
            QTest::qWait(200);
            const int before = entries().size();
            c.end(pane);
            QTRY_COMPARE(entries().size(), before + 1);
            // In the second case the desk is already playing here, yet the owner must be the door.
            const site::SavedFile file = site::GetSavedFiles().back();
            QCOMPARE(file.ownerName, std::string(c.camera));
            // The camera's name, two times of fourteen digits each, and a number.
            const QRegularExpression form(QString("^%1_\\d{14}_\\d{14}_\\d+\\.mp4$").arg(c.camera));
            QVERIFY2(form.match(file.name.c_str()).hasMatch(), file.name.c_str());
            QVERIFY(Mediora::CPlayLocalFile().StartPlay(file.path, 0, {}));
            QCOMPARE(QImage(QString::fromStdString(file.picturePath)).size(), QSize(640, 360));
        }
    }

    // The part before the break is filed by itself, and recording goes on once the stream is back,
    // without being chosen again.
    void aLostStreamGoesOnInAnotherRecord()
    {
        const Pane pane = play("door");
        choose(pane, Live::StartRecording);
        QTest::qWait(200);
        m_site->AddFault({"Stream", "door", 0, {50, 7}, 1});
        QTRY_COMPARE(entries().size(), 1);
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        QVERIFY(inside(*pane).ui.preview->IsLocalRecording());
        QTest::qWait(200);
        // Ends the second recording. Had it not gone on after the break, this would start a new
        // one and no second entry would come.
        choose(pane, Live::StartRecording);
        QTRY_COMPARE(entries().size(), 2);
    }

    // Unlike a lost stream, a refused one isn't recorded further: what there is gets filed.
    void aRefusedStreamEndsItsRecord()
    {
        const Pane pane = play("door");
        choose(pane, Live::StartRecording);
        QTest::qWait(200);
        m_site->FindCamera("door")->SetSelectedStreamType(3);
        m_site->Change<site::LiveStream>("door", [](auto& stream) { stream.notices.push_back({8, 0, {50, 23}}); });
        QStringList told;
        // takeMessages() removes what it returns, so the texts are gathered over the repeated
        // tries.
        QTRY_VERIFY((told += takeMessages()).join(' ').contains("The camera has refused its stream"));
        QTRY_COMPARE(entries().size(), 1);
    }

    // What was refused or has failed is told exactly once, and neither a recording nor sound stays
    // switched on.
    void whatFailsIsTold()
    {
        // The first three lack the right and name no camera. The other three meet a prepared
        // error, and their message gives the camera, what failed and why.
        const struct {
            const char* camera;
            Live::LiveViewActionType entry;
            const char* fault;
            QString message;
        } cases[] = {
            {"desk", Live::Screenshot, nullptr, "TheUserHasNoPermission"},
            {"gate", Live::StartRecording, nullptr, "TheUserHasNoPermission"},
            {"yard", Live::AudioOn, nullptr, "TheUserHasNoPermission"},
            {"door", Live::Screenshot, "Snapshot", "Door: CaptureFailed TooManyStreams"},
            {"door", Live::StartRecording, "StartRecord", "Door: StartingRecordingFailed TooManyStreams"},
            {"door", Live::AudioOn, "OpenSound", "Door: OpeningSoundFailed TooManyStreams"},
        };
        for (const auto& c : cases) {
            const Pane pane = play(c.camera);
            takeMessages(); // of files that were still written
            if (c.fault) m_site->AddFault({c.fault, c.camera, 0, {50, 5}, 1});
            choose(pane, c.entry);
            // Doesn't wait: these failures are told before the choice returns.
            QCOMPARE(takeMessages(), QStringList(c.message));
            QVERIFY(!inside(*pane).ui.preview->IsLocalRecording() && !inside(*pane).ui.preview->IsOpenSound());
        }
        const Pane pane = play("door");
        m_site->SetSetting("captureFolder", "/proc/none"); // which nobody can make
        choose(pane, Live::Screenshot);
        // This failure comes from the writing in the background, so its message follows later.
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages(), QStringList("Door: CaptureFailed FileNotWritten"));
        const QString ended = "Door: The recording has ended";
        choose(pane, Live::StartRecording);
        // Reads the messages without removing them, so that QTRY_COMPARE can look repeatedly.
        // Several are joined by " + ", so one message too many fails the comparison as well.
        const auto told = [] {
            QStringList texts;
            for (const QLabel* message : findMessages()) texts += seen(message->text()).simplified();
            return texts.join(" + ");
        };
        QTRY_COMPARE(told(), ended + " Nothing is saved: files can't be written to /proc/none/");
        takeMessages();
        // The folder is made good again first, so that the full disk is the only reason left.
        m_site->SetSetting("captureFolder", m_folder->path());
        m_site->SetSetting("diskFull", true);
        choose(pane, Live::Screenshot);
        QTRY_COMPARE(findMessages().size(), 1);
        QCOMPARE(takeMessages(), QStringList("NoEnoughHDDSpace"));
        choose(pane, Live::StartRecording);
        // Must be waited for before entries()[0] is read below. That entry is "Door NAME", and
        // section(' ', 1) leaves the NAME that the message has to give. The failed snapshots
        // before it have filed nothing.
        QTRY_COMPARE(entries().size(), 1); // what was recorded until then
        QTRY_COMPARE(told(),
            ended + " InsufficientHDDSpaceForFiles Saved " + entries()[0].section(' ', 1) + ' ' + m_folder->path());
    }

    // The folder goes three times: while a picture waits for its name, which is then lost; before
    // a recording starts; and during the recording.
    void aFolderThatWasDeletedIsMadeAgain()
    {
        const Pane pane = play("door");
        auto* dialog = nameNext(pane);
        QVERIFY(QDir(m_folder->path()).removeRecursively());
        dialog->findChild<QLineEdit*>()->setText("Thief");
        dialog->accept();
        // The dialog is disabled while the disk works. That it is enabled again means the answer
        // has come, and it stays open to show why it failed.
        QTRY_VERIFY(dialog->isEnabled());
        QCOMPARE(QToolTip::text(), QString("FileNotWritten"));
        dialog->reject();
        choose(pane, Live::Screenshot);
        QTRY_COMPARE(entries().size(), 1);
        QVERIFY(QDir(m_folder->path()).removeRecursively());
        choose(pane, Live::StartRecording);
        QTest::qWait(200);
        QVERIFY(QDir(m_folder->path()).removeRecursively());
        QStringList told; // also of the files that were saved before
        QTRY_VERIFY(
            (told += takeMessages()).contains("Door: The recording's file was deleted. It goes on in a new file."));
        // Still recording, though its file went with the folder.
        QVERIFY(inside(*pane).ui.preview->IsLocalRecording());
        choose(pane, Live::StartRecording);
        // The snapshot and the recording's second file. The deleted first file gets no entry.
        QTRY_COMPARE(entries().size(), 2);
    }

    void aDriveThatHangsHoldsUpNobody()
    {
        Pane pane = play("door");
        choose(pane, Live::StartRecording);
        // The file must exist before the drive hangs, so that a running recording is hit and not
        // its start.
        QTRY_COMPARE(files().size(), 1);
        {
            const HangingDrive drive;
            // Longer than one second, so at least one question for room is stuck when the window
            // is closed.
            QTest::qWait(1200); // each second it is asked for its room
            QElapsedTimer timer;
            timer.start();
            pane.reset();
            // Closing must not wait for the drive. The recording is filed after the end of this
            // block, when the drive answers again.
            QVERIFY(timer.elapsed() < 200);
        }
        QTRY_COMPARE(entries().size(), 1);
    }

    // Choosing the entry switches sound on, off and on again, and a minimised window goes on being
    // heard.
    void soundIsSwitched()
    {
        const Pane pane = play("door");
        for (const bool isOpen : {true, false, true}) {
            choose(pane, Live::AudioOn);
            QCOMPARE(inside(*pane).ui.preview->IsOpenSound(), isOpen);
        }
        pane->showMinimized();
        QTest::qWait(50);
        QVERIFY(inside(*pane).ui.preview->IsOpenSound());
    }

    void aSnapshotIsFiledAlsoWhenItsWindowHasGone()
    {
        Logged log;
        Pane pane = play("door");
        // Delays both snapshots by 200 ms, so the window is hidden or destroyed before its picture
        // is written.
        m_site->AddFault({"Snapshot", "door", 200, {}, 2}); // a slow disk
        choose(pane, Live::CustomCapture);
        pane->hide();
        QTRY_COMPARE(entries().size(), 1); // nobody will name it
        choose(pane, Live::Screenshot);
        pane.reset();
        // Nothing new yet: the picture is still being written when its window has gone, so the
        // entry awaited next really comes without a window.
        QCOMPARE(entries().size(), 1);
        QTRY_COMPARE(entries().size(), 2);
        for (const QString& file : files()) QVERIFY(entries().contains("Door " + file));
        QTRY_COMPARE(findMessages().size(), 2); // the pictures
        // One log entry for each picture, also for the one whose window no longer exists.
        QCOMPARE(log.Text().count("operation 204"), 2);
    }

    // Types names into the dialog, one picture for each, and checks the file that results or that
    // the dialog stays open with the picture unnamed.
    void namesOfSnapshots()
    {
        const QString tip = "stays open", umlauts = QString(40, QChar(0xFC)); // of two bytes each
        const QString accents = 'a' + QString(31, QChar(0x301));              // one character, too long with the ending
        // The typed text may have 64 bytes and so may the file's name, ending included. 64 letters
        // are accepted and cut to 60 + 4; 65 are refused. 32 umlauts are 64 bytes and are cut to
        // 30. After an 'a' only 29 fit, 59 bytes, as the next would end at 61. The accents are 63
        // bytes, but one character can't be cut to 60.
        const struct {
            QString typed, name;
        } cases[] = {
            {" Thief ", "Thief.jpg"},
            {"Thief", tip}, // there is one
            {"Thief.jpg", tip},
            {"Witness.jpg", "Witness.jpg"},
            {"Witness.JPG", "Witness.JPG.jpg"},
            {"../Thief 2", tip},
            {"a\\b", tip},
            {"a\nb", tip},
            {"", tip},
            {".jpg", tip},
            {QString(64, 'a'), QString(60, 'a') + ".jpg"},
            {QString(65, 'b'), tip},
            {umlauts.left(32), umlauts.left(30) + ".jpg"},
            {'a' + umlauts.left(31), 'a' + umlauts.left(29) + ".jpg"}, // no half character
            {umlauts.left(33), tip},
            {accents, tip},
        };
        const Pane pane = play("door");
        for (const auto& c : cases) {
            auto* dialog = nameNext(pane);
            // The name offered is that of the file already on disk, without its ending. Only
            // unnamed pictures contain "Door, ", so the filter passes over those named in earlier
            // rounds.
            QCOMPARE(dialog->findChild<QLineEdit*>()->text() + ".jpg", files().filter("Door, ").value(0));
            const QStringList before = entries();
            dialog->findChild<QLineEdit*>()->setText(c.typed);
            QTest::mouseClick(dialog->GetConfirmBtn(), Qt::LeftButton);
            QTRY_VERIFY(dialog->isEnabled());
            QCOMPARE(dialog->isVisible(), c.name == tip);
            if (c.name == tip) {
                QCOMPARE(entries(), before);
                // Also clears the way for the next round: with the refused picture left behind,
                // the filter above could find the wrong file.
                QTest::keyClick(dialog, Qt::Key_Escape);
                QTRY_COMPARE(files().filter("Door, ").size(), 0); // cancelled is deleted
            } else {
                // The entry must be there as soon as the dialog has closed, under the new name
                // only.
                QCOMPARE(entries(), before + QStringList("Door " + c.name));
                QVERIFY(files().contains(c.name));
            }
        }
        // Nothing is left over: neither a file without an entry nor an entry without its file.
        QCOMPARE(files().size(), entries().size());
    }

    void remoteControlsNameOrDeleteASnapshot()
    {
        // Sends the key to the input field, which has the focus in use. The dialog has to react
        // although the field gets the key first.
        const auto press = [](const QWidget* dialog, int key) {
            QKeyEvent event(QEvent::KeyPress, key, {});
            QApplication::sendEvent(dialog->findChild<QLineEdit*>(), &event);
        };
        const Pane pane = play("door");
        auto* dialog = nameNext(pane);
        dialog->SetName("Witness");
        press(dialog, Qt::Key_Select);
        QTRY_COMPARE(files(), QStringList("Witness.jpg"));
        QTRY_VERIFY(!dialog->isVisible());
        press(nameNext(pane), Qt::Key_Exit);
        // Key_Exit has deleted the second picture and left the named one alone.
        QTRY_COMPARE(files(), QStringList("Witness.jpg"));
    }

    // The dialog gets its next picture while the first is still being renamed. The late answer
    // belongs to the first and must neither close the dialog nor change the name in it.
    void theNextPictureWaitsForANameOfItsOwn()
    {
        const Pane pane = play("door");
        auto* dialog = nameNext(pane);
        KestPlayWindow::PictureJob next;
        next.path = m_folder->filePath("next.jpg").toStdString();
        // A copy of the real picture, so that the path of the next one leads to an image that can
        // be shown.
        QVERIFY(QFile::copy(m_folder->filePath(files().value(0)), m_folder->filePath("next.jpg")));
        dialog->findChild<QLineEdit*>()->setText("first");
        dialog->accept();
        dialog->SetCaptureInfo(next); // before the disk has answered
        QTRY_VERIFY(files().contains("first.jpg"));
        // Time for the answer to the first name to reach the dialog.
        QTest::qWait(50);
        QVERIFY(dialog->isVisible());
        QCOMPARE(dialog->findChild<QLineEdit*>()->text(), QString("next"));
    }

    // A picture that is replaced by the next, hidden with its window, or overtaken by the window's
    // end is filed under the name it was given when taken.
    void aPictureThatNobodyNamesKeepsItsName()
    {
        Pane pane = play("door");
        nameNext(pane);
        nameNext(pane); // takes the place of the first
        QTRY_COMPARE(entries().size(), 1);
        // Without ".jpg", as it would be typed. It belongs to a file that exists, so using it for
        // another picture below must fail.
        const QString taken = files().value(0).chopped(4);
        pane->hide();
        QTRY_COMPARE(entries().size(), 2);
        pane->show();
        play(pane, "gate");
        auto* dialog = nameNext(pane);
        nameNext(pane);
        QTRY_COMPARE(entries().size(), 3);
        dialog->findChild<QLineEdit*>()->setText(taken);
        dialog->accept();
        pane.reset(); // before it hears that there is such a file
        QTRY_COMPARE(entries().size(), 4);
        // These names begin with the camera and a comma, so the part before the comma gives the
        // owner the entry must have.
        for (const QString& file : files()) QVERIFY(entries().contains(file.section(',', 0, 0) + ' ' + file));
        // The refused name has neither overwritten the older file nor lost the new one.
        QCOMPARE(files().size(), 4);
    }

    // Finish() has to file a picture that the window hasn't heard of yet.
    void atTheEndAPictureWithoutANameIsFiled()
    {
        const Pane pane = play("door");
        choose(pane, Live::CustomCapture);
        const auto isWritten = [&] { return files().size() == 1 && !QImage(m_folder->filePath(files()[0])).isNull(); };
        // Sleeps instead of using qWait, which would handle events and open the dialog. It gives
        // up after 500 x 10 ms.
        for (int i = 0; i < 500 && !isWritten(); ++i) QThread::msleep(10); // no event is handled any more
        QThread::msleep(50);
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish();
        QCOMPARE(entries(), QStringList("Door " + files().value(0)));
        // Now the waiting events are handled. The late notice must neither open a dialog nor file
        // the picture a second time.
        QTest::qWait(100);
        QVERIFY(!pane->findChild<CCustomCaptureDialog*>());
        QCOMPARE(entries().size(), 1);
    }

    void snapshotsArePrintedAndMailed()
    {
        Pane pane = play("door");
        choose(pane, Live::PrintSnapshot);
        QTRY_VERIFY(pane->findChild<KestGUIToolkit::CPrintCaptureDialog*>());
        choose(pane, Live::SendCaptureFileEmail);
        QTRY_VERIFY(pane->findChild<Panelstore::CSendEmailDlg*>());
        auto* mail = pane->findChild<Panelstore::CSendEmailDlg*>();
        QVERIFY(mail->isVisible());
        choose(pane, Live::SendCaptureFileEmail); // the first is still being written
        // The second mail gets a dialog of its own, so the first one and what was written in it
        // stay.
        QTRY_COMPARE(pane->findChildren<Panelstore::CSendEmailDlg*>().size(), 2);
        QVERIFY(mail->isVisible());
        QTest::qWait(100);
        QCOMPARE(findMessages().size(), 0); // the dialogs show all pictures
        const auto* print = pane->findChild<KestGUIToolkit::CPrintCaptureDialog*>();
        QVERIFY(print->isVisible());
        pane->hide();
        // The dialogs go with their window, but the three pictures stay filed.
        QVERIFY(!mail->isVisible() && !print->isVisible());
        pane->show();
        QCOMPARE(entries().size(), 3);

        m_site->SetSetting("snapshotFormat", 1); // a bitmap of 6 MB
        // The large picture of stream 0, as the smaller stream might stay below the limit for
        // mails.
        pane->StartPreview("door", 0);
        QTRY_VERIFY(inside(*pane).ui.preview->IsPlaying());
        takeMessages();
        choose(pane, Live::SendCaptureFileEmail);
        QTRY_COMPARE(findMessages().size(), 2); // the picture, and why it isn't sent
        QVERIFY(takeMessages().contains("TheFilesSizeCantBeLargerThan5M"));
        QVERIFY(!mail->isVisible());

        // The window goes before load() replaces the site that it plays from. The right is taken
        // away after load(), which sets up the site anew.
        pane.reset();
        load();
        setRight(Right::Mail, {}, false);
        pane = play("door");
        choose(pane, Live::SendCaptureFileEmail);
        // In a live picture the snapshot is taken and told before the right to mail is asked for,
        // hence two messages. In a playback nothing is taken, as a later test checks.
        QTRY_COMPARE(findMessages().size(), 2);
        QVERIFY(takeMessages().contains("TheUserHasNoPermission"));
        QVERIFY(!pane->findChild<Panelstore::CSendEmailDlg*>());
    }

    // Pictures of a playback are written in the background too: while the drive hangs, neither the
    // entries nor the end of the window may wait for it.
    void aRecordedPictureWaitsForNobody()
    {
        Pane pane = playPast();
        const auto take = [&](Past::PlaybackActionType entry) {
            emit inside(*pane).ui.playbackMenu->SignalPlaybackMenuTriggered({entry, {}});
        };
        QList<QDialog*> dialogs;
        // Looks the dialogs up again on each call and leaves them in the list, where the first is
        // the one that asks for a name. Those that don't exist yet are null and aren't counted.
        const auto areOpen = [&] {
            dialogs = {pane->findChild<CCustomCaptureDialog*>(),
                pane->findChild<KestGUIToolkit::CPrintCaptureDialog*>(), pane->findChild<Panelstore::CSendEmailDlg*>()};
            return std::count_if(dialogs.begin(), dialogs.end(), [](auto* each) { return each && each->isVisible(); });
        };
        {
            const HangingDrive drive;
            QElapsedTimer timer;
            timer.start();
            for (const auto entry : {Past::CustomCapture, Past::PrintSnapshot, Past::SendCaptureFileEmail}) take(entry);
            QVERIFY(timer.elapsed() < 200);
            QTest::qWait(100);
            // A dialog opens only when its picture is on disk, so there is none while the drive
            // hangs.
            QCOMPARE(areOpen(), 0);
        }
        QTRY_COMPARE(areOpen(), 3);
        QCOMPARE(entries().size(), 2); // the third has no name yet
        // Deletes the unnamed picture, so two entries remain, and the next two pictures make four.
        dialogs[0]->reject();
        Livecast::Workers().waitForDone(); // else the notices of the first two come when their dialogs have gone
        QCoreApplication::processEvents();
        takeMessages();
        Logged log;
        {
            const HangingDrive drive;
            for (const auto entry : {Past::CustomCapture, Past::PrintSnapshot}) take(entry);
            // The window goes while both pictures are stuck. They still have to be filed and told
            // when the drive answers.
            pane.reset();
        }
        QTRY_COMPARE(entries().size(), 4);
        QTRY_COMPARE(findMessages().size(), 2);
        QCOMPARE(log.Text().count("operation 806"), 2); // as pictures of a playback
    }

    // The player remembers the path of its last snapshot. After " Thief " has been trimmed and the
    // file renamed, that path must lead to Thief.jpg and not to the old name.
    void aRecordedPictureIsFoundByItsNewName()
    {
        const Pane pane = playPast();
        emit inside(*pane).ui.playbackMenu->SignalPlaybackMenuTriggered({Past::CustomCapture, {}});
        QTRY_VERIFY(pane->findChild<CCustomCaptureDialog*>());
        auto* dialog = pane->findChild<CCustomCaptureDialog*>();
        const auto last = [&] {
            return QString::fromStdString(inside(*pane).ui.playback->GetPlayer().GetLastSnapshotPath());
        };
        QCOMPARE(last(), dialog->GetPicturePath());
        dialog->SetName(" Thief ");
        QCOMPARE(dialog->GetName(), QString("Thief"));
        dialog->accept();
        QTRY_VERIFY(!dialog->isVisible());
        QCOMPARE(dialog->GetPicturePath(), m_folder->path() + "/Thief.jpg");
        QCOMPARE(last(), dialog->GetPicturePath());
    }

    void noRecordedPictureIsTakenForAForbiddenMail()
    {
        setRight(Right::Mail, {}, false);
        const Pane pane = playPast();
        takeMessages();
        // Triggers the action itself, not just the menu's signal, so that the check of the right
        // is passed through.
        inside(*pane).ui.playbackMenu->GetAction(Past::SendCaptureFileEmail)->trigger();
        QTRY_COMPARE(findMessages().size(), 1);
        QCOMPARE(takeMessages(), QStringList("TheUserHasNoPermission"));
        // A picture taken by mistake would be on disk after this, so the empty list below proves
        // that there was none.
        Livecast::Workers().waitForDone();
        QCOMPARE(files(), QStringList());
    }

    // Prints and mails must bear the time of the recorded picture, not the time at which it was
    // saved.
    void aRecordedPictureBearsItsOwnTime()
    {
        const Pane pane = playPast();
        auto& player = inside(*pane).ui.playback->GetPlayer();
        // Stops the clock, so the time read here is that of both pictures taken below.
        player.Pause(true);
        QTRY_VERIFY(player.IsPause());
        const QString taken = KestPlayWindow::DateText(player.GetOSDTime());

        inside(*pane).ui.playbackMenu->GetAction(Past::PrintSnapshot)->trigger();
        QTRY_VERIFY(pane->findChild<KestGUIToolkit::CPrintCaptureDialog*>());
        QCOMPARE(entries().size(), 1);
        const site::SavedFile file = site::GetSavedFiles().back();
        // Playback began 300 seconds back, so the two times lie far enough apart to be told from
        // each other; 200 leaves room for what was played meanwhile.
        QVERIFY(file.time > player.GetOSDTime() + 200); // the catalogue tells when it was saved
        // Made by hand from the same file but with the playback's time. If the window's dialog
        // used any other time, the two pages would differ.
        KestGUIToolkit::CPrintCaptureDialog expected(nullptr);
        expected.SetName("Door");
        expected.SetPixmapPath(QString::fromStdString(file.path));
        expected.SetTime(taken);
        expected.LoadPrint();
        // The page is the label with a picture wider than 500 pixels. Until there is one, the
        // image is null.
        const auto page = [](const QWidget* dialog) {
            for (const QLabel* label : dialog->findChildren<QLabel*>())
                if (label->pixmap(Qt::ReturnByValue).width() > 500) return label->pixmap(Qt::ReturnByValue).toImage();
            return QImage();
        };
        // Two null images are equal, so without this the comparison below could succeed with
        // nothing printed.
        QVERIFY(!page(&expected).isNull());
        QTRY_VERIFY(expected.GetConfirmBtn()->isEnabled()); // it has read the picture
        QTRY_COMPARE(page(pane->findChild<KestGUIToolkit::CPrintCaptureDialog*>()), page(&expected));

        inside(*pane).ui.playbackMenu->GetAction(Past::SendCaptureFileEmail)->trigger();
        QTRY_VERIFY(pane->findChild<Panelstore::CSendEmailDlg*>());
        const auto* mail = pane->findChild<Panelstore::CSendEmailDlg*>();
        const QString text = mail->findChild<QPlainTextEdit*>()->toPlainText();
        QVERIFY2(text.contains(taken), qPrintable(text));
        QStringList fields;
        for (const auto* field : mail->findChildren<QLineEdit*>()) fields += field->text();
        QVERIFY2(fields.contains("SendCaptureFileEmail: Door, " + taken), qPrintable(fields.join('|')));
    }
};

int main(int argc, char** argv) { return testBothKinds<PaneMediaTest>(argc, argv); }
#include "PaneMediaTest.moc"
