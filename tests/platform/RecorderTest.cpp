// What recorders tell of all their channels at once, and the alarms that cameras report.
#include "Hubrix/Hubrix.h"
#include "Livecast/CameraAlarms.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/Intelligence.h"
#include "Site/Recordings.h"
#include "Support/LoadSite.h"
#include <QTest>

class RecorderTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // Gives -1 for a device that is offline, as the end of recordStates shows.
    static int login(const std::string& deviceID)
    {
        return Fundo::CSingleton<hubrix::CDeviceUserIDManager>::Instance()->getDeviceUserID(deviceID);
    }
    static QString recorded(int userID) // channels, or the error
    {
        // The output is filled with x, so a channel that the call leaves out can't be mistaken for
        // one that is recording.
        std::vector<char> condition(2252), output(490264, 'x');
        // The block begins with its own size, low byte first: 2252 is 0x08CC, so CC and then 08.
        condition[0] = char(2252 & 0xFF);
        condition[1] = char(2252 >> 8);
        uint32_t status = 0;
        if (!NET_DVR_GetDeviceConfig(userID, 6189, 0, condition.data(), 2252, &status, output.data(), 490264))
            return QString("error %1").arg(NET_DVR_GetLastError());
        QStringList channels;
        // Each channel has 892 bytes, and the first one's state is at 404. Channel 512 is at 404 +
        // 511 * 892 = 456216, still inside the output.
        for (int channel = 1; channel <= 512; ++channel)
            if (output[size_t(404 + (channel - 1) * 892)] == 1) channels << QString::number(channel);
        return channels.join(" ");
    }

private slots:
    void init()
    {
        // Channels 1 and 512 are the two ends of the range that is read. Channel 2 belongs to the
        // other device and mustn't turn up in the recorder's answer.
        QCOMPARE(LoadSite(R"({"devices": [{"id": "other", "name": "Other"}, {"id": "recorder", "name": "Recorder"}],
                       "groups": [{"id": "all", "name": "All", "channels": [
                           {"id": "hall", "name": "Hall", "deviceID": "recorder", "no": 1},
                           {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 512},
                           {"id": "gate", "name": "Gate", "deviceID": "other", "no": 2}]}]})"),
            QString());
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void recordStates()
    {
        const auto order = [&](const char* id, bool on) {
            m_site->Change<site::Recordings>(id, [on](site::Recordings& recordings) {
                // Replaces the list with an empty one, so nothing is recorded. With on, a single
                // record from 0 to the largest time covers the present moment.
                recordings.list.emplace();
                if (on) recordings.list->push_back({0, std::numeric_limits<int64_t>::max()});
            });
        };
        order("hall", false);
        order("desk", true);
        order("gate", true);
        QCOMPARE(recorded(login("recorder")), QString("512"));
        order("hall", true);
        QCOMPARE(recorded(login("recorder")), QString("1 512"));
        // The desk is still set to record, but a channel that is offline doesn't count as
        // recording.
        m_site->SetOnline("desk", false);
        QCOMPARE(recorded(login("recorder")), QString("1"));
        // The call is held for 100 ms and then fails with 10; the timer shows that the caller
        // really waits that long. The count of 1 leaves later calls alone.
        m_site->AddFault({"NET_DVR_GetDeviceConfig", "recorder", 100, {50, 10}, 1}); // silent
        QElapsedTimer timer;
        timer.start();
        QCOMPARE(recorded(login("recorder")), QString("error 10"));
        QVERIFY(timer.elapsed() >= 100);
        // Now the device itself is offline. There is no login any more, and asking with -1 gives
        // error 7.
        m_site->SetOnline("recorder", false);
        QCOMPARE(login("recorder"), -1);
        QCOMPARE(recorded(-1), QString("error 7"));
    }

    void alarmsBeginAndEnd()
    {
        Livecast::CameraAlarms alarms;
        QStringList told;
        connect(&alarms, &Livecast::CameraAlarms::changed, this,
            [&](const std::string& channel, const std::string&, int type, bool begins, const QString& name) {
                told << QString("%1 %2 %3 %4").arg(channel.c_str()).arg(type).arg(begins ? "on" : "off", name);
            });
        // Of these five calls two are accepted, and just those are told. Begin refuses an alarm
        // that is already on and a channel that doesn't exist, End refuses one that isn't on. End
        // gets no name, yet the notice carries the one given to Begin.
        QVERIFY(alarms.Begin("hall", 100001, "Line crossed"));
        QVERIFY(!alarms.Begin("hall", 100001, "Line crossed"));
        QVERIFY(!alarms.Begin("nowhere", 100001, "Line crossed"));
        QVERIFY(alarms.End("hall", 100001));
        QVERIFY(!alarms.End("hall", 100001));
        QCOMPARE(told, QStringList({"hall 100001 on Line crossed", "hall 100001 off Line crossed"}));

        told.clear(); // somebody is always somewhere in this hall, and nobody where it isn't watched
        // The area from 0 to 1 in both directions is the whole picture, so any person in it sets
        // off the motion alarm without a call to Begin.
        m_site->Change<site::Intelligence>("hall", [](auto& finds) { finds.motionArea = {0, 0, 1, 1}; });
        QTRY_COMPARE(told, QStringList({"hall 3 on Motion"}));
        // A camera that goes offline ends its alarm by itself; otherwise it would stay on with
        // nobody left to end it.
        m_site->SetOnline("hall", false);
        QTRY_COMPARE(told, QStringList({"hall 3 on Motion", "hall 3 off Motion"}));
    }
};

QTEST_MAIN(RecorderTest)
#include "RecorderTest.moc"
