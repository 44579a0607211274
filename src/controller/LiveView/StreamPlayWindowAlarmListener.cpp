#include "controller/LiveView/StreamPlayWindowAlarmListener.h"
#include <algorithm>
#include <iterator>

template <> KestPlayWindow::CStreamPlayWindowAlarmListener*
Fundo::CSingleton<KestPlayWindow::CStreamPlayWindowAlarmListener>::Instance()
{
    static auto* const instance = new KestPlayWindow::CStreamPlayWindowAlarmListener;
    return instance;
}

namespace KestPlayWindow {

namespace {

struct ShownAlarm {
    int code, category; // the lowest code of those that are one alarm
    int place;          // of the category among what MatchAlarmToCamera tells; 0: it never does
};
constexpr ShownAlarm shownAlarms[] = {{0, 0, 4}, {2, 2, 2}, {3, 3, 1}, {6, 6, 3}, {18, 18, 0}, {801, 801, 5},
    {802, 802, 6}, {803, 803, 7}, {901, 901, 13}, {904, 904, 14}, {1001, 1001, 12}, {1101, 1101, 11}, {1102, 1102, 15},
    {1103, 1103, 0}, {1104, 1104, 0}, {1105, 1105, 0}, {1106, 1106, 0}, {1107, 1107, 0}, {1108, 1108, 0},
    {1109, 1109, 0}, {1110, 1110, 0}, {1201, 1201, 8}, {1202, 1202, 9}, {1203, 1203, 10}, {100001, 100001, 64},
    {100002, 100002, 16}, {100003, 100003, 17}, {100004, 100004, 65}, {100005, 100005, 18}, {100006, 100006, 19},
    {100007, 100007, 20}, {100008, 100008, 21}, {100009, 100009, 22}, {100010, 100010, 23}, {100011, 100011, 24},
    {100012, 100012, 25}, {100013, 100013, 26}, {100014, 100014, 27}, {100015, 100015, 28}, {100016, 100016, 30},
    {100017, 100017, 31}, {100018, 100018, 32}, {100020, 100020, 33}, {100021, 100021, 34}, {100022, 100022, 35},
    {100023, 100023, 36}, {100024, 100024, 37}, {100025, 100025, 38}, {100029, 100029, 39}, {100030, 100030, 40},
    {100031, 100031, 41}, {100032, 100032, 42}, {100033, 100033, 43}, {100034, 100034, 44}, {100035, 100035, 45},
    {100036, 100036, 46}, {100037, 100037, 47}, {100038, 100038, 48}, {100039, 100039, 0}, {100040, 100040, 0},
    {100041, 100041, 0}, {100042, 100042, 0}, {100043, 100043, 29}, {100044, 100044, 0}, {100045, 100045, 0},
    {100047, 100047, 0}, {100101, 100101, 66}, {100102, 100102, 67}, {100103, 100103, 69}, {100104, 100104, 68},
    {100106, 100106, 0}, {100107, 100107, 0}, {100108, 100108, 0}, {100115, 100115, 0}, {100116, 100116, 0},
    {100188, 100188, 0}, {100191, 100037, 47}, {100201, 100201, 49}, {100202, 100202, 50}, {100301, 100301, 51},
    {100302, 100302, 52}, {100303, 100303, 53}, {100401, 100401, 54}, {100402, 100402, 55}, {100403, 100403, 56},
    {100404, 100404, 57}, {100405, 100405, 58}, {100406, 100406, 59}, {100407, 100407, 60}, {100409, 100409, 61},
    {100410, 100410, 62}, {100411, 100411, 63}, {100501, 100501, 0}, {100502, 100502, 0}, {100503, 100503, 0},
    {100504, 100504, 0}, {100505, 100505, 0}, {100506, 100506, 0}, {100529, 100529, 71}, {100550, 100550, 72},
    {100700, 100700, 0}, {100801, 100801, 0}, {100802, 100802, 0}, {100803, 100803, 0}, {100901, 100901, 0},
    {100902, 100902, 0}, {100903, 100903, 0}, {101001, 101001, 0}, {101002, 101001, 0}, {101004, 101001, 0},
    {101005, 101001, 0}, {101006, 101001, 0}, {101007, 101001, 0}, {101008, 101001, 0}, {101009, 101001, 0},
    {101051, 101051, 0}, {101052, 101051, 0}, {101053, 101051, 0}, {101054, 101051, 0}, {101055, 101051, 0},
    {101056, 101051, 0}, {101057, 101051, 0}, {101059, 101051, 0}, {101062, 101051, 0}, {101063, 101051, 0},
    {101064, 101051, 0}, {209000, 209000, 70}, {209001, 209000, 70}, {209002, 209000, 70}, {209003, 209000, 70},
    {209004, 209000, 70}, {209005, 209000, 70}, {209006, 209000, 70}, {209007, 209000, 70}, {209008, 209000, 70},
    {209009, 209000, 70}, {209010, 209000, 70}, {209011, 209000, 70}, {209012, 209000, 70}, {209013, 209000, 70},
    {209014, 209000, 70}, {209015, 209000, 70}, {209016, 209000, 70}, {209017, 209000, 70}, {209018, 209000, 70},
    {209019, 209000, 70}, {209020, 209000, 70}, {209021, 209000, 70}, {209022, 209000, 70}, {209023, 209000, 70},
    {209024, 209000, 70}, {209025, 209000, 70}, {209026, 209000, 70}, {209027, 209000, 70}, {209028, 209000, 70},
    {209029, 209000, 70}, {209030, 209000, 70}, {209031, 209000, 70}, {209038, 209000, 70}, {209500, 100001, 64},
    {209501, 100002, 16}, {209502, 100003, 17}, {209503, 100004, 65}, {209504, 100005, 18}, {209505, 100013, 26},
    {209506, 100014, 27}, {209507, 100015, 28}, {209508, 100008, 21}, {209509, 100009, 22}, {209510, 100037, 47},
    {209511, 100020, 33}, {209514, 100188, 0}}; // by code

} // namespace

static const ShownAlarm* FindShown(int code)
{
    const auto* found = std::lower_bound(std::begin(shownAlarms), std::end(shownAlarms), code,
        [](const ShownAlarm& alarm, int wanted) { return alarm.code < wanted; });
    return found != std::end(shownAlarms) && found->code == code ? found : nullptr;
}

bool CStreamPlayWindowAlarmListener::IsShownAlarmType(AlarmType type) const { return FindShown(type); }

void CStreamPlayWindowAlarmListener::CollectCameraAlarms(
    const std::string& channelID, AlarmType type, bool begins, const QString& name)
{
    const ShownAlarm* alarm = FindShown(type);
    if (!alarm) return;
    if (begins) m_alarms[{channelID, alarm->category}] = {type, name};
    else m_alarms.erase({channelID, alarm->category});
}

bool CStreamPlayWindowAlarmListener::MatchAlarmToCamera(const kest7310::ICamera* camera, QList<QVariant>& alarms) const
{
    alarms.clear();
    if (!camera || camera->GetID().empty()) return false;
    QMap<int, QVariant> found; // by place
    const std::string channelID = camera->GetID();
    for (auto alarm = m_alarms.lower_bound({channelID, 0}); alarm != m_alarms.end(); ++alarm) {
        if (alarm->first.first != channelID) break;
        if (const int place = FindShown(alarm->first.second)->place) found[place].setValue(alarm->second);
    }
    alarms = found.values();
    return true;
}

bool CStreamPlayWindowAlarmListener::HasCameraAlarm(const kest7310::ICamera* camera, AlarmType type) const
{
    const ShownAlarm* alarm = FindShown(type);
    return camera && alarm && m_alarms.count({camera->GetID(), alarm->category});
}

} // namespace KestPlayWindow
