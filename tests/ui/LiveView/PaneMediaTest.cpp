// Snapshots, records and sound of a live picture, as the entries of its menu ask for them.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/PrintCaptureDialog.h"
#include "Mediora/PlayLocalFile.h"
#include "Panelstore/SendEmailDlg.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/SavedFiles.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "ui/LiveView/CustomCaptureDialog.h"
#include "ui/LiveView/PaneMedia.h"
#include <QLineEdit>
#include <QPushButton>
#include <QtTest>

using KestPlayWindow::CCustomCaptureDialog;

class PaneMediaTest : public QObject {
    Q_OBJECT

    enum Entry { Snapshot = 4, NamedSnapshot = 6, PrintedSnapshot = 7, MailedSnapshot = 8, Record = 9, Sound = 18 };
    using Pane = std::unique_ptr<CStreamPlayWindowWithTask>;

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<QTemporaryDir> m_folder;
    size_t m_before = 0; // entries of earlier tests

    Pane play(const char* camera)
    {
        Pane pane = makePlayWindow();
        const int subStream = 1;
        pane->StartPreview(camera, subStream, false);
        if (!QTest::qWaitFor([&] { return pane->ui.preview->IsPlaying(); })) qFatal("no picture");
        return pane;
    }
    static void choose(const Pane& pane, Entry entry) { PaneMedia(*pane).Act(entry, 0, 0); }
    static CCustomCaptureDialog* nameNext(const Pane& pane, PaneMedia& media) // the dialog, with a new picture
    {
        const auto name = [&] {
            auto* dialog = pane->findChild<CCustomCaptureDialog*>();
            return dialog && dialog->isVisible() ? dialog->findChild<QLineEdit*>()->text() : QString();
        };
        const QString before = name();
        media.Act(NamedSnapshot, 0, 0);
        if (!QTest::qWaitFor([&] { return !name().isEmpty() && name() != before; })) qFatal("no dialog");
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
    QStringList files() const { return QDir(m_folder->path()).entryList(QDir::Files, QDir::Name); }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder"},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder"}]}],
                       "deniedRights": [{"module": 2, "right": 3, "id": "desk"},
                           {"module": 2, "right": 4, "id": "desk"}, {"module": 2, "right": 6, "id": "desk"}]})"),
            QString());
        m_folder = std::make_unique<QTemporaryDir>();
        m_site->SetSetting("captureFolder", m_folder->path());
        m_before = site::GetSavedFiles().size();
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void whateverEndsARecordItIsFiled()
    {
        const std::function<void(Pane&)> ends[]{
            [](Pane& pane) { choose(pane, Record); },
            [](Pane& pane) { pane->StartPreview("desk", 1, false); }, // its record isn't desk's
            [](Pane& pane) { pane.reset(); },
        };
        for (const auto& end : ends) {
            Pane pane = play("door");
            choose(pane, Record);
            QVERIFY(pane->ui.preview->IsLocalRecording());
            QTest::qWait(200);
            const int before = entries().size();
            end(pane);
            QTRY_COMPARE(entries().size(), before + 1);
            const site::SavedFile file = site::GetSavedFiles().back();
            QCOMPARE(file.ownerName, std::string("Door"));
            QVERIFY2(QRegularExpression("^Door_\\d{14}_\\d{14}_\\d+\\.mp4$").match(file.name.c_str()).hasMatch(),
                file.name.c_str());
            QVERIFY(Mediora::CPlayLocalFile().StartPlay(file.path, 0, {}));
            QCOMPARE(QImage(QString::fromStdString(file.picturePath)).size(), QSize(640, 360));
        }
    }

    void aLostStreamGoesOnInAnotherRecord()
    {
        const Pane pane = play("door");
        choose(pane, Record);
        QTest::qWait(200);
        m_site->AddFault({"Stream", "door", 0, {50, 7}, 1});
        QTRY_COMPARE(entries().size(), 1);
        QTRY_VERIFY(pane->ui.preview->IsPlaying());
        QVERIFY(pane->ui.preview->IsLocalRecording());
        QTest::qWait(200);
        choose(pane, Record);
        QTRY_COMPARE(entries().size(), 2);
    }

    void whatFailsIsTold()
    {
        const struct {
            const char* camera;
            Entry entry;
            const char* fault;
            QString message;
        } cases[] = {
            {"desk", Snapshot, nullptr, "TheUserHasNoPermission"},
            {"desk", Record, nullptr, "TheUserHasNoPermission"},
            {"desk", Sound, nullptr, "TheUserHasNoPermission"},
            {"door", Snapshot, "Snapshot", "Door: CaptureFailed TooManyStreams"},
            {"door", Record, "StartRecord", "Door: StartingRecordingFailed TooManyStreams"},
            {"door", Sound, "OpenSound", "Door: OpeningSoundFailed TooManyStreams"},
        };
        for (const auto& c : cases) {
            const Pane pane = play(c.camera);
            if (c.fault) m_site->AddFault({c.fault, c.camera, 0, {50, 5}, 1});
            choose(pane, c.entry);
            QCOMPARE(takeMessages(), QStringList(c.message));
            QVERIFY(!pane->ui.preview->IsLocalRecording() && !pane->ui.preview->IsSoundOpen());
        }
        m_site->SetSetting("diskFull", true);
        const Pane pane = play("door");
        choose(pane, Snapshot);
        QTRY_COMPARE(findMessages().size(), 1);
        QCOMPARE(takeMessages(), QStringList("NoEnoughHDDSpace"));
        choose(pane, Record);
        QTRY_VERIFY(!findMessages().isEmpty());
        QCOMPARE(takeMessages().value(0), QString("InsufficientHDDSpaceForFiles"));
        QTRY_VERIFY(!pane->ui.preview->IsLocalRecording());
    }

    void soundIsSwitched()
    {
        const Pane pane = play("door");
        for (const bool isOpen : {true, false, true}) {
            choose(pane, Sound);
            QCOMPARE(pane->ui.preview->IsSoundOpen(), isOpen);
        }
    }

    void aSnapshotIsFiledAlsoWhenItsWindowHasGone()
    {
        Logged log;
        Pane pane = play("door");
        m_site->AddFault({"Snapshot", "door", 200, {}, 1}); // a slow disk
        choose(pane, Snapshot);
        pane.reset();
        QCOMPARE(entries(), QStringList());
        QTRY_COMPARE(entries().size(), 1);
        QCOMPARE(entries(), QStringList("Door " + files().value(0)));
        QTRY_COMPARE(findMessages().size(), 1); // the picture
        QCOMPARE(log.Text().count("operation 204"), 1);
    }

    void namesOfSnapshots()
    {
        const QString tip = "stays open", umlauts = QString(40, QChar(0xFC)); // of two bytes each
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
        };
        const Pane pane = play("door");
        PaneMedia media(*pane);
        for (const auto& c : cases) {
            auto* dialog = nameNext(pane, media);
            QCOMPARE(dialog->findChild<QLineEdit*>()->text() + ".jpg", files().filter("Door ").value(0));
            const QStringList before = entries();
            dialog->findChild<QLineEdit*>()->setText(c.typed);
            QTest::mouseClick(dialog->GetConfirmBtn(), Qt::LeftButton);
            QTRY_VERIFY(dialog->isEnabled());
            QCOMPARE(dialog->isVisible(), c.name == tip);
            if (c.name == tip) {
                QCOMPARE(entries(), before);
                QTest::keyClick(dialog, Qt::Key_Escape);
                QTRY_COMPARE(files().filter("Door ").size(), 0); // cancelled is deleted
            } else {
                QCOMPARE(entries(), before + QStringList("Door " + c.name));
                QVERIFY(files().contains(c.name));
            }
        }
        QCOMPARE(files().size(), entries().size());
    }

    void aPictureThatNobodyNamesKeepsItsName()
    {
        Pane pane = play("door");
        auto media = std::make_unique<PaneMedia>(*pane);
        nameNext(pane, *media);
        nameNext(pane, *media); // takes the place of the first
        QTRY_COMPARE(entries().size(), 1);
        QEvent closed(QEvent::Hide);
        static_cast<PanePart&>(*media).Event(&closed);
        QCOMPARE(entries().size(), 2);
        nameNext(pane, *media);
        media.reset();
        pane.reset();
        QCOMPARE(entries().size(), 3);
        for (const QString& file : files()) QVERIFY(entries().contains("Door " + file));
        QCOMPARE(files().size(), 3);
    }

    void snapshotsArePrintedAndMailed()
    {
        const Pane pane = play("door");
        PaneMedia media(*pane);
        media.Act(PrintedSnapshot, 0, 0);
        QTRY_VERIFY(pane->findChild<KestGUIToolkit::CPrintCaptureDialog*>());
        media.Act(MailedSnapshot, 0, 0);
        QTRY_VERIFY(pane->findChild<Panelstore::CSendEmailDlg*>());
        auto* mail = pane->findChild<Panelstore::CSendEmailDlg*>();
        QVERIFY(mail->isVisible());
        mail->hide();
        QCOMPARE(entries().size(), 2);

        m_site->SetSetting("snapshotFormat", 1); // a bitmap of 6 MB
        pane->StartPreview("door", 0, false);
        QTRY_VERIFY(pane->ui.preview->IsPlaying());
        takeMessages();
        media.Act(MailedSnapshot, 0, 0);
        QTRY_COMPARE(findMessages().size(), 2); // the picture, and why it isn't sent
        QVERIFY(takeMessages().contains("TheFilesSizeCantBeLargerThan5M"));
        QVERIFY(!mail->isVisible());
    }
};

QTEST_MAIN(PaneMediaTest)
#include "PaneMediaTest.moc"
