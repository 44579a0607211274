/*
 * Remembers which alarms go on at which camera and lists them for play windows in a fixed order.
 * Notices that an alarm begins or ends pass through a table, which drops unlisted codes and folds
 * related ones into one category; what is left lands in a map under channel and category. Queries
 * read that same map, so they know only what was collected before. Nothing here locks, which is
 * why the calls have to stay on one thread.
 */
#include "controller/LiveView/StreamPlayWindowAlarmListener.h"
#include <algorithm>
#include <iterator>

template <> KestPlayWindow::CStreamPlayWindowAlarmListener*
Fundo::CSingleton<KestPlayWindow::CStreamPlayWindowAlarmListener>::Instance()
{
    // Made at the first call and never deleted, so it can still be used while other static objects
    // are destroyed at exit.
    static auto* const instance = new KestPlayWindow::CStreamPlayWindowAlarmListener;
    return instance;
}

namespace KestPlayWindow {

namespace {

struct ShownAlarm {
    int code;
    int place = 0; // MatchAlarmToCamera tells them in this order: of several, the last is marked; 0: never told
    int first = 0; // the lowest code of those that are the same alarm, if that is another one
    // Gives the code under which an alarm is kept: 209005 has first 209000 and is kept as 209000,
    // while 6 has none and stays 6.
    int Category() const { return first ? first : code; }
};
// Each first must itself be a code in this table, since MatchAlarmToCamera looks the category up
// again and uses the result without a test. The place that counts there is that of the category's
// own entry, and two categories with the same place would hide one another in the list.
constexpr ShownAlarm shownAlarms[] = {{0, 4}, {2, 2}, {3, 1}, {6, 3}, {18}, {801, 5}, {802, 6}, {803, 7}, {901, 13},
    {904, 14}, {1001, 12}, {1101, 11}, {1102, 15}, {1103}, {1104}, {1105}, {1106}, {1107}, {1108}, {1109}, {1110},
    {1201, 8}, {1202, 9}, {1203, 10}, {100001, 64}, {100002, 16}, {100003, 17}, {100004, 65}, {100005, 18},
    {100006, 19}, {100007, 20}, {100008, 21}, {100009, 22}, {100010, 23}, {100011, 24}, {100012, 25}, {100013, 26},
    {100014, 27}, {100015, 28}, {100016, 30}, {100017, 31}, {100018, 32}, {100020, 33}, {100021, 34}, {100022, 35},
    {100023, 36}, {100024, 37}, {100025, 38}, {100029, 39}, {100030, 40}, {100031, 41}, {100032, 42}, {100033, 43},
    {100034, 44}, {100035, 45}, {100036, 46}, {100037, 47}, {100038, 48}, {100039}, {100040}, {100041}, {100042},
    {100043, 29}, {100044}, {100045}, {100047}, {100101, 66}, {100102, 67}, {100103, 69}, {100104, 68}, {100106},
    {100107}, {100108}, {100115}, {100116}, {100188}, {100191, 47, 100037}, {100201, 49}, {100202, 50}, {100301, 51},
    {100302, 52}, {100303, 53}, {100401, 54}, {100402, 55}, {100403, 56}, {100404, 57}, {100405, 58}, {100406, 59},
    {100407, 60}, {100409, 61}, {100410, 62}, {100411, 63}, {100501}, {100502}, {100503}, {100504}, {100505}, {100506},
    {100529, 71}, {100550, 72}, {100700}, {100801}, {100802}, {100803}, {100901}, {100902}, {100903}, {101001},
    {101002, 0, 101001}, {101004, 0, 101001}, {101005, 0, 101001}, {101006, 0, 101001}, {101007, 0, 101001},
    {101008, 0, 101001}, {101009, 0, 101001}, {101051}, {101052, 0, 101051}, {101053, 0, 101051}, {101054, 0, 101051},
    {101055, 0, 101051}, {101056, 0, 101051}, {101057, 0, 101051}, {101059, 0, 101051}, {101062, 0, 101051},
    {101063, 0, 101051}, {101064, 0, 101051}, {209000, 70}, {209001, 70, 209000}, {209002, 70, 209000},
    {209003, 70, 209000}, {209004, 70, 209000}, {209005, 70, 209000}, {209006, 70, 209000}, {209007, 70, 209000},
    {209008, 70, 209000}, {209009, 70, 209000}, {209010, 70, 209000}, {209011, 70, 209000}, {209012, 70, 209000},
    {209013, 70, 209000}, {209014, 70, 209000}, {209015, 70, 209000}, {209016, 70, 209000}, {209017, 70, 209000},
    {209018, 70, 209000}, {209019, 70, 209000}, {209020, 70, 209000}, {209021, 70, 209000}, {209022, 70, 209000},
    {209023, 70, 209000}, {209024, 70, 209000}, {209025, 70, 209000}, {209026, 70, 209000}, {209027, 70, 209000},
    {209028, 70, 209000}, {209029, 70, 209000}, {209030, 70, 209000}, {209031, 70, 209000}, {209038, 70, 209000},
    {209500, 64, 100001}, {209501, 16, 100002}, {209502, 17, 100003}, {209503, 65, 100004}, {209504, 18, 100005},
    {209505, 26, 100013}, {209506, 27, 100014}, {209507, 28, 100015}, {209508, 21, 100008}, {209509, 22, 100009},
    {209510, 47, 100037}, {209511, 33, 100020}, {209514, 0, 100188}};

} // namespace

static const ShownAlarm* FindShown(int code)
{
    const auto* found = std::find_if(
        std::begin(shownAlarms), std::end(shownAlarms), [=](const ShownAlarm& alarm) { return alarm.code == code; });
    return found == std::end(shownAlarms) ? nullptr : found;
}

bool CStreamPlayWindowAlarmListener::IsShownAlarmType(AlarmType type) const { return FindShown(type); }

void CStreamPlayWindowAlarmListener::CollectCameraAlarms(
    const std::string& channelID, AlarmType type, bool begins, const QString& name)
{
    const ShownAlarm* alarm = FindShown(type);
    if (!alarm) return;
    // If 209003 begins and then 209007, the second takes over the one entry under 209000; the end
    // of either removes it, and a further end finds nothing to erase.
    if (begins) m_alarms[{channelID, alarm->Category()}] = {type, name};
    else m_alarms.erase({channelID, alarm->Category()});
}

bool CStreamPlayWindowAlarmListener::MatchAlarmToCamera(const kest7310::ICamera* camera, QList<QVariant>& alarms) const
{
    alarms.clear();
    if (!camera || camera->GetID().empty()) return false;
    QMap<int, QVariant> found; // by place
    const std::string channelID = camera->GetID();
    // The map is sorted by channel, then by category, and no code is below 0, so this is the first
    // entry of the channel and its others follow without a gap.
    for (auto alarm = m_alarms.lower_bound({channelID, 0}); alarm != m_alarms.end(); ++alarm) {
        if (alarm->first.first != channelID) break;
        // A place of 0 keeps an alarm such as 18 out of the list, though HasCameraAlarm still
        // finds it.
        if (const int place = FindShown(alarm->first.second)->place) found[place].setValue(alarm->second);
    }
    // Values come by rising place: codes 1101, 0 and 3 have places 11, 4 and 1 and are listed as
    // 3, 0, 1101.
    alarms = found.values();
    return true;
}

bool CStreamPlayWindowAlarmListener::HasCameraAlarm(const kest7310::ICamera* camera, AlarmType type) const
{
    const ShownAlarm* alarm = FindShown(type);
    return camera && alarm && m_alarms.count({camera->GetID(), alarm->Category()});
}

} // namespace KestPlayWindow
