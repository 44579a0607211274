#include "Quorvex/ShowCard/AddFace/FaceDataPublic.h"
#include "Site/Host.h"
#include <QComboBox>
#include <QTest>

using quorvex::CFaceDataPublic;

// What the user can choose, with the code that a device then gets. The current item comes first.
static QString choices(QComboBox& combo, CFaceDataPublic::Kind kind)
{
    QStringList items;
    for (int i = 0, current = combo.currentIndex(); i < combo.count(); ++i) {
        combo.setCurrentIndex(i);
        const QString item = combo.currentText() + "=" + CFaceDataPublic::GetComboCode(&combo, kind);
        if (i == current) items.prepend(item);
        else items.append(item);
    }
    return items.join(", ");
}

class FaceDataPublicTest : public QObject {
    Q_OBJECT

    const Featurix::CityCodeCapability m_cities{R"({"provinces": {
        "05": {"name": "North", "cities": {"01": "Alba", "12": "Bera", "x": "Nowhere"}},
        "13": {"name": "South", "cities": {}},
        "99999999999": {"name": "Far", "cities": {}}, "": {"name": "None", "cities": {}}}})"};

private slots:
    void initTestCase() { site::InstallLook(); }

    void sexAndIDType()
    {
        const std::vector<std::string> sexes{"male", "female"},
            types{"passportID", "unlimited", "tattoo", "ID", "officerID", "other"};
        const struct {
            CFaceDataPublic::Kind kind;
            std::vector<std::string> codes;
            QString expected;
        } cases[] = {
            {CFaceDataPublic::Sex, sexes, "Unknown=unlimited, Male=male, Female=female"},
            {CFaceDataPublic::IdType, types,
                "Unknown=unlimited, Passport=passportID, ID card=ID, Officer ID=officerID, Other=other"},
            {CFaceDataPublic::IdType, {"tattoo"}, "Unknown=unlimited"},
            {CFaceDataPublic::City, {"1"}, ""},
        };
        for (const auto& c : cases) {
            QComboBox combo;
            combo.addItem("before");
            CFaceDataPublic::FillComboByList(&combo, c.codes, c.kind);
            QCOMPARE(choices(combo, c.kind), c.expected);
        }
        QComboBox combo;
        CFaceDataPublic::FillComboByList(&combo, {"female", "male"}, CFaceDataPublic::Sex, false);
        QCOMPARE(choices(combo, CFaceDataPublic::Sex), QString("Male=male, Female=female"));
        CFaceDataPublic::FillComboByList(&combo, {"unlimited", "ID"}, CFaceDataPublic::IdType, false);
        QCOMPARE(choices(combo, CFaceDataPublic::IdType), QString("ID card=ID, Unknown=unlimited"));
    }

    void selection()
    {
        QComboBox combo;
        CFaceDataPublic::FillComboByList(&combo, {"male", "female"}, CFaceDataPublic::Sex);
        for (const auto& [code, text] : {std::pair("female", "Female"), {"male", "Male"}, {"other", "Unknown"}}) {
            CFaceDataPublic::SelectComboByCode(&combo, code, CFaceDataPublic::Sex);
            QCOMPARE(combo.currentText(), QString(text));
            QCOMPARE(CFaceDataPublic::GetSexText(code), QString(text));
        }
        CFaceDataPublic::FillComboByList(&combo, {"ID", "other"}, CFaceDataPublic::IdType);
        CFaceDataPublic::SelectComboByCode(&combo, "ID", CFaceDataPublic::IdType);
        QCOMPARE(combo.currentText(), QString("ID card"));
        QCOMPARE(CFaceDataPublic::GetIdTypeText("ID"), QString("ID number"));
        QCOMPARE(CFaceDataPublic::GetIdTypeText("tattoo"), QString());
    }

    void builtInPlaces()
    {
        QComboBox provinces, cities;
        provinces.addItem("before");
        CFaceDataPublic::FillProvinceCombo(&provinces);
        QCOMPARE(provinces.count(), 35);
        QCOMPARE(CFaceDataPublic::GetComboCode(&provinces, CFaceDataPublic::Province), QString());
        int count = 0;
        for (int i = 0; i < provinces.count(); ++i) {
            CFaceDataPublic::FillCityCombo(&cities, provinces.itemData(i).toInt());
            QCOMPARE(cities.currentText(), QString("Unknown"));
            count += cities.count() - 1;
        }
        QCOMPARE(count, 341);

        CFaceDataPublic::FillCityCombo(&cities, 46);
        QCOMPARE(choices(cities, CFaceDataPublic::City),
            QString("Unknown=, Haikou=01, Sanya=02, Counties under the province=90"));
        CFaceDataPublic::FillCityCombo(&cities, -1);
        QCOMPARE(cities.count(), 4);
        CFaceDataPublic::SelectComboByIntData(&cities, 2);
        QCOMPARE(cities.currentText(), QString("Sanya"));
    }

    void placesOfADevice()
    {
        QComboBox provinces, cities;
        provinces.addItem("before");
        CFaceDataPublic::FillProvinceComboByCapability(&provinces, m_cities);
        QCOMPARE(choices(provinces, CFaceDataPublic::Province), QString("Unknown=, North=05, South=13"));
        for (const auto& [province, expected] :
            {std::pair(5, "Unknown=, Alba=01, Bera=12"), {13, "Unknown="}, {0, "Unknown="}, {100, "Unknown="}}) {
            CFaceDataPublic::FillCityComboByCapability(&cities, m_cities, province);
            QCOMPARE(choices(cities, CFaceDataPublic::City), QString(expected));
        }
    }

    void nothingToReadFrom()
    {
        const QComboBox empty;
        const std::pair<CFaceDataPublic::Kind, const char*> codes[] = {{CFaceDataPublic::Sex, "unlimited"},
            {CFaceDataPublic::IdType, ""}, {CFaceDataPublic::City, "00"}, {CFaceDataPublic::Province, "00"}};
        for (const auto& [kind, code] : codes) {
            QCOMPARE(CFaceDataPublic::GetComboCode(&empty, kind), QString(code));
            QCOMPARE(CFaceDataPublic::GetComboCode(nullptr, kind), QString());
        }
    }
};

QTEST_MAIN(FaceDataPublicTest)
#include "FaceDataPublicTest.moc"
