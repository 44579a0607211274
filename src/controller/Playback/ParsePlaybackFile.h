#pragma once
#include "KestGUIToolkit/TimeSlider.h"
#include "Rewindo/PlaybackFile.h"
#include <QCoreApplication>

namespace KestPlayWindow {

class CParsePlaybackFile { // why something was recorded: its name, and its colour on time lines
    Q_DECLARE_TR_FUNCTIONS(CParsePlaybackFile)

public:
    using Segment = KestGUIToolkit::struTimeSliderData::TimeSegmentParam;
    static QList<Segment> GetSegments(const Rewindo::PlaybackFiles& files);                // with their names as tips
    static void GetTimeBarFileStyle(const Rewindo::CPlaybackFile& file, Segment& segment); // brush and type
    static QString GetFileTypeName(const Rewindo::CPlaybackFile& file);                    // empty: it has none
    static int GetFileTypeIndex(const Rewindo::CPlaybackFile& file); // one count for all recorders; -1: none
};

} // namespace KestPlayWindow
