// What a host with controls of its own does with a play window, beside what the windows' own controls do.
#include "Site/Mosaic.h"
#include "Support/BothKinds.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "controller/LiveView/DeviceCfgManager.h"
#include "controller/LiveView/LiveManualThermometryData.h"
#include <QSignalSpy>
#include <QTest>

// Calls the methods of the window and its controller directly, as a host would. Each test has a
// new window on a site with two ordinary cameras and the channel "all" of the same recorder, and
// starts without old messages.
class HostWindowTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    std::unique_ptr<PaneWindow> m_pane;

    bool isPlaying() const { return inside(*m_pane).ui.preview->IsPlaying(); }
    // A failed check in here leaves only this helper. The calling test is marked as failed but
    // runs on.
    void show(const char* camera)
    {
        QVERIFY(m_pane->StartPreview(camera, 0));
        QTRY_VERIFY(isPlaying());
    }
    // Grabs the screen instead of rendering the widget, so it also sees what was drawn through the
    // window's native handle. It walks along the middle row and stops at the third colour: a row
    // of black and white pixels gives 2, an empty grab gives 0. The widget has to be visible and
    // uncovered.
    static int countColours(const QWidget& widget) // up to 3: a plain ground has one
    {
        const QImage image = widget.screen()->grabWindow(widget.winId()).toImage();
        QSet<QRgb> colours;
        for (int x = 0; x < image.width() && colours.size() < 3; ++x) colours += image.pixel(x, image.height() / 2);
        return colours.size();
    }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 2},
                           {"id": "all", "name": "All", "deviceID": "recorder", "no": 97, "kind": 2}]}]})"),
            QString());
        takeMessages();
        m_pane = makePlayWindow();
    }
    void cleanup()
    {
        m_pane.reset();
        QCOMPARE(idleFaults(), QString());
    }

    void theHostsWindowTakesThePicture()
    {
        QWidget screen;
        screen.resize(320, 180);
        // Out of the way, since countColours would read whatever covers the window.
        screen.move(500, 0);
        screen.show();
        QVERIFY(!m_pane->StartPreviewInWindow(nullptr, screen.winId()));
        QVERIFY(m_pane->StartPreviewInWindow(m_site->FindCamera("door"), screen.winId()));
        QTRY_VERIFY(isPlaying());
        QTRY_COMPARE(countColours(screen), 3);
        // The play window counts as playing, yet its own picture area must stay plain while the
        // host's window is drawn on.
        QVERIFY(countColours(*inside(*m_pane).ui.live) < 3);
        show("desk"); // in the play window again
        QTRY_COMPARE(countColours(*inside(*m_pane).ui.live), 3);
    }

    void aButtonBringsThePictureBack()
    {
        show("door");
        QVERIFY(!m_pane->IsPlayButtonShown());
        // This also ends the preview. The signal below stands for a press of the button and brings
        // the same camera back.
        m_pane->ShowContinuePlayButton();
        QVERIFY(m_pane->IsPlayButtonShown() && !isPlaying());
        emit m_pane->signalBtnToPlay();
        QTRY_VERIFY(isPlaying());
        QVERIFY(!m_pane->IsPlayButtonShown());
        // The button now stands for the camera given here: it must start "desk", although "door"
        // was the last to play.
        m_pane->ShowCloudLimitNotice(m_site->FindCamera("desk"));
        QVERIFY(m_pane->IsPlayButtonShown());
        emit m_pane->signalBtnToPlay();
        QTRY_VERIFY(isPlaying());
        QCOMPARE(m_pane->GetPreviewCamera()->GetID(), std::string("desk"));
        m_pane->StopPreview();
        m_pane->ShowTipText("Closed for today");
        QCOMPARE(findTip(*m_pane), QString("Closed for today"));
        // An empty text does not clear the tip; the former one stays.
        m_pane->ShowTipText({});
        QCOMPARE(findTip(*m_pane), QString("Closed for today"));
    }

    void aRecordsEndIsTold()
    {
        const QSignalSpy filed(m_pane.get(), &PaneWindow::SignalRecordFinishFileState);
        show("door");
        // The same action starts and ends a recording. The pause lets something be recorded and
        // shows that the start alone sends no signal.
        m_pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording);
        QTest::qWait(200);
        QCOMPARE(filed.size(), 0);
        m_pane->DoLiveViewAction(CLiveViewMenuMgr::StartRecording);
        QTRY_COMPARE(filed.size(), 1);
    }

    void theControllerAnswersForItsCamera()
    {
        auto* preview = m_pane->findChild<CLiveViewController*>();
        kest7310::CameraChannelData channel;
        kest7310::CameraDeviceData device;
        // Without a preview there are no records to hand out and nothing to enlarge.
        QVERIFY(!preview->GetPreviewRecords(channel, device) && !preview->Scaling(0.2F, 0.2F, true));
        show("door");
        QVERIFY(preview->GetPreviewRecords(channel, device));
        // An ordinary camera cannot be scaled even while it plays; "all" below can.
        QVERIFY(preview->GetPreviewStateFlag() && !preview->Scaling(0.2F, 0.2F, true));
        QVERIFY(!preview->IsAudioDetection());
        // The first argument works in reverse: false switches the detection on, true switches it
        // off.
        QVERIFY(preview->SetAudioDetection(false, 1) && preview->IsAudioDetection());
        QVERIFY(preview->SetAudioDetection(true, 1) && !preview->IsAudioDetection());
        auto* devices = Fundo::CSingleton<KestPlayWindow::CDeviceCfgManager>::Instance();
        const QSignalSpy answers(devices, &KestPlayWindow::CDeviceCfgManager::SignalGetNetAppAbilityFinished);
        devices->PostNetAppAbility(preview->GetPreviewCamera()->GetUserID(0));
        // The answer comes by signal after the call has returned, so it has to be waited for.
        QTRY_COMPARE(answers.size(), 1);
        show("all");
        QVERIFY(!m_pane->GetZeroChannelState() && !m_pane->GetZeroChannelStateSwapped());
        // The point (0.2, 0.2) falls on "door" in the joint picture. True enlarges that camera and
        // false goes back, and the window's state has to follow both times.
        QVERIFY(preview->Scaling(0.2F, 0.2F, true));
        QVERIFY(m_pane->GetZeroChannelState());
        QCOMPARE(site::FindEnlargedCamera("recorder", 97)->GetID(), std::string("door"));
        QVERIFY(preview->Scaling(0.2F, 0.2F, false));
        QVERIFY(!m_pane->GetZeroChannelState());
        // Makes the recorder's next configuration call fail once. The call must return false, and
        // the user must read which camera and which action it was.
        m_site->AddFault({"NET_DVR_SetDVRConfig", "recorder", 0, {50, 10}, 1});
        QVERIFY(!preview->Scaling(0.2F, 0.2F, true));
        QVERIFY(takeMessages().value(0).startsWith("All: ScalingFailed"));
    }

    void theHostDrawsOnOnePictureOnly()
    {
        auto* preview = m_pane->findChild<CLiveViewController*>();
        // Static, because a lambda that is passed as a plain function pointer cannot capture;
        // atomic, because the drawing may happen on another thread.
        static std::atomic<int> drawn{0};
        show("door");
        QVERIFY(preview->RegisterDrawFun([](int, HDC, void*) { ++drawn; }, nullptr));
        QTRY_VERIFY(drawn > 0);
        show("desk");
        // Reset only once "desk" plays, so late calls for "door" are not counted. Neither the new
        // picture nor the end of a zoom may bring the host's function back.
        drawn = 0;
        preview->OnDrawDigitalZoom({}); // as when the user ends the zoom
        QTest::qWait(200);
        QCOMPARE(int(drawn), 0);
    }

    void theHostsPointsTakeThePlaceOfTheWindows()
    {
        CLiveManualThermometryData* const own = m_pane->GetManualThermometryDataObject();
        auto points = std::make_unique<CLiveManualThermometryData>();
        m_pane->SetManualThermometryDataObject(points.get());
        QCOMPARE(m_pane->GetManualThermometryDataObject(), points.get());
        // The host still owns its object and may delete it at any time. The window has to notice
        // and fall back to its own.
        points.reset();
        QCOMPARE(m_pane->GetManualThermometryDataObject(), own);
        // Handing back the window's own object and handing over null both restore it. If either
        // connected the object a second time, one refusal would give two messages.
        for (CLiveManualThermometryData* back : {own, static_cast<CLiveManualThermometryData*>(nullptr)}) {
            m_pane->SetManualThermometryDataObject(back);
            emit own->SignalRefused("NoMoreRulesAllowed", {});
            QCOMPARE(takeMessages(), QStringList("NoMoreRulesAllowed")); // once
        }
    }

    void stepsAndCodes()
    {
        QVERIFY(PaneWindow::IsStreamKeyErrorPair(65, 104) && !PaneWindow::IsStreamKeyErrorPair(65, 105));
        // For kind 0 the step grows by .001 per speed, from .005 at 1 to .011 at 7; speeds 0 and 8
        // lie outside and give 0. A negative speed and kind 3 give 0 as well. QCOMPARE allows
        // floats a small difference, but a 0 is matched only by an exact 0.
        const struct {
            int kind, speed;
            float step;
        } cases[] = {{0, 0, 0}, {0, 1, .005F}, {0, 7, .011F}, {0, 8, 0}, {1, 2, .0125F}, {2, 2, .0013F}, {2, 0, 0},
            {2, -2, 0}, {3, 2, 0}};
        for (const auto& c : cases) QCOMPARE(PaneWindow::GetEagleSpeedStep(c.kind, c.speed), c.step);
    }
};

int main(int argc, char** argv) { return testBothKinds<HostWindowTest>(argc, argv); }
#include "HostWindowTest.moc"
