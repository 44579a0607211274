#include "ui/LiveView/Pane/PaneDoors.h"
#include "Device/DeviceBlock.h"
#include "Device/DeviceKinds.h"
#include "Featurix/Intercom.h"
#include "Linkspan/DeviceControl.h"
#include "PlayWindow/OneByOne.h"
#include "PlayWindow/OpenDialog.h"
#include "PlayWindow/ShowInfo.h"
#include "QXNetSDK/QXNetSDK.h"
#include "controller/LiveView/DeviceCfgManager.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/StreamPlayStateBarSupportTimeSlider.h"
#include <QEvent>

using KestPlayWindow::CAlarmIOControlWidget;
using KestPlayWindow::CDeviceCfgManager;
using KestPlayWindow::CLinkageAccessPoint;
using Menu = CLiveViewMenuMgr;

static const struct {
    Menu::LiveViewActionType entry;
    int lock;
    CDeviceCfgManager::LockAction action;
} lockCommands[] = {{Menu::OpenLock, 0, CDeviceCfgManager::Open}, {Menu::FirstLock, 0, CDeviceCfgManager::Open},
    {Menu::SecondLock, 1, CDeviceCfgManager::Open}, {Menu::LockClose, 0, CDeviceCfgManager::Close},
    {Menu::LockOpen, 0, CDeviceCfgManager::Open}, {Menu::LockAlwaysOpen, 0, CDeviceCfgManager::KeepOpen},
    {Menu::LockRecovery, 0, CDeviceCfgManager::KeepClosed}};

// What a door station offers, by what it tells: controls for calls, commands that its door takes, or neither. Waits for
// the device.
static QSet<int> FindLockEntries(int login, const std::string& deviceID, bool isGateway)
{
    QStringList commands;
    if (isGateway) {
        protocol::RemoteControlDoor ability;
        if (linkspan::DialLogComm::getKorvaControlGatewayCap(ability, deviceID))
            commands = QString::fromStdString(ability.cmd.opt).split(',', Qt::SkipEmptyParts);
    } else {
        Featurix::IntercomDeviceWorkStatusAbility calls;
        if (calls.GetIntercomDeviceWorkStatusAbility(login, 0) && calls.status) return {Menu::Locks};
        Featurix::IntercomDeviceIpViewAbility doors;
        if (doors.GetIntercomDeviceIpViewAbility(login, 0) && doors.flag1 && doors.flag2 && doors.flag3)
            for (const std::string& command : doors.doorCommands) commands += QString::fromStdString(command);
    }
    if (commands.isEmpty()) return {Menu::OpenLock};

    const std::pair<const char*, int> known[] = {{"open", Menu::LockOpen}, {"close", Menu::LockClose},
        {"normalOpen", Menu::LockAlwaysOpen}, {"alwaysOpen", Menu::LockAlwaysOpen},
        {isGateway ? "alwaysClose" : "resume", Menu::LockRecovery}};
    QSet<int> entries;
    for (const auto& [command, entry] : known)
        if (commands.contains(command)) entries += {Menu::LockOperations, entry};
    return entries;
}

PaneDoors::PaneDoors(PlayPane& pane) : PanePart(pane)
{
    connect(pane.ui.preview, &CLiveViewController::signalPlaySucceed, this, [this](bool isPlaying) {
        if (isPlaying) FindLocks(); // also when the station is back: it may not have answered before
    });
}

void PaneDoors::FindLocks()
{
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    if (!camera) return;
    const kest7310::CameraDeviceData device = camera->GetDeviceData();
    if (!device::IsDoorStation(device.deviceType)) return;
    KestPlayWindow::InBackground(
        m_lockQuestion.Renew(),
        [login = camera->GetUserID(0), id = device.deviceID, isGateway = device.linkType == device::doorGateway] {
            return FindLockEntries(login, id, isGateway);
        },
        [this](const QSet<int>& entries) { ShowLocks(entries); });
}

void PaneDoors::ShowLocks(const QSet<int>& entries)
{
    m_locks = entries;
    Menu& menu = *m_pane.ui.liveMenu;
    bool isAnyOffered = false;
    for (const auto entry : {Menu::OpenLock, Menu::Locks, Menu::LockOperations, Menu::LockClose, Menu::LockOpen,
             Menu::LockAlwaysOpen, Menu::LockRecovery}) {
        menu.SetActionVisible(entry, entries.contains(entry));
        isAnyOffered |= menu.GetAction(entry) && entries.contains(entry);
    }
    menu.SetActionVisible(Menu::AllLocks, isAnyOffered);
}

static bool AreThereDoors()
{
    using namespace kest7310::Device;
    protocol::DeviceQueryCondition condition;
    condition.deviceCategoryFilterList = {Access2, Access1};
    protocol::DeviceResponseListData devices;
    return linkspan::CGetAllDeviceInfo::request(devices, condition) && !devices.deviceResponseList.empty();
}

static bool HasOutputs(const kest7310::ICamera& camera)
{
    const kest7310::CameraAbilityRecord ability = camera.GetAbilityRecord();
    std::vector<std::shared_ptr<kest7310::IAlarmOutput>> outputs;
    return camera.GetDeviceData().category == kest7310::Device::Encoder
        && (ability.alarmAudio || ability.alarmLight
            || (hubrix::CDeviceManagerDelegate().createAllAlarmOutputCopys(outputs, camera.GetDeviceID())
                && !outputs.empty()));
}

void PaneDoors::MenuOpens(const kest7310::ICamera& camera) // waits for no device
{
    Menu& menu = *m_pane.ui.liveMenu;
    const CameraDoorRecord link = camera.GetDoorRecord();
    menu.SetActionVisible(Menu::LinkToAccessControlPoint, AreThereDoors());
    menu.SetActionVisible(Menu::DoorAction, !link.groupKey.empty() && !link.pointKey.empty());
    menu.SetActionVisible(Menu::AlarmOutputControl, HasOutputs(camera));
    ShowLocks(m_locks);
    if (m_locks == QSet<int>{Menu::OpenLock}) FindLocks(); // as after a lost answer: it may be able to do more
    FollowAlarmHost(camera);
}

std::function<void(const QString&)> PaneDoors::Tell(const QString& name) const
{
    return [window = QPointer<QWidget>(m_pane.Frame()->window()), name](
               const QString& text) { KestPlayWindow::ShowInfo(window, name + text); };
}

bool PaneDoors::Act(int entry, const EntryDetails&)
{
    kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    if (!camera) return false;
    for (const auto& command : lockCommands) {
        if (command.entry != entry) continue;
        Fundo::CSingleton<CDeviceCfgManager>::Instance()->PostUnlockDoor(
            *camera, command.lock, command.action, Tell(KestPlayWindow::About(*camera)));
        return true;
    }
    const QAction* chosen = m_pane.ui.liveMenu->GetAction(Menu::LiveViewActionType(entry));
    const bool isOn = chosen && KestPlayWindow::ActionSet::IsOn(*chosen);
    switch (entry) {
    case Menu::OpenELock: SetElectricLock(!isOn); return true;
    case Menu::TurnOnAlarmLamp: SetAlarmLamp(!isOn); return true;
    case Menu::OpenDoor:
    case Menu::CloseDoor:
    case Menu::AlwaysOpen:
    case Menu::AlwaysClose:
        OnDoorActionTriggered(DoorAction(entry - Menu::OpenDoor), camera->GetDoorRecord());
        return true;
    case Menu::LinkToAccessControlPoint: LinkDoor(*camera); return true;
    case Menu::AlarmOutputControl: onShowAlarmOutPutDialog(*camera); return true;
    default: return false;
    }
}

void PaneDoors::OnDoorActionTriggered(DoorAction action, const CameraDoorRecord& door)
{
    static const struct {
        const char *command, *text;
    } commands[] = {
        {"OPEN", "OpenDoor"}, {"CLOSE", "CloseDoor"}, {"ALWAYSOPEN", "AlwaysOpen"}, {"ALWAYSCLOSE", "AlwaysClose"}};
    if (door.route.empty() && door.doorID.empty()) return;
    Fundo::CSingleton<CDeviceCfgManager>::Instance()->PostDoorOperate(
        commands[action].command, door, m_pane.Text(commands[action].text), Tell());
}

void PaneDoors::LinkDoor(kest7310::ICamera& camera)
{
    auto* dialog = new CLinkageAccessPoint(m_pane.Frame());
    m_linking = dialog;
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->SetTitle(KestPlayWindow::About(camera) + dialog->windowTitle()); // it may lie over another camera's picture
    dialog->SetSelectedDoor(camera.GetDoorRecord());
    connect(dialog, &CLinkageAccessPoint::signalDoorActionClicked, this,
        [=](DoorAction action) { OnDoorActionTriggered(action, dialog->GetSelectedDoor()); });
    connect(dialog, &QDialog::accepted, this, [=, &camera] { SaveLink(camera, dialog->GetSelectedDoor()); });
    KestPlayWindow::OpenDialog(dialog);
}

void PaneDoors::SaveLink(kest7310::ICamera& camera, const CameraDoorRecord& door)
{
    CameraDoorRecord link = camera.GetDoorRecord();
    const bool isAsBefore = link.groupKey == door.groupKey && link.pointKey == door.pointKey;
    link.groupKey = door.groupKey;
    link.pointKey = door.pointKey;
    Tell()(m_pane.Text(isAsBefore || camera.SetDoorRecord(link) ? "Saved" : "SaveFailed"));
}

void PaneDoors::onShowAlarmOutPutDialog(const kest7310::ICamera& camera)
{
    PaneWidgets& ui = m_pane.ui;
    if (!ui.outputs) {
        ui.outputs = new CAlarmIOControlWidget(m_pane.Frame());
        ui.outputs->installEventFilter(m_pane.Frame());
    }
    const kest7310::CameraAbilityRecord ability = camera.GetAbilityRecord();
    ui.outputs->SetDeviceGUID(camera.GetDeviceID(), KestPlayWindow::About(camera));
    ui.outputs->LoadAlarmOutputList(ability.alarmAudio, ability.alarmLight);
    const QRect picture = m_pane.Frame()->rect().adjusted(0, 0, -m_pane.traits.frame, -m_pane.traits.frame);
    const bool hasBar = ui.bar && ui.bar->isVisible();
    ui.outputs->ShowAt(m_pane.Frame()->mapToGlobal({picture.right(), hasBar ? ui.bar->y() - 1 : picture.bottom()}));
}

bool PaneDoors::Event(QEvent* event)
{
    if (event->type() == QEvent::Hide && !event->spontaneous()) CloseWindows();
    return false;
}

void PaneDoors::PreviewStops()
{
    m_lockQuestion.End();
    m_hostQuestion.End();
    CloseWindows();
}

void PaneDoors::CloseWindows()
{
    if (m_linking) m_linking->close();
    if (m_pane.ui.outputs) m_pane.ui.outputs->hide();
}

void PaneDoors::SetElectricLock(bool isOpen)
{
    SwitchAlarmHost(AlarmHostOutput::ElectricLock, isOpen,
        isOpen ? "UnlockingTheElectricLockFailed" : "LockingTheElectricLockFailed");
}

void PaneDoors::SetAlarmLamp(bool isOn)
{
    SwitchAlarmHost(
        AlarmHostOutput::AlarmLamp, isOn, isOn ? "TurningOnTheAlarmLampFailed" : "TurningOffAlarmLampFailed");
}

static void ShowState(Menu& menu, AlarmHostOutput output, bool isOn)
{
    if (output == AlarmHostOutput::ElectricLock) menu.SetElecState(isOn);
    else menu.SetSirenState(isOn);
}

void PaneDoors::FollowAlarmHost(const kest7310::ICamera& camera) // it may be another one, or switched elsewhere
{
    Menu* menu = m_pane.ui.liveMenu;
    QObject* const owner = m_hostQuestion.Renew();
    for (const auto& [entry, output] : {std::pair(Menu::OpenELock, AlarmHostOutput::ElectricLock),
             std::pair(Menu::TurnOnAlarmLamp, AlarmHostOutput::AlarmLamp)}) {
        const QAction* action = menu->GetAction(entry);
        if (!action || !action->isVisible()) continue;
        KestPlayWindow::InBackground(
            owner,
            [login = camera.GetUserID(0), which = output] {
                bool isOn = false;
                return GetOtherStatus(login, which, isOn) && isOn;
            },
            [menu, which = output](bool isOn) { ShowState(*menu, which, isOn); });
    }
}

void PaneDoors::SwitchAlarmHost(AlarmHostOutput output, bool on, const char* failure)
{
    const kest7310::ICamera* camera = m_pane.ui.preview->GetPreviewCamera();
    if (!camera) return;
    KestPlayWindow::InBackground(qApp, // whoever closes the window still hears of a failure
        KestPlayWindow::OneByOne(camera->GetDeviceID(),
            [login = camera->GetUserID(0), output, on] {
                if (NET_DVR_AlarmHostAssistantControl(login, uint32_t(output), 1, on)) return true;
                device::ReportFailure("NET_DVR_AlarmHostAssistantControl");
                return false;
            }),
        [=, what = KestPlayWindow::About(*camera) + m_pane.Text(failure), window = QPointer<QWidget>(m_pane.Frame())](
            bool isDone) {
            if (!isDone)
                return KestPlayWindow::Messages()->ShowInfoAtRightBottomANDAddEvent(
                    what + Panelstore::CErrorInfoMgr::GetErrorInfo(), window);
            if (!window || m_pane.ui.preview->GetPreviewCamera() != camera) return;
            m_hostQuestion.End(); // it was asked before
            ShowState(*m_pane.ui.liveMenu, output, on);
        });
}

bool PaneDoors::GetOtherStatus(int login, AlarmHostOutput which, bool& isOn)
{
    const std::string block = device::ReadBlock(login, -1, device::statusBlock);
    const size_t place = which == AlarmHostOutput::ElectricLock ? 4 : 5;
    if (block.empty() || uint8_t(block[place]) > 1) return false;
    isOn = block[place];
    return true;
}
