#pragma once
#include "controller/Playback/FilePointers.h"
#include "controller/Playback/SearchTargetFileController.h"
#include <QPolygonF>

namespace KestPlayWindow {

class CInstantPlaybackController;

// Finds who has broken a rule in the records of a player. The player then shows these moments one after the other.
class RuleSearch : public QObject {
    Q_OBJECT

public:
    enum Kind { Smart = 6, Motion = 11 }; // what the hits are, as CPlaybackFile counts types
    explicit RuleSearch(CInstantPlaybackController* player);
    // Two points: a line that somebody crosses; more: an area that somebody is in. Fractions of the picture.
    void Search(const QPolygonF& rule, Kind kind);
    void Clear();                                                // the player plays on as usual
    Rewindo::PlaybackFiles GetHits() { return PointTo(m_hits); } // the oldest first; valid until SignalHitsChanged
    const CSearchTargetFileController& GetSearch() const { return m_search; }

signals:
    void SignalHitsChanged();

private:
    void OnFound();
    void PlayHits();

    CInstantPlaybackController* const m_player;
    CSearchTargetFileController m_search;
    Kind m_kind = Smart;
    std::vector<Rewindo::CPlaybackFile> m_hits;
};

} // namespace KestPlayWindow
