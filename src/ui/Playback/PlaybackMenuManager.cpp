#include "ui/Playback/PlaybackMenuManager.h"
#include "ui/Playback/ConvertPlaybackMenuWidget.h"
#include "ui/Playback/PrecisePositionMenuWidget.h"

namespace KestPlayWindow {

using Menu = CPlaybackMenuManager;

static const auto disabled = ActionRow::Disabled;

static const ActionRow rows[] = {
    {1, 0, "BackPlay", 141, disabled},
    {2, 0, "Play", 142, disabled},
    {3, 0, "Pause", 143, disabled},
    {4, 0, "Stop", 144, disabled},
    {5, 0, "FastForward", 145, disabled},
    {6, 0, "SlowForward", 146, disabled},
    {8, 0, "SingleFrame", 147, disabled},
    {7, 0, "SingleFrameReverse", 148, disabled},
    {9, 0, "OpenDigitalZoom", 114, disabled, {}, "CloseDigitalZoom"},
    {15, 0, "ShowTemperatureInformation", 130, {}, {}, "HideTemperatureInformation"},
    {},
    {10, 0, "TagControl", 149, disabled},
    {11, 10, "AddDefaultTag", 150, disabled},
    {12, 10, "AddCustomTag", 151, disabled},
    {13, 10, "EditTag", 152, disabled},
    {},
    {14, 0, "TranscodingPlayback", 153, disabled},
    {},
    {16, 0, "AccuratePositioning", 154, disabled},
    {17, 0, "Screenshot", 110, disabled},
    {18, 0, "OtherCaptureModes", 111, disabled},
    {19, 18, "PrintSnapshot", 0, disabled},
    {20, 18, "SendCaptureFileEmail", 0, disabled},
    {21, 18, "CustomCapture", 0, disabled},
    {22, 0, "StartRecording", 112, disabled, {}, "StopRecording", "RecordStop"},
    {23, 0, "Download", 155, disabled},
    {24, 0, "AudioOn", 125, disabled, {}, "CloseVoice", "VolumeClose"},
    {25, 0, "SwitchCamera", 156, disabled},
    {},
    {26, 0, "FisheyeExpansion", 157, disabled},
    {},
    {PlaybackMenuParam::ChooseViews, 0, "ExpandingMode", 176, ActionRow::Apart},
    {27, 0, "PanoramicView", 158, disabled, {}, "OriginalView", "Eagle"},
    {},
    {28, 0, "SwitchToLiveView", 159},
    {},
    {29, 0, "VCASearch", 160},
    {30, 29, "EnableMotionDetection", 161, {}, {}, "DisableMotionDetection"},
    {31, 29, "EnableTraversingPlane", 162, {}, {}, "CloseTraversingPlane"},
    {32, 29, "EnableIntrusionDetection", 163, {}, {}, "CloseIntrusionDetection"},
    {33, 29, "VCAConfig", 164, ActionRow::Apart}, // nobody answers to it
    {34, 0, "Kest-7310_Client.6312763ed7454cbead2986cfbbf84aac.name", 166, disabled, {},
        "Kest-7310_Client.701c741e58984decb9f57c2cfcf36cad.name"},
};

CPlaybackMenuManager::CPlaybackMenuManager(QWidget* owner)
    : CPlaybackMenuManager(owner, {"KestPlayWindow::CPlaybackMenuManager", rows, [this](int id) { Choose(id); }})
{
}

CPlaybackMenuManager::CPlaybackMenuManager(QWidget* owner, const ActionSet& entries) : CBasePlayWndMenu(owner, entries)
{
    qRegisterMetaType<PlaybackMenuParam>("KestPlayWindow::PlaybackMenuParam");
}

void CPlaybackMenuManager::CreateMenu(const QList<PlaybackActionType>& entries)
{
    m_entries.Make(this, QSet<int>(entries.begin(), entries.end()));
    SetFisheyeState(false);
}

void CPlaybackMenuManager::SetPlaybackController(CInstantPlaybackController* player)
{
    m_player = player;
    connect(player, &CInstantPlaybackController::SignalPlayStateChanged, this, &Menu::Follow);
    connect(player, &CInstantPlaybackController::SignalPlaybackEvent, this, &Menu::Follow); // speed and sound
    connect(player, &CInstantPlaybackController::SignalPlaybackStopped, this, &Menu::HideMenu);
    Follow();
}

void CPlaybackMenuManager::Follow()
{
    for (const ActionRow& row : rows) {
        QAction* entry = m_entries.Find(row.id);
        if (!entry || row.id == PlaybackMenuParam::ChooseViews) continue;
        entry->setEnabled(m_player->IsControlEnabled(row.id));
        entry->setVisible(m_player->IsControlVisible(row.id));
    }
    m_entries.SetForm(PlaybackMenuParam::Sound, m_player->IsOpenSound());
    m_entries.SetForm(PlaybackMenuParam::TemperatureInformation, m_player->IsShowTemperature());
}

void CPlaybackMenuManager::SetRuleSearchState(int entry)
{
    for (int rule = PlaybackMenuParam::EnableMotionDetection; rule <= PlaybackMenuParam::EnableIntrusionDetection;
         ++rule)
        m_entries.SetForm(rule, rule == entry);
}

bool CPlaybackMenuManager::IsMenuEnabled() const
{
    const QAction* mask = m_entries.Find(PlaybackMenuParam::PrivacyMask);
    return !mask || !ActionSet::IsOn(*mask);
}

void CPlaybackMenuManager::AddPages(QMenu* menu)
{
    if (QAction* entry = GetAction(PlaybackMenuParam::TranscodingPlayback)) {
        auto* page = new CConvertPlaybackMenuWidget(menu);
        entry->setMenu(page);
        connect(
            page, &QMenu::aboutToShow, this, [=] { page->SetConvertResolutions(m_player->GetConvertResolutions()); });
        connect(page, &CConvertPlaybackMenuWidget::SignalStartConvertPlayback, this, &Menu::OnStartConvertPlayback,
            Qt::QueuedConnection); // whoever is told may delete the menu
    }
    if (QAction* entry = GetAction(PlaybackMenuParam::AccuratePositioning)) {
        auto* page = new CPrecisePositionMenuWidget(menu);
        entry->setMenu(page);
        connect(page, &QMenu::aboutToShow, this, [=] { OfferTimes(*page); });
        connect(
            page, &CPrecisePositionMenuWidget::SignalDateChanged, this, &Menu::OnPrecisePosition, Qt::QueuedConnection);
    }
}

void CPlaybackMenuManager::OfferTimes(CPrecisePositionMenuWidget& page) const
{
    time_t begin = 0, end = 0;
    const auto date = [](time_t time) { return QDateTime::fromSecsSinceEpoch(time); };
    if (m_player->GetFileTimeRange(begin, end)) page.Offer(date(begin), date(end - 1), date(m_player->GetOSDTime()));
}

void CPlaybackMenuManager::Choose(int id) { emit SignalPlaybackMenuTriggered({PlaybackActionType(id), {}}); }

void CPlaybackMenuManager::OnPrecisePosition(const QDateTime& time)
{
    emit SignalPlaybackMenuTriggered({PlaybackMenuParam::AccuratePositioning, time});
}

void CPlaybackMenuManager::OnStartConvertPlayback(int resolution, int bitRate, int frameRate)
{
    HideMenu();
    emit SignalPlaybackMenuTriggered({PlaybackMenuParam::TranscodingPlayback, {}, resolution, bitRate, frameRate});
}

} // namespace KestPlayWindow
