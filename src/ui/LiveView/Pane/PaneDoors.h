#pragma once
#include "PlayWindow/InBackground.h"
#include "ui/LiveView/LinkageAccessPoint.h"
#include "ui/LiveView/Pane/PlayPane.h"

class PaneDoors : public PanePart { // what a guard opens and switches while looking: doors, locks, alarm outputs
public:
    explicit PaneDoors(PlayPane& pane);
    // Of the alarm host that the camera belongs to. The host program calls them, or inserts their entries.
    void SetElectricLock(bool isOpen);
    void SetAlarmLamp(bool isOn);
    static bool GetOtherStatus(int login, AlarmHostOutput which, bool& isOn); // waits for the device. False: unknown

private:
    using DoorAction = KestPlayWindow::CLinkageAccessPoint::DoorActionType;

    bool Event(QEvent* event) override;
    void MenuOpens(const kest7310::ICamera& camera) override;
    void PreviewStarted(const kest7310::ICamera&) override { ShowLocks({}); }
    void PreviewStops() override;
    bool Act(int entry, const EntryDetails&) override;

    void FindLocks();
    void ShowLocks(const QSet<int>& entries);
    std::function<void(const QString&)> Tell(const QString& name = {}) const; // also after this has gone
    void OnDoorActionTriggered(DoorAction action, const CameraDoorRecord& door);
    void LinkDoor(kest7310::ICamera& camera);
    void SaveLink(kest7310::ICamera& camera, const CameraDoorRecord& door);
    void onShowAlarmOutPutDialog(const kest7310::ICamera& camera);
    void FollowAlarmHost(const kest7310::ICamera& camera);
    void SwitchAlarmHost(AlarmHostOutput output, bool on, const char* failure);
    void CloseWindows();

    QSet<int> m_locks; // entries for what the camera's station can do
    KestPlayWindow::AnswerOwner m_lockQuestion, m_hostQuestion;
    QPointer<QDialog> m_linking;
};
