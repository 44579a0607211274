// The cards of people, riders and vehicles: which picture, which attributes, and what a click does.
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/ShowCard/Object/ObjNoPropWid.h"
#include "Quorvex/ShowCard/Object/ObjectPropertyWid.h"
#include "Quorvex/ShowCard/Vehicle/VehicleAttributes.h"
#include "Quorvex/ShowCard/Vehicle/VehiclePropertyWid.h"
#include "Support/ColourArea.h"
#include "Support/EncodedPicture.h"
#include "Support/Seen.h"
#include <QPainter>
#include <QSignalSpy>
#include <QTest>

using namespace quorvex;

static protocol::AlarmPictureInfo closeUp() { return encoded(plain({100, 100}, Qt::green)); }
static protocol::AlarmPictureInfo scene() // with the target in its blue half
{
    QImage image = plain({200, 100}, Qt::red);
    QPainter(&image).fillRect(100, 0, 100, 100, Qt::blue);
    protocol::AlarmPictureInfo info = encoded(image);
    info.PictureRectList.emplace_back(0.6, 0.2, 0.3, 0.6);
    return info;
}

struct Alarm { // with one target of every kind
    Alarm() : event(std::make_shared<hubstore::IntelAlarmEventInfo>())
    {
        event->cameraName = "<b>Gate</b>";
        event->alarmTime = QDateTime({2026, 3, 12}, {21, 47, 32}).toSecsSinceEpoch();
        event->alarmInfo.IntelAlarmHumanInfoList.resize(1);
        event->alarmInfo.IntelAlarmVehicleInfoList.resize(1);
    }
    protocol::IntelAlarmHumanInfo& Human() const { return event->alarmInfo.IntelAlarmHumanInfoList[0]; }
    protocol::IntelAlarmVehicleInfo& Vehicle() const { return event->alarmInfo.IntelAlarmVehicleInfoList[0]; }

    std::unique_ptr<AlarmCard> Card(CardKind kind, bool withAttributes = true, int targetType = 1) const
    {
        const bool isVehicle = kind == CardKind::Vehicle || kind == CardKind::SmartVehicle;
        std::unique_ptr<AlarmCard> card;
        if (isVehicle) card = std::make_unique<CVehiclePropertyWid>(nullptr);
        else if (withAttributes) card = std::make_unique<CObjectPropertyWid>(nullptr);
        else card = std::make_unique<CObjNoPropWid>(nullptr);
        const CardContent content{kind, event, nullptr, kind == CardKind::Body ? &Human() : nullptr,
            kind == CardKind::Vehicle ? &Vehicle() : nullptr, isVehicle ? 3 : targetType, withAttributes, chosen};
        card->setFixedSize(isVehicle ? qRound(1920 * CVehiclePropertyWid::FindLayout(content).cardWidth) : 330, 162);
        card->Fill(content);
        card->show();
        return card;
    }

    std::shared_ptr<hubstore::IntelAlarmEventInfo> event;
    AttrDisplayConfig chosen;
};

class TargetCardTest : public QObject {
    Q_OBJECT

    template <class Child>
    static QString visible(const AlarmCard& card, const char* name, QString (Child::*text)() const) // row by row
    {
        QStringList texts;
        for (const Child* child : card.findChildren<Child*>(name))
            if (child->isVisible()) texts += (child->*text)();
        return texts.join(", ");
    }
    static QString lines(const AlarmCard& card) { return visible(card, "m_pLabel1366", &QLabel::text); }
    static QString icons(const AlarmCard& card)
    {
        return visible<quorvex::CQuorixPropItem>(card, nullptr, &QWidget::toolTip);
    }
    static QString colours(const AlarmCard& card) // of the picture
    {
        auto* shown = card.findChild<CPictureWidget*>();
        QStringList names;
        for (const char* name : {"red", "lime", "blue"})
            if (!area(*shown, QColor(name).rgb()).isEmpty()) names += name;
        return names.join(' ');
    }

private slots:
    void vehicles_data()
    {
        QTest::addColumn<int>("kind");
        QTest::addColumn<uint>("chosen");
        QTest::addColumn<int>("width");
        QTest::addColumn<QString>("texts");
        QTest::addColumn<QString>("icons");
        const int vehicle = int(CardKind::Vehicle), smart = int(CardKind::SmartVehicle);
        QTest::newRow("texts and an icon")
            << vehicle << 0x4Bu << 334 << "VehicleType: Bus, VehicleBrand: Volvo, VehicleColor: Other"
            << "MakeAPhoneCall";
        QTest::newRow("two icons") << vehicle << 0x51u << 334 << "VehicleColor: Other"
                                   << "NotWearingASeatBeltwSVdaaaM, MakeAPhoneCall";
        QTest::newRow("three icons") << vehicle << 0x8C1u << 384 << "VehicleColor: Other"
                                     << "MakeAPhoneCall, HaveAPendant, Unknown";
        QTest::newRow("four icons") << vehicle << 0x8D0u << 294 << ""
                                    << "NotWearingASeatBeltwSVdaaaM, Unknown, MakeAPhoneCall, HaveAPendant";
        QTest::newRow("texts") << vehicle << 0x1C00000u << 294
                               << "LicensePlateColor: Unknown, PlateType: Unknown, ListName: Visitors"
                               << "";
        QTest::newRow("too many") << vehicle << 0x1C0081Bu << 334
                                  << "VehicleType: Bus, VehicleBrand: Volvo, VehicleColor: Other, "
                                     "LicensePlateColor: Unknown"
                                  << "";
        QTest::newRow("none") << vehicle << 0u << 294 << ""
                              << "";
        QTest::newRow("smart event") << smart << 0x1000052u << 334 << "VehicleBrand: Unknown"
                                     << "Unknown, Unknown";
    }
    void vehicles()
    {
        QFETCH(int, kind);
        QFETCH(uint, chosen);
        Alarm alarm;
        protocol::IntelAlarmVehicleInfo& vehicle = alarm.Vehicle();
        vehicle.CarType = 16;
        vehicle.Band = "Volvo";
        vehicle.CarColor = 18;
        vehicle.PlateColor = 19;
        vehicle.ListType = "Visitors";
        vehicle.SafeBelt = 1;
        vehicle.Phone = vehicle.Hanging = 2;
        vehicle.SunShield = 3;
        alarm.chosen.AttributeForCar = chosen;
        const auto card = alarm.Card(CardKind(kind));
        QTEST(card->width(), "width");
        QTEST(lines(*card), "texts");
        QTEST(icons(*card), "icons");

        const auto plain = alarm.Card(CardKind(kind), false);
        QCOMPARE(plain->width(), 334);
        QCOMPARE(lines(*plain) + icons(*plain), QString());
    }

    void whatNobodyKnowsOfAVehicleIsUnknown()
    {
        const protocol::IntelAlarmVehicleInfo vehicle;
        for (const QString& text : FindVehicleTexts(~0u, &vehicle))
            QVERIFY2(text.endsWith(": Unknown"), qPrintable(text));
    }

    void vehicleIcons()
    {
        const char* files[][4] = {
            {"safebelt_unknow", "phone_unknow", "sunshield_unknow", "hang_unknow"},
            {"safebelt_not", "phone_not", "sunshield_nor", "hang_not"},
            {"safebelt_sel", "phone_sel", "sunshield_sel", "hang_sel"},
        };
        for (int value = 0; value < 3; ++value) {
            protocol::IntelAlarmVehicleInfo vehicle;
            vehicle.SafeBelt = vehicle.Phone = vehicle.SunShield = vehicle.Hanging = value;
            const std::vector<VehicleIcon> icons = FindVehicleIcons(~0u, &vehicle);
            QCOMPARE(icons.size(), size_t(4));
            for (size_t i = 0; i < icons.size(); ++i) {
                QVERIFY2(QFile::exists(icons[i].path), qPrintable(icons[i].path));
                QCOMPARE(QFileInfo(icons[i].path).baseName(), QString(files[value][i]));
                QCOMPARE(icons[i].known, value > 0);
            }
        }
    }

    void aPlateStaysOnThePicture()
    {
        Alarm alarm;
        QVERIFY(!alarm.Card(CardKind::Vehicle)->findChild<QLabel*>("m_pLabelPlate"));
        for (const QString& text : {QString("<b>1</b>"), QString(50, 'W')}) {
            alarm.Vehicle().Plate = text.toStdString();
            const auto card = alarm.Card(CardKind::Vehicle);
            const auto* plate = card->findChild<QLabel*>("m_pLabelPlate");
            const auto* shown = card->findChild<CPictureWidget*>();
            QCOMPARE(seen(plate->text()), text);
            QCOMPARE(plate->textFormat(), Qt::PlainText);
            QCOMPARE(shown->width(), 140);
            QVERIFY(plate->isVisible());
            QVERIFY(shown->rect().contains({plate->mapTo(shown, QPoint()), plate->size()}));
        }
    }

    void peopleAndRidersHaveTheirOwnAttributes()
    {
        Alarm alarm;
        alarm.chosen.AttributeForPerson = 0x21;
        alarm.chosen.AttributeForBike = 0x200020;
        alarm.Human().Sex = 2;
        QCOMPARE(icons(*alarm.Card(CardKind::Body, true, 1)), QString("Unknown, Female"));
        QCOMPARE(icons(*alarm.Card(CardKind::Body, true, 4)), QString("Female, Tumbrel"));
        alarm.Human().ThreeWheel = true;
        QCOMPARE(icons(*alarm.Card(CardKind::Body, true, 5)), QString("Female, Tricycle"));
        QCOMPARE(icons(*alarm.Card(CardKind::SmartBody)), QString("Unknown, Unknown"));
        QCOMPARE(icons(*alarm.Card(CardKind::Body, false)), QString());
    }

    void pictures_data()
    {
        QTest::addColumn<int>("kind");
        QTest::addColumn<bool>("withAttributes");
        QTest::addColumn<bool>("withCloseUp");
        QTest::addColumn<QString>("shown");
        const int body = int(CardKind::Body), vehicle = int(CardKind::Vehicle);
        const int smartBody = int(CardKind::SmartBody), smartVehicle = int(CardKind::SmartVehicle);
        QTest::newRow("body, close-up") << body << true << true << "lime";
        QTest::newRow("body, scene") << body << true << false << "blue";
        QTest::newRow("plain body, scene") << body << false << false << "blue";
        QTest::newRow("vehicle, close-up") << vehicle << false << true << "lime";
        QTest::newRow("vehicle, scene") << vehicle << true << false << "blue";
        QTest::newRow("body in a smart event") << smartBody << true << false << "blue";
        QTest::newRow("plain body in a smart event") << smartBody << false << false << "red blue";
        QTest::newRow("vehicle in a smart event") << smartVehicle << true << false << "blue";
        QTest::newRow("plain vehicle in a smart event") << smartVehicle << false << false << "blue";
    }
    void pictures()
    {
        QFETCH(int, kind);
        QFETCH(bool, withAttributes);
        QFETCH(bool, withCloseUp);
        Alarm alarm;
        QCOMPARE(colours(*alarm.Card(CardKind(kind), withAttributes)), QString());
        if (withCloseUp) alarm.Human().SubPic = alarm.Vehicle().SubPic = closeUp();
        alarm.Human().bkPic = alarm.Vehicle().bkPic = alarm.event->alarmInfo.VCASmart.bkPic = scene();
        QFETCH(QString, shown);
        const auto card = alarm.Card(CardKind(kind), withAttributes);
        QTRY_COMPARE(colours(*card), shown);
    }

    void everyCardTellsWhereAndWhenAndIsClicked()
    {
        Alarm alarm;
        alarm.Vehicle().Plate = "1";
        for (const CardKind kind : {CardKind::Body, CardKind::SmartBody, CardKind::Vehicle, CardKind::SmartVehicle})
            for (const bool withAttributes : {true, false}) {
                const auto card = alarm.Card(kind, withAttributes);
                const auto* camera = card->findChild<QLabel*>("m_pLabelCamera1366");
                QCOMPARE(seen(camera->text()), QString("<b>Gate</b>"));
                QCOMPARE(camera->textFormat(), Qt::PlainText);
                QCOMPARE(card->findChild<QLabel*>("m_pLabelTime1366")->text(), QString("03/12 21:47:32"));

                QSignalSpy clicked(card.get(), &AlarmCard::SignalClicked);
                const QPoint plate(80, 135);
                QTest::mouseClick(card->childAt(plate), Qt::RightButton);
                QCOMPARE(clicked.count(), 0);
                QTest::mouseClick(card->childAt(plate), Qt::LeftButton);
                QCOMPARE(clicked.count(), 1);
            }
    }
};

QTEST_MAIN(TargetCardTest)
#include "TargetCardTest.moc"
