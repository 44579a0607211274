// What is read from the blocks and records of thermal cameras, sound and broken ones.
#include "PlayWindow/ThermometricData.h"
#include "QXNetSDK/Thermometry.h"
#include <QTest>
#include <QtEndian>
#include <limits>

using namespace KestPlayWindow;

// Builds a block byte by byte: the number of rules at 71, then slots of 208 bytes from 116 on.
// Each slot has its kind first, the values from 40, the number of places at 72 and the places from
// 76, all little-endian.
class Block { // of a device with rules
public:
    explicit Block(int count) { m_bytes[71] = char(count); }
    // At most 8 values and 16 places fit: a ninth value would overwrite the number of places, and
    // a 17th place would run into the next slot. placeCount lets a block claim more places than it
    // has.
    Block& Add(int slot, int kind, const std::vector<float>& values, const QVector<QPoint>& places, int placeCount = -1)
    {
        const int at = 116 + slot * 208;
        Write(at, int32_t(kind));
        for (size_t i = 0; i < values.size(); ++i) Write(at + 40 + int(i) * 4, values[i]);
        Write(at + 72, int32_t(placeCount < 0 ? places.size() : placeCount));
        for (int i = 0; i < places.size(); ++i) {
            Write(at + 76 + 8 * i, int32_t(places[i].x()));
            Write(at + 80 + 8 * i, int32_t(places[i].y()));
        }
        return *this;
    }
    const std::string& Get() const { return m_bytes; }

private:
    template <class Value> void Write(int at, Value value) { qToLittleEndian(value, &m_bytes[size_t(at)]); }
    std::string m_bytes = std::string(8540, '\0');
};

static const QVector<QPoint> square{{100, 100}, {500, 100}, {500, 500}, {100, 500}};

static MeasuringRules receive(const std::string& block) // as the player hands it over: with nothing behind it
{
    // A buffer of just this size, so that a memory checker notices any read past the end.
    const std::vector<char> delivered(block.begin(), block.end());
    CThermometricData data;
    AdditionDataInfo info{0, int32_t(delivered.size()), delivered.data()};
    CThermometricData::Receive(1, &info, &data);
    return data.GetRules();
}

static QString list(const MeasuringRules& rules) // number, places and whether there is a value
{
    QStringList texts;
    for (const MeasuringRule& rule : rules)
        texts += QString("%1:%2%3").arg(rule.id).arg(rule.places.size()).arg(rule.data.valid ? "" : "?");
    return texts.join(' ');
}

class ThermometricDataTest : public QObject {
    Q_OBJECT

private slots:
    void soundAndBrokenBlocks()
    {
        const std::vector<float> warm{10, 30, 20, 20};
        const float nan = std::numeric_limits<float>::quiet_NaN();
        const Block two = Block(2).Add(0, 1, warm, square).Add(1, 3, warm, {{700, 300}});
        Block many(255);
        for (int slot = 0; slot < 21; ++slot) many.Add(slot, 1, warm, square, 1'000'000);
        // Empty slots are skipped and don't count: with two rules told and slots 2 to 4 filled, 2
        // and 3 are read. With none told, even slot 20 is found. A place at (0, 0) or out of range
        // is left out, and a rule without places goes with it. A block cut one byte short of its
        // second slot's end loses that rule alone.
        const struct {
            std::string block;
            const char* rules;
        } cases[] = {
            {two.Get(), "0:4 1:1"},
            {Block(2).Add(2, 1, warm, square).Add(3, 2, warm, square.mid(0, 2)).Add(4, 3, warm, {{1, 1}}).Get(),
                "2:4 3:2"}, // what follows is older
            {Block(0).Add(20, 1, warm, square).Get(), "20:4"},
            {Block(1).Add(0, 1, warm, {{0, 0}, {500, 0}, {500, 500}}).Get(), "0:2"},
            {Block(1).Add(0, 1, warm, square, -7).Add(1, 1, warm, square).Get(), "0:4"},
            {Block(1).Add(0, 1, warm, {{-5, 5}, {2'000'000'000, 5}}).Get(), ""},
            {Block(1).Add(0, 1, {0, 0, 0, 0}, square).Get(), "0:4?"},
            {Block(1).Add(0, 3, {1, 1, 0}, {{1, 1}}).Get(), "0:1?"},
            {Block(1).Add(0, 1, {1, nan, 1, 1}, square).Get(), "0:4?"},
            {two.Get().substr(0, 116 + 2 * 208), "0:4 1:1"},
            {two.Get().substr(0, 116 + 2 * 208 - 1), "0:4"},
            {two.Get().substr(0, 100), ""},
            {two.Get().substr(0, 1), ""},
            {"", ""},
            {std::string(8540, '\xFF'), ""},
            {std::string(100'000, '\x01'), ""},
        };
        for (const auto& c : cases) QCOMPARE(list(receive(c.block)), QString(c.rules));
        // 255 rules and a million places each are claimed, but no more than 21 slots and 16 places
        // may be read.
        const MeasuringRules rules = receive(many.Get());
        QCOMPARE(rules.size(), size_t(21));
        for (const MeasuringRule& rule : rules) QVERIFY(rule.places.size() <= 16);
        // Without info and receiver the call has to return without touching either.
        CThermometricData::Receive(1, nullptr, nullptr);
    }

    void pointsThatTheDeviceTells()
    {
        NET_SDK_MANUAL_THERMOMETRY record{};
        record.ruleID = 7;
        record.unit = 1;
        record.pointTemperature = 98.6F;
        record.point = {.25F, .5F};
        MeasuringRule point = ReadPoint(record);
        QCOMPARE(point.id, 7);
        QCOMPARE(point.places, QPolygonF({{.25, .5}}));
        QCOMPARE(GetRuleText(point.data), QString("98.6DegreeF"));

        record.ruleType = 1;
        record.maxTemperature = 40;
        // The claimed number is held to the size of the region; without the infinite place, nine
        // are left.
        record.regionPoints = 1'000'000;
        for (auto& place : record.region) place = {.5F, .5F};
        record.region[3].x = std::numeric_limits<float>::infinity();
        point = ReadPoint(record);
        QCOMPARE(point.places.size(), 9);
        QCOMPARE(GetRuleText(point.data), QString("40.0DegreeF"));
        record.ruleType = 2;
        QCOMPARE(GetRuleText(ReadPoint(record).data), QString());
    }

    void theRuleUnderThePointer()
    {
        // Places are thousandths of the picture, so 500 is the middle in both directions.
        const MeasuringRules rules = receive(Block(4)
                                                 .Add(0, 1, {1}, square)
                                                 .Add(1, 2, {1}, {{800, 200}, {800, 800}})
                                                 .Add(2, 3, {1}, {{600, 900}})
                                                 .Add(3, 1, {1}, {{300, 300}, {900, 300}, {900, 900}})
                                                 .Get());
        // Lines and points are hit from a few pixels away, which is why FindRule() needs the
        // picture's size. The line ends at y = 0.8 * 500 = 400: 404 still hits it and 406 doesn't.
        // (596, 453) is 5 pixels from the point at (600, 450) and hits it. (796, 250) is also
        // inside the triangle of rule 3, but rule 1 is found.
        const struct {
            QPoint pixel; // of a picture of 1000 x 500
            int rule;
        } cases[] = {{{300, 150}, 0}, {{450, 240}, 0}, {{796, 250}, 1}, {{804, 398}, 1}, {{800, 404}, 1},
            {{600, 446}, 2}, {{596, 453}, 2}, {{700, 200}, 3}, {{90, 100}, -1}, {{810, 90}, -1}, {{590, 450}, -1},
            {{800, 406}, -1}};
        for (const auto& c : cases) {
            const MeasuringRule* rule = FindRule(rules, {c.pixel.x() / 1000., c.pixel.y() / 500.}, {1000, 500});
            QCOMPARE(rule ? rule->id : -1, c.rule);
        }
    }

    void whatIsTold()
    {
        // Kind 3 tells the current temperature alone, and only kind 1 adds the difference. An
        // unknown unit such as 9 leaves the number bare.
        const struct {
            int kind, unit;
            const char* text;
        } cases[] = {
            {3, 0, "CurrentTemperature36.6DegreeC"},
            {2, 1, "AverageTemperature20.0DegreeF\nMaxTemperature30.5DegreeF\nMinTemperature0.0DegreeF"},
            {1, 2,
                "AverageTemperature20.0xYyCxaTr\nMaxTemperature30.5xYyCxaTr\nMinTemperature0.0xYyCxaTr\n"
                "TemperatureDifference30.5xYyCxaTr"},
            {3, 9, "CurrentTemperature36.6"},
        };
        // Chosen for rounding to one decimal: 30.45 and 30.49 both become 30.5, and -0.04 must
        // become 0.0 without a minus sign.
        Mediora::TemperatureData data{30.45F, -.04F, 20, 30.49F, 36.6F, 0, 1, 0};
        for (const auto& c : cases) {
            data.ruleType = c.kind;
            data.unit = c.unit;
            QCOMPARE(DescribeTemperature(data), QString(c.text));
        }
    }
};

QTEST_MAIN(ThermometricDataTest)
#include "ThermometricDataTest.moc"
