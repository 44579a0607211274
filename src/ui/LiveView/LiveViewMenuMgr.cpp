/*
 * Builds the menu of a live picture from one table and turns a chosen entry into a signal.
 * CreateMenu picks the entries that a window offers out of s_rows; SetPreviewCamera then hides, by
 * s_rules, what the camera lacks and marks the stream that is played. Submenus for voice channels,
 * configuration and locks are built when they are called for. A click arrives in OnActionTriggered
 * as a number, whose range tells whether it means an entry, a stream, a time to look back or the
 * time of a turn.
 */
#include "ui/LiveView/LiveViewMenuMgr.h"
#include "Device/DeviceKinds.h"
#include "Device/Panorama.h"
#include "KestGUIToolkit/Menu.h"
#include "controller/LiveView/PreviewController.h"
#include "ui/PTZ/PtzAbilities.h"

using KestPlayWindow::ActionRow;

// The stream entries thus have the numbers 205 to 215. FireRegion, HottestPlace and FireTarget,
// from 201 to 204, lie just below, so a new entry must keep clear of this range.
static const int choices = 200;    // entries that choose a stream follow it, by their CheckActionType
// Must stay above lookBacks plus its longest time, now 1000 + 600, as OnActionTriggered tells the
// two apart by size alone.
static const int turnTimes = 2000; // entries for the time of a turn follow it, by their seconds

static const auto disabled = ActionRow::Disabled, apart = ActionRow::Apart, onOff = ActionRow::Switch,
                  choice = ActionRow::Choice;

// The second value names the entry in whose submenu a row stands, 0 meaning none. Times are given
// twice, in the number and in the text: 1180 is 1000 + 180 seconds and reads "%1m" with "3", so
// both must be changed together. HighDefinition, Fluent and Balanced are the stream names for
// cloud cameras; NameStream in LiveViewWndTitle.cpp repeats them and looks up their translation
// under this class.
const ActionRow CLiveViewMenuMgr::s_rows[] = {
    {OpenELock, 0, "OpenE-Lock", 105, ActionRow::Hidden, {}, "CloseELock"},
    {TurnOnAlarmLamp, 0, "TurnOnAlarmLamp", 107, ActionRow::Hidden, {}, "TurnOffAlarmLamp"},
    {StopLiveView, 0, "StopLiveView", 109, {}, {}, "StartLiveView", "Play"},
    {},
    {Screenshot, 0, "Screenshot", 110},
    {OtherCaptureModes, 0, "OtherCaptureModes", 111},
    {PrintSnapshot, OtherCaptureModes, "PrintSnapshot"},
    {SendCaptureFileEmail, OtherCaptureModes, "SendCaptureFileEmail"},
    {CustomCapture, OtherCaptureModes, "CustomCapture"},
    {StartRecording, 0, "StartRecording", 112, {}, {}, "StopRecording", "RecordStop"},
    {RecordSound, 0, "Kest-7310_Client.9a9b3ef371804bbeb977a197d13c8e9e.button", 112, {}, {},
        "Kest-7310_Client.701ef23c38164e4ca202de7aee8e7644.button", "RecordStop"},
    {OpenPTZControl, 0, "OpenPTZControl", 113, {}, {}, "ClosePTZControl"},
    {OpenDigitalZoom, 0, "OpenDigitalZoom", 114, {}, {}, "CloseDigitalZoom"},
    {AutoTracking, 0, "EnableAuto-traking", 115, {}, {}, "DisableAuto-tracking"},
    {SwitchToInstantPlayback, 0, "SwitchToInstantPlayback", 116},
    {lookBacks + 30, SwitchToInstantPlayback, "%1s", 0, {}, "30"},
    {lookBacks + 60, SwitchToInstantPlayback, "%1m", 0, {}, "1"},
    {lookBacks + 180, SwitchToInstantPlayback, "%1m", 0, {}, "3"},
    {lookBacks + 300, SwitchToInstantPlayback, "%1m", 0, {}, "5"},
    {lookBacks + 480, SwitchToInstantPlayback, "%1m", 0, {}, "8"},
    {lookBacks + 600, SwitchToInstantPlayback, "%1m", 0, {}, "10"},
    {FireSource, 0, "FireSourceInformation", 117},
    {FireRegion, FireSource, "ShowFireRegion", 0, onOff},
    {HottestPlace, FireSource, "LocateMaxTemperatureRegion", 0, onOff},
    {FireTarget, FireSource, "ShowFireTarget", 0, onOff},
    {ShieldedArea, 0, "DisplayShieldedArea", 118, {}, {}, "HiddenShieldingAreaJCWyKiypVT"},
    {ExhaustGas, 0, "DisplayExhaustGasInfUsXmWXnq", 119, {}, {}, "HideExhaustInformatiSTMJUDYG"},
    {SmartRule, 0, "Kest-7310_Client.EnableSmartRule.button", 165, {}, {}, "Kest-7310_Client.DisableSmartRule.button"},
    {Stream, 0, "Stream", 120},
    {choices + MainStream, Stream, "Kest-7310_Client.3f0fe9311dfe46ff9ea7f16dab6eef2a.name", 0, choice, {},
        "HighDefinition"},
    {choices + SubStream, Stream, "Sub-stream", 0, choice, {}, "Fluent"},
    {choices + ThirdStream, Stream, "ThirdStream", 0, choice, {}, "Balanced"},
    {choices + VirtualStream, Stream, "VirtualStream", 0, choice},
    {choices + FifthStream, Stream, "FifthStream", 0, choice},
    {choices + SixthStream, Stream, "SixthStream", 0, choice},
    {choices + SeventhStream, Stream, "SeventhStream", 0, choice},
    {choices + EighthStream, Stream, "EighthStream", 0, choice},
    {choices + NinthStream, Stream, "NinthStream", 0, choice},
    {choices + TenthStream, Stream, "TenthStream", 0, choice},
    {choices + AutoChangeStreamType, Stream, "Auto-changeStreamType", 0, choice},
    {AlarmOutputControl, 0, "AlarmOutputControl", 121, apart},
    {},
    {StartAudio, 0, "StartAudio", 122, {}, {}, "StopAudio", "TalkStop"},
    {StartIPTwoWayAudio, 0, "StartIPTwo-wayAudio", 123, {}, {}, "StopIPTwo-wayAudio", "TalkStop"},
    {ChannelVoiceTalk, 0, "Kest-7310_Client.ChannelVoiceTalk.name", 124, {}, {},
        "Kest-7310_Client.StopAnalogChannelVoice.name", "TalkStop"},
    {AudioOn, 0, "AudioOn", 125, {}, {}, "CloseVoice", "VolumeClose"},
    {},
    {CameraStatus, 0, "CameraStatus", 126},
    {RemoteConfiguration, 0, "RemoteConfiguration", 127, apart},
    {BasicSettings, RemoteConfiguration, "BasicSettings", 0, apart},
    {AdvancedConfig, RemoteConfiguration, "AdvancedConfig", 0, apart},
    {VCAConfig, 0, "VCAConfig", 127, disabled},
    {Synchronization, 0, "Synchronization", 128},
    {TemperatureInfo, 0, "ShowTemperatureInformation", 129, {}, {}, "HideTemperatureInformation"},
    {MeasureTemperature, 0, "EnableManualTemperatureDisplay", 131, {}, {}, "DisableManualTemperatureDisplay"},
    {CancelAlarm, 0, "CancelAlarm", 132},
    {FisheyeExpansion, 0, "FisheyeExpansion", 133, {}, {}, "Close views"},
    {BallLinkage, 0, "Kest-7310_Client.ballLinkAge.button", 134},
    {BallLinkModes, BallLinkage, "Open"},
    {ManualBallLink, BallLinkModes, "Kest-7310_Client.ManualBallLink.button", 0, onOff},
    {AutoBallLink, BallLinkModes, "Kest-7310_Client.AutoBallLink.button", 0, onOff},
    {CloseBallLink, BallLinkage, "Kest-7310_Client.ManualBallLink.button", 0, {}, "close"},
    {ChooseViews, 0, "ExpandingMode", 176, apart},
    {PauseTurns, 0, "Stay with this camera", 200, apart, {}, "Go on"},
    {PreviousCamera, 0, "Previous camera", 207, apart},
    {NextCamera, 0, "Next camera", 208, apart},
    {TurnTime, 0, "How long each camera is shown", 0, apart},
    {turnTimes + 5, TurnTime, "%1s", 0, {}, "5"},
    {turnTimes + 10, TurnTime, "%1s", 0, {}, "10"},
    {turnTimes + 20, TurnTime, "%1s", 0, {}, "20"},
    {turnTimes + 30, TurnTime, "%1s", 0, {}, "30"},
    {turnTimes + 60, TurnTime, "%1s", 0, {}, "60"},
    {PanoramicView, 0, "PanoramicView", 135, {}, {}, "OriginalView", "Eagle"},
    {LinkToAccessControlPoint, 0, "LinkToAccessControlPoint", 136},
    {},
    {OpenLock, 0, "OpenLock", 137},
    {Locks, 0, "OpenLock", 138},
    {FirstLock, Locks, "Lock", 0, {}, "1"},
    {SecondLock, Locks, "Lock", 0, {}, "2"},
    {LockOperations, 0, "LockOperations", 139},
    {LockOpen, LockOperations, "OpenLock", 101},
    {LockClose, LockOperations, "CloseLock", 102},
    {LockAlwaysOpen, LockOperations, "AlwaysOpen", 103},
    {LockRecovery, LockOperations, "AlwaysClose", 104},
    {AllLocks, LockOperations, "LockOperations", 139, apart},
    {DoorAction, 0, "DoorAction", 140},
    {OpenDoor, DoorAction, "OpenDoor", 101},
    {CloseDoor, DoorAction, "CloseDoor", 102},
    {AlwaysOpen, DoorAction, "AlwaysOpen", 103},
    {AlwaysClose, DoorAction, "AlwaysClose", 104},
};

static bool IsCloud(const kest7310::ICamera& camera) { return camera.GetDeviceData().accessMode == device::cloud; }
static bool IsAccessOrIntercom(const kest7310::ICamera& camera)
{
    return device::IsAccessOrIntercom(camera.GetDeviceData().category);
}

static bool HasOwnVoice(const kest7310::ICamera& camera) // behind a recorder that reaches its loudspeaker
{
    const int kind = camera.GetChannelData().channelKind;
    return !IsCloud(camera) && kind != device::ownCamera && kind != device::zeroChannel
        && camera.GetDeviceData().ipVoiceStart != 0;
}
static bool HasDeviceVoice(const kest7310::ICamera& camera)
{
    return IsCloud(camera) ? camera.GetChannelData().options.voiceTalk : camera.GetDeviceData().voiceChannelCount > 0;
}

struct CLiveViewMenuMgr::EntryRule { // what some cameras never have
    bool (*applies)(const kest7310::ICamera& camera);
    QVector<int> hidden;
};
// An entry is hidden if at least one rule that names it applies, and shown again if none does; one
// whose visibility is set elsewhere therefore doesn't belong here. The voice rules work together:
// StartIPTwoWayAudio needs HasOwnVoice and ChannelVoiceTalk needs the opposite, so a camera never
// keeps both. Outside the cloud, ipVoiceStart 0 with one voice channel leaves StartAudio and
// ChannelVoiceTalk.
const CLiveViewMenuMgr::EntryRule CLiveViewMenuMgr::s_rules[] = {
    {IsCloud,
        {StartIPTwoWayAudio, ChannelVoiceTalk, Synchronization, CameraStatus, choices + VirtualStream,
            choices + FifthStream, choices + SixthStream, choices + SeventhStream, choices + EighthStream,
            choices + NinthStream, choices + TenthStream}},
    {[](const kest7310::ICamera& camera) { return !HasDeviceVoice(camera); }, {StartAudio}},
    {[](const kest7310::ICamera& camera) { return !HasOwnVoice(camera); }, {StartIPTwoWayAudio}},
    {[](const kest7310::ICamera& camera) { return HasOwnVoice(camera) || !HasDeviceVoice(camera); },
        {ChannelVoiceTalk}},
    {[](const kest7310::ICamera& camera) { return !camera.GetAbilityRecord().manualThermometry; },
        {FireSource, MeasureTemperature, TemperatureInfo, ShieldedArea}},
    {[](const kest7310::ICamera& camera) { return !camera.GetAbilityRecord().cancelAlarm; }, {CancelAlarm}},
    {[](const kest7310::ICamera& camera) { return !device::IsPanorama(camera); }, {PanoramicView}},
    {PtzAbilities::IsFixed, {OpenPTZControl}},
    {[](const kest7310::ICamera& camera) { return !PtzQueue::To(camera).canLinkDome; }, {BallLinkage}},
    {IsAccessOrIntercom,
        {OpenPTZControl, OpenDigitalZoom, BallLinkage, FireSource, TemperatureInfo, ShieldedArea, ExhaustGas,
            SmartRule}},
    {[](const kest7310::ICamera& camera) { return camera.GetDeviceData().linkType == device::doorGateway; },
        {OpenPTZControl, OpenDigitalZoom, Stream, SwitchToInstantPlayback, AudioOn, Synchronization, BallLinkage,
            FireSource, TemperatureInfo, ShieldedArea}},
    {[](const kest7310::ICamera& camera) { return camera.GetChannelData().channelKind == device::zeroChannel; },
        {OpenPTZControl, Stream, SwitchToInstantPlayback, AudioOn, CameraStatus, BallLinkage, ExhaustGas, SmartRule}},
    {[](const kest7310::ICamera& camera) {
         return device::IsRecorder(camera.GetDeviceData().modelCode)
             && camera.GetStreamRecord().storageKind == device::cloudStorage;
     },
        {StartRecording}},
};

// Maps the choices 5 to 10 onto types 0 to 5, and 11 to 14 onto 7 to 10: SixthStream is 10 - 5 =
// 5, while SeventhStream is 11 - 5 = 6 and moves up to 7. Other numbers count as the main stream.
// streamNames in LiveViewWndTitle.cpp has its gap at the same place.
int CLiveViewMenuMgr::GetStreamType(int choice) // the devices have no type 6
{
    if (choice == AutoChangeStreamType) return PreviewController::fittingStream;
    if (choice < MainStream || choice > TenthStream) return 0;
    const int type = choice - MainStream;
    return type < 6 ? type : type + 1;
}

CLiveViewMenuMgr::CLiveViewMenuMgr(QWidget* owner)
    : CBasePlayWndMenu(owner, {"CLiveViewMenuMgr", s_rows, [this](int id) { OnActionTriggered(id); }})
{
}

void CLiveViewMenuMgr::SetWindowType(int type)
{
    m_windowType = type;
    m_itemStyle = type == 34 ? "QMenu::item { padding: 10px 30px; }" : "";
}

void CLiveViewMenuMgr::CreateMenu(const QList<LiveViewActionType>& entries)
{
    m_entries.Make(this, QSet<int>(entries.begin(), entries.end()));
}

void CLiveViewMenuMgr::ShowSubmenu(int entry, const QWidget& button)
{
    // Filled anew at each opening, since locks may have been shown or hidden after the last one.
    if (entry == AllLocks) FillLockMenu();
    CBasePlayWndMenu::ShowSubmenu(entry, button);
}

void CLiveViewMenuMgr::FillLockMenu()
{
    QMenu* menu = GetMenu(); // makes the submenus, too
    QAction* all = GetAction(AllLocks);
    if (!all->menu()) all->setMenu(new KestGUIToolkit::CMenu(menu));
    // The listed actions don't belong to this menu, so clearing takes them off it without deleting
    // them.
    all->menu()->clear();
    for (const auto entry : {OpenLock, Locks, LockOperations}) {
        QAction* locks = GetAction(entry);
        if (!locks || !locks->isVisible()) continue;
        // An entry with a submenu is replaced by what the submenu holds, so Locks gives its two
        // locks directly. The actions are shared, not copied: text, state and click are the same
        // in both places.
        if (locks->menu()) all->menu()->addActions(locks->menu()->actions());
        else all->menu()->addAction(locks);
    }
}

void CLiveViewMenuMgr::SetPreviewCamera(const kest7310::ICamera& camera, const QSet<int>& refused, int streamType)
{
    QHash<int, bool> hidden; // by all rules together: a button on an entry must not come and go again
    // Set before the rules, which can only add to it: |= never makes a hidden entry visible. Of
    // refused, just these two entries are looked at.
    for (const auto entry : {ExhaustGas, SmartRule}) hidden[entry] = refused.contains(entry);
    for (const EntryRule& rule : s_rules)
        for (const int id : rule.hidden) hidden[id] |= rule.applies(camera);
    for (auto entry = hidden.cbegin(); entry != hidden.cend(); ++entry) m_entries.SetVisible(entry.key(), !*entry);
    for (int choice = MainStream; choice <= AutoChangeStreamType; ++choice) {
        QAction* action = m_entries.FindAction(choices + choice);
        // streamType is a type of the device and not a choice, hence the conversion: type 7 checks
        // SeventhStream, whose choice is 11.
        if (action) action->setChecked(streamType == GetStreamType(choice));
        // Switches the first three to their cloud names; the numbered ones after them are hidden
        // from cloud cameras by s_rules.
        m_entries.SetActionState(choices + choice, IsCloud(camera));
    }
}

// Serves both kinds of entries: ShieldedArea has a second text for its other state, FireRegion has
// a check mark. setChecked does nothing to an action that isn't checkable.
void CLiveViewMenuMgr::SetMarkState(LiveViewActionType entry, bool isShown)
{
    m_entries.SetActionState(entry, isShown);
    if (QAction* action = GetAction(entry)) action->setChecked(isShown);
}

void CLiveViewMenuMgr::SetTurns(bool areTaken, bool areHeld, int seconds, const QString& reason)
{
    for (const auto entry : {PauseTurns, PreviousCamera, NextCamera, TurnTime}) SetActionVisible(entry, areTaken);
    m_entries.SetActionState(PauseTurns, areHeld);
    if (QAction* pause = GetAction(PauseTurns)) pause->setToolTip(reason); // empty: its text
    if (QAction* time = GetAction(TurnTime)) time->setIconText(tr("%1 s").arg(seconds));
}

void CLiveViewMenuMgr::BuildChannelMenu(int count)
{
    QAction* entry = GetAction(StartAudio);
    // An entry without a submenu counts as one channel, and so do the counts 0 and 1. If the
    // number is unchanged, the submenu is left alone.
    if (!entry || (entry->menu() ? entry->menu()->actions().size() : 1) == qMax(count, 1)) return;
    delete entry->menu();
    if (count < 2) return;
    auto* menu = new KestGUIToolkit::CMenu(GetMenu());
    // Channels are numbered from 1. The connection is queued, so the signal goes out after the
    // click has been dealt with; a receiver that calls BuildChannelMenu then doesn't delete the
    // action while it is still reporting that click.
    for (int channel = 1; channel <= count; ++channel)
        connect(
            menu->addAction(tr("ChannelRKQ33T39") + QString::number(channel)), &QAction::triggered, this,
            [=] { emit SignalLiveViewActionTriggered(StartAudio, -1, uint(channel)); }, Qt::QueuedConnection);
    entry->setMenu(menu);
}

void CLiveViewMenuMgr::BuildRemoteConfigMenu(bool hasKinds)
{
    QAction* entry = GetAction(RemoteConfiguration);
    if (!entry || bool(entry->menu()) == hasKinds) return;
    delete entry->menu();
    if (!hasKinds) return;
    entry->setMenu(new KestGUIToolkit::CMenu(GetMenu()));
    // The submenu only borrows the two actions: deleting it above leaves them for the next time.
    entry->menu()->addActions({GetAction(BasicSettings), GetAction(AdvancedConfig)});
}

// Goes from the largest base down, or a turn time would pass for a time to look back: 2020 gives
// TurnTime with 20, 1300 gives SwitchToInstantPlayback with 300, 206 gives SubStream. The stream
// range is closed at both ends because entries lie on either side of it: 204 is FireTarget, 301 is
// CloseBallLink. Entries without a time send -1, and the last value is the voice channel, here 1.
void CLiveViewMenuMgr::OnActionTriggered(int id)
{
    if (id >= turnTimes) emit SignalLiveViewActionTriggered(TurnTime, id - turnTimes, 1);
    else if (id >= lookBacks) emit SignalLiveViewActionTriggered(SwitchToInstantPlayback, id - lookBacks, 1);
    else if (id >= choices + MainStream && id <= choices + AutoChangeStreamType)
        emit siganlStreamTyperActionTriggered(CheckActionType(id - choices));
    else emit SignalLiveViewActionTriggered(LiveViewActionType(id), -1, 1);
}
