#pragma once
#include "KestGUIToolkit/TimeSlider.h"
#include "Rewindo/PlaybackFile.h"
#include <QCoreApplication>

namespace KestPlayWindow {

class CParsePlaybackFile { // why something was recorded: its name, and its colour on time lines
    Q_DECLARE_TR_FUNCTIONS(CParsePlaybackFile)

public:
    using Segment = KestGUIToolkit::struTimeSliderData::TimeSegmentParam;
    static QList<Segment> GetSegments(const Rewindo::PlaybackFiles& files); // tool tips tell why each was recorded
    static void GetTimeBarFileStyle(const Rewindo::CPlaybackFile& file, Segment& segment); // sets brush and type
    static QString GetFileTypeName(const Rewindo::CPlaybackFile& file); // empty: the type has no name
    enum FileTypeIndex { AlarmOrMotion = 3, Alarm, AlarmAndMotion, PIRAlarm = 10, WirelessAlarm, EmergencyAlarm };
    static int GetFileTypeIndex(const Rewindo::CPlaybackFile& file); // the same for all recorders; -1: unknown

    // The same by the recorder's number for the reason; recorders of cash machines have numbers of their own.
    static QString GetRecordTypeName(int type);
    static QString GetATMRecordTypeName(int type);
    static void SetRecordTypeBrush(int type, Segment& segment);
    static void SetATMRecordTypeBrush(int type, Segment& segment);
    static int GetRecordTypeIndex(int type);
    static int GetATMRecordTypeIndex(int type);
};

} // namespace KestPlayWindow
