#include "controller/Playback/RuleSearch.h"
#include "controller/Playback/InstantPlaybackController.h"

namespace KestPlayWindow {

using Player = CInstantPlaybackController;

static const int veryFast = 8; // level between hits: an hour passes in 14 seconds

static std::string Describe(const QPolygonF& rule)
{
    QString text = rule.size() == 2 ? "line" : "area";
    for (const QPointF& point : rule) text += QString(" %1,%2").arg(point.x()).arg(point.y());
    return text.toStdString();
}

RuleSearch::RuleSearch(CInstantPlaybackController* player) : QObject(player), m_player(player), m_search(this)
{
    connect(&m_search, &CSearchTargetFileController::SignalSearchFileSucc, this, &RuleSearch::OnFound);
    connect(player, &Player::SignalPlaceChosen, this, &RuleSearch::FollowClick);
    connect(player, &Player::SignalPlayStateChanged, this, &RuleSearch::FollowPlayer);
    connect(player, &Player::SignalPlaybackEvent, this, [this](const CPlaybackRemoteEvent& event) {
        if (event.GetState() == CPlaybackRemoteEvent::SpeedChanged) KeepSpeed(m_player->GetPlaybackSpeed());
    });
    connect(player, &Player::SignalRecordChanged, this, [this](bool isClipping) {
        if (isClipping) Leave(); // a film of what lies between hits would last as long as that
    });
    const int dragMs = 150;
    m_click.setSingleShot(true);
    m_click.setInterval(dragMs);
    connect(&m_click, &QTimer::timeout, this, [this] { // it plays, whatever the player did before
        if (!m_player->IsSequencePlaybacking() || !m_player->IsNormalPlaying()) m_player->Jump(m_clicked);
    });
}

std::vector<RuleSearch::Span> RuleSearch::FindRecorded() const
{
    time_t first = 0, last = 0;
    m_player->GetFileTimeRange(first, last);
    std::vector<Span> spans;
    for (const Rewindo::CPlaybackFile* file : m_player->GetFiles()) {
        const Span span(
            std::max<int64_t>(file->GetFileBegTime(), first), std::min<int64_t>(file->GetFileEndTime(), last));
        if (!spans.empty() && span.first <= spans.back().second) // an event may lie within a longer recording
            spans.back().second = std::max(spans.back().second, span.second);
        else if (span.first < span.second) spans.push_back(span);
    }
    return spans;
}

void RuleSearch::Search(const QPolygonF& rule, Kind kind)
{
    auto* camera = dynamic_cast<kest7310::ICamera*>(m_player->GetElement());
    if (!camera || rule.size() < 2) return;
    const QPointer<QObject> self = this;
    const std::vector<Span> recorded = FindRecorded();
    if (!m_hits.empty() && rule == m_rule && kind == m_kind && recorded == m_recorded) {
        PlayHits();
        if (self) emit SignalFound(int(m_hits.size()));
        return;
    }
    Forget(); // its hits belong to another rule, whatever becomes of this search
    if (!self) return;
    m_rule = rule;
    m_kind = kind;
    m_recorded = recorded;
    m_playsHits = true;
    Rewindo::SearchFilesTargetCond condition{camera->GetChannelNo(), {Describe(rule)}, {}};
    for (const auto& [begin, end] : recorded)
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
    const QPointer<QObject> self = this;
    if (m_playsHits) PlayHits(); // else the user has done something else since
    if (self) emit SignalHitsChanged();
    if (self) emit SignalFound(int(m_hits.size()));
}

void RuleSearch::PlayHits()
{
    std::vector<Rewindo::CPlaybackFile> scenes;
    for (const Rewindo::CPlaybackFile& hit : m_hits)
        scenes.emplace_back(0, std::string(), m_kind, hit.GetFileBegTime() - around, hit.GetFileEndTime() + around, 0);
    m_playsHits = !scenes.empty() && !m_player->IsClips();
    m_player->SetSmartPlayControl(PointTo(scenes));
    m_player->SetSmartPlayControlSpeed(m_speed, veryFast);
    m_player->SetSmartPlayControlMode(m_playsHits);
    if (scenes.empty()) return;

    const time_t seen = m_player->GetOSDTime();
    const auto next =
        std::find_if(scenes.begin(), scenes.end(), [=](auto& scene) { return scene.GetFileEndTime() > seen; });
    if (next != scenes.end()) m_player->Jump(std::max<time_t>(next->GetFileBegTime(), seen)); // it may last hours
    else m_player->Jump(scenes.front().GetFileBegTime()); // once more from the first one
}

void RuleSearch::Clear()
{
    const QPointer<QObject> self = this;
    m_search.ClearSearch();
    if (self) Forget();
}

void RuleSearch::ShowAgain(const Found& found)
{
    std::tie(m_kind, m_rule, m_recorded, m_hits) = found;
    emit SignalHitsChanged();
}

void RuleSearch::Forget()
{
    Leave();
    m_speed = 0;
    m_player->CancelSmartPlayControl();
    if (m_hits.empty()) return;
    m_hits.clear();
    emit SignalHitsChanged();
}

void RuleSearch::Leave()
{
    m_click.stop();
    if (std::exchange(m_playsHits, false)) m_player->SetSmartPlayControlMode(false);
}

void RuleSearch::FollowPlayer()
{
    const bool isForward = m_player->IsSequencePlaybacking(), isStill = m_player->IsPause() || m_player->IsFrame();
    const bool turnsOrStops = std::exchange(m_wasForward, isForward) && !isForward;
    const bool stands = !std::exchange(m_wasStill, isStill) && isStill;
    if (turnsOrStops || (stands && m_search.IsSearching())) Leave(); // a pause within the hits is only one
}

bool RuleSearch::IsInHit(int64_t time) const
{
    return std::any_of(m_hits.begin(), m_hits.end(), [=](const Rewindo::CPlaybackFile& hit) {
        return hit.GetFileBegTime() - around <= time && time < hit.GetFileEndTime() + around;
    });
}

void RuleSearch::KeepSpeed(int level) // what the user chooses in one hit holds for the others
{
    if (!m_playsHits || level == m_speed || level == veryFast || !IsInHit(m_player->GetOSDTime())) return;
    m_speed = level;
    m_player->SetSmartPlayControlSpeed(level, veryFast);
}

void RuleSearch::FollowClick(time_t place)
{
    Leave();
    const auto isThere = [=](const Rewindo::CPlaybackFile& hit) { return hit.GetFileBegTime() == place; };
    if (std::none_of(m_hits.begin(), m_hits.end(), isThere)) return;
    m_clicked = place;
    m_click.start();
}

QString RuleSearch::GetHitName() const
{
    if (m_kind == Motion) return tr("Motion");
    return m_rule.size() == 2 ? tr("LineCrossing") : tr("Intrusion");
}

} // namespace KestPlayWindow
