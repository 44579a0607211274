/*
 * Loads alarm descriptions from JSON files, raises them for the cameras of a simulated site and
 * checks what reaches the client's alarm signal. A slot connected once in initTestCase() copies
 * each alarm into m_alarms; alarms arrive through the event loop, so the tests wait for the
 * expected number before they read the list. init() loads a small site, writes two alarms with
 * their pictures to a new folder and empties the list. The later tests load the site and the
 * alarms that lie next to the test program instead and check that these agree with each other.
 */
#include "Hubstore/AlarmEvent.h"
#include "Hubstore/Hubstore.h"
#include "Site/AlarmSource.h"
#include "Site/FaceStore.h"
#include "Site/Recordings.h"
#include "Support/LoadSite.h"
#include <QDir>
#include <QImageReader>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTemporaryDir>
#include <QTest>
#include <QThread>

using hubstore::IntelAlarmEventInfo;

class AlarmSourceTest : public QObject {
    Q_OBJECT

    std::vector<IntelAlarmEventInfo> m_alarms;
    std::unique_ptr<QTemporaryDir> m_folder;

    void write(const QString& name, const QByteArray& content) const
    {
        QFile file(m_folder->filePath(name));
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write(content);
    }

    // Walks through the whole JSON tree. toArray() and toObject() give something empty for a value
    // of another type, so no type has to be asked for and plain values end the recursion. The
    // count is shared by all levels and grows for each object with a "url".
    static void checkPictures(const QJsonValue& value, const QDir& folder, int& count)
    {
        for (const QJsonValue& item : value.toArray()) checkPictures(item, folder, count);
        const QJsonObject object = value.toObject();
        for (const QJsonValue& member : object) checkPictures(member, folder, count);
        if (!object.contains("url")) return;
        ++count;
        const QString url = object["url"].toString();
        QVERIFY2(QImageReader(folder.filePath(url)).size().isValid(), qPrintable(url));
        for (const QJsonValue& rect : object["PictureRectList"].toArray()) {
            const double x = rect["x"].toDouble(), y = rect["y"].toDouble();
            const double width = rect["width"].toDouble(), height = rect["height"].toDouble();
            // Frames are given in parts of the picture, from 0 to 1: x 0.25 with width 0.125 ends
            // at 0.375 and fits. Frames of a hundredth or less in width or height are refused as
            // well.
            QVERIFY2(
                x >= 0 && y >= 0 && width > .01 && height > .01 && x + width <= 1 && y + height <= 1, qPrintable(url));
        }
    }

private slots:
    void initTestCase()
    {
        // Connected once for all tests, as a second connection would enter each alarm twice. The
        // slot has to run on the thread of the test, because m_alarms has no lock, and it keeps a
        // copy, so the alarm object need not outlive the call.
        connect(Fundo::CSingleton<hubstore::AlarmTransfer>::Instance(), &hubstore::AlarmTransfer::signalAlarmEventInfo,
            this, [this](void* alarm) {
                QCOMPARE(QThread::currentThread(), thread());
                m_alarms.push_back(static_cast<hubstore::IAlarmEvent*>(alarm)->GetAlarmEventInfo());
            });
    }

    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "hall", "name": "Main hall"},
            {"id": "old", "name": "Old hall", "online": false},
            {"id": "road", "name": "Ring road"})"),
            QString());
        m_folder = std::make_unique<QTemporaryDir>();
        // These are plain words, not pictures: the source passes the bytes on without decoding
        // them, and the tests can compare them as text.
        write("face.jpg", "a face");
        write("scene.jpg", "a hall");
        write("photo.jpg", "a photo");
        // "cameras" is a pattern that ignores case: HALL fits the names of both halls. It chooses
        // cameras for stream(), while Raise() takes the camera it is given.
        write("match.json", R"({"eventType": 100103, "cameras": "HALL", "alarm": {"FaceContrast": {
            "SnapFace": {"age": 40, "Sex": 2, "SubPic": {"url": "face.jpg"}, "bkPic": {"url": "scene.jpg",
                "PictureRectList": [{"x": 0.25, "y": 0.5, "width": 0.125, "height": 0.25}]}},
            "Similarity": 0.9, "IntelAlarmPeopleInfo": {"Name": "Lena", "Pic": {"url": "photo.jpg"}}}}})");
        write("car.json", R"({"eventType": 100501, "cameras": "road", "alarm": {"IntelAlarmVehicleInfoList":
            [{"Plate": "AB 12", "bkPic": {"url": "scene.jpg"}, "PlatebkPic": {"url": "scene.jpg"}}]}})");
        m_alarms.clear();
    }

    void arrivesWithEverything()
    {
        site::AlarmSource source;
        QString error;
        QVERIFY2(source.Load(m_folder->path(), &error), qPrintable(error));
        QCOMPARE(source.Names(), QStringList({"car", "match"}));
        QVERIFY(!source.Raise("nobody", "hall"));
        QVERIFY(!source.Raise("match", "nowhere"));
        const qint64 before = QDateTime::currentSecsSinceEpoch();
        QVERIFY(source.Raise("match", "hall"));
        QVERIFY(source.Raise("match", "road"));
        QVERIFY(source.Raise("car", "road"));
        QTRY_COMPARE(int(m_alarms.size()), 3);

        const IntelAlarmEventInfo &first = m_alarms[0], &second = m_alarms[1];
        QCOMPARE(first.eventType, 100103);
        QCOMPARE(
            first.cameraID + ", " + first.cameraName + ", " + first.deviceID, std::string("hall, Main hall, recorder"));
        QCOMPARE(second.cameraID, std::string("road"));
        QVERIFY(first.alarmTime >= before && first.alarmTime <= QDateTime::currentSecsSinceEpoch());
        const auto& comparison = first.alarmInfo.FaceContrast;
        // The source varies the numbers of the file a little, so 0.9 and 40 are checked with some
        // room.
        QVERIFY(qAbs(comparison.Similarity - .9) < .05 && qAbs(comparison.SnapFace.age - 40) <= 2);
        QCOMPARE(comparison.IntelAlarmPeopleInfo.Name, std::string("Lena"));
        QCOMPARE(comparison.IntelAlarmPeopleInfo.Pic.picBinary->data, std::string("a photo"));
        QCOMPARE(comparison.SnapFace.SubPic.picBinary->data, std::string("a face"));
        QVERIFY(comparison.SnapFace.bkPic.PictureRectList.at(0) == protocol::PictureRect(.25, .5, .125, .25));
        // The end lies one second ahead so that alarms of the current second are inside. Those of
        // the road don't count for the hall.
        QCOMPARE(int(site::FindAlarmPictures("hall", before, QDateTime::currentSecsSinceEpoch() + 1).size()), 1);

        // What the saver notes about a picture belongs to one alarm, and there to all records that name it.
        const auto &own = comparison.SnapFace.bkPic.picBinary,
                   &other = second.alarmInfo.FaceContrast.SnapFace.bkPic.picBinary;
        QCOMPARE(other->data, own->data);
        // Two raised alarms must share neither the object nor the text buffer inside it, although
        // both come from scene.jpg.
        QVERIFY(other != own && other->data.data() != own->data.data());
        const auto& car = m_alarms[2].alarmInfo.IntelAlarmVehicleInfoList.at(0);
        // Within one alarm, two records that name the same file share one object.
        QCOMPARE(car.bkPic.picBinary, car.PlatebkPic.picBinary);
        QVERIFY(car.bkPic.picBinary != own);
    }

    void whoWasEnteredIsKnown()
    {
        write("stranger.json", R"({"eventType": 100506, "alarm": {"FaceContrast": {
            "SnapFace": {"SubPic": {"url": "face.jpg"}}}}})");
        write("visitor.json", R"({"eventType": 100112, "alarm": {"FaceContrast": {"Occurrences": 3,
            "SnapFace": {"SubPic": {"url": "photo.jpg"}}}}})");
        write("capture.json", R"({"eventType": 100101, "alarm": {
            "IntelAlarmFaceInfoList": [{"SubPic": {"url": "face.jpg"}}]}})");
        site::AlarmSource source;
        QString error;
        QVERIFY2(source.Load(m_folder->path(), &error), qPrintable(error));
        const auto raise = [&](const char* name) {
            m_alarms.clear();
            QVERIFY(source.Raise(name, "hall"));
            QTRY_COMPARE(int(m_alarms.size()), 1);
        };
        const auto enter = [](const char* name, const char* picture) {
            site::Site::Instance()->Change<site::FaceStore>("recorder", [&](site::FaceStore& faces) {
                const std::string xml = std::string("<person><name>") + name + "</name></person>";
                faces.libraries.push_back({"1", "Guests", "", {}, {{name, xml, picture}}});
            });
        };
        raise("stranger");
        QCOMPARE(m_alarms[0].eventType, 100506);
        // Somebody is in the library now, but with another picture, so the stranger stays one.
        enter("Bo", "another face");
        raise("stranger");
        QCOMPARE(m_alarms[0].eventType, 100506);

        enter("Ada", "a face");
        enter("Kim", "a photo");
        // The pictures of Ada and Kim equal those in the alarms. A stranger or a capture turns
        // into a match, 100103, while the visitor keeps its kind and just gets the name. The last
        // alarm shows Ada's picture, too, but its file already names Lena, and that stays.
        for (const auto& [alarm, eventType, name] : {std::tuple("stranger", 100103, "Ada"), {"capture", 100103, "Ada"},
                 {"visitor", 100112, "Kim"}, {"match", 100103, "Lena"}}) {
            raise(alarm);
            QCOMPARE(m_alarms[0].eventType, eventType);
            const protocol::IntelAlarmFaceContrastInfo& comparison = m_alarms[0].alarmInfo.FaceContrast;
            QCOMPARE(comparison.IntelAlarmPeopleInfo.Name, std::string(name));
            QVERIFY(comparison.Similarity > .8);
        }
    }

    void brokenFiles_data()
    {
        QTest::addColumn<QByteArray>("json");
        QTest::addColumn<QString>("reason");
        QTest::newRow("comma") << QByteArray("{\n\"eventType\": 1,\n}") << "line 3, column 2: object is missing after";
        QTest::newRow("no kind") << QByteArray("{}") << "eventType: missing";
        QTest::newRow("pattern") << QByteArray(R"({"eventType": 1, "cameras": "*"})") << "cameras: quantifier";
        QTest::newRow("no alarm") << QByteArray(R"({"eventType": 1})") << "alarm: not an object";
        QTest::newRow("no picture") << QByteArray(
            R"({"eventType": 1, "alarm": {"VCASmart": {"bkPic": {"url": "x.jpg"}}}})")
                                    << "x.jpg: No such file";
    }
    void brokenFiles()
    {
        QFETCH(QByteArray, json);
        QFETCH(QString, reason);
        site::AlarmSource source;
        QString error;
        QVERIFY(source.Load(m_folder->path(), &error));
        write("broken.json", json);
        // One broken file makes the whole loading fail, although match.json and car.json in the
        // same folder are fine.
        QVERIFY(!source.Load(m_folder->path(), &error));
        QVERIFY2(error.startsWith(m_folder->filePath("broken.json: ") + reason), qPrintable(error));
        QVERIFY(source.Raise("match", "hall")); // what was there before still is
    }

    void stream()
    {
        site::AlarmSource source;
        QString error;
        QVERIFY(source.Load(m_folder->path(), &error));
        // No loaded alarm is of kind 901, so there is nothing to send.
        QVERIFY(!source.Start(100, {{901, 1}}));
        QVERIFY(source.Start(100, {{100103, 3}, {100501, 1}}));
        QTest::qWait(1000);
        source.Stop();
        const int count = int(m_alarms.size());
        // At 100 a second, one second gives about 100 alarms. The lower bound leaves room for a
        // slow machine, the upper one for a single alarm more.
        QVERIFY2(count >= 60 && count <= 101, qPrintable(QString::number(count)));
        int matches = 0;
        for (const IntelAlarmEventInfo& alarm : m_alarms) {
            QCOMPARE(
                alarm.cameraID, std::string(alarm.eventType == 100103 ? "hall" : "road")); // the old one is offline
            matches += alarm.eventType == 100103;
        }
        // The shares 3 and 1 mean three quarters: 75 of 100, give or take 2. Kinds drawn purely by
        // chance would often stray further.
        QVERIFY(qAbs(matches - count * 3 / 4) <= 2);

        QTest::qWait(100);
        QCOMPARE(int(m_alarms.size()), count);
        QVERIFY(source.Start(.01, {}, 3)); // the first ones at once
        QTRY_COMPARE(int(m_alarms.size()), count + 3);
    }

    // The alarms that the client program brings along: what they frame lies in their pictures.
    void shippedAlarms()
    {
        site::AlarmSource source;
        QString error;
        const QDir folder(QCoreApplication::applicationDirPath() + "/alarms");
        QVERIFY2(source.Load(folder.path(), &error), qPrintable(error));
        for (const QString& name : source.Names()) {
            QFile file(folder.filePath(name + ".json"));
            QVERIFY(file.open(QIODevice::ReadOnly));
            int count = 0;
            checkPictures(QJsonDocument::fromJson(file.readAll()).object(), folder, count);
            QVERIFY2(count > 0, qPrintable(name));
        }
    }

    void aVisitorIsKnownByAnyCapture()
    {
        const QString folder = QCoreApplication::applicationDirPath();
        site::Site* const site = site::Site::Instance();
        QString error;
        QVERIFY2(site->Load(folder + "/site.json", &error), qPrintable(error));
        site::AlarmSource source;
        QVERIFY2(source.Load(folder + "/alarms", &error), qPrintable(error));
        // Unlike in whoWasEnteredIsKnown(), the entered picture is not the one in the alarm, so
        // equal bytes can't be what makes the person known.
        const std::string entered = site->Picture("noor-hall-6a.jpg"); // the alarm brings another picture
        QVERIFY(!entered.empty());
        site->Change<site::FaceStore>("dev-1", [&](site::FaceStore& faces) {
            // The shipped site has to have a library "staff" on "dev-1", as the pointer is used
            // without a check.
            faces.FindLibrary("staff")->persons.push_back({"new", "<person><name>Noor</name></person>", entered});
        });
        QVERIFY(source.Raise("stranger-noor", site->Cameras(site->Groups().at(0).id).at(0)->GetID()));
        QTRY_COMPARE(int(m_alarms.size()), 1);
        QCOMPARE(m_alarms[0].eventType, 100103);
        QCOMPARE(m_alarms[0].alarmInfo.FaceContrast.IntelAlarmPeopleInfo.FDname, std::string("Staff"));
    }

    void shippedVisitorsComeAtTheirOwnTimes()
    {
        QString error;
        QVERIFY2(site::Site::Instance()->Load(QCoreApplication::applicationDirPath() + "/site.json", &error),
            qPrintable(error));
        std::map<std::string, int> times;
        int visits = 0;
        for (const site::Device& device : site::Site::Instance()->Devices())
            for (const site::Visitor& visitor :
                site::Site::Instance()->Get<site::FaceStore>(device.id).visitors.people) {
                // Visits are listed from the newest to the oldest: each must be earlier than the
                // one before it, and the first earlier than now.
                QDateTime later = QDateTime::currentDateTime();
                for (const site::Visit& visit : visitor.visits) {
                    const QDateTime time = QDateTime::fromString(QString::fromStdString(visit.time), Qt::ISODate);
                    QVERIFY2(time < later && time.time().hour() >= 7 && time.time().hour() < 20, visit.time.c_str());
                    later = time;
                    // In an ISO time the hour begins at position 11 and the minute at 14, so
                    // 08:15:30 gives 15:30.
                    ++times[visit.time.substr(14, 5)]; // minutes and seconds
                    ++visits;
                }
            }
        QVERIFY(visits > 50);
        // No minute and second may make up a tenth of the visits: of 60, at most 5 may share one.
        // Times made by adding whole hours to one start would fail.
        for (const auto& [time, count] : times) QVERIFY2(count * 10 < visits, time.c_str());
    }

    void shippedDevicesKnowWhatTheirAlarmsTell()
    {
        const QString folder = QCoreApplication::applicationDirPath();
        QString error;
        QVERIFY2(site::Site::Instance()->Load(folder + "/site.json", &error), qPrintable(error));
        site::AlarmSource source;
        QVERIFY2(source.Load(folder + "/alarms", &error), qPrintable(error));
        // The shares add up to 8, so 200 alarms hold about 75 of each of the first two kinds and
        // 25 of each of the others.
        QVERIFY(source.Start(200, {{100103, 3}, {100510, 3}, {100112, 1}, {100117, 1}}));
        QTRY_VERIFY(m_alarms.size() >= 200);
        source.Stop();
        for (const IntelAlarmEventInfo& alarm : m_alarms) {
            const protocol::IntelAlarmFaceContrastInfo& comparison = alarm.alarmInfo.FaceContrast;
            const protocol::IntelAlarmPeopleInfo& person = comparison.IntelAlarmPeopleInfo;
            const std::string what = alarm.cameraName + ": " + person.Name;
            // A copy, which has to live as long as the library pointer taken from it below.
            site::FaceStore faces = site::Site::Instance()->Get<site::FaceStore>(alarm.deviceID);
            if (!person.Name.empty()) {
                const site::FaceLibrary* library = faces.FindLibrary(person.FDID);
                QVERIFY2(library && library->name == person.FDname, what.c_str());
                const auto isPerson = [&](const site::Person& known) {
                    return known.xml.find(person.Name) != std::string::npos;
                };
                QVERIFY2(std::any_of(library->persons.begin(), library->persons.end(), isPerson), what.c_str());
                // The similarity is a fraction and the threshold a percentage: 0.9 counts as 90.
                // Rounding keeps a product just below a whole number from losing a point.
                QVERIFY2(std::lround(comparison.Similarity * 100) >= person.FDThresh, what.c_str());
            }
            // A visitor who comes often is named in the comparison, one who comes seldom in LFPD;
            // Occurrences is 0 for the latter.
            const std::string& id =
                comparison.Occurrences ? comparison.RecordDataIndex : alarm.alarmInfo.LFPD.LFPDFacelibDataIndex;
            for (const site::Visitor& visitor : faces.visitors.people) {
                if (visitor.id != id) continue;
                QVERIFY(!visitor.visits.empty());
                QCOMPARE(visitor.visits[0].face, comparison.SnapFace.SubPic.url);
                if (!comparison.Occurrences) {
                    QVERIFY(visitor.visits.size() <= faces.visitors.seldom);
                    continue;
                }
                // Occurrences counts from the oldest visit, the list from the newest: the third of
                // 5 visits is at 5 - 3 = 2. Were the number greater than the list is long, the
                // index would wrap around and at() would throw.
                const site::Visit& visit = visitor.visits.at(visitor.visits.size() - size_t(comparison.Occurrences));
                QCOMPARE(visit.face, comparison.SnapFace.SubPic.url);
                const QDateTime time = QDateTime::fromString(QString::fromStdString(visit.time), Qt::ISODate);
                QCOMPARE(time.toSecsSinceEpoch(), int64_t(alarm.alarmTime));
            }
        }
    }
};

QTEST_GUILESS_MAIN(AlarmSourceTest)
#include "AlarmSourceTest.moc"
