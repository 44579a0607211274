#include "controller/Playback/ParsePlaybackFile.h"
#include "PlayWindow/PlainText.h"
#include <climits>
#include <map>

namespace KestPlayWindow {

namespace {

// Other colours belong to the kinds of alarms that the dashboard shows beside the time line.
constexpr QRgb asBefore = 0, grey = 0xFF8F959F, white = 0xFFF2F4F5; // white: something has happened

struct Kind {
    int first, last; // types that it stands for
    int index;       // of GetFileTypeIndex
    const char* name;
    QRgb colour;
};

constexpr Kind kinds[]{{0, 0, 1, "Timming", grey}, {1, 1, 2, "MotionDetection", white}, {2, 2, 4, "Alarm", white},
    {3, 3, 3, "AlarmMotion", white}, {4, 4, 5, "Alarm&Motion", white}, {5, 5, 6, "Command", grey},
    {6, 6, 8, "ManualRecording", grey}, {9, 9, 9, "IntelligentVideo", white}, {10, 10, 10, "PIRAlarm", white},
    {11, 11, 11, "WirelessAlarm", white}, {12, 12, 12, "EmergencyAlarm", white}, {13, 13, 7, "AllEvents", white},
    {15, 20, 19, "VCADetection", white}, {22, 22, 22, "ANRVideoFile", white}, {23, 23, 23, "HotSpareVideoFile", white},
    {25, 25, 25, "2OOVP7QF", white}, {34, 34, 19, "VCADetection", white}, {36, 38, 19, "VCADetection", white},
    {42, 42, 19, "VCADetection", white}, {255, 255, -1, "All", asBefore}, {1000, 1000, 26, "Tag", white},
    {INT_MIN, INT_MAX, -1, "", white}};

constexpr Kind cashMachineKinds[]{{0, 0, 1, "Timming", grey}, {1, 1, 2, "MotionDetection", white},
    {2, 2, 14, "ApproachingAlarm", white}, {3, 3, 15, "Cash-outAlarm", white}, {4, 4, 16, "Cash-inAlarm", white},
    {5, 5, 6, "Command", grey}, {6, 6, 8, "ManualRecording", grey}, {7, 7, 17, "VibratingAlarm", white},
    {8, 8, 18, "EnviromentalAlarm", white}, {9, 9, 9, "IntelligentVideo", white}, {10, 10, 10, "PIRAlarm", white},
    {11, 11, 11, "WirelessAlarm", white}, {12, 12, 12, "EmergencyAlarm", white}, {13, 13, 7, "AllEvents", white},
    {15, 20, 19, "VCADetection", white}, {255, 255, -1, "All", asBefore}, {INT_MIN, INT_MAX, -1, "", asBefore}};

constexpr Kind fileKinds[]{{2, 2, 20, "", white}, {3, 3, 26, "Tag", white}, {6, 7, 27, "VCADetection", white},
    {9, 10, 28, "", white}, {11, 11, 29, "MotionDetection", white}, {INT_MIN, INT_MAX, -1, "", asBefore}};

template <size_t Count> const Kind& Find(const Kind (&table)[Count], int type)
{
    return *std::find_if(
        table, table + Count, [type](const Kind& kind) { return kind.first <= type && type <= kind.last; });
}

struct Found {
    const Kind& kind;
    int type; // on the time line
};

template <class File> Found FindRecord(const Rewindo::CPlaybackFile& file)
{
    const auto* record = dynamic_cast<const File*>(&file);
    if (!record) return {Find(fileKinds, 0), file.GetFileType()};
    if constexpr (!std::is_same_v<File, Rewindo::CPlinqFile>)
        if (record->isATM) return {Find(cashMachineKinds, record->recordType), record->recordType};
    return {Find(kinds, record->recordType), record->recordType};
}

Found FindKind(const Rewindo::CPlaybackFile& file)
{
    const int type = file.GetFileType(), tag = 1000, analysis = 19;
    switch (type) {
    case 1: return FindRecord<Rewindo::CDVRContinuousFile>(file);
    case 4: return FindRecord<Rewindo::CNASContinuousFile>(file);
    case 5: return FindRecord<Rewindo::CNVRContinuousFile>(file);
    case 8: return FindRecord<Rewindo::CPlinqFile>(file);
    case 3: return {Find(fileKinds, type), tag};
    case 6:
    case 7: return {Find(fileKinds, type), analysis};
    default: return {Find(fileKinds, type), type};
    }
}

} // namespace

void CParsePlaybackFile::GetTimeBarFileStyle(const Rewindo::CPlaybackFile& file, Segment& segment)
{
    const Found found = FindKind(file);
    segment.type = found.type;
    if (found.kind.colour != asBefore) segment.brush = QBrush(QColor(found.kind.colour));
}

QString CParsePlaybackFile::GetFileTypeName(const Rewindo::CPlaybackFile& file)
{
    const char* name = FindKind(file).kind.name;
    return *name ? tr(name) : QString();
}

int CParsePlaybackFile::GetFileTypeIndex(const Rewindo::CPlaybackFile& file) { return FindKind(file).kind.index; }

QList<CParsePlaybackFile::Segment> CParsePlaybackFile::GetSegments(const Rewindo::PlaybackFiles& files)
{
    const int tag = 3;
    std::map<const Kind*, Segment> looks; // each is made once: there may be thousands of files
    QList<Segment> segments;
    segments.reserve(int(files.size()));
    for (const Rewindo::CPlaybackFile* file : files) {
        const Found found = FindKind(*file);
        const auto [look, isNew] = looks.try_emplace(&found.kind);
        if (isNew) {
            look->second = {{}, {}, QBrush(QColor(grey)), 0, GetFileTypeName(*file)};
            GetTimeBarFileStyle(*file, look->second);
        }
        Segment segment = look->second;
        segment.type = found.type;
        // In UTC: with thousands of hits, local times would keep the GUI thread busy.
        segment.begin = QDateTime::fromSecsSinceEpoch(file->GetFileBegTime(), Qt::UTC);
        segment.end = QDateTime::fromSecsSinceEpoch(file->GetFileEndTime(), Qt::UTC);
        if (file->GetFileType() == tag) segment.name = plainText(file->GetFileName());
        segments += segment;
    }
    return segments;
}

} // namespace KestPlayWindow
