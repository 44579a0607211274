#include "ui/Playback/RuleSearchTool.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/Playback/BasePlayDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/RuleSearchDelegate.h"
#include <QCoreApplication>

namespace KestPlayWindow {

using Player = CInstantPlaybackController;
using TargetSearch = CSearchTargetFileController;

RuleSearchTool::RuleSearchTool(CBasePlayDisplayWnd* window, CPlaybackMenuManager* menu, Player* player)
    : QObject(window), m_window(window), m_menu(menu), m_player(player), m_rule(new CRuleSearchDelegate(window))
{
    window->AddDrawDelegate(m_rule);
    connect(m_rule, &CRuleSearchDelegate::SignalDrawDigitalZoom, player, &Player::OnDrawDigitalZoom);
    connect(m_rule, &CRuleSearchDelegate::SignalClickedSearchBtn, this, &RuleSearchTool::Search);
    connect(menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered, this,
        [this](const PlaybackMenuParam& choice) { Choose(choice.action); });
    connect(player, &Player::SignalPlaybackStarted, this, &RuleSearchTool::ShowRule);
    connect(player, &Player::SignalAboutToClear, this, [this] { Open(0); });
    const auto* search = &player->GetRules()->GetSearch();
    connect(search, &TargetSearch::SignalSearchFileStart, m_rule, [this] { m_rule->SetSearching(true); });
    connect(search, &TargetSearch::SignalSearchFileComplete, m_rule, [this] { m_rule->SetSearching(false); });
    connect(search, &TargetSearch::SignalSearchFileSucc, this, &RuleSearchTool::OnFound);
}

void RuleSearchTool::Choose(int entry)
{
    const bool isRule = entry >= PlaybackMenuParam::EnableMotionDetection
        && entry <= PlaybackMenuParam::EnableIntrusionDetection && !m_player->IsAudioElement();
    if (isRule) Open(entry == m_entry ? 0 : entry);
    else if (entry == PlaybackMenuParam::DigitalZoom) ShowRule(); // again, when the picture is whole
}

void RuleSearchTool::Open(int entry)
{
    if (!entry && !m_entry) return;
    const QPointer<QObject> self = this;
    m_entry = entry;
    m_menu->SetRuleSearchState(entry);
    if (m_window->IsDrawDelegateAttached(CAbstractDrawDelegate::RuleSearch)) m_window->AttachDrawDelegate(0);
    m_rule->SetRuleType(
        entry == PlaybackMenuParam::EnableTraversingPlane ? CRuleSearchDelegate::Line : CRuleSearchDelegate::Area);
    m_player->GetRules()->Clear(); // the hits of another rule
    if (self && entry) m_window->AttachDrawDelegate(CAbstractDrawDelegate::RuleSearch);
}

void RuleSearchTool::ShowRule()
{
    const bool isFree = !m_window->IsDrawDelegateAttached(CAbstractDrawDelegate::DigitalZoom);
    if (m_entry && isFree) m_window->AttachDrawDelegate(CAbstractDrawDelegate::RuleSearch);
}

void RuleSearchTool::Search()
{
    const bool isMotion = m_entry == PlaybackMenuParam::EnableMotionDetection;
    m_player->GetRules()->Search(m_rule->GetRulePolygon(), isMotion ? RuleSearch::Motion : RuleSearch::Smart);
}

void RuleSearchTool::OnFound()
{
    if (m_player->GetRules()->GetHits().empty())
        showInfo(m_window, QCoreApplication::translate("KestPlayWindow::CRuleSearchDelegate", "NobodyFound"));
}

} // namespace KestPlayWindow
