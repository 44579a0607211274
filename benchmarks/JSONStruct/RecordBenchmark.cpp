// What the message records cost beside the JSON library's own work on the same document.
#include "../Figures.h"
#include "JSONStruct/AccessCapability/AcsAbility.h"
#include "JSONStruct/Alarm/IntelAlarm.h"
#include "JSONStruct/Device/Device.h"
#include <chrono>
#include <fstream>
#include <malloc.h>
#include <sstream>

using namespace protocol;

// Keeps the shortest time of a step, without the time to free its result. The step repeats for a while, so that it
// finds the heap as it has left it itself and does not pay for what another has freed.
template <class Step> void time(double& shortest, Step step)
{
    using Clock = std::chrono::steady_clock;
    const Clock::time_point end = Clock::now() + std::chrono::milliseconds(50);
    for (Clock::time_point begin; (begin = Clock::now()) < end;) {
        const auto result = step();
        shortest = std::min(shortest, std::chrono::duration<double>(Clock::now() - begin).count());
    }
}

struct TextDelete {
    void operator()(char* text) const { cJSON_free(text); }
};
using PrintedText = std::unique_ptr<char, TextDelete>;

template <class Record> void measure(const char* name, const cJSON* document)
{
    const PrintedText text(cJSON_PrintUnformatted(document));
    const JsonTree tree(cJSON_Parse(text.get()));
    const Record record(tree.get());
    double parsing = 1, reading = 1, building = 1, printing = 1;
    for (int round = 0; round < 5; ++round) {
        time(parsing, [&] { return JsonTree(cJSON_Parse(text.get())); });
        time(reading, [&] { return Record(tree.get()); });
        time(building, [&] { return JsonTree(record.toJson()); });
        time(printing, [&] { return PrintedText(cJSON_PrintUnformatted(tree.get())); });
    }
    Tell(std::string(name) + ", reading to parsing", reading / parsing, "", AtMost(1));
    Tell(std::string(name) + ", building to printing", building / printing, "", AtMost(1));
}

// Fills up a list of the document with copies of its first element.
static void fill(cJSON* document, const char* list, int count)
{
    cJSON* array = cJSON_GetObjectItemCaseSensitive(document, list);
    while (cJSON_GetArraySize(array) < count) cJSON_AddItemToArray(array, cJSON_Duplicate(array->child, true));
}

int main()
{
    mallopt(M_TRIM_THRESHOLD, 1 << 30); // memory from the kernel is paid for once, and by nobody in particular
    mallopt(M_MMAP_THRESHOLD, 1 << 30);

    std::stringstream text;
    text << std::ifstream(SAMPLE_FILE).rdbuf();
    const JsonTree samples(cJSON_Parse(text.str().c_str()));
    const auto sample = [&](const char* name) { return cJSON_GetObjectItemCaseSensitive(samples.get(), name); };

    cJSON* alarm = sample("IntelAlarmInfoStruct");
    fill(alarm, "IntelAlarmHumanInfoList", 20);
    measure<IntelAlarmInfoStruct>("alarm with 20 targets", alarm);

    cJSON* devices = sample("DeviceResponseListData");
    fill(devices, "deviceResponseList", 500);
    measure<DeviceResponseListData>("list of 500 devices", devices);

    measure<AcsAbility>("largest capability document", sample("AcsAbility"));
}
