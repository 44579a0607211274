#include "controller/Playback/ParsePlaybackFile.h"
#include "PlayWindow/PlainText.h"
#include <climits>
#include <map>

namespace KestPlayWindow {

namespace {

// Darker than the colours of alarms, which the dashboard shows beside the time line, and than the playing time.
constexpr QRgb asBefore = 0, blue = 0xFF3577B0, green = 0xFF2F9C82, yellow = 0xFFC49A1A, red = 0xFFC4405F,
               violet = 0xFF5E70C4, sand = 0xFFB98F5C, copper = 0xFFA5622B, orange = 0xFFC25B3C, lemon = 0xFFFFE45C;

struct Kind {
    int first, last; // types that it stands for
    int index;       // of GetFileTypeIndex
    const char* name;
    QRgb colour;
};

constexpr Kind kinds[]{{0, 0, 1, "Timming", blue}, {1, 1, 2, "MotionDetection", red}, {2, 2, 4, "Alarm", red},
    {3, 3, 3, "AlarmMotion", red}, {4, 4, 5, "Alarm&Motion", red}, {5, 5, 6, "Command", green},
    {6, 6, 8, "ManualRecording", yellow}, {9, 9, 9, "IntelligentVideo", red}, {10, 10, 10, "PIRAlarm", red},
    {11, 11, 11, "WirelessAlarm", red}, {12, 12, 12, "EmergencyAlarm", red}, {13, 13, 7, "AllEvents", red},
    {15, 20, 19, "VCADetection", red}, {22, 22, 22, "ANRVideoFile", red}, {23, 23, 23, "HotSpareVideoFile", red},
    {25, 25, 25, "2OOVP7QF", red}, {34, 34, 19, "VCADetection", red}, {36, 38, 19, "VCADetection", red},
    {42, 42, 19, "VCADetection", red}, {255, 255, -1, "All", asBefore}, {1000, 1000, 26, "Tag", lemon},
    {INT_MIN, INT_MAX, -1, "", red}};

constexpr Kind cashMachineKinds[]{{0, 0, 1, "Timming", violet}, {1, 1, 2, "MotionDetection", sand},
    {2, 2, 14, "ApproachingAlarm", copper}, {3, 3, 15, "Cash-outAlarm", copper}, {4, 4, 16, "Cash-inAlarm", copper},
    {5, 5, 6, "Command", green}, {6, 6, 8, "ManualRecording", yellow}, {7, 7, 17, "VibratingAlarm", copper},
    {8, 8, 18, "EnviromentalAlarm", copper}, {9, 9, 9, "IntelligentVideo", red}, {10, 10, 10, "PIRAlarm", red},
    {11, 11, 11, "WirelessAlarm", red}, {12, 12, 12, "EmergencyAlarm", red}, {13, 13, 7, "AllEvents", red},
    {15, 20, 19, "VCADetection", red}, {255, 255, -1, "All", asBefore}, {INT_MIN, INT_MAX, -1, "", asBefore}};

constexpr Kind fileKinds[]{{2, 2, 20, "", copper}, {3, 3, 26, "Tag", lemon}, {6, 7, 27, "VCADetection", red},
    {9, 10, 28, "", orange}, {11, 11, 29, "MotionDetection", blue}, {INT_MIN, INT_MAX, -1, "", asBefore}};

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

const Kind& FindRecordKind(int type) { return Find(kinds, type); }
const Kind& FindMachineKind(int type) { return Find(cashMachineKinds, type); }

} // namespace

static void Paint(const Kind& kind, CParsePlaybackFile::Segment& segment)
{
    if (kind.colour != asBefore) segment.brush = QBrush(QColor(kind.colour));
}

static QString NameOf(const Kind& kind) { return *kind.name ? CParsePlaybackFile::tr(kind.name) : QString(); }

void CParsePlaybackFile::GetTimeBarFileStyle(const Rewindo::CPlaybackFile& file, Segment& segment)
{
    const Found found = FindKind(file);
    segment.type = found.type;
    Paint(found.kind, segment);
}

QString CParsePlaybackFile::GetFileTypeName(const Rewindo::CPlaybackFile& file) { return NameOf(FindKind(file).kind); }

int CParsePlaybackFile::GetFileTypeIndex(const Rewindo::CPlaybackFile& file) { return FindKind(file).kind.index; }

QString CParsePlaybackFile::GetRecordTypeName(int type) { return NameOf(FindRecordKind(type)); }
QString CParsePlaybackFile::GetATMRecordTypeName(int type) { return NameOf(FindMachineKind(type)); }
void CParsePlaybackFile::SetRecordTypeBrush(int type, Segment& segment) { Paint(FindRecordKind(type), segment); }
void CParsePlaybackFile::SetATMRecordTypeBrush(int type, Segment& segment) { Paint(FindMachineKind(type), segment); }
int CParsePlaybackFile::GetRecordTypeIndex(int type) { return FindRecordKind(type).index; }
int CParsePlaybackFile::GetATMRecordTypeIndex(int type) { return FindMachineKind(type).index; }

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
            look->second = {{}, {}, QBrush(QColor(blue)), 0, GetFileTypeName(*file)};
            GetTimeBarFileStyle(*file, look->second);
        }
        Segment segment = look->second;
        segment.type = found.type;
        // In UTC: with thousands of hits, local times would keep the GUI thread busy.
        segment.begin = QDateTime::fromSecsSinceEpoch(file->GetFileBegTime(), Qt::UTC);
        segment.end = QDateTime::fromSecsSinceEpoch(file->GetFileEndTime(), Qt::UTC);
        if (file->GetFileType() == tag) segment.name = PlainText(file->GetFileName());
        segments += segment;
    }
    return segments;
}

} // namespace KestPlayWindow
