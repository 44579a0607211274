// Texts that come from outside: which of them a record reads, and that none costs more than its length allows.
#include "JSONStruct/AccessControl/Face.h"
#include "JSONStruct/Control/Door.h"
#include "JSONStruct/Device/Device.h"
#include "JSONStruct/HTTP/HTTPCommonJSONStruct.h"
#include "JSONStruct/PassThrough/PassThrough.h"
#include <QTest>
#include <atomic>
#include <ctime>
#include <malloc.h>

using namespace protocol;

// What the program holds in memory, and the most that it has held.
static std::atomic<size_t> held, most;

// Counts the usable size instead of the requested one, because give can ask for the same number
// again from the pointer alone.
static void* take(size_t size)
{
    void* memory = std::malloc(size);
    most = std::max<size_t>(most, held += malloc_usable_size(memory));
    return memory;
}
static void give(void* memory)
{
    held -= malloc_usable_size(memory);
    std::free(memory);
}
// The default array forms call these, so they are counted as well.
void* operator new(size_t size) { return take(size); }
void operator delete(void* memory) noexcept { give(memory); }
void operator delete(void* memory, size_t) noexcept { give(memory); }

// The key set beforehand shows whether the record was touched: a successful read replaces the
// keys, so its count is 0, and after a refused one it is still 1.
template <class Record> void check(const std::string& text, bool isRead)
{
    Record record;
    record.presentKeys = {"before"};
    QCOMPARE(ReadRecord(record, text), isRead);
    QCOMPARE(record.presentKeys.count("before"), size_t(!isRead)); // what can't be read changes nothing
}
template <class Payload> void checkReply(const std::string& text, bool isRead)
{
    QCOMPARE(ReturnData(std::make_shared<Payload>()).Parse(text), isRead);
}

static const size_t million = 1000000;
// Each text is begin, then repeated so many times, then end. The pairs enclose the limits: 16
// million letters pass and 17 million don't, except in a picture, which fails at 68 million.
// Records are weighed against the length of their text: 20001 devices pass at 48 characters each,
// a million at two characters don't. The records in others are 50000 devices with 20 doors each,
// again a million, though no single list is that long.
static const struct {
    const char* name;
    void (*check)(const std::string&, bool isRead);
    const char *begin, *repeated;
    size_t times;
    const char* end;
    bool isRead;
} cases[] = {
    {"whole", check<DoorControl>, R"({"cmd":"OPEN","guidList":["a"]})", "", 0, "", true},
    {"without a known key", check<DoorControl>, R"({"a":1})", "", 0, "", true},
    {"cut short", check<DoorControl>, R"({"cmd":"OPEN","guidList":["a")", "", 0, "", false},
    {"empty", check<DoorControl>, "", "", 0, "", false},
    {"no JSON", check<DoorControl>, "<html></html>", "", 0, "", false},
    {"nested too deep", check<DoorControl>, "", "[", million, "", false},
    {"long", check<DoorControl>, R"({"cmd":")", "x", 16 * million, R"("})", true},
    {"too long", check<DoorControl>, R"({"cmd":")", "x", 17 * million, R"("})", false},
    {"a picture", check<CheckPictureCfg>, R"({"pictureBuffer":")", "x", 17 * million, R"("})", true},
    {"a picture in a list", check<CheckFaceCfg>, R"({"checkPictureCfgList":[{"pictureBuffer":")", "x", 17 * million,
        R"("}]})", true},
    {"a picture in a reply", check<KorvaPassThroughRspData>, R"({"korvaPassThroughRsp":{"outBuffer":")", "x",
        17 * million, R"("}})", true},
    {"too long a picture", check<CheckPictureCfg>, R"({"pictureBuffer":")", "x", 68 * million, R"("})", false},
    {"zeros for a picture", check<CheckPictureCfg>, R"({"pictureBuffer":[0)", ",0", 8 * million, "]}", false},
    {"thousands of devices, of each only its name", check<DeviceResponseListData>, R"({"deviceResponseList":[{})",
        R"(,{"guid":"11111111-2222-3333-4444-555555555555"})", 20000, "]}", true},
    {"a million texts", check<DoorControl>, R"({"guidList":[0)", ",0", million, "]}", true},
    {"a million records", check<DeviceResponseListData>, R"({"deviceResponseList":[0)", ",0", million, "]}", false},
    {"a million records in others", check<DeviceResponseListData>, R"({"deviceResponseList":[{})",
        R"(,{"doorList":[0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0]})", million / 20, "]}", false},
    {"a million records in a reply", checkReply<DeviceResponseListData>, R"({"data":{"deviceResponseList":[0)", ",0",
        million, "]}}", false},
    {"a million unknown keys", check<DeviceResponse>, R"({"a":0)", R"(,"a":0)", million, "}", true},
};

class TextTest : public QObject {
    Q_OBJECT
private slots:
    void initTestCase()
    {
        // Lets the trees of cJSON count too. This must happen before the first tree is made, or
        // give would subtract blocks that take never added.
        cJSON_Hooks hooks{take, give};
        cJSON_InitHooks(&hooks);
    }

    void texts_data()
    {
        QTest::addColumn<int>("index");
        for (size_t i = 0; i < std::size(cases); ++i) QTest::newRow(cases[i].name) << int(i);
    }
    void texts()
    {
        QFETCH(int, index);
        const auto& test = cases[index];
        std::string text = test.begin;
        for (size_t i = 0; i < test.times; ++i) text += test.repeated;
        text += test.end;
        // Without this, objects made on first use would count towards the memory and time of the
        // first case.
        test.check("{}", true); // makes what is made once

        // Parsing the same text alone gives the measure for the time, so that the bound below fits
        // slow and fast machines.
        const std::clock_t start = std::clock();
        JsonTree(cJSON_Parse(text.c_str())).reset();
        const std::clock_t parsed = std::clock();
        // The peak restarts from what is held now, which includes the text itself; only what
        // reading adds is measured.
        const size_t before = most = held.load();
        test.check(text, test.isRead);
        // The constant carries the short texts: 7 characters allow 100840 bytes.
        QVERIFY(most - before < 120 * text.size() + 100000); // 40 for the tree of mere zeros, 64 for lists
        // At most 30 times the bare parsing, plus a fifth of a second for texts that parse too
        // fast to be measured.
        QVERIFY(std::clock() - parsed < 30 * (parsed - start) + CLOCKS_PER_SEC / 5);
    }

    // The same 10000 zeros are refused as text, at two characters a record, but read in full from
    // a ready tree. A refusal must therefore leave no limit behind that cuts the next record
    // short.
    void aTreeIsReadWhole() // whatever a text before it was refused for
    {
        std::string zeros = "0";
        // Starts at 1 because the first zero is already there.
        for (int i = 1; i < 10000; ++i) zeros += ",0";
        const std::string text = "{\"deviceResponseList\":[" + zeros + "]}";
        check<DeviceResponseListData>(text, false);
        const DeviceResponseListData devices(JsonTree(cJSON_Parse(text.c_str())).get());
        QCOMPARE(devices.deviceResponseList.size(), size_t(10000));
    }
};

QTEST_APPLESS_MAIN(TextTest)
#include "TextTest.moc"
