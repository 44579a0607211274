// Another stream of a camera that plays already: whatever runs in its window goes on.
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PictureZoom.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Support/BothKinds.h"
#include "Support/Filed.h"
#include "Support/LoadSite.h"
#include "Support/Logged.h"
#include "Support/Messages.h"
#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"
#include <QTest>

using Live = CLiveViewMenuMgr;

// Switches the stream of a window that already plays, through its menu handler, and checks what
// must survive the change: recording, sound, talk, zoom, and the stream itself when the site
// refuses. Each test starts from the small site that init() loads, makes its windows with play()
// or makePlayWindow(), and reads the result from the window's parts, the camera's stream record
// and the filed recordings. A fault added to the site must be used up, because cleanup() compares
// what idleFaults() returns with an empty string.
class PaneStreamTest : public QObject {
    Q_OBJECT

    using Pane = std::unique_ptr<PaneWindow>;
    site::Site* const m_site = site::Site::Instance();

    static CLiveViewController& preview(const Pane& pane) { return *inside(*pane).ui.preview; }
    // Ends the program when no picture comes, since QVERIFY returns without a value and can't be
    // used in a function that hands back a window.
    static Pane play(const char* camera)
    {
        Pane pane = makePlayWindow();
        pane->StartPreview(camera);
        if (!QTest::qWaitFor([&] { return preview(pane).IsPlaying(); })) qFatal("no picture");
        return pane;
    }
    static QSize sizeOf(const Pane& pane)
    {
        // GetPictureSize() writes through the references into the QSize itself, which starts as -1
        // x -1.
        QSize size;
        preview(pane).GetPictureSize(size.rwidth(), size.rheight());
        return size;
    }

private slots:
    void initTestCase()
    {
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "voice": {}},
                                   {"id": "cloud", "name": "Cloud", "accessMode": 1}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1},
                           {"id": "porch", "name": "Porch", "deviceID": "cloud"},
                           {"id": "yard", "name": "Yard", "deviceID": "recorder", "no": 3}]}]})"),
            QString());
        // A recording of the former test that is filed late would count in this one's
        // filedSince(), so the filer finishes first. Messages are taken last, because the events
        // may still bring some.
        Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->Finish();
        QCoreApplication::processEvents(); // until the last record is told
        takeMessages();
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void whatRunsGoesOnInItsWindow()
    {
        const QTemporaryDir folder;
        m_site->SetSetting("captureFolder", folder.path());
        m_site->SetSetting("recordFormat", 1); // whose files need the stream's header
        Logged log;
        const size_t filedBefore = site::GetSavedFiles().size();
        // Two windows show the same camera, so that a change in one can be seen to leave the other
        // alone.
        const Pane pane = play("door"), twin = play("door");
        for (const auto entry : {Live::AudioOn, Live::StartAudio, Live::OpenDigitalZoom, Live::StartRecording})
            pane->OnLiveViewActionTriggered(entry, -1, 1);
        inside(*pane).ui.gestures->ZoomByWheel({10, 10}, 120);
        const QRectF region = inside(*pane).ui.gestures->GetRegion();
        // Without a real zoom the later comparison with this region would prove nothing.
        QVERIFY(region != KestPlayWindow::wholePicture);
        // The change has to come in the middle of a recording, so a file must exist first.
        QTRY_VERIFY(QDir(folder.path()).entryList(QDir::Files).size() == 1);
        int starts = 0;
        // Connected only once both play, so the events of their first start aren't counted.
        for (const Pane* each : {&pane, &twin})
            connect(&preview(*each), &CLiveViewController::SignalUpdateLiveViewState, this,
                [&](const auto& event) { starts += event.GetState() <= KestPlayWindow::CLiveViewEvent::Stopped; });

        pane->onStreamTypeActionTriggered(Live::SubStream);
        QTRY_COMPARE(sizeOf(pane), QSize(640, 360));
        QCOMPARE(sizeOf(twin), QSize(1920, 1080)); // it may record
        // The first part is filed at the change while recording goes on into a second file.
        // StopRecord() files that one, which makes two entries for one recording.
        QTRY_COMPARE(filedSince(filedBefore), QStringList("door Door"));
        QVERIFY(preview(pane).IsLocalRecording() && preview(pane).IsOpenSound());
        QVERIFY(KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::Instance()->IsTalkingIn(pane.get()));
        QCOMPARE(inside(*pane).ui.gestures->GetRegion(), region);
        QCOMPARE(starts, 0);
        QTRY_VERIFY(QDir(folder.path()).entryList({"Door_?.mp4"}, QDir::Files).size() == 1);
        preview(pane).StopRecord();
        QTRY_COMPARE(filedSince(filedBefore), QStringList({"door Door", "door Door"}));
        const QByteArray text = log.Text();
        QVERIFY(text.count("the header is KSTM0") == 1 && text.count("the header is KSTM1") == 1);
        m_site->SetSetting("captureFolder", {});
    }

    void aRefusedStreamIsTold()
    {
        const Pane pane = play("door");
        const kest7310::ICamera* camera = m_site->FindCamera("door");
        const int before = camera->GetStreamRecord().selectedType;
        // With this on, the end of the test can show that a refused choice doesn't switch it off.
        m_site->FindCamera("door")->SetAutoStream(true);
        m_site->AddFault({"SetStreamType", "door", 0, {50, 23}, 1});
        pane->onStreamTypeActionTriggered(Live::SubStream);
        QCOMPARE(takeMessages(), QStringList("Door: The stream stays as it was NotSupported"));
        QVERIFY(preview(pane).IsPlaying() && !preview(pane).GetLastStreamType());
        QCOMPARE(camera->GetStreamRecord().selectedType, before); // which the menu shows
        QVERIFY(camera->GetStreamRecord().automatic);
    }

    void itCountsForAllThatTakeTurns()
    {
        const Pane pane = makePlayWindow();
        QVERIFY(pane->StartTurns({"door", "porch", "yard"}, {0, 0, 0}, 60));
        QTRY_VERIFY(preview(pane).IsPlaying());
        // Chosen once, during the door's turn, and expected as type 2 at all three cameras. The
        // round keeps the choice, as each camera's own record still says -1.
        pane->onStreamTypeActionTriggered(Live::ThirdStream);
        for (const char* camera : {"door", "porch", "yard"}) {
            QCOMPARE(pane->GetPreviewCamera()->GetID(), std::string(camera));
            QCOMPARE(preview(pane).GetLastStreamType(), 2);
            QCOMPARE(pane->GetPreviewCamera()->GetStreamRecord().selectedType, -1); // whoever is alone has none yet
            preview(pane).NextCycle();
        }
        QCOMPARE(preview(play("yard")).GetLastStreamType(), 0); // alone it is as before
    }
};

int main(int argc, char** argv) { return testBothKinds<PaneStreamTest>(argc, argv); }
#include "PaneStreamTest.moc"
