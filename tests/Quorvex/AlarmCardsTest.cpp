// What the cards of an alarm carry of the settings. AlarmIntakeTest tells which cards there are.
#include "Quorvex/AlarmCards.h"
#include <QtTest>

using namespace quorvex;
using Settings = AttributeConfigInfo;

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
        alarm->alarmInfo.IntelAlarmMEFInfoList.resize(withPhone);
        return FindAlarmCards(alarm, settings);
    }

private slots:
    void eachTargetFollowsItsOwnSwitch()
    {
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
        notChosen.AttributeForOther = 2;
        for (const Settings& settings : {noAttributes, noOthers, notChosen}) QVERIFY(!isShown(settings));
    }

    void theChosenAttributesReachTheCards()
    {
        Settings settings;
        settings.AttributeForPerson = 0x41;
        const std::vector<CardContent> cards = find(settings).cards;
        QCOMPARE(int(cards.size()), 4);
        for (const CardContent& card : cards) QCOMPARE(card.attributes.AttributeForPerson, 0x41u);
    }
};

QTEST_MAIN(AlarmCardsTest)
#include "AlarmCardsTest.moc"
