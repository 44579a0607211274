/*
 * Opens the menu that fits what the pane shows, and hands a chosen entry to the pane's parts. The
 * live menu is built anew by UpdateEntries before it opens, and the parts say through PaneBody
 * which entries the camera refuses. While a stream is followed, its changes of state update the
 * menu or close it. ChooseStream also keeps the choice stored with the camera in line with the
 * stream that really runs.
 */
#include "ui/LiveView/Pane/PaneMenus.h"
#include "PlayWindow/ShowInfo.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PaneBody.h"
#include "ui/LiveView/Pane/PaneCover.h"
#include "ui/Playback/PlaybackMenuManager.h"

void PaneMenus::Show(const QPoint& at)
{
    if (m_pane.showsPast) return m_pane.ui.playbackMenu->ShowMenu(at);
    if (!HasMenu()) return;
    UpdateEntries();
    m_pane.ui.liveMenu->ShowMenu(at);
}

bool PaneMenus::HasMenu() const { return m_pane.ui.source->GetElement() && !m_cover.IsQuestion(); }

void PaneMenus::Hear(const CLiveViewMenuMgr& menu, const PreviewController& source)
{
    Follow(source);
    connect(&menu, &CLiveViewMenuMgr::SignalLiveViewActionTriggered, this,
        [this](int entry, int seconds, unsigned voiceChannel) {
            Choose(entry, {seconds, int(voiceChannel)});
        });
}

void PaneMenus::MakeEntries()
{
    // A copy, so that m_entries stays whole for the next time.
    Entries entries = m_entries;
    entries.removeAll(CLiveViewMenuMgr::RecordSound); // microphones have a menu of their own
    if (!m_pane.traits.smartEntries)
        for (const auto entry : {CLiveViewMenuMgr::ExhaustGas, CLiveViewMenuMgr::SmartRule}) entries.removeAll(entry);
    m_pane.ui.liveMenu->CreateMenu(entries);
}

void PaneMenus::SetInstantPlaybackText(const QString& text)
{
    MakeEntries();
    // There is no action if the entry isn't in this pane's list; then nothing is renamed.
    if (QAction* entry = m_pane.ui.liveMenu->GetAction(CLiveViewMenuMgr::SwitchToInstantPlayback)) entry->setText(text);
}

void PaneMenus::UpdateEntries()
{
    const PaneWidgets& ui = m_pane.ui;
    MakeEntries();
    // Connected once, at the first use: a further connection with each update would run Follow
    // several times for one signal.
    if (!std::exchange(m_isFollowing, true)) Follow(*ui.preview);
    Follow();
    const kest7310::ICamera* camera = ui.preview->GetPreviewCamera();
    if (!camera) return;
    QSet<int> refused;
    m_body.Tell(&PanePart::FindRefused, *camera, refused);
    // While cameras take turns, the camera's own automatic choice doesn't count, and the stream
    // last used is marked.
    const bool isAutomatic = !ui.preview->IsCycling() && camera->GetStreamRecord().automatic;
    ui.liveMenu->SetPreviewCamera(
        *camera, refused, isAutomatic ? PreviewController::fittingStream : ui.preview->GetLastStreamType());
    m_body.Tell(&PanePart::MenuOpens, *camera);
}

void PaneMenus::Hide()
{
    const PaneWidgets& ui = m_pane.ui;
    if (!ui.preview->IsCycling() || !ui.liveMenu->IsSubmenuOpen(CLiveViewMenuMgr::TurnTime)) ui.liveMenu->HideMenu();
}

void PaneMenus::Follow(const PreviewController& source)
{
    connect(&source, &PreviewController::SignalUpdateLiveViewState, this, [this] { Follow(); });
}

void PaneMenus::Follow()
{
    const PaneWidgets& ui = m_pane.ui;
    const bool hasButtons = ui.source->IsPlaying() && !m_cover.IsShown();
    // The whole menu may stay open as long as there is an element and no question covers it.
    // Buttons alone need a picture that plays uncovered.
    if (!(ui.liveMenu->IsWholeOpen() ? HasMenu() : hasButtons)) Hide();
    ui.liveMenu->SetRecordState(ui.source->IsLocalRecording());
    ui.liveMenu->SetAudioState(ui.source->IsOpenSound());
}

void PaneMenus::Choose(int entry, const EntryDetails& details)
{
    m_body.Each([&](PanePart& part) { return part.Act(entry, details); });
}

void PaneMenus::ChooseStream(CLiveViewMenuMgr::CheckActionType choice)
{
    CLiveViewController& preview = *m_pane.ui.preview;
    kest7310::ICamera* camera = preview.GetPreviewCamera();
    if (!camera) return;
    // A copy, so it still holds the old choice after the setters below.
    const kest7310::CameraStreamRecord before = camera->GetStreamRecord();
    const bool isStored = !preview.IsCycling(); // the stream of turns is their own
    int type = CLiveViewMenuMgr::GetStreamType(choice);
    // For example, with the automatic choice on, choosing it again makes the type 0: the automatic
    // choice ends, and 0 is stored as the selected type.
    if (isStored && type == PreviewController::fittingStream && before.automatic) type = 0; // chosen again, it ends
    const bool isAutomatic = type == PreviewController::fittingStream;
    // The choice is stored before the stream is switched. If the switch fails, both values are put
    // back below; in turns nothing was stored, so nothing is put back.
    if (isStored) camera->SetAutoStream(isAutomatic);
    if (isStored && !isAutomatic) camera->SetSelectedStreamType(type);
    if (preview.SetStreamType(type)) return m_pane.StreamChanged(camera->GetID());
    KestPlayWindow::TellFailure(m_pane.Frame(), *camera, QObject::tr("The stream stays as it was"));
    if (!isStored) return;
    camera->SetAutoStream(before.automatic);
    camera->SetSelectedStreamType(before.selectedType);
}

bool PaneMenus::Act(int entry, const EntryDetails&)
{
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    return camera && m_pane.Ask(entry, camera->GetID());
}
