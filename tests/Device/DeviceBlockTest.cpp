/*
 * Tests that ChangeBlock edits the block a device keeps, and that a failed read or write leaves
 * that block as it was and sets the last error. The tests change blocks through mark and look at
 * the result through kept, which asks the simulated site directly. Before each test the site is
 * loaded and the last error cleared.
 */
#include "Device/DeviceBlock.h"
#include "Fundo/Fundo.h"
#include "Support/LoadSite.h"
#include <QTest>

using namespace device;

class DeviceBlockTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // The text goes in at byte 4, behind the size, and replaces as many bytes as it has, so the
    // block keeps its length.
    static bool mark(const char* text, int channel = 1)
    {
        const int login = site::Site::Instance()->FindCamera("door")->GetUserID(0);
        return ChangeBlock(
            login, channel, thermometryBlock, [text](std::string& bytes) { bytes.replace(4, strlen(text), text); });
    }
    std::string kept(int channel = 1) const { return m_site->Block("recorder", thermometryBlock.read, channel); }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "other", "name": "Other"}, {"id": "recorder", "name": "Recorder"}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Door", "deviceID": "recorder"}]}]})"),
            QString());
        Fundo::Error::SetLastError({});
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void changesWhatTheDeviceKeeps()
    {
        QVERIFY(mark("one"));
        QVERIFY(mark("two", 2));
        QCOMPARE(kept().size(), size_t(1044));
        // The size is little-endian: 0x0414 is 1044. The explicit 8 is needed because the literal
        // contains zeros.
        QCOMPARE(kept().substr(0, 8), std::string("\x14\x04\0\0one\0", 8)); // its size first
        QCOMPARE(kept(2).substr(4, 3), std::string("two"));
        QVERIFY(mark("O"));
        // One letter over "one" gives "One", so the change started from the kept bytes.
        QCOMPARE(kept().substr(4, 3), std::string("One"));
    }

    void failure_data()
    {
        QTest::addColumn<QString>("call");
        QTest::addColumn<int>("code"); // 0: the device is offline
        QTest::newRow("read") << "NET_DVR_GetSTDConfig" << 23;
        QTest::newRow("write") << "NET_DVR_SetSTDConfig" << 23;
        QTest::newRow("offline") << "" << 0;
    }
    void failure()
    {
        QFETCH(QString, call);
        QFETCH(int, code);
        // Must precede the fault, which would hit this change too.
        QVERIFY(mark("old"));
        if (code) m_site->AddFault({call.toStdString(), "recorder", 0, {50, code}});
        else m_site->SetOnline("recorder", false);

        QVERIFY(!mark("new"));
        QCOMPARE(Fundo::Error::GetLastError().module, 50);
        QCOMPARE(Fundo::Error::GetLastError().code, code ? code : 7);
        QCOMPARE(kept().substr(4, 3), std::string("old"));
    }
};

QTEST_MAIN(DeviceBlockTest)
#include "DeviceBlockTest.moc"
