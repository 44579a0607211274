/*
 * Checks which module getLastSDKError() names for an error. A fault ordered on the simulated site
 * makes the next SDK call fail with a chosen module and code, and the function is then asked about
 * it. One test goes through single numbers near the limits, the other counts the accepted ones in
 * a wide range.
 */
#include "QXNetSDK/QXNetSDK.h"
#include "Support/LoadSite.h"
#include "Utilo/SDKErrorCode/SDKErrorCode.h"
#include <QTest>

class SDKErrorCodeTest : public QObject {
    Q_OBJECT

private slots:
    void moduleAndCode_data()
    {
        QTest::addColumn<int>("reportedBy"); // 50 the SDK, 72 the device
        QTest::addColumn<int>("reported");
        QTest::addColumn<int>("module");
        const auto device = [](int code, int module) { QTest::addRow("0x%x", code) << 72 << code << module; };
        QTest::newRow("SDK") << 50 << 23 << 50;
        // The number alone doesn't decide: 0x100001 stays with 72 when the device reports it, but
        // with 50 when the SDK does.
        QTest::newRow("SDK, a device's number") << 50 << 0x100001 << 50;
        device(-1, 50);
        device(0x100000, 50);
        device(0x100001, 72);
        device(0x100007, 72);
        device(0x100008, 50);
        device(0x500029, 50);
        device(0x500030, 72);
        device(0x500031, 50);
        device(0x50007E, 72);
        device(0x50007F, 50);
        device(0x500080, 72);
        device(0x600006, 50);
        device(0x600007, 72);
        device(0x700006, 50);
        device(0x1400009, 72);
        device(0x140000A, 50);
    }
    void moduleAndCode()
    {
        QFETCH(int, reportedBy);
        QFETCH(int, reported);
        site::Site* site = site::Site::Instance();
        // The call below must use this fault up, or cleanup() reports it as idle.
        site->AddFault({"", "", 0, {reportedBy, reported}, 1});
        QVERIFY(!NET_DVR_GetSTDConfig(0, 6771, {}));

        int module = 0, code = 0;
        utilo::getLastSDKError(module, code, false);
        QTEST(module, "module");
        QCOMPARE(code, reported);
    }

    void allDeviceCodes()
    {
        site::Site* site = site::Site::Instance();
        int known = 0;
        for (int model = 0x100000; model <= 0x1500000; ++model) {
            // Tries 0 to 0x200 in 20 blocks, and 0x1500000 itself: 20 * 513 + 1 = 10261 numbers.
            if ((model & 0xFFFFF) > 0x200) continue;
            site->AddFault({"", "", 0, {72, model}, 1});
            NET_DVR_GetSTDConfig(0, 6771, {});
            int module = 0, code = 0;
            utilo::getLastSDKError(module, code, false);
            known += module == 72;
        }
        // Changes whenever a device code is added or dropped.
        QCOMPARE(known, 195);
    }

    void cleanup() { QCOMPARE(idleFaults(), QString()); }
    void initTestCase() { QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder"}]})"), QString()); }
};

QTEST_MAIN(SDKErrorCodeTest)
#include "SDKErrorCodeTest.moc"
