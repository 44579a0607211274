#include "controller/Playback/RuleSearch.h"
#include "controller/Playback/InstantPlaybackController.h"

namespace KestPlayWindow {

using Span = std::pair<int64_t, int64_t>; // begin and end, seconds since 1970

static std::vector<Span> FindRecorded(const CInstantPlaybackController& player)
{
    time_t first = 0, last = 0;
    player.GetFileTimeRange(first, last);
    std::vector<Span> spans;
    for (const Rewindo::CPlaybackFile* file : player.GetFiles()) {
        const Span span(
            std::max<int64_t>(file->GetFileBegTime(), first), std::min<int64_t>(file->GetFileEndTime(), last));
        if (!spans.empty() && span.first <= spans.back().second) // an event may lie within a longer recording
            spans.back().second = std::max(spans.back().second, span.second);
        else if (span.first < span.second) spans.push_back(span);
    }
    return spans;
}

static std::string Describe(const QPolygonF& rule)
{
    QString text = rule.size() == 2 ? "line" : "area";
    for (const QPointF& point : rule) text += QString(" %1,%2").arg(point.x()).arg(point.y());
    return text.toStdString();
}

RuleSearch::RuleSearch(CInstantPlaybackController* player) : QObject(player), m_player(player), m_search(this)
{
    connect(&m_search, &CSearchTargetFileController::SignalSearchFileSucc, this, &RuleSearch::OnFound);
}

void RuleSearch::Search(const QPolygonF& rule, Kind kind)
{
    auto* camera = dynamic_cast<kest7310::ICamera*>(m_player->GetElement());
    if (!camera || rule.size() < 2) return;
    m_kind = kind;
    Rewindo::SearchFilesTargetCond condition{camera->GetChannelNo(), {Describe(rule)}, {}};
    for (const auto& [begin, end] : FindRecorded(*m_player))
        condition.times.push_back({m_search.IsoTime(begin), m_search.IsoTime(end)});
    m_search.SearchRecordFilesTarget({camera, {}, {condition}});
}

void RuleSearch::OnFound()
{
    const int together = 5; // seconds between hits that are one
    m_hits.clear();
    for (const Rewindo::CPlaybackFile* found : m_search.GetSearchTargetFiles()) {
        int64_t begin = found->GetFileBegTime(), end = found->GetFileEndTime();
        if (!m_hits.empty() && begin - m_hits.back().GetFileEndTime() < together) {
            begin = m_hits.back().GetFileBegTime();
            end = std::max(end, m_hits.back().GetFileEndTime()); // somebody else may have stayed longer
            m_hits.pop_back();
        }
        m_hits.emplace_back(int(m_hits.size()), std::string(), m_kind, begin, end, 0);
    }
    PlayHits();
}

void RuleSearch::PlayHits()
{
    const int around = 2; // seconds that are seen before and after a hit: many are short
    std::vector<Rewindo::CPlaybackFile> scenes;
    for (const Rewindo::CPlaybackFile& hit : m_hits)
        scenes.emplace_back(0, std::string(), m_kind, hit.GetFileBegTime() - around, hit.GetFileEndTime() + around, 0);
    const int normal = 0, veryFast = 8; // an hour passes in 14 seconds
    m_player->SetSmartPlayControl(PointTo(scenes));
    m_player->SetSmartPlayControlSpeed(normal, veryFast);
    m_player->SetSmartPlayControlMode(!scenes.empty());

    const QPointer<QObject> self = this;
    const time_t seen = m_player->GetOSDTime();
    const auto next =
        std::find_if(scenes.begin(), scenes.end(), [=](auto& scene) { return scene.GetFileEndTime() > seen; });
    if (next != scenes.end()) m_player->Jump(std::max<time_t>(next->GetFileBegTime(), seen)); // it may last hours
    else if (!scenes.empty()) m_player->Jump(scenes.front().GetFileBegTime()); // once more from the first one
    if (self) emit SignalHitsChanged();
}

void RuleSearch::Clear()
{
    m_search.ClearSearch();
    m_player->CancelSmartPlayControl();
    if (m_hits.empty()) return;
    m_hits.clear();
    emit SignalHitsChanged();
}

} // namespace KestPlayWindow
