#include "Featurix/PtzAbility.h"
#include "Featurix/StreamKeyCheck.h"
#include "QXNetSDK/Thermometry.h"
#include "Site/Mosaic.h"
#include "Support/LastError.h"
#include "Support/LoadSite.h"
#include <QTest>

class DeviceBlocksTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "door", "name": "Door", "no": 1},
            {"id": "desk", "name": "Desk", "no": 33},
            {"id": "yard", "name": "Yard", "no": 34, "dome": {"zoom": 3},
                "abilities": {"EventAbility": {"track": {"supported": true}}}},
            {"id": "all", "name": "All", "no": 90, "kind": 2})"),
            QString());
    }

    void following()
    {
        const int recorder = m_site->GetLogin("recorder");
        uint32_t error = 0;
        Featurix::EventAbility yard, desk;
        QVERIFY(Featurix::EventAbility::GetEventAbility(yard, error, recorder, 34) && yard.track.supported);
        QVERIFY(Featurix::EventAbility::GetEventAbility(desk, error, recorder, 33) == false && error == 23);

        char track[68]{}, zoom[8]{};
        QVERIFY(NET_DVR_GetDVRConfig(recorder, 3228, 34, track, sizeof track, nullptr));
        QCOMPARE(int(track[0]), 68);
        track[4] = 1;
        QVERIFY(!NET_DVR_SetDVRConfig(recorder, 3229, 34, track, sizeof track));
        QCOMPARE(NET_DVR_GetLastError(), 3505u);
        QVERIFY(NET_DVR_GetDVRConfig(recorder, 293, 34, zoom, sizeof zoom, nullptr));
        QCOMPARE(int(zoom[6]), 3);
        zoom[6] = 1;
        QVERIFY(NET_DVR_SetDVRConfig(recorder, 292, 34, zoom, sizeof zoom));
        QVERIFY(NET_DVR_SetDVRConfig(recorder, 3229, 34, track, sizeof track));
        track[4] = 0;
        QVERIFY(NET_DVR_GetDVRConfig(recorder, 3228, 34, track, sizeof track, nullptr));
        QCOMPARE(int(track[4]), 1);
    }

    void nobodyIsLoggedIn()
    {
        const int nobody = m_site->GetLogin("unknown");
        uint32_t error = 0, thermalCamera[18]{sizeof thermalCamera, 1};
        char block[8]{};
        Featurix::PTZAbility ability;
        Featurix::NetworkCap network;
        const SdkConfigRequest point{thermalCamera, sizeof thermalCamera};
        const SdkDataFun hear = [](uint32_t, const void*, uint32_t, void*) {};
        const std::function<bool()> calls[] = {
            [&] { return NET_DVR_GetDVRConfig(nobody, 293, 34, block, sizeof block, nullptr); },
            [&] { return NET_DVR_StartVoiceCom_V30(nobody, 1, 1, hear, nullptr) != -1; },
            [&] { return NET_DVR_StartRemoteConfig(nobody, 6706, thermalCamera, 72, hear, nullptr) != -1; },
            [&] { return NET_DVR_STDControl(nobody, 6778, point); },
            [&] { return Featurix::PTZAbility::GetPTZAbility(ability, error, nobody, 1); },
            [&] { return Featurix::ConfigCapXML::GetCheckInfoCfg(network, error, nobody); },
        };
        m_site->AddFault({"", "", 0, {50, 23}}); // of the devices: it strikes none of these calls
        for (const auto& call : calls) {
            Fundo::Error::SetLastError({});
            QVERIFY(!call());
            QCOMPARE(lastError(), QString("50 7"));
        }
        QVERIFY(!idleFaults().isEmpty());
    }

    void zeroChannel()
    {
        const int recorder = m_site->GetLogin("recorder");
        char block[76]{};
        QVERIFY(NET_DVR_GetDVRConfig(recorder, 1107, 90, block, sizeof block, nullptr));
        QCOMPARE(int(block[12]), 0);
        QCOMPARE(int(block[13]), 3);
        QVERIFY(!site::FindEnlargedCamera("recorder", 90));
        const float x = .7f, y = .2f;
        memcpy(&block[4], &x, 4);
        memcpy(&block[8], &y, 4);
        block[12] = 1;
        QVERIFY(NET_DVR_SetDVRConfig(recorder, 1106, 90, block, sizeof block));
        QCOMPARE(site::FindEnlargedCamera("recorder", 90)->GetID(), std::string("desk"));
    }
};

QTEST_GUILESS_MAIN(DeviceBlocksTest)
#include "DeviceBlocksTest.moc"
