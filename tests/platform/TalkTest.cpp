/*
 * Tests talking to loudspeakers and listening for sounds, by each way the program reaches a
 * device: directly through a login, by registration and through the cloud. Each way has a device
 * of its own in init(), with cameras in one hall. The talk tests start a talk, ask talking() which
 * cameras now see a loudspeaker in use, stop it and ask again. The site is the common ground:
 * talks begun through any of the libraries have to show up there.
 */
#include "Featurix/Intercom.h"
#include "Featurix/JsonConfigApp.h"
#include "Livecast/Livecast.h"
#include "Livecast/Voice.h"
#include "PlinqOpenSDKComm/PlinqOpenSDKComm.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/Voice.h"
#include "Support/LoadSite.h"
#include <QLabel>
#include <QTest>

class TalkTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    QString talking() const // the cameras that see a loudspeaker in use
    {
        QStringList seen;
        // The result follows the order of the hall's cameras, not the order in which the talks
        // began.
        for (const kest7310::ICamera* camera : m_site->Cameras("hall"))
            if (site::IsTalkSeen(*camera)) seen << QString::fromStdString(camera->GetID());
        return seen.join(" ");
    }

private slots:
    // The recorder has two voice channels of its own, and its cameras from number 33 on have voice
    // channels from 3 on, so desk gets 3 and yard 4. Door names channel 2 itself. The device
    // called mute has no voice entry, which makes a talk there fail.
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [
            {"id": "recorder", "name": "Recorder", "voice": {"channels": 2, "firstCamera": 33, "firstCameraVoice": 3}},
            {"id": "cloud", "name": "Cloud", "accessMode": 1, "serialNo": "C1", "voice": {}},
            {"id": "remote", "name": "Remote", "accessMode": 3, "voice": {}}, {"id": "mute", "name": "Mute"}],
          "groups": [{"id": "hall", "name": "Hall", "channels": [
            {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1, "voiceChannels": [2]},
            {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 33, "kind": 1},
            {"id": "yard", "name": "Yard", "deviceID": "recorder", "no": 34, "kind": 1},
            {"id": "all", "name": "All", "deviceID": "recorder", "no": 90, "kind": 2},
            {"id": "porch", "name": "Porch", "deviceID": "cloud"},
            {"id": "gate", "name": "Gate", "deviceID": "remote"}]}]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void loudspeakers()
    {
        const int recorder = m_site->GetLogin("recorder");
        std::atomic<int> heard{0};
        // Without captures the lambda converts to the plain function pointer the call takes; the
        // counter travels through the user pointer. It is a local variable, so each talk has to be
        // stopped before the test returns.
        const SdkDataFun hear = [](uint32_t, const void*, uint32_t, void* user) {
            ++*static_cast<std::atomic<int>*>(user);
        };
        const auto talk = [&](uint32_t channel) {
            return NET_DVR_StartVoiceCom_V30(recorder, channel, 1, hear, &heard);
        };

        const kest7310::CameraDeviceData device = m_site->FindCamera("yard")->GetDeviceData();
        QCOMPARE(device.voiceChannelCount, 2);
        // 34 - 33 + 3 gives channel 4, worked out from the device data just as a caller has to do
        // it.
        const int yard = talk(uint32_t(34 - device.ipChannelStart + device.ipVoiceStart));
        QVERIFY(yard != -1);
        QCOMPARE(talking(), QString("yard"));
        QCOMPARE(talk(4), -1); // somebody talks there
        QCOMPARE(NET_DVR_GetLastError(), 69u);
        Featurix::CSingleVideoInputChannelNode input;
        // Door's channel can't be computed like that, so it is read from the configuration of
        // video input 1, which gives 2.
        QVERIFY(input.GetSingleVideoInputCfg(recorder, 1));
        const int door = talk(uint32_t(input.voiceChannels.at(0)));
        QCOMPARE(talking(), QString("door yard"));
        QTRY_VERIFY(heard > 0);
        QVERIFY(NET_DVR_StopVoiceCom(yard) && NET_DVR_StopVoiceCom(door));
        // Read after both talks have stopped: from then on the callback must not run again, and 60
        // ms without a change show it.
        const int before = heard;
        QTest::qWait(60);
        QCOMPARE(heard.load(), before);

        // Channel 0 addresses the whole device, so all four cameras of the recorder see the talk,
        // and none of the other devices.
        const int whole = talk(0);
        QCOMPARE(talking(), QString("door desk yard all"));
        // A stop that fails leaves the talk running, and the handle stays valid for another try.
        m_site->AddFault({"NET_DVR_StopVoiceCom", "recorder", 0, {50, 10}, 1});
        QVERIFY(!NET_DVR_StopVoiceCom(whole));
        QVERIFY(!talking().isEmpty()); // a forgotten talk is seen
        // Stopping has to work even while the device is offline, or the talk could not be ended.
        // The handle is used up then, so stopping it once more fails.
        m_site->SetOnline("recorder", false);
        QVERIFY(NET_DVR_StopVoiceCom(whole));
        QCOMPARE(talking(), QString());
        QVERIFY(!NET_DVR_StopVoiceCom(whole));
        QCOMPARE(NET_DVR_StartVoiceCom_V30(m_site->GetLogin("mute"), 1, 1, nullptr, nullptr), -1);
        QCOMPARE(NET_DVR_GetLastError(), 23u);
    }

    void talkByRegistration()
    {
        Livecast::CEStreamCtrl control;
        Livecast::CVoiceCapture microphone;
        QVERIFY(control.InitVoiceTalkServe());
        // The steps build on each other: the session comes from the device ID, and the talk, the
        // callback and the microphone's handle all come from the session.
        const long session = control.StartGetVoiceTalkStream("remote");
        QVERIFY(control.StartVoiceTalk(session));
        QCOMPARE(talking(), QString("gate"));
        // This callback gets a number instead of a pointer, so the lambda needs a static variable
        // to write to. The 7 given at registration must arrive there unchanged.
        static std::atomic<unsigned long> user{0};
        const auto hear = [](unsigned char*, unsigned long, unsigned long value) { return int(user = value); };
        QVERIFY(control.SetVoiceTalkCallBack(session, hear, 7));
        QTRY_COMPARE(user.load(), 7ul);
        const long handle = control.GetVoiceTalkCallBackHandle(session);
        QVERIFY(microphone.startCaptureVoice(handle));
        m_site->AddFault({"startCaptureVoice", "remote", 0, {50, 23}, 1});
        QVERIFY(!microphone.startCaptureVoice(handle));
        QVERIFY(control.StopVoiceTalk(session));
        QCOMPARE(talking(), QString());
        // The handle ends with its session: after the stop, asking for it gives -1.
        QCOMPARE(control.GetVoiceTalkCallBackHandle(session), -1l);
    }

    void talkThroughTheCloud()
    {
        // Declared before the preview, so it outlives it. Only states of type 22 are counted, and
        // exactly one must arrive for the talk.
        struct : Livecast::CPreviewObserver {
            void UpdatePreviewState(const Param& param) override
            {
                if (param.type == 22) ++ends;
            }
            std::atomic<int> ends{0};
        } observer;
        QLabel window;
        Livecast::CPreviewICamera preview;
        preview.RegisterObserver(&observer);
        preview.SetParam(m_site->FindCamera("porch"));
        QVERIFY(preview.StartPreview(window.winId(), 12, 0, false));
        // The talk borrows the preview's session, so the preview has to be running before the
        // session is asked for.
        QTRY_VERIFY(preview.GetStateFlag());
        PlinqOpenSDKComm::CPlinqOpenSDKPreview cloud;
        const std::string session = preview.GetPlinqSession();
        // The session alone isn't enough: the serial number has to be that of the camera's device,
        // C1.
        QVERIFY(!cloud.StartVoiceTalk(session, "another", 1));
        QVERIFY(cloud.StartVoiceTalk(session, "C1", 1));
        QCOMPARE(talking(), QString("porch"));
        QVERIFY(cloud.StopVoiceTalk(session));
        QCOMPARE(talking(), QString());
        QTRY_COMPARE(observer.ends.load(), 1);
        preview.StopPreview();
        preview.AsyncUnregisterObserver(&observer);
    }

    void earForSounds()
    {
        const int recorder = m_site->GetLogin("recorder");
        uint32_t error = 0;
        Featurix::CAudioDectionCfg config;
        // Switching on channel 1 must leave channel 2 off. The last call uses -1, which is no
        // login, and must report error 7 through its parameter.
        QVERIFY(Featurix::JsonConfigApp::SetAudioDectioinCfg({}, error, recorder, 1, true));
        QVERIFY(Featurix::JsonConfigApp::GetAudioDectioinCfg(config, error, recorder, 1) && config.enabled);
        QVERIFY(Featurix::JsonConfigApp::GetAudioDectioinCfg(config, error, recorder, 2) && !config.enabled);
        QVERIFY(!Featurix::JsonConfigApp::GetAudioDectioinCfg(config, error, -1, 1));
        QCOMPARE(error, 7u);
    }
};

QTEST_MAIN(TalkTest)
#include "TalkTest.moc"
