// Whom the cards of an alarm show, and what they carry of the settings. AlarmIntakeTest tells which cards there are.
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "Quorvex/AlarmCards.h"
#include "Quorvex/FacesOfBodies.h"
#include <QScopedValueRollback>
#include <QTest>
#include <map>
#include <random>
#include <set>

using namespace quorvex;
using Settings = AttributeConfigInfo;

// Builds alarms in memory, has FindAlarmCards turn them into cards, and checks whose face, whose
// body and which settings the cards carry. One find gives a fixed alarm to tests of the settings.
// The other turns a list of people into faces, bodies and riders, with each person's name as the
// address of their pictures, so a card that mixes two people gives itself away. The test with the
// crowd goes around both and calls FindFacesOfBodies directly, with random frames.
class AlarmCardsTest : public QObject {
    Q_OBJECT

    // A person with a face, a rider and a car, with a phone near them unless there is none.
    static AlarmCards find(const Settings& settings, bool withPhone = true)
    {
        auto alarm = std::make_shared<hubstore::IntelAlarmEventInfo>();
        alarm->eventType = 100501;
        alarm->alarmInfo.IntelAlarmHumanInfoList.resize(1);
        alarm->alarmInfo.IntelAlarmHumanInfoList[0].MatchFace = true;
        alarm->alarmInfo.IntelAlarmNonMotorInfoList.resize(1);
        alarm->alarmInfo.IntelAlarmVehicleInfoList.resize(1);
        // The bool becomes a count: one phone for true, an empty list for false.
        alarm->alarmInfo.IntelAlarmMEFInfoList.resize(withPhone);
        return FindAlarmCards(alarm, settings);
    }

    // Places are shares of the picture. A person at x 0.3 and y 0 has a face from 0.4 to 0.5
    // across and a body from 0.3 to 0.6, so the middle of the face, at 0.45, lies within their own
    // body.
    struct Person {
        std::string name, scene;
        double x = 0; // in the scene
        bool hasFace = true, hasBody = true;
        double y = 0;
        bool rides = false;
    };
    static std::vector<CardContent> find(const std::vector<Person>& people, bool hasAddresses = true)
    {
        auto alarm = std::make_shared<hubstore::IntelAlarmEventInfo>();
        alarm->eventType = 100509;
        auto& faces = alarm->alarmInfo.IntelAlarmFaceInfoList;
        auto& bodies = alarm->alarmInfo.IntelAlarmHumanInfoList;
        auto& riders = alarm->alarmInfo.IntelAlarmNonMotorInfoList;
        // A scene is known either by its address or by its guid. Just one of them is filled, so
        // faces and bodies have to be brought together by whichever is there.
        const auto show = [&](auto& target, const Person& person, const protocol::PictureRect& place) {
            target.SubPic.url = person.name;
            (hasAddresses ? target.bkPic.url : target.bkPic.guid) = person.scene;
            target.bkPic.PictureRectList = {place};
        };
        for (const Person& person : people) {
            if (person.hasFace) show(*faces.emplace(faces.end()), person, {person.x + 0.1, person.y, 0.1, 0.1});
            if (!person.hasBody) continue;
            // Faces are added at the back and bodies at the front: people 0, 1, 2 give faces 0, 1,
            // 2 but bodies 2, 1, 0. Pairing by position in the lists would therefore fail.
            auto& body = person.rides ? riders.emplace(riders.begin())->x : *bodies.emplace(bodies.begin());
            show(body, person, {person.x, person.y + 0.02, 0.3, 0.9}); // in another order
            body.MatchFace = person.hasFace;
        }
        Settings settings;
        settings.ShowSnap = true;
        return FindAlarmCards(alarm, settings).cards;
    }
    static std::string faceOn(const CardContent& card) { return card.face ? card.face->SubPic.url : ""; }

private slots:
    void eachPersonHasTheirOwnFace()
    {
        // Nine bits, so 512 cases. Bits 0 to 2 give the faces, 3 to 5 the bodies, 6 the common
        // scene, 7 the address, 8 the rider. In case 10, person 1 has just a face and person 0
        // just a body. Without bit 6 all stand at the same place, and nothing but the scene tells
        // them apart.
        for (int seen = 0; seen < 512;
             ++seen) { // whose face, whose body; are all in one scene, its name; does one ride
            std::vector<Person> people;
            for (int i = 0; i < 3; ++i) {
                const std::string name = std::to_string(i);
                people.push_back({name, name, 0, bool(seen >> i & 1), bool(seen >> (3 + i) & 1)});
                if (seen & 64) people.back().scene = "street";
                if (seen & 64) people.back().x = 0.3 * i;
                people.back().rides = seen & 256 && i == 1;
            }
            std::map<std::pair<CardKind, std::string>, int> cards;
            for (const CardContent& card : find(people, seen & 128)) {
                // A card without a body is counted under the name of its face, so that it still
                // belongs to somebody.
                const std::string face = faceOn(card), body = card.human ? card.human->SubPic.url : face;
                QVERIFY(face.empty() || face == body);
                // A face comes either alone or with its body. Both count as one kind here, so a
                // face that is shown both ways would give 2 and fail.
                ++cards[{card.kind == CardKind::FaceWithBody ? CardKind::FaceCapture : card.kind, body}];
            }
            for (const Person& person : people) {
                // Asking the map for a missing key gives 0, which is what people without a face or
                // body should have.
                QCOMPARE(cards[std::pair(CardKind::FaceCapture, person.name)], int(person.hasFace));
                QCOMPARE(cards[std::pair(CardKind::Snapshot, person.name)], int(person.hasFace));
                QCOMPARE(cards[std::pair(CardKind::Body, person.name)], int(person.hasBody));
            }
        }
    }

    void peopleWhoOverlapKeepTheirFaces()
    {
        // Lying within a body is not enough to tell whose face it is: the body of "tall" reaches
        // from 0 to 0.3 and holds the middles of three faces, at 0.15, 0.17 and 0.25.
        const std::vector<Person> people = {{"tall", "street", 0}, {"small", "street", 0.02, true, true, 0.03},
            {"right", "street", 0.1}, {"far", "street", 0.3}};
        std::map<CardKind, int> cards;
        for (const CardContent& card : find(people)) {
            if (card.human && card.kind != CardKind::Body) QCOMPARE(faceOn(card), card.human->SubPic.url);
            ++cards[card.kind];
        }
        // The whole map is compared, so a card of another kind, such as a face left without its
        // body, fails too.
        QCOMPARE(cards,
            (std::map<CardKind, int>{{CardKind::FaceWithBody, 4}, {CardKind::Body, 4}, {CardKind::Snapshot, 4}}));
    }

    void eachFaceOfACrowdIsGivenOnce()
    {
        // The fixed seed brings a failing round back in the next run.
        std::mt19937 random(1);
        // With size 0 a face shrinks to a point, so its corner is its middle too, and holds can
        // compare x and y as they are. With size 1 a body is up to 7 wide and high.
        const auto place = [&](double size) { // edges and middles often meet
            const auto number = [&](int values) { return double(random() % values); };
            return protocol::PictureRect(number(20), number(20), number(8) * size, number(8) * size);
        };
        for (int round = 0; round < 300; ++round) {
            // Both vectors get their full size, 2 to 13, before pointers to their elements are
            // taken. Growing later would leave those pointers dangling.
            std::vector<protocol::IntelAlarmFaceInfo> faces(2 + random() % 12);
            std::vector<protocol::IntelAlarmHumanInfo> bodies(2 + random() % 12);
            std::vector<const protocol::IntelAlarmFaceInfo*> faceList;
            std::vector<const protocol::IntelAlarmHumanInfo*> bodyList;
            const auto add = [&](auto& target, auto& list, double size) {
                target.bkPic.url = "street";
                target.bkPic.PictureRectList = {place(size)};
                list.push_back(&target);
            };
            for (auto& face : faces) add(face, faceList, 0);
            for (auto& body : bodies) add(body, bodyList, 1);
            for (auto& body : bodies) body.MatchFace = true;

            const auto holds = [](const auto& body, const auto& face) {
                const auto &frame = body.bkPic.PictureRectList[0], &middle = face.bkPic.PictureRectList[0];
                return !frame.IsEmpty() && !middle.IsEmpty() && frame.x <= middle.x && middle.x <= frame.x + frame.width
                    && frame.y <= middle.y && middle.y <= frame.y + frame.height;
            };
            const FacesOfBodies found = FindFacesOfBodies(faceList, bodyList);
            std::set<const protocol::IntelAlarmFaceInfo*> given;
            // The insertion fails for a face that was given before. A body can't get two, as it is
            // the key of the map.
            for (const auto& [body, face] : found) QVERIFY(holds(*body, *face) && given.insert(face).second);
            // Asks for no more than that no free body holds a free face. It does not ask for the
            // greatest possible number of pairs.
            for (const auto& body : bodies)
                for (const auto& face : faces) // nobody is without one while one is left
                    QVERIFY(!holds(body, face) || found.count(&body) || given.count(&face));
        }
    }

    void eachTargetFollowsItsOwnSwitch()
    {
        // Each row switches one kind off and expects just the card of that kind to lose its
        // attributes. The flags follow the order of the cards, so a change of that order breaks
        // the rows.
        const struct {
            bool Settings::*off;
            std::vector<bool> withAttributes; // face with body, person, rider, vehicle
        } rows[] = {
            {&Settings::AttributeForFaceEnable, {false, true, true, true}},
            {&Settings::AttributeForPersonEnable, {true, false, true, true}},
            {&Settings::AttributeForBikeEnable, {true, true, false, true}},
            {&Settings::AttributeForCarEnable, {true, true, true, false}},
        };
        for (const auto& row : rows) {
            Settings settings;
            settings.*row.off = false;
            std::vector<bool> found;
            for (const CardContent& card : find(settings).cards) found.push_back(card.withAttributes);
            QCOMPARE(found, row.withAttributes);
        }
    }

    void phonesAreShownWhenAllOfTheirSwitchesAreOn()
    {
        const auto isShown = [](const Settings& settings, bool withPhone = true) {
            const std::vector<CardContent> cards = find(settings, withPhone).cards;
            return !cards.empty() && cards[0].showElectricalInfo;
        };
        QVERIFY(isShown({}));
        QVERIFY(!isShown({}, false));
        Settings noAttributes, noOthers, notChosen;
        noAttributes.AttrEnable = false;
        noOthers.AttributeForOtherEnable = false;
        // Both switches stay on here; the choice of attributes alone has to hide the phones.
        notChosen.AttributeForOther = 2;
        for (const Settings& settings : {noAttributes, noOthers, notChosen}) QVERIFY(!isShown(settings));
        // The configuration is shared by the whole process. Without the rollback, the tests that
        // follow would run with the other language.
        const QScopedValueRollback<int32_t> otherEdition(
            Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language, host::chinese + 1);
        QVERIFY(!isShown({}));
    }

    void theChosenAttributesReachTheCards()
    {
        Settings settings;
        settings.AttributeForPerson = 0x41;
        const std::vector<CardContent> cards = find(settings).cards;
        // Without this check the loop would also pass for no cards at all. The riders' and
        // vehicles' cards carry the choice for people as well, since each card has the whole
        // settings.
        QCOMPARE(int(cards.size()), 4);
        for (const CardContent& card : cards) QCOMPARE(card.attributes.AttributeForPerson, 0x41u);
    }
};

QTEST_MAIN(AlarmCardsTest)
#include "AlarmCardsTest.moc"
