/*
 * Paints scenes for simulated cameras and checks two things: that a scene tells of each area it
 * has changed, and that people who were seen appear in the film at the right time. The first test
 * keeps a copy of the picture, updated just where the scene reports a change, and compares it with
 * the scene's own. The others put a magenta figure into a photograph, hand it over as an alarm or
 * as visits, and measure in pixels how tall it is in the film at a given moment.
 */
#include "Linkspan/DeviceControl.h"
#include "JSONStruct/Alarm/IntelAlarm.h"
#include "Livecast/MakeScene.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Site/Sightings.h"
#include "Support/LoadSite.h"
#include <QBuffer>
#include <QPainter>
#include <QTemporaryDir>
#include <QTest>

class SceneTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    const QSize m_size{640, 360};
    // The moment that is painted, not the clock: each show moves it on by 40 ms.
    QDateTime m_now = QDateTime::currentDateTime();
    std::unique_ptr<Livecast::Scene> m_scene;
    QImage m_shown; // as it is on a window, which only copies what has changed

    // Brings the picture up to date. False: something has changed that the scene didn't tell of.
    bool show()
    {
        m_now = m_now.addMSecs(40);
        const QRegion changed = m_scene->Paint(m_size, m_now);
        if (m_shown.isNull()) m_shown = QImage(m_size, QImage::Format_RGB32);
        QPainter painter(&m_shown);
        // Only the reported areas are copied. If the scene leaves one out, old pixels stay in the
        // copy and the comparison below fails.
        for (const QRect& area : changed) painter.drawImage(area.topLeft(), m_scene->GetPicture(), area);
        painter.end();
        return m_shown == m_scene->GetPicture();
    }

    static QImage paintPerson() // in the hall, with the face at .495, .51
    {
        QImage scene = QImage(":/Livecast/hall.jpg").scaled(1920, 1080);
        // The figure is 90 wide and 420 tall and has its top at 540. The face at .495, .51 is at
        // pixel 950, 551, just inside it.
        QPainter(&scene).fillRect(920, 540, 90, 420, Qt::magenta);
        return scene;
    }
    // Counts the rows with at least one magenta pixel. The limits leave room for what JPEG and
    // scaling do to the colour. At its original size the figure would take 420 * 360 / 1080 = 140
    // rows.
    int findHeight(const QDateTime& time) // of the person in the film, in pixels
    {
        m_scene->Paint(m_size, time);
        const QImage& film = m_scene->GetPicture();
        int rows = 0;
        for (int y = 0; y < film.height(); ++y) {
            bool isSeen = false;
            for (int x = 0; x < film.width() && !isSeen; ++x) {
                const QColor colour = film.pixelColor(x, y);
                isSeen = colour.red() > 200 && colour.blue() > 200 && colour.green() < 90;
            }
            rows += isSeen;
        }
        return rows;
    }

private slots:
    void changesAreTold_data()
    {
        QTest::addColumn<QString>("camera");
        QTest::newRow("one camera") << "door";
        QTest::newRow("all cameras of a recorder") << "all";
    }
    void changesAreTold()
    {
        QFETCH(QString, camera);
        QCOMPARE(LoadSite(R"({"devices": [{"id": "station", "name": "Station", "access": {"doors": [
              {"id": "d", "name": "Street"}]}}],
          "groups": [{"id": "hall", "name": "Hall", "channels": [
            {"id": "door", "name": "Entrance", "deviceID": "station", "no": 1},
            {"id": "yard", "name": "Yard", "deviceID": "station", "no": 2},
            {"id": "all", "name": "All", "deviceID": "station", "no": 90, "kind": 2}]}]})"),
            QString());
        const int station = m_site->GetLogin("station");
        m_shown = {};
        m_scene = Livecast::MakeScene(camera.toStdString(), "Entrance");
        // The very first picture must be reported completely, because the copy starts with
        // undefined pixels.
        for (int picture = 0; picture < 5; ++picture) QVERIFY(show());

        const auto looksDifferent = [&](const std::function<bool()>& change) { // compared at one moment
            m_now = QDateTime::currentDateTime();                              // later it would be the past
            if (!show()) return false;
            const QImage before = m_shown;
            // Takes back the step that the next show makes, so both pictures are painted for the
            // same moment and a difference can come only from the change.
            m_now = m_now.addMSecs(-40);
            return change() && show() && m_shown != before;
        };
        // The counterpart to all that follows: without a change nothing may differ, or the tests
        // below would pass for the wrong reason.
        QVERIFY(!looksDifferent([] { return true; }));
        protocol::ResourceControl control;
        control.command = "ALWAYSOPEN";
        QVERIFY(looksDifferent([&] { return linkspan::DialLogComm::resourceControlGateway(control, "station"); }));
        // Switching on and switching off must each be visible, so both calls are compared with the
        // picture just before them.
        QVERIFY(looksDifferent([&] { return NET_DVR_AlarmHostAssistantControl(station, 4, 1, 1); }));
        QVERIFY(looksDifferent([&] { return NET_DVR_AlarmHostAssistantControl(station, 4, 1, 0); }));
        char block[76]{}; // enlarges the first one
        block[12] = 1;
        const auto enlarge = [&] { return NET_DVR_SetDVRConfig(station, 1106, 90, block, sizeof block); };
        // The block goes to number 90, the channel that shows all cameras. The single camera has
        // number 1, and its picture must stay as it was.
        QCOMPARE(looksDifferent(enlarge), camera == "all");
        block[12] = 0;
        QCOMPARE(looksDifferent(enlarge), camera == "all");
    }

    void whoeverHasRaisedAnAlarmIsInItsFilm()
    {
        QCOMPARE(LoadHall(R"({"id": "lobby", "name": "Lobby"})"), QString());
        QBuffer file;
        QVERIFY(paintPerson().save(&file, "JPG", 90));
        protocol::IntelAlarmInfoStruct alarm;
        alarm.IntelAlarmFaceInfoList.emplace_back();
        protocol::AlarmPictureInfo& picture = alarm.IntelAlarmFaceInfoList[0].bkPic;
        picture.picBinary->data = file.data().toStdString();
        // Position and size are fractions of the picture: in 1920x1080 the face is about 29 by 40
        // pixels.
        picture.PictureRectList = {{.495, .51, .015, .037}};
        site::AddSightings("lobby", alarm);
        // Taken before the wait, so that it is close to the moment of the alarm.
        const QDateTime now = QDateTime::currentDateTime();
        QTest::qWait(1100); // until then the picture is live

        m_scene = Livecast::MakeScene("lobby", "Lobby");
        m_scene->Paint(m_size, now.addDays(-1)); // the first picture has nobody
        // The person comes closer: ten seconds before the alarm the figure is smaller, and a
        // minute before it isn't there at all.
        const int nearer = findHeight(now), farther = findHeight(now.addSecs(-10));
        QVERIFY(nearer > 60);
        QVERIFY(farther > 20 && farther < nearer);
        QCOMPARE(findHeight(now.addSecs(-60)), 0);
    }

    void earlierVisitsAreInTheirFilms()
    {
        const QTemporaryDir folder;
        QVERIFY(paintPerson().save(folder.filePath("scene.jpg"), "JPG", 90));
        const auto write = [&](const char* name, const QByteArray& json) {
            QFile file(folder.filePath(name));
            return file.open(QIODevice::WriteOnly) && file.write(json) == json.size();
        };
        // A piece from the middle of an object, used for both visitors below. It gives the number
        // of visits but not their times.
        const QByteArray pictures = R"("visits": 6, "pictures": [{"cameras": "lobby", "face": "face.jpg",
            "scene": "scene.jpg", "rect": {"x": 0.495, "y": 0.51, "width": 0.015, "height": 0.037}}])";
        QVERIFY(write("visitors.json",
            R"({"visitors": [{"id": "ada", )" + pictures + R"(}, {"id": "tomas", )" + pictures + "}]}"));
        QVERIFY(write("site.json", R"({"visitors": "visitors.json", "devices": [{"id": "recorder", "name": "Recorder"}],
            "groups": [{"id": "hall", "name": "Hall", "channels": [
              {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1},
              {"id": "lobby", "name": "Lobby", "deviceID": "recorder", "no": 2}]}]})"));
        QString error;
        QVERIFY2(m_site->Load(folder.filePath("site.json"), &error), qPrintable(error));

        m_scene = Livecast::MakeScene("lobby", "Lobby");
        m_scene->Paint(m_size, m_now.addYears(-1)); // the first picture has nobody
        int visits = 0;
        // The times are set when the site is loaded, so they are read back from the recorder's
        // store instead of being written down here.
        for (const site::Visitor& visitor : m_site->Get<site::FaceStore>("recorder").visitors.people)
            for (const site::Visit& visit : visitor.visits) {
                const QDateTime time = QDateTime::fromString(QString::fromStdString(visit.time), Qt::ISODate);
                // At the time of each visit the figure must fill more than 60 of the 360 rows.
                QVERIFY2(findHeight(time) > 60, visit.time.c_str());
                ++visits;
            }
        // Two visitors with six visits each. This also fails if the loops had nothing to go
        // through.
        QCOMPARE(visits, 12);
        // A year earlier nobody is there, so the magenta counted above isn't part of the empty
        // scene.
        QCOMPARE(findHeight(m_now.addYears(-1)), 0);
    }
};

QTEST_MAIN(SceneTest)
#include "SceneTest.moc"
