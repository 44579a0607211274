#include "LoadSite.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/Mosaic.h"
#include <QtTest>

class DeviceBlocksTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}],
          "groups": [{"id": "hall", "name": "Hall", "channels": [
            {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1},
            {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 33},
            {"id": "yard", "name": "Yard", "deviceID": "recorder", "no": 34},
            {"id": "all", "name": "All", "deviceID": "recorder", "no": 90, "kind": 2}]}]})"),
            QString());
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
