#include "ui/LiveView/LiveViewMenuMgr.h"
#include "Device/DeviceKinds.h"
#include "KestGUIToolkit/Menu.h"
#include "ui/PTZ/PtzAbilities.h"

using KestPlayWindow::ActionRow;

// Entries that count for themselves follow the others: check marks from 200, ball linkage, seconds back from 1000,
// seconds of a turn.
static const int checks = 200, ballLinks = 300, lookBacks = CLiveViewMenuMgr::lookBacks, turnTimes = 2000;

static const auto disabled = ActionRow::Disabled, apart = ActionRow::Apart, onOff = ActionRow::Switch,
                  choice = ActionRow::Choice;

static const ActionRow rows[] = {
    {1, 0, "OpenE-Lock", 105, apart, {}, "CloseELock"},
    {2, 0, "TurnOnAlarmLamp", 107, apart, {}, "TurnOffAlarmLamp"},
    {3, 0, "StopLiveView", 109},
    {},
    {4, 0, "Screenshot", 110},
    {5, 0, "OtherCaptureModes", 111},
    {7, 5, "PrintSnapshot"},
    {8, 5, "SendCaptureFileEmail"},
    {6, 5, "CustomCapture"},
    {9, 0, "StartRecording", 112, {}, {}, "StopRecording", "RecordStop"},
    {59, 0, "Kest-7310_Client.9a9b3ef371804bbeb977a197d13c8e9e.button", 112, {}, {},
        "Kest-7310_Client.701ef23c38164e4ca202de7aee8e7644.button", "RecordStop"},
    {10, 0, "OpenPTZControl", 113, {}, {}, "ClosePTZControl"},
    {11, 0, "OpenDigitalZoom", 114, {}, {}, "CloseDigitalZoom"},
    {12, 0, "EnableAuto-traking", 115, {}, {}, "DisableAuto-tracking"},
    {14, 0, "SwitchToInstantPlayback", 116},
    {lookBacks + 30, 14, "%1s", 0, {}, "30"},
    {lookBacks + 60, 14, "%1m", 0, {}, "1"},
    {lookBacks + 180, 14, "%1m", 0, {}, "3"},
    {lookBacks + 300, 14, "%1m", 0, {}, "5"},
    {lookBacks + 480, 14, "%1m", 0, {}, "8"},
    {lookBacks + 600, 14, "%1m", 0, {}, "10"},
    {37, 0, "FireSourceInformation", 117},
    {checks + 1, 37, "ShowFireRegion", 0, onOff},
    {checks + 3, 37, "LocateMaxTemperatureRegion", 0, onOff},
    {checks + 4, 37, "ShowFireTarget", 0, onOff},
    {56, 0, "DisplayShieldedArea", 118, {}, {}, "HiddenShieldingAreaJCWyKiypVT"},
    {57, 0, "DisplayExhaustGasInfUsXmWXnq", 119, {}, {}, "HideExhaustInformatiSTMJUDYG"},
    {60, 0, "Kest-7310_Client.EnableSmartRule.button", 165, {}, {}, "Kest-7310_Client.DisableSmartRule.button"},
    {13, 0, "Stream", 120},
    {checks + 5, 13, "Kest-7310_Client.3f0fe9311dfe46ff9ea7f16dab6eef2a.name", 0, choice, {}, "HighDefinition"},
    {checks + 6, 13, "Sub-stream", 0, choice, {}, "Fluent"},
    {checks + 7, 13, "ThirdStream", 0, choice, {}, "Balanced"},
    {checks + 8, 13, "VirtualStream", 0, choice},
    {checks + 9, 13, "FifthStream", 0, choice},
    {checks + 10, 13, "SixthStream", 0, choice},
    {checks + 11, 13, "SeventhStream", 0, choice},
    {checks + 12, 13, "EighthStream", 0, choice},
    {checks + 13, 13, "NinthStream", 0, choice},
    {checks + 14, 13, "TenthStream", 0, choice},
    {checks + 15, 13, "Auto-changeStreamType", 0, choice},
    {58, 0, "AlarmOutputControl", 121},
    {},
    {15, 0, "StartAudio", 122, {}, {}, "StopAudio", "TalkStop"},
    {16, 0, "StartIPTwo-wayAudio", 123, {}, {}, "StopIPTwo-wayAudio", "TalkStop"},
    {17, 0, "Kest-7310_Client.ChannelVoiceTalk.name", 124, {}, {}, "Kest-7310_Client.StopAnalogChannelVoice.name",
        "TalkStop"},
    {18, 0, "AudioOn", 125, {}, {}, "CloseVoice", "VolumeClose"},
    {},
    {19, 0, "CameraStatus", 126},
    {20, 0, "RemoteConfiguration", 127, apart},
    {48, 20, "BasicSettings", 0, apart},
    {49, 20, "AdvancedConfig", 0, apart},
    {21, 0, "VCAConfig", 127, disabled},
    {22, 0, "Synchronization", 128},
    {41, 0, "ShowTemperatureInformation", 129, {}, {}, "HideTemperatureInformation"},
    {39, 0, "EnableManualTemperatureDisplay", 131, {}, {}, "DisableManualTemperatureDisplay"},
    {40, 0, "CancelAlarm", 132},
    {23, 0, "FisheyeExpansion", 133},
    {24, 0, "Kest-7310_Client.ballLinkAge.button", 134},
    {ballLinks, 24, "Open"},
    {ballLinks + 2, ballLinks, "Kest-7310_Client.ManualBallLink.button", 0, choice},
    {ballLinks + 3, ballLinks, "Kest-7310_Client.AutoBallLink.button", 0, choice},
    {ballLinks + 1, 24, "Kest-7310_Client.ManualBallLink.button", 0, {}, "close"},
    {CLiveViewMenuMgr::ChooseViews, 0, "ExpandingMode", 176, apart},
    {CLiveViewMenuMgr::PauseTurns, 0, "Stay with this camera", 200, apart, {}, "Go on"},
    {CLiveViewMenuMgr::PreviousCamera, 0, "Previous camera", 207, apart},
    {CLiveViewMenuMgr::NextCamera, 0, "Next camera", 208, apart},
    {CLiveViewMenuMgr::TurnTime, 0, "How long each camera is shown", 0, apart},
    {turnTimes + 5, CLiveViewMenuMgr::TurnTime, "%1s", 0, {}, "5"},
    {turnTimes + 10, CLiveViewMenuMgr::TurnTime, "%1s", 0, {}, "10"},
    {turnTimes + 20, CLiveViewMenuMgr::TurnTime, "%1s", 0, {}, "20"},
    {turnTimes + 30, CLiveViewMenuMgr::TurnTime, "%1s", 0, {}, "30"},
    {turnTimes + 60, CLiveViewMenuMgr::TurnTime, "%1s", 0, {}, "60"},
    {38, 0, "PanoramicView", 135, {}, {}, "OriginalView", "Eagle"},
    {42, 0, "LinkToAccessControlPoint", 136},
    {},
    {26, 0, "OpenLock", 137},
    {27, 0, "OpenLock", 138},
    {28, 27, "Lock", 0, {}, "1"},
    {29, 27, "Lock", 0, {}, "2"},
    {30, 0, "LockOperations", 139},
    {33, 30, "CloseLock"},
    {34, 30, "OpenLock"},
    {35, 30, "AlwaysOpen"},
    {36, 30, "Recovery"},
    {CLiveViewMenuMgr::AllLocks, 30, "LockOperations", 139, apart},
    {43, 0, "DoorAction", 140},
    {44, 43, "OpenDoor", 101},
    {45, 43, "CloseDoor", 102},
    {46, 43, "AlwaysOpen", 103},
    {47, 43, "AlwaysClose", 104},
};

static bool IsCloud(const kest7310::ICamera& camera) { return camera.GetDeviceData().accessMode == device::cloud; }
static bool IsAccessOrIntercom(const kest7310::ICamera& camera)
{
    using namespace kest7310::Device;
    const auto categories = {Unknown, Intercom1, Intercom2, Intercom3, Intercom4, Access1, Access2};
    return std::count(categories.begin(), categories.end(), camera.GetDeviceData().category) > 0;
}

static bool HasOwnVoice(const kest7310::ICamera& camera) // behind a recorder that reaches its loudspeaker
{
    const int kind = camera.GetChannelData().channelKind;
    return !IsCloud(camera) && kind != 0 && kind != 2 && camera.GetDeviceData().ipVoiceStart != 0;
}
static bool HasDeviceVoice(const kest7310::ICamera& camera)
{
    return IsCloud(camera) ? camera.GetChannelData().options.voiceTalk : camera.GetDeviceData().voiceChannelCount > 0;
}

struct EntryRule { // what some cameras never have
    bool (*applies)(const kest7310::ICamera& camera);
    QVector<int> hidden;
};
static const EntryRule rules[] = {
    {IsCloud,
        {16, 17, 22, 19, checks + 8, checks + 9, checks + 10, checks + 11, checks + 12, checks + 13, checks + 14}},
    {[](const kest7310::ICamera& camera) { return !HasDeviceVoice(camera); }, {15}},
    {[](const kest7310::ICamera& camera) { return !HasOwnVoice(camera); }, {16}},
    {[](const kest7310::ICamera& camera) { return HasOwnVoice(camera) || !HasDeviceVoice(camera); }, {17}},
    {[](const kest7310::ICamera& camera) { return !camera.GetAbilityRecord().manualThermometry; }, {37, 39, 41, 56}},
    {[](const kest7310::ICamera& camera) { return !camera.GetAbilityRecord().cancelAlarm; }, {40}},
    {[](const kest7310::ICamera& camera) { return !PtzAbilities::IsPanoramic(camera); }, {38}},
    {IsAccessOrIntercom, {10, 11, 24, 37, 41, 56, 57, 60}},
    {[](const kest7310::ICamera& camera) { return camera.GetDeviceData().linkType == device::doorGateway; },
        {10, 11, 13, 14, 18, 22, 24, 37, 41, 56}},
    {[](const kest7310::ICamera& camera) { return camera.GetChannelData().channelKind == 2; }, // many in one picture
        {10, 13, 14, 18, 19}},
    {[](const kest7310::ICamera& camera) { // these record by themselves only
         const int model = camera.GetDeviceData().modelCode;
         return model >= 1 && model <= 150 && camera.GetStreamRecord().storageKind == 8;
     },
        {9}},
};

int CLiveViewMenuMgr::GetStreamType(int choice) // the devices have no type 6
{
    if (choice < MainStream || choice > TenthStream) return 0;
    const int type = choice - MainStream;
    return type < 6 ? type : type + 1;
}

CLiveViewMenuMgr::CLiveViewMenuMgr(QWidget* owner)
    : CBasePlayWndMenu(owner, {"CLiveViewMenuMgr", rows, [this](int id) { Choose(id); }})
{
}

void CLiveViewMenuMgr::CreateMenu(const QList<LiveViewActionType>& entries)
{
    m_entries.Make(this, QSet<int>(entries.begin(), entries.end()));
}

void CLiveViewMenuMgr::ShowSubmenu(int entry, const QWidget& button)
{
    if (entry == AllLocks) FillLockMenu();
    CBasePlayWndMenu::ShowSubmenu(entry, button);
}

void CLiveViewMenuMgr::FillLockMenu()
{
    QMenu* menu = GetMenu(); // which makes the submenus
    QAction* all = GetAction(AllLocks);
    if (!all->menu()) all->setMenu(new KestGUIToolkit::CMenu(menu));
    all->menu()->clear();
    for (const auto entry : {OpenLock, Locks, LockOperations}) {
        QAction* locks = GetAction(entry);
        if (!locks || !locks->isVisible()) continue;
        if (locks->menu()) all->menu()->addActions(locks->menu()->actions());
        else all->menu()->addAction(locks);
    }
}

void CLiveViewMenuMgr::SetPreviewCamera(const kest7310::ICamera& camera)
{
    QHash<int, bool> hidden; // by all rules together: a button on an entry must not come and go again
    for (const EntryRule& rule : rules)
        for (const int id : rule.hidden) hidden[id] |= rule.applies(camera);
    for (auto entry = hidden.cbegin(); entry != hidden.cend(); ++entry) m_entries.SetVisible(entry.key(), !*entry);

    const kest7310::CameraStreamRecord stream = camera.GetStreamRecord();
    for (int choice = MainStream; choice <= AutoChangeStreamType; ++choice) {
        const bool isChosen = choice == AutoChangeStreamType
            ? stream.automatic
            : !stream.automatic && GetStreamType(choice) == qMax(stream.selectedType, 0);
        if (QAction* action = m_entries.Find(checks + choice)) action->setChecked(isChosen);
        m_entries.SetForm(checks + choice, IsCloud(camera));
    }
}

void CLiveViewMenuMgr::SetMarkState(LiveViewActionType entry, bool isShown)
{
    m_entries.SetForm(entry, isShown);
    if (QAction* action = GetAction(entry)) action->setChecked(isShown);
}

void CLiveViewMenuMgr::SetTurns(bool areTaken, bool arePaused, int seconds)
{
    for (const auto entry : {PauseTurns, PreviousCamera, NextCamera, TurnTime}) SetActionVisible(entry, areTaken);
    m_entries.SetForm(PauseTurns, arePaused);
    if (QAction* time = GetAction(TurnTime)) time->setIconText(tr("%1 s").arg(seconds));
}

void CLiveViewMenuMgr::BuildChannelMenu(int count)
{
    QAction* entry = GetAction(StartAudio);
    if (!entry || (entry->menu() ? entry->menu()->actions().size() : 1) == qMax(count, 1)) return;
    delete entry->menu();
    if (count < 2) return;
    auto* menu = new KestGUIToolkit::CMenu(GetMenu());
    for (int channel = 1; channel <= count; ++channel)
        connect(
            menu->addAction(tr("ChannelRKQ33T39") + QString::number(channel)), &QAction::triggered, this,
            [=] { emit SignalLiveViewActionTriggered(StartAudio, -1, uint(channel)); }, Qt::QueuedConnection);
    entry->setMenu(menu);
}

void CLiveViewMenuMgr::Choose(int id)
{
    if (id >= turnTimes) emit SignalLiveViewActionTriggered(TurnTime, id - turnTimes, 1);
    else if (id >= lookBacks) emit SignalLiveViewActionTriggered(SwitchToInstantPlayback, id - lookBacks, 1);
    else if (id >= checks + MainStream && id <= checks + AutoChangeStreamType)
        emit siganlStreamTyperActionTriggered(CheckActionType(id - checks));
    else emit SignalLiveViewActionTriggered(LiveViewActionType(id), -1, 1);
}
