/*
 * Checks how the shared site is loaded, searched, changed and made to fail. Every test starts from
 * the same hall of two cameras, door and desk, which init() loads into the one instance behind
 * Site::Instance(), so what a test changes there is replaced before the next one. Tests change the
 * site directly, then look at it through its find functions or through preview(), which makes a
 * real preview call and turns its outcome into text. Errors are ordered in advance with
 * AddFault(), and cleanup() fails a test that ordered one nobody met.
 */
#include "Livecast/Livecast.h"
#include "Support/LastError.h"
#include "Support/LoadSite.h"
#include <QTest>

class SiteTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();

    // What the call to the device came to: "done", or module and code of the last error.
    static QString preview(const std::string& cameraID, kest7310::ICamera* camera = nullptr)
    {
        // A camera passed in is used as it is; otherwise the ID is looked up at the moment of the
        // call. The error is read straight after the failed start, before another call can replace
        // it.
        Livecast::CPreviewICamera preview;
        preview.SetParam(camera ? camera : site::Site::Instance()->FindCamera(cameraID));
        return preview.StartPreview(0, 0, 0, false) ? "done" : lastError();
    }

private slots:
    void init() { QCOMPARE(LoadHall(R"({"id": "door", "name": "Door"}, {"id": "desk", "name": "Desk"})"), QString()); }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void brokenFile_data()
    {
        QTest::addColumn<QByteArray>("json");
        QTest::addColumn<QString>("error");
        // Wraps the channels in an otherwise valid document, so that the error can come only from
        // the channel under test.
        const auto channels = [](const QByteArray& channels) {
            return R"({"devices": [{"id": "d", "name": "D"}], "groups": [{"id": "g", "name": "G", "channels": [)"
                + channels + "]}]}";
        };
        QTest::newRow("empty") << QByteArray() << "line 1, column 1: illegal value";
        // The third line holds just the brace, so column 2 is the place behind it: the position
        // reported is where reading stopped.
        QTest::newRow("comma") << QByteArray("{\n\"devices\": [],\n}")
                               << "line 3, column 2: object is missing after a comma";
        QTest::newRow("list") << QByteArray("[]") << "the document: not an object";
        QTest::newRow("no name") << channels(R"({"id": "a", "deviceID": "d"})")
                                 << "groups[0].channels[0].name: missing";
        QTest::newRow("wrong type") << channels(R"({"id": "a", "name": "A", "deviceID": "d", "online": "no"})")
                                    << "groups[0].channels[0].online: neither true nor false";
        // The number is the largest a 32-bit int holds, so it is read as a number and refused only
        // as a channel's.
        QTest::newRow("too large") << channels(R"({"id": "a", "name": "A", "deviceID": "d", "no": 2147483647})")
                                   << "groups[0].channels[0].no: not a channel's number";
        QTest::newRow("unknown device") << channels(R"({"id": "a", "name": "A", "deviceID": "x: y"})")
                                        << "groups[0].channels[0]: no device \"x: y\"";
        // The names differ and the IDs don't, so the ID alone decides, and the message gives the
        // index of the later channel.
        QTest::newRow("twice") << channels(R"({"id": "a", "name": "A", "deviceID": "d"},
                                              {"id": "a", "name": "B", "deviceID": "d"})")
                               << "groups[0].channels[1]: a second \"a\"";
    }
    void brokenFile()
    {
        // A refused document must change nothing: door comes from init() and has to be found after
        // every row.
        QFETCH(QByteArray, json);
        QTEST(LoadSite(json), "error");
        QVERIFY(m_site->FindCamera("door")); // the site is as before
    }

    void removedElementsStayAlive()
    {
        // Callers may hold these pointers for longer than the site holds the elements. A removed
        // camera must stay readable, but offline and refused by a preview with 17 4514. The
        // pointer is passed to preview() because a lookup by ID finds nothing any more.
        kest7310::ICamera* door = m_site->FindCamera("door");
        kest7310::ICamera* desk = m_site->FindCamera("desk");
        m_site->RemoveCamera("door");
        QVERIFY(!m_site->FindCamera("door"));
        QCOMPARE(door->GetName(), std::string("Door"));
        QVERIFY(!door->IsOnline());
        QCOMPARE(preview("door", door), QString("17 4514"));

        // Replacing the whole site must spare old pointers just as removing one camera does.
        QCOMPARE(LoadSite("{}"), QString()); // another site
        QVERIFY(!desk->IsOnline());
        QCOMPARE(preview("desk", desk), QString("17 4514"));
    }

    void elementsAreFoundByTheirPlaces()
    {
        // Joins the names in the order the site returns them, so the comparisons below check order
        // as well as membership.
        const auto names = [this](kest7310::ElementType type, const char* group) {
            QString names;
            for (const kest7310::IElement* element : m_site->Elements(type, group))
                names += QString::fromStdString(element->GetName()) + ' ';
            return names.trimmed();
        };
        const auto add = [this](const char* id, const char* name, const char* group, int no, auto type) {
            site::Channel channel;
            channel.id = id;
            channel.name = name;
            channel.groupID = group;
            channel.deviceID = "recorder";
            channel.no = no;
            channel.type = type;
            m_site->AddCamera(channel);
        };
        m_site->Add({{"yard", "Yard"}}, {});
        // Ear and Gate share number 7 on the same device. A search by device and number must give
        // the camera, not the audio element.
        add("ear", "Ear", "hall", 7, kest7310::AudioElement);
        add("gate", "Gate", "yard", 7, kest7310::CameraElement);
        add("lift", "Lift", "hall", 8, kest7310::CameraElement);
        QCOMPARE(names(kest7310::CameraElement, "hall"), QString("Door Desk Lift"));
        QCOMPARE(names(kest7310::AudioElement, "hall"), QString("Ear"));
        QCOMPARE(m_site->FindCamera("recorder", 7)->GetID(), std::string("gate")); // and not what hears
        // Door and Desk from init() plus the three added here, of both types and in both groups.
        QCOMPARE(m_site->ElementsOf("recorder").size(), size_t(5));

        // One call takes the IDs of a camera and of a group alike. Gate then comes back under its
        // old ID with another group and number: it is listed last in the hall, and its old number
        // 7 leads to no camera, though Ear still has it.
        m_site->Remove({"door", "yard"});
        add("gate", "Gate", "hall", 9, kest7310::CameraElement); // it has moved
        QCOMPARE(names(kest7310::CameraElement, "hall"), QString("Desk Lift Gate"));
        QCOMPARE(names(kest7310::CameraElement, "yard"), QString());
        QVERIFY(!m_site->FindCamera("recorder", 7));
        QCOMPARE(m_site->FindCamera("recorder", 9)->GetParentID(), std::string("hall"));
    }

    void offline()
    {
        // A camera's own state touches only that camera, while the device's state reaches all that
        // depends on it: desk fails once the recorder is off and works again when it is back,
        // without being switched itself.
        m_site->SetOnline("door", false);
        QCOMPARE(preview("door"), QString("50 7"));
        QCOMPARE(preview("desk"), QString("done"));
        m_site->SetOnline("recorder", false);
        QCOMPARE(preview("desk"), QString("50 7"));
        QVERIFY(!m_site->Apply("Login", "recorder"));
        m_site->SetOnline("recorder", true);
        QVERIFY(m_site->Apply("Login", "recorder"));
        QCOMPARE(preview("desk"), QString("done"));
    }

    void faultsToOrder()
    {
        // The fields are the call, the element, the delay in milliseconds, the error and how many
        // times it strikes. With 2 here, the third preview succeeds.
        m_site->AddFault({"StartPreview", "door", 0, {50, 23}, 2});
        QStringList calls;
        for (int call = 0; call < 3; ++call) calls << preview("door");
        QCOMPARE(calls, QStringList({"50 23", "50 23", "done"}));

        // An empty call name matches any call, and an empty error only delays. Two logins at 40 ms
        // each make at least 80 ms.
        m_site->AddFault({"", "desk", 40, {}}); // late, until cleared
        QElapsedTimer timer;
        timer.start();
        QVERIFY(m_site->Apply("Login", "desk"));
        QVERIFY(m_site->Apply("Login", "desk"));
        QVERIFY(timer.elapsed() >= 80);

        // Asking for idle faults also clears them all, so the delay on desk is gone from here on.
        QCOMPARE(idleFaults(), QString());
        // A fault for Login doesn't touch a preview, so it stays idle and is the one named below.
        // The fault for any call at any element does strike, and is gone after idleFaults(), as
        // the last preview shows.
        m_site->AddFault({"Login", "", 0, {50, 1}});
        QCOMPARE(preview("desk"), QString("done"));
        m_site->AddFault({"", "", 0, {50, 2}});
        QCOMPARE(preview("desk"), QString("50 2"));
        QCOMPARE(idleFaults(), QString("Login at "));
        QCOMPARE(preview("desk"), QString("done"));
    }
};

QTEST_GUILESS_MAIN(SiteTest)
#include "SiteTest.moc"
