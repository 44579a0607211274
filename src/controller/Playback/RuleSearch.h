#pragma once
#include "controller/Playback/FilePointers.h"
#include "controller/Playback/SearchTargetFileController.h"
#include <QPolygonF>
#include <QTimer>

namespace KestPlayWindow {

class CInstantPlaybackController;

// Finds who has broken a rule in the records of a player, and plays these moments one after the other, until the user
// goes somewhere else.
class RuleSearch : public QObject {
    Q_OBJECT

public:
    enum Kind { Smart = 6, Motion = 11 }; // what the hits are, as CPlaybackFile counts types
    static constexpr int around = 2;      // seconds that are seen before and after a hit: many are short
    explicit RuleSearch(CInstantPlaybackController* player);
    // Two points: a line that somebody crosses; more: an area that somebody is in. Fractions of the picture. What was
    // found already plays at once.
    void Search(const QPolygonF& rule, Kind kind);
    void Clear();                                                // the player plays on as usual
    Rewindo::PlaybackFiles GetHits() { return PointTo(m_hits); } // the oldest first; valid until SignalHitsChanged
    QString GetHitName() const;                                  // what has happened there
    const CSearchTargetFileController& GetSearch() const { return m_search; }
    using Span = std::pair<int64_t, int64_t>; // begin and end, seconds since 1970
    using Found = std::tuple<Kind, QPolygonF, std::vector<Span>, std::vector<Rewindo::CPlaybackFile>>;
    Found GetFound() const { return {m_kind, m_rule, m_recorded, m_hits}; }
    void ShowAgain(const Found& found); // when the same records have come back

signals:
    void SignalHitsChanged();
    void SignalFound(int hits); // after each search that hasn't failed

private:
    std::vector<Span> FindRecorded() const;
    bool IsInHit(int64_t time) const;
    void OnFound();
    void PlayHits();
    void Forget();
    void Leave(); // plays on as usual from where it is
    void FollowPlayer();
    void KeepSpeed(int level);
    void FollowClick(time_t place);

    CInstantPlaybackController* const m_player;
    CSearchTargetFileController m_search;
    Kind m_kind = Smart;
    QPolygonF m_rule;             // the last one that was searched
    std::vector<Span> m_recorded; // what it was searched in
    std::vector<Rewindo::CPlaybackFile> m_hits;
    bool m_playsHits = false; // true also while they are searched
    int m_speed = 0;          // level at which hits play
    bool m_wasForward = false, m_wasStill = false;
    QTimer m_click; // runs after a click on a hit, as long as it may become a drag
    time_t m_clicked = 0;
};

} // namespace KestPlayWindow
