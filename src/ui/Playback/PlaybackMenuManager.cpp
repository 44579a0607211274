/*
 * Describes the playback menu as a table of rows and keeps its entries in step with the player.
 * CreateMenu makes the chosen entries; from SetPlaybackController on, changes of the player run
 * Follow, which asks it what each entry can do. A choice leaves as SignalPlaybackMenuTriggered,
 * and the two entries with pages of their own fill in a time or the settings of the stream. These
 * pages read the player when they open, so it has to be set by then.
 */
#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/ConvertPlaybackMenuWidget.h"
#include "ui/Playback/PrecisePositionMenuWidget.h"

namespace KestPlayWindow {

using Entry = PlaybackMenuParam;
using Menu = CPlaybackMenuManager;

static const auto disabled = ActionRow::Disabled;

// The second value is the entry whose submenu holds the row, or 0 for the menu itself:
// AddDefaultTag lies below TagControl. Follow and SetAllActionsVisible walk through this table
// too, so a new row is shown and enabled as the player answers for its id, unless Follow leaves it
// out.
static const ActionRow rows[] = {
    {Entry::BackPlay, 0, "BackPlay", 141, disabled},
    {Entry::Play, 0, "Play", 142, disabled},
    {Entry::Pause, 0, "Pause", 143, disabled},
    {Entry::Stop, 0, "Stop", 144, disabled},
    {Entry::FastForward, 0, "FastForward", 145, disabled},
    {Entry::SlowForward, 0, "SlowForward", 146, disabled},
    {Entry::SingleFrame, 0, "SingleFrame", 147, disabled},
    {Entry::SingleFrameReverse, 0, "SingleFrameReverse", 148, disabled},
    {Entry::DigitalZoom, 0, "OpenDigitalZoom", 114, disabled, {}, "CloseDigitalZoom"},
    {Entry::TemperatureInformation, 0, "ShowTemperatureInformation", 130, {}, {}, "HideTemperatureInformation"},
    {},
    {Entry::TagControl, 0, "TagControl", 149, disabled},
    {Entry::AddDefaultTag, Entry::TagControl, "AddDefaultTag", 150, disabled},
    {Entry::AddCustomTag, Entry::TagControl, "AddCustomTag", 151, disabled},
    {Entry::EditTag, Entry::TagControl, "EditTag", 152, disabled},
    {},
    {Entry::TranscodingPlayback, 0, "TranscodingPlayback", 153, disabled},
    {},
    {Entry::AccuratePositioning, 0, "AccuratePositioning", 154, disabled},
    {Entry::Screenshot, 0, "Screenshot", 110, disabled},
    {Entry::OtherCaptureModes, 0, "OtherCaptureModes", 111, disabled},
    {Entry::PrintSnapshot, Entry::OtherCaptureModes, "PrintSnapshot", 0, disabled},
    {Entry::SendCaptureFileEmail, Entry::OtherCaptureModes, "SendCaptureFileEmail", 0, disabled},
    {Entry::CustomCapture, Entry::OtherCaptureModes, "CustomCapture", 0, disabled},
    {Entry::Recording, 0, "StartRecording", 112, disabled, {}, "StopRecording", "RecordStop"},
    {Entry::Download, 0, "Download", 155, disabled},
    {Entry::Sound, 0, "AudioOn", 125, disabled, {}, "CloseVoice", "VolumeClose"},
    {Entry::SwitchCamera, 0, "SwitchCamera", 156, disabled},
    {},
    {Entry::FisheyeExpansion, 0, "FisheyeExpansion", 157, disabled},
    {},
    {Entry::ChooseViews, 0, "ExpandingMode", 176, ActionRow::Apart},
    {Entry::PanoramicView, 0, "PanoramicView", 158, disabled, {}, "OriginalView", "Eagle"},
    {},
    {Entry::SwitchToLiveView, 0, "SwitchToLiveView", 159},
    {},
    {Entry::VCASearch, 0, "VCASearch", 160},
    {Entry::EnableMotionDetection, Entry::VCASearch, "EnableMotionDetection", 161, {}, {}, "DisableMotionDetection"},
    {Entry::EnableTraversingPlane, Entry::VCASearch, "EnableTraversingPlane", 162, {}, {}, "CloseTraversingPlane"},
    {Entry::EnableIntrusionDetection, Entry::VCASearch, "EnableIntrusionDetection", 163, {}, {},
        "CloseIntrusionDetection"},
    {Entry::VCAConfig, Entry::VCASearch, "VCAConfig", 164, ActionRow::Hidden}, // until a host shows it
    {Entry::PrivacyMask, 0, "Kest-7310_Client.6312763ed7454cbead2986cfbbf84aac.name", 166, disabled, {},
        "Kest-7310_Client.701c741e58984decb9f57c2cfcf36cad.name"},
    {},
};

CPlaybackMenuManager::CPlaybackMenuManager(QWidget* owner)
    : CPlaybackMenuManager(
        owner, {"KestPlayWindow::CPlaybackMenuManager", rows, [this](int id) { OnActionTriggered(id); }})
{
}

// For a derived menu that brings its own set of entries and its own handler.
CPlaybackMenuManager::CPlaybackMenuManager(QWidget* owner, const ActionSet& entries) : CBasePlayWndMenu(owner, entries)
{
    // Lets queued connections carry the signal's argument; the name is spelled as in the
    // declaration of the signal.
    qRegisterMetaType<PlaybackMenuParam>("KestPlayWindow::PlaybackMenuParam");
}

void CPlaybackMenuManager::CreateMenu(const QList<PlaybackActionType>& entries)
{
    m_entries.Make(this, QSet<int>(entries.begin(), entries.end()));
    // ChooseViews starts hidden. Follow leaves it out, so a change of the player doesn't bring it
    // back.
    SetFisheyeState(false);
}

void CPlaybackMenuManager::SetPlaybackController(CInstantPlaybackController* player)
{
    m_player = player;
    connect(player, &CInstantPlaybackController::SignalPlayStateChanged, this, &Menu::Follow);
    connect(player, &CInstantPlaybackController::SignalPlaybackEvent, this, &Menu::Follow); // speed and sound
    connect(player, &CInstantPlaybackController::SignalPlaybackStopped, this, &Menu::HideMenu);
    // The signals tell of changes only; the present state has to be fetched once. The player must
    // not be null here.
    Follow();
}

void CPlaybackMenuManager::Follow()
{
    for (const ActionRow& row : rows) {
        QAction* entry = m_entries.FindAction(row.id);
        // Entries that weren't asked for don't exist. The other two aren't the player's to decide:
        // SetFisheyeState shows the one, a host the other.
        if (!entry || row.id == Entry::ChooseViews || row.id == Entry::VCAConfig) continue;
        entry->setEnabled(m_player->IsControlEnabled(row.id));
        entry->setVisible(m_player->IsControlVisible(row.id));
    }
    m_entries.SetActionState(Entry::Sound, m_player->IsOpenSound());
    m_entries.SetActionState(Entry::TemperatureInformation, m_player->IsShowTemperature());
    // Negated twice on the way: an unmasked picture passes false here, which switches the entry
    // on, and IsMenuEnabled then returns false.
    SetPrivacyMaskState(!m_player->IsUnmasked());
}

void CPlaybackMenuManager::SetAllActionsVisible(bool areVisible)
{
    for (const ActionRow& row : rows)
        if (!row.parent) m_entries.SetVisible(row.id, areVisible);
}

void CPlaybackMenuManager::SetRuleSearchState(int entry)
{
    // Counts on the rules having neighbouring values. An entry outside them, such as 0, switches
    // all of them off.
    for (int rule = Entry::EnableMotionDetection; rule <= Entry::EnableIntrusionDetection; ++rule)
        m_entries.SetActionState(rule, rule == entry);
}

bool CPlaybackMenuManager::IsMenuEnabled() const
{
    const QAction* mask = m_entries.FindAction(Entry::PrivacyMask);
    // A menu without this entry has no mask to heed and counts as enabled.
    return !mask || !ActionSet::IsOn(*mask);
}

void CPlaybackMenuManager::AddPages(QMenu* menu)
{
    if (QAction* entry = GetAction(Entry::TranscodingPlayback)) {
        auto* page = new CConvertPlaybackMenuWidget(menu);
        entry->setMenu(page);
        // Asked at each opening, not once, so that the page shows what the player has to offer at
        // that moment.
        connect(
            page, &QMenu::aboutToShow, this, [=] { page->SetConvertResolutions(m_player->GetConvertResolutions()); });
        connect(page, &CConvertPlaybackMenuWidget::SignalStartConvertPlayback, this, &Menu::OnStartConvertPlayback,
            Qt::QueuedConnection); // whoever is told may delete the menu
    }
    if (QAction* entry = GetAction(Entry::AccuratePositioning)) {
        auto* page = new CPrecisePositionMenuWidget(menu);
        entry->setMenu(page);
        connect(page, &QMenu::aboutToShow, this, [=] { OfferTimes(*page); });
        // Queued for the same reason: the slot hides the menu that this page belongs to, and then
        // tells others.
        connect(
            page, &CPrecisePositionMenuWidget::SignalDateChanged, this, &Menu::OnPrecisePosition, Qt::QueuedConnection);
    }
}

void CPlaybackMenuManager::AskForTime(const QRect& place)
{
    if (m_player->GetFiles().empty()) return;
    // The page is hung on its entry by AddPages, so the menu has to be there before the page is
    // fetched. Callers make sure that AccuratePositioning is offered, as LineClicks does before it
    // connects.
    GetMenu();
    OfferTimes(*static_cast<CPrecisePositionMenuWidget*>(GetAction(Entry::AccuratePositioning)->menu())); // its size
    ShowSubmenuAt(Entry::AccuratePositioning, place);
}

void CPlaybackMenuManager::OfferTimes(CPrecisePositionMenuWidget& page) const
{
    time_t begin = 0, end = 0;
    const auto date = [](time_t time) { return QDateTime::fromSecsSinceEpoch(time); };
    // The end is the first second after the records. Records from 1000 to 2000 offer 1000 to 1999;
    // a place of 2000 becomes 1999, and a place of -1 becomes 1000. Without a range the page stays
    // as it was.
    if (m_player->GetFileTimeRange(begin, end))
        page.Offer(date(begin), date(end - 1), date(qBound(begin, m_player->GetPlace(), end - 1)));
}

void CPlaybackMenuManager::OnActionTriggered(int id) { emit SignalPlaybackMenuTriggered({PlaybackActionType(id), {}}); }

void CPlaybackMenuManager::OnPrecisePosition(const QDateTime& time)
{
    // Comes before the signal, since whoever is told may delete the menu: nothing here is touched
    // after it.
    HideMenu();
    emit SignalPlaybackMenuTriggered({Entry::AccuratePositioning, time});
}

void CPlaybackMenuManager::OnStartConvertPlayback(int resolution, int bitRate, int frameRate)
{
    HideMenu();
    emit SignalPlaybackMenuTriggered({Entry::TranscodingPlayback, {}, resolution, bitRate, frameRate});
}

} // namespace KestPlayWindow
