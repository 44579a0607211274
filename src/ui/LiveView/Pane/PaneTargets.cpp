/*
 * Keeps two overlays of the live picture in step with the camera: labels on targets and the
 * camera's rules. Labels need both the user's wish and a picture that is wide enough, so
 * ShowLabels, a resize and a newly playing camera each weigh the two. The state of the rules is
 * read from the camera's record; FollowRules brings the preview and the menu entry in line with it
 * when playing starts, after a switch and when refused entries are collected.
 */
#include "ui/LiveView/Pane/PaneTargets.h"
#include "Device/Errors.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include <QLabel>

using KestPlayWindow::CLiveViewEvent;

PaneTargets::PaneTargets(PlayPane& pane) : PanePart(pane)
{
    const CLiveViewController* preview = pane.ui.preview;
    connect(preview, &CLiveViewController::SignalUpdateLiveViewState, this, [=](const CLiveViewEvent& event) {
        kest7310::ICamera* camera = preview->GetPreviewCamera();
        if (camera && event.GetState() == CLiveViewEvent::Playing) ShowFound(*camera);
    });
}

bool PaneTargets::ShowLabels(bool on)
{
    if (on && !m_pane.ui.preview->GetPreviewCamera()) return false;
    m_hasLabels = on;
    m_pane.ui.preview->ShowTargetLabels(on && m_hasRoom);
    return true;
}

bool PaneTargets::ChildEvent(QObject* child, QEvent* event)
{
    const int enough = 600; // pixels
    const bool hasRoom = m_pane.ui.live->width() >= enough;
    // Only crossing the limit counts: from 590 to 610 pixels the labels may come on, from 610 to
    // 700 nothing is called.
    if (child != m_pane.ui.live || event->type() != QEvent::Resize || hasRoom == m_hasRoom) return false;
    m_hasRoom = hasRoom;
    if (m_hasLabels) m_pane.ui.preview->ShowTargetLabels(hasRoom);
    return false;
}

void PaneTargets::ShowFound(kest7310::ICamera& camera)
{
    const auto* settings = Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance()->GetVideoSystemConfig();
    const int unknown = -1;
    // A camera whose state is already known keeps it. The configured value has to be set before
    // FollowRules reads the record.
    if (settings && camera.GetChannelRecord().smartRuleState == unknown)
        camera.SetSmartRule(settings->IsSmartRuleEnabled());
    FollowRules(camera);
    if (m_hasLabels && m_hasRoom) m_pane.ui.preview->ShowTargetLabels(true);
}

bool PaneTargets::FollowRules(const kest7310::ICamera& camera)
{
    const bool areShown = camera.GetChannelRecord().smartRuleState == 1;
    const bool isDone = m_pane.ui.preview->OpenSmartRule(areShown);
    m_pane.ui.liveMenu->SetSmartRuleState(!areShown);
    // Only the error notSupported gives false, so after another failure the entry isn't refused.
    return isDone || !(Fundo::Error::GetLastError() == device::notSupported);
}

void PaneTargets::FindRefused(const kest7310::ICamera& camera, QSet<int>& entries)
{
    if (!FollowRules(camera)) entries += CLiveViewMenuMgr::SmartRule;
}

bool PaneTargets::Act(int entry, const EntryDetails&)
{
    if (entry != CLiveViewMenuMgr::SmartRule) return false;
    kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    if (!camera) return true;
    const bool areOff = camera->GetChannelRecord().smartRuleState == 0; // unknown ones are switched off
    if (camera->SetSmartRule(areOff)) FollowRules(*camera);
    else KestPlayWindow::TellFailure(m_pane.Frame(), *camera, m_pane.Text("OperationFailed"));
    return true;
}
