/*
 * Fills a time line afresh from what the player holds: records and tags in row 0, the hits of a
 * rule in row 1, each under the rule's name. Both rows are emptied first, so it can be called
 * after each change.
 */
#include "ui/Playback/ShowFound.h"
#include "KestGUIToolkit/TimeSlider.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "controller/Playback/ParsePlaybackFile.h"

namespace KestPlayWindow {

void ShowFound(KestGUIToolkit::CMultiTimeSlider& line, const CInstantPlaybackController& player)
{
    Rewindo::PlaybackFiles tags;
    player.GetTags()->GetFiles(tags);
    QList<CParsePlaybackFile::Segment> hits = CParsePlaybackFile::GetSegments(player.GetRules()->GetHits());
    for (CParsePlaybackFile::Segment& hit : hits) hit.name = player.GetRules()->GetHitName();
    for (const int each : {0, 1}) line.ClearTime(each);
    line.AddTime(CParsePlaybackFile::GetSegments(player.GetFiles()) + CParsePlaybackFile::GetSegments(tags), 0);
    if (!hits.empty()) line.AddTime(hits, 1);
}

} // namespace KestPlayWindow
