// Both look-ups of the vehicle catalogue, with their texts read as GBK.
#include "VehicleBrand/VehicleBrand.h"
#include <QTest>
#include <QTextCodec>

static QString fromGBK(const std::string& text) { return QTextCodec::codecForName("GBK")->toUnicode(text.c_str()); }

class VehicleBrandTest : public QObject {
    Q_OBJECT
private slots:
    void texts()
    {
        const struct {
            uint32_t code;
            const char* text;
        } cases[] = {
            {0x0000000, "未知"},
            {0x4010000, "AC_Schnitzer-其它"},
            {0x4010101, "AC_Schnitzer-ACS5-2013"},
            {0x4010102, "未知"}, // no such model year, though the model is there
            {0x4010400, "未知"}, // no such model, though the brand is there
            {0x4040483, "奥迪-A3-2014,2015,2016(背向)"},
            {0x4450301, "兰博基尼-Gallardo-2014,2013,2012,2011,2010,2009,2008,2007,2004"}, // the longest
            {0x4510104, "雷诺-风景-2012——作废"},
            {0x4602281, "奇瑞-α5-2015(背向)"},
            {0x60C0000, " 春兰汽车-其它"},
            {0x63B0200, "南京依维柯-欧霸稫33-其它"},
            {0xA520400, "金旅-海狮"}, // the last one
            {0xFFFFFFFF, "未知"},
        };
        for (const auto& [code, text] : cases) {
            char found[256];
            QCOMPARE(GetVehicleBrandText(code, found), 1);
            QCOMPARE(fromGBK(found), QString(text));
        }
        QCOMPARE(std::end(VehicleBrandTextTable)[-1].code, 0xA520400u);
        QCOMPARE(fromGBK(VehicleBrandNameTable[1].name), QString("AC_Schnitzer"));
    }

    void names()
    {
        const struct {
            uint32_t brand, model;
            const char* name; // null: there is none
        } cases[] = {
            {0, 0, ""},
            {0, 1, nullptr},
            {0x401, 0, "AC_Schnitzer"},
            {0x401, 1, "AC_Schnitzer-ACS5"},
            {0x424, 0x18, nullptr}, // only its model years have names
            {0x468, 0, nullptr},    // only its models have names
            {0x468, 1, "三菱-LancerEvo"},
            {0x60C, 0, " 春兰汽车"},
            {0xA52, 4, "金旅-海狮"},
            {0x400, 0x101, nullptr}, // too large for the code, where they would be another brand's
            {0x10401, 0, nullptr},
        };
        for (const auto& [brand, model, expected] : cases) {
            std::string name = "left alone";
            QCOMPARE(GetVehicleBrandName(brand, model, name), expected != nullptr);
            QCOMPARE(fromGBK(name), QString(expected ? expected : "left alone"));
        }
    }
};

QTEST_APPLESS_MAIN(VehicleBrandTest)
#include "VehicleBrandTest.moc"
