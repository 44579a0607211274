/*
 * Leads a search for a rule from the menu to the number of hits. Choose hands an entry to Open,
 * which alone changes m_entry; the delegate then shows the rule, its button runs Search, and
 * OnFound tells the result. Signals of the player hide the rule, show it again or close it when
 * another camera comes. The digital zoom takes turns with the rule on the same picture: ShowRule
 * waits until the zoom is off, and ZoomBack restores what was enlarged before the search.
 */
#include "ui/Playback/RuleSearchTool.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "ui/Playback/BasePlaybackDisplayWnd.h"
#include "ui/Playback/DigitalZoomDelegate.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/RuleSearchDelegate.h"
#include <QCoreApplication>

namespace KestPlayWindow {

using Player = CInstantPlaybackController;
using TargetSearch = CSearchTargetFileController;

// The window must have made its digital zoom already, since it is looked up among the window's
// children and used from here on.
RuleSearchTool::RuleSearchTool(CBasePlaybackDisplayWnd* window, CPlaybackMenuManager* menu, Player* player)
    : QObject(window), m_window(window), m_menu(menu), m_player(player), m_rule(new CRuleSearchDelegate(window)),
      m_zoom(window->findChild<CDigitalZoomDelegate*>())
{
    window->AddDrawDelegate(m_rule);
    connect(m_rule, &CRuleSearchDelegate::SignalClickedSearchBtn, this, &RuleSearchTool::Search);
    connect(m_zoom, &CDigitalZoomDelegate::SignalBackToWhole, this, &RuleSearchTool::EndGesture);
    SetMenu(menu);
    // Rules are searched in all of the picture.
    connect(player, &Player::SignalEagleStateChanged, this, &RuleSearchTool::Close);
    connect(player, &Player::SignalPlaybackStarted, this, &RuleSearchTool::ShowRule);
    connect(player, &Player::SignalPlaybackStopped, this, &RuleSearchTool::FollowEnd);
    connect(player, &Player::SignalAboutToClear, this, &RuleSearchTool::HideRule);
    connect(player, &Player::SignalParamChanged, this, &RuleSearchTool::FollowCamera);
    connect(player->GetRules(), &RuleSearch::SignalFound, this, &RuleSearchTool::OnFound);
    const auto* search = &player->GetRules()->GetSearch();
    connect(search, &TargetSearch::SignalSearchFileStart, m_rule, [this] { m_rule->SetSearching(true); });
    connect(search, &TargetSearch::SignalSearchFileComplete, m_rule, [this] { m_rule->SetSearching(false); });
}

void RuleSearchTool::SetMenu(CPlaybackMenuManager* menu)
{
    // The menu before must still exist here. In the constructor both are the same one, and there
    // is nothing to disconnect yet.
    m_menu->disconnect(this);
    m_menu = menu;
    connect(menu, &CPlaybackMenuManager::SignalPlaybackMenuTriggered, this,
        [this](const PlaybackMenuParam& choice) { Choose(choice.action); });
    // A new menu knows nothing of a rule that is already on.
    menu->SetRuleSearchState(m_entry);
}

bool RuleSearchTool::IsRule(int entry)
{
    return entry >= PlaybackMenuParam::EnableMotionDetection && entry <= PlaybackMenuParam::EnableIntrusionDetection;
}

void RuleSearchTool::Choose(int entry)
{
    // Choosing the entry that is on passes 0 and closes it; choosing another one changes over
    // directly.
    if (IsRule(entry) && !m_player->IsAudioElement()) Open(entry == m_entry ? 0 : entry);
    else if (entry == PlaybackMenuParam::DigitalZoom) ShowRule(); // again, when the picture is whole
}

bool RuleSearchTool::EndGesture()
{
    // One call ends one thing: first the zoom, after which a rule that is on is shown again, and
    // with the next call the rule. After Close there is no entry, and ShowRule does nothing.
    const bool isZoom = m_zoom->IsAttached();
    if (!isZoom && !m_entry) return false;
    if (isZoom) m_window->AttachDrawDelegate(0);
    else Close();
    ShowRule();
    return true;
}

void RuleSearchTool::Open(int entry)
{
    if (!entry && !m_entry) return;
    const QPointer<QObject> self = this;
    const kest7310::IElement* element = m_player->GetElement();
    // Asked before anything is changed: when it fails, the rule that was on stays on.
    if (entry && (!element || !m_window->ShowPlain(true))) return;
    // Noted only on the way from no rule to one. A change from rule to rule keeps the region from
    // before the first.
    if (!m_entry && m_zoom->IsAttached()) m_enlarged = m_zoom->GetRegion();
    m_entry = entry;
    if (entry) m_cameraID = element->GetID();
    m_menu->SetRuleSearchState(entry);
    // The old rule is taken off first, because a new kind is drawn by the next Attach.
    HideRule();
    m_rule->SetRuleType(
        entry == PlaybackMenuParam::EnableTraversingPlane ? CRuleSearchDelegate::Line : CRuleSearchDelegate::Area);
    m_player->GetRules()->Clear(); // the hits of another rule
    // Clearing the hits may end in the deletion of this object, and then no member may be touched.
    if (!self) return;
    if (entry) return m_window->AttachDrawDelegate(CAbstractDrawDelegate::RuleSearch);
    m_window->ShowPlain(false);
    ZoomBack();
}

void RuleSearchTool::ZoomBack()
{
    // Emptied even if the zoom isn't restored now, so that an old region doesn't turn up after a
    // later search.
    const auto region = std::exchange(m_enlarged, {});
    if (!region || !m_player->IsPlaybacking() || m_zoom->IsAttached()) return;
    m_window->AttachDrawDelegate(CAbstractDrawDelegate::DigitalZoom);
    m_zoom->Show(*region);
}

void RuleSearchTool::ShowRule()
{
    if (m_entry && !m_zoom->IsAttached()) m_window->AttachDrawDelegate(CAbstractDrawDelegate::RuleSearch);
}

void RuleSearchTool::HideRule()
{
    if (m_rule->IsAttached()) m_window->AttachDrawDelegate(0);
    // Needed besides the detaching: FollowEnd can leave the button visible when the rule is no
    // longer attached.
    m_rule->ShowButton(false);
}

void RuleSearchTool::FollowEnd()
{
    m_enlarged.reset();                                              // what plays next is whole
    if (m_entry && m_player->GetElement()) m_rule->ShowButton(true); // the rule is still seen; hits can play again
}

void RuleSearchTool::FollowCamera()
{
    const kest7310::IElement* element = m_player->GetElement();
    // Without an element there is no camera to compare, and the rule stays. With no rule on, the
    // ID may be an old one, but Close then does nothing.
    if (element && element->GetID() != m_cameraID) Close(); // on another day the same rule is searched
}

void RuleSearchTool::Search()
{
    const bool isMotion = m_entry == PlaybackMenuParam::EnableMotionDetection;
    // The polygon goes out in fractions of the picture, whatever the size of the window.
    m_player->GetRules()->Search(m_rule->GetRulePolygon(), isMotion ? RuleSearch::Motion : RuleSearch::Smart);
}

void RuleSearchTool::OnFound(int hits)
{
    const auto text = [](const char* key) {
        // The texts stand under the delegate's name, where tr() of this class wouldn't look.
        return QCoreApplication::translate("KestPlayWindow::CRuleSearchDelegate", key);
    };
    ShowInfo(m_window, !hits ? text("NobodyFound") : hits == 1 ? text("FoundOnce") : text("Found%1Times").arg(hits));
}

} // namespace KestPlayWindow
