// Cameras that turn: how they move, what they keep, and how a call to them can go wrong.
#include "Livecast/MakeScene.h"
#include "Livecast/Panorama.h"
#include "Livecast/PtzStream.h"
#include "Site/Dome.h"
#include "Site/Walkers.h"
#include "Support/LoadSite.h"
#include <QTest>
#include <cmath>
#include <cstring>
#include <thread>

using namespace std::chrono_literals;
using site::Dome;
using site::View;

static bool IsAt(const View& view, const View& wanted, double degrees = .01)
{
    return std::abs(site::TurnTo(view.pan, wanted.pan)) <= degrees && std::abs(view.tilt - wanted.tilt) <= degrees
        && std::abs(view.zoom - wanted.zoom) <= degrees;
}

struct Clockwork : Dome { // with a time of its own
    Clockwork() { Advance(now); }
    View After(std::chrono::milliseconds time)
    {
        Advance(now += time);
        return Look().view;
    }
    Time now = std::chrono::system_clock::now();
};

class DomeTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    Livecast::CPTZCtrlStream m_stream;

    static View Position(const char* id = "dome") { return site::FindLook(id)->view; }

private slots:
    void init()
    {
        QCOMPARE(LoadHall(R"(
            {"id": "fixed", "name": "Overview", "no": 2,
                "dome": {"pan": 300, "tilt": 20, "turns": "dome"}},
            {"id": "dome", "name": "Dome", "hostPresets": ["Docks", "Park"], "dome": {
                    "lacks": ["ResetLens"],
                    "presets": [{"no": 1, "name": "Docks", "pan": 200, "tilt": 10, "zoom": 3}]},
                "abilities": {"PTZAbility": {"preset": {"count": 8, "ownNameTable": true}, "pattern": {"max": 4}}}})"),
            QString());
        m_stream.SetStream(m_site->FindCamera("dome"));
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void onlyAStopOrALimitEndsAMovement()
    {
        Clockwork dome;
        dome.Steer(PtzCommand::Right, false, 2);
        QVERIFY(IsAt(dome.After(1s), {{20, 0}, 1}));
        dome.Steer(PtzCommand::ZoomIn, false, 7); // beside it, and from then on it turns more slowly
        const double faster = dome.After(10s).pan;
        QVERIFY(faster < 70);
        QCOMPARE(dome.Look().view.zoom, 8.);
        dome.Steer(PtzCommand::Up, true, 1); // halts pan and tilt, whatever was started
        dome.Steer(PtzCommand::DownRight, false, 7);
        QCOMPARE(dome.After(55s).tilt, 90 * std::min(1., 55 * 70 / 8. / 90));
        QCOMPARE(dome.After(55s).tilt, 90.);
        dome.Steer(PtzCommand::Scan, false, 3);
        const double before = dome.After(0s).pan;
        QVERIFY(dome.After(1s).pan != before);
        dome.Steer(PtzCommand::ZoomOut, false, 3); // any other start ends the scan
        dome.Steer(PtzCommand::ZoomOut, true, 3);
        QCOMPARE(dome.After(1s).pan, dome.After(1s).pan);
    }

    void aPatrolWaitsForWhoeverSteers()
    {
        Clockwork dome;
        dome.presets = {{1, {{{90, 10}, 2}, {}}}, {2, {{{350, 30}, 1}, {}}}};
        dome.patrols[3] = {{1, 2, 40}, {7, 9, 40}, {2, 3, 40}}; // nobody has set preset 7
        dome.patrols[2] = {{7, 9, 40}};
        QVERIFY(!dome.Patrol(1) && !dome.Patrol(2));
        QVERIFY(dome.Patrol(3));
        const View first{{90, 10}, 2}, second{{350, 30}, 1};
        QVERIFY(IsAt(dome.After(2s), first));
        QVERIFY(IsAt(dome.After(400ms), first));
        QVERIFY(IsAt(dome.After(2500ms), second));
        dome.Steer(PtzCommand::Left, false, 7);
        QVERIFY(IsAt(dome.After(2s), {{210, 30}, 1}, .1));
        dome.Steer(PtzCommand::Left, true, 7);
        QVERIFY(IsAt(dome.After(1s), second)); // it pulls the camera away
        dome.patrols[3] = {{1, 2, 40}};        // by somebody who sees it run
        QVERIFY(IsAt(dome.After(8s), first));
        dome.StopRound("Patrol 3");
        QVERIFY(IsAt(dome.After(20s), first));
    }

    void aPatternIsRepeatedAsItWasSteered()
    {
        Clockwork dome;
        dome.Record(2);
        dome.Steer(PtzCommand::Right, false, 3);
        const View corner = dome.After(2s);
        dome.Steer(PtzCommand::Right, true, 3);
        dome.Steer(PtzCommand::Down, false, 2);
        const View end = dome.After(1s);
        dome.Steer(PtzCommand::Down, true, 2);
        dome.Record(0);
        dome.Turn({{0, 0}, 1});
        dome.After(5s);
        QVERIFY(dome.Pattern(2));
        QVERIFY(IsAt(dome.After(2s), corner, 2));
        QVERIFY(IsAt(dome.After(950ms), end, 2));
    }

    void lateAndRefused_data()
    {
        QTest::addColumn<int>("delayMs");
        QTest::addColumn<int>("code");
        QTest::addColumn<bool>("onlyAnswer");
        QTest::addColumn<bool>("isDone");
        QTest::addColumn<bool>("standsStill");
        QTest::newRow("obeys") << 0 << 0 << false << true << true;
        QTest::newRow("late") << 200 << 0 << false << true << true;
        QTest::newRow("answers late") << 200 << 0 << true << true << true;
        QTest::newRow("refuses") << 0 << 10 << false << false << false;
        QTest::newRow("obeys, but the answer is lost") << 200 << 10 << true << false << true;
    }
    void lateAndRefused() // a stop
    {
        QFETCH(int, delayMs);
        QFETCH(int, code);
        QFETCH(bool, onlyAnswer);
        QVERIFY(m_stream.Control(PtzCommand::Right, false, 7));
        m_site->AddFault({"ControlStop", "dome", delayMs, {code ? 50 : 0, code}, 1, onlyAnswer});
        const auto begin = std::chrono::system_clock::now();
        QTEST(m_stream.Control(PtzCommand::Right, true, 7), "isDone");
        const auto end = std::chrono::system_clock::now();
        QVERIFY(end - begin >= delayMs * 1ms);
        QCOMPARE(Fundo::Error::GetLastError().code, code);

        const auto orders = m_site->Get<Dome>("dome").orders;
        QCOMPARE(orders.size(), size_t(2));
        QCOMPARE(orders[1].call, "ControlStop");
        QVERIFY(onlyAnswer ? orders[1].time - begin < 100ms : end - orders[1].time < 100ms);
        const View stopped = Position();
        std::this_thread::sleep_for(20ms);
        QFETCH(bool, standsStill);
        QCOMPARE(IsAt(Position(), stopped, 0), standsStill);
    }

    void whatACameraDoesNotKnow()
    {
        QVERIFY(!m_stream.ResetLens());
        QCOMPARE(Fundo::Error::GetLastError().code, 23);
        QVERIFY(!m_stream.Preset(PtzCommand::CallPreset, 5));               // not set
        QVERIFY(!m_stream.Control("session", PtzCommand::Right, false, 1)); // not in the cloud
        m_stream.SetStream(m_site->FindCamera("fixed"));
        QVERIFY(!m_stream.Control(PtzCommand::Right, false, 1));
    }

    void renamingLeavesThePosition()
    {
        QVERIFY(m_stream.Control(PtzCommand::Right, false, 1));
        std::this_thread::sleep_for(10ms);
        QVERIFY(m_stream.Control(PtzCommand::Right, true, 1));
        QVERIFY(m_stream.Preset(PtzCommand::SetPreset, 2));
        const View stored = m_site->Get<Dome>("dome").presets[2].view;

        std::vector<NET_DVR_PRESET_NAME> records(300);
        QVERIFY(m_stream.GetPresetName(records.data(), 300, false));
        QCOMPARE(records[0].name, "Docks");
        const std::string name = "Gate/Ф, " + std::string(23, 'x'); // fills the field
        QCOMPARE(name.size(), sizeof records[1].name);
        std::memcpy(records[1].name, name.data(), name.size());
        QVERIFY(m_stream.SetPresetName(&records[1], 1));
        const Dome::Preset renamed = m_site->Get<Dome>("dome").presets[2];
        QCOMPARE(renamed.name, name);
        QVERIFY(IsAt(renamed.view, stored, 0));
    }

    void aPatrolThatIsLongerThanItsRecord()
    {
        m_site->Change<Dome>("dome", [](Dome& dome) { dome.patrols[1].assign(1000, {7, 2, 40}); });
        struct {
            NET_DVR_CRUISEPOINT_V50 patrol;
            std::array<uint8_t, 12000> behind;
        } memory{};
        QVERIFY(m_stream.getCruise(memory.patrol, 1, 0));
        QCOMPARE(int(memory.patrol.points[255].presetNo), 7);
        QCOMPARE(int(memory.patrol.reserved[0]), 0);
        QVERIFY(memory.behind == decltype(memory.behind)());
    }

    void aFramedPartFillsThePicture_data()
    {
        QTest::addColumn<QRect>("frame"); // in 1/255, from its first corner to its last
        QTest::addColumn<double>("zoom");
        QTest::newRow("area") << QRect(QPoint(153, 51), QPoint(204, 102)) << 5.;
        QTest::newRow("point") << QRect(QPoint(200, 30), QPoint(200, 30)) << 1.;
        QTest::newRow("upwards") << QRect(QPoint(20, 240), QPoint(122, 189)) << 2.5;
    }
    void aFramedPartFillsThePicture()
    {
        QFETCH(QRect, frame);
        const QPointF middle = QPointF(frame.topLeft() + frame.bottomRight()) / 2 / 255;
        const site::Direction wanted = site::LookThrough(Position(), middle.x(), middle.y());
        const NET_DVR_POINT_FRAME sent{frame.left(), frame.top(), frame.right(), frame.bottom(), 0};
        QVERIFY(m_stream.SelZoomIn(&sent));
        QFETCH(double, zoom);
        QTRY_VERIFY(IsAt(Position(), {wanted, zoom}));
    }

    void aFixedCameraTurnsTheDome()
    {
        m_stream.SetStream(m_site->FindCamera("fixed"));
        const site::Direction wanted = site::LookThrough(Position("fixed"), .3, .6);
        QVERIFY(m_stream.ManualTrack(.2f, .5f, .4f, .7f, 1));
        QTRY_VERIFY(IsAt(Position(), {wanted, 5}, .01));
        QVERIFY(IsAt(Position("fixed"), {{300, 20}, 1}));
        const NET_DVR_POINT_FRAME frame{0, 0, 100, 100, 0};
        QVERIFY(!m_stream.SelZoomIn(&frame)); // it doesn't turn itself
    }

    void whoeverIsFramedIsFollowed()
    {
        Clockwork dome;
        const auto find = [&] {
            return site::FindWalkers(std::chrono::duration<double>(dome.now.time_since_epoch()).count())[2];
        };
        dome.Place({find().middle, 1});
        QVERIFY(!dome.Follow(0, 0, .01, .01));
        QVERIFY(dome.Follow(.5, .55, .5, .55)); // a click on the legs
        dome.Place({find().middle, 1});
        QVERIFY(dome.Follow(.45, .45, .55, .55));
        for (int i = 0; i < 5; ++i) {
            dome.After(3s);
            const auto place = site::Project(dome.Look().view, find().middle);
            QVERIFY(std::abs(place.x - .5) < .02 && std::abs(place.y - .5) < .02);
        }
    }

    void whoeverIsInThePictureIsATarget()
    {
        const int64_t now = 1800000001;
        const auto scene = Livecast::MakeScene("dome", "Dome");
        scene->Paint({320, 180}, QDateTime::fromSecsSinceEpoch(now));
        const std::vector<Livecast::Seen> seen = scene->GetSeen();
        size_t count = 0;
        for (const site::Walker& walker : site::FindWalkers(now)) {
            const auto middle = site::Project(Position(), walker.middle);
            if (!middle.isAhead || !QRectF(0, 0, 1, 1).contains(middle.x, middle.y)) continue;
            ++count;
            QVERIFY(std::any_of(seen.begin(), seen.end(),
                [&](const Livecast::Seen& each) { return each.area.contains(middle.x, middle.y); }));
        }
        QVERIFY(count > 0 && count <= seen.size());
    }

    void thePastStaysAsItWas()
    {
        Clockwork dome;
        dome.Place({{40, 10}, 1});
        const auto start = dome.now;
        dome.After(10min);
        dome.Steer(PtzCommand::Right, false, 2);
        dome.After(3s);
        dome.Steer(PtzCommand::Right, true, 2);
        dome.After(1h);
        dome.Turn({{200, 50}, 4});
        dome.After(1h);
        QVERIFY(IsAt(dome.LookBack(start - 24h), {{40, 10}, 1}));
        QVERIFY(IsAt(dome.LookBack(start + 10min), {{40, 10}, 1}));
        QVERIFY(IsAt(dome.LookBack(start + 10min + 1550ms), {{71, 10}, 1}, .5));
        QVERIFY(IsAt(dome.LookBack(start + 1h), {{100, 10}, 1}));
        QVERIFY(IsAt(dome.LookBack(start + 2h), {{200, 50}, 4}));

        const QDateTime now = QDateTime::currentDateTime();
        const auto film = [](const QDateTime& time) {
            const auto scene = Livecast::MakeScene("dome", "Dome");
            scene->Paint({320, 180}, time);
            return scene->GetPicture();
        };
        const auto compare = [](const QImage& a, const QImage& b) { // how many pixels differ
            int count = 0;
            for (int y = 0; y < a.height(); ++y)
                for (int x = 0; x < a.width(); ++x) count += std::abs(qGray(a.pixel(x, y)) - qGray(b.pixel(x, y))) > 20;
            return count;
        };
        const QImage yesterday = film(now.addDays(-1));
        m_site->Change<Dome>("dome", [](Dome& moved) { moved.Turn({{90, 40}, 2}); });
        QTRY_VERIFY(IsAt(Position(), {{90, 40}, 2}));
        QVERIFY(compare(film(now.addDays(-1)), yesterday) < 20);
        QVERIFY(compare(film(now.addDays(1)), yesterday) > 2000); // live
    }

    void abilitiesComeWithTheLogin()
    {
        using Featurix::PTZAbility;
        PTZAbility ability;
        QVERIFY(PTZAbility::GetCachedAbility(ability, "recorder", "", 1));
        QCOMPARE(ability.preset.count, 8);
        QVERIFY(ability.preset.ownNameTable && ability.pattern.valid && !ability.patrol.valid);

        uint32_t error = 0;
        QVERIFY(!ability.isFixed);
        QVERIFY(PTZAbility::GetPTZAbility(ability, error, m_site->FindCamera("fixed")->GetUserID(0), 2));
        QVERIFY(ability.isFixed);
        m_site->SetOnline("recorder", false);
        QVERIFY(PTZAbility::GetCachedAbility(ability, "recorder", "", 1));
        QVERIFY(!PTZAbility::GetCachedAbility(ability, "recorder", "", 3)); // never asked
    }

    void namesThatTheHostKeeps()
    {
        kest7310::IPTZState* state = m_site->FindCamera("dome")->GetPTZState();
        QCOMPARE(state->GetPresetName(2), "Park");
        QCOMPARE(state->GetPresetName(3), "");
        state->SetCloudPreset("Mast", 4, 1001);
        state->SetCloudPreset("Pole", 4, 1002);
        QCOMPARE(state->GetCloudPresetIndex("Mast"), 0u); // free again
        QCOMPARE(state->GetCloudPresetIndex("Pole"), 1002u);
    }

    void straightDown() // where all directions meet: half a turn shows the same picture upside down
    {
        QImage down(320, 180, QImage::Format_RGB32), turned = down;
        Livecast::PaintPanorama(down, site::ToLens({{0, 90}, 1}));
        Livecast::PaintPanorama(turned, site::ToLens({{180, 90}, 1}));
        const QImage back = turned.mirrored(true, true);
        double difference = 0;
        for (int y = 1; y < 180; ++y)
            for (int x = 1; x < 320; ++x)
                difference += std::abs(qGray(down.pixel(x, y)) - qGray(back.pixel(x - 1, y - 1)));
        QVERIFY2(difference / (320 * 180) < 3, qPrintable(QString::number(difference / (320 * 180))));
    }
};

QTEST_MAIN(DomeTest)
#include "DomeTest.moc"
