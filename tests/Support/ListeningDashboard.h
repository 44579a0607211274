// A dashboard that gets the alarms of one door.
#pragma once
#include "Hubstore/Hubstore.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/ShownAlarms.h"
#include "Quorvex/Setup/AlarmSettingsStore.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include "Support/LoadSite.h"
#include <QLayout>
#include <QScrollArea>

// Both channels lie on the device "recorder"; listening() chooses "door" alone, so "elsewhere"
// stands for a camera without alarms. An empty result means success.
inline QString LoadDoor()
{
    return LoadHall(R"({"id": "door", "name": "Door"}, {"id": "elsewhere", "name": "Not chosen"})");
}

inline std::unique_ptr<quorvex::CQuorvexDlg> listening(AttributeConfigInfo settings = {})
{
    // Replaces the cameras the caller may have set and keeps the other settings. They are saved
    // before the dialog is made, and a failed save gives null.
    settings.Cameras = {{"door", "recorder"}};
    if (!quorvex::AlarmSettingsStore::SaveAll(settings)) return nullptr;
    auto dialog = std::make_unique<quorvex::CQuorvexDlg>(nullptr);
    dialog->SetScreenGeometry({0, 0, 1920, 1080}, {0, 0, 1920, 1080});
    dialog->show();
    dialog->Alarms().StartAlarmListening();
    return dialog;
}

inline void raise(int32_t eventType, const protocol::IntelAlarmInfoStruct& content, int64_t time = 0,
    const char* camera = "door", const std::string& name = "Main door")
{
    // A local object: its address is good until raise() returns, so a receiver must copy what it
    // needs later.
    struct : hubstore::IAlarmEvent {
        hubstore::IntelAlarmEventInfo info;
        hubstore::IntelAlarmEventInfo GetAlarmEventInfo() const override { return info; }
    } alarm;
    alarm.info.eventType = eventType;
    alarm.info.alarmInfo = content;
    alarm.info.alarmTime = time;
    alarm.info.deviceID = "recorder";
    alarm.info.cameraID = camera;
    alarm.info.cameraName = name;
    emit Fundo::CSingleton<hubstore::AlarmTransfer>::Instance()->signalAlarmEventInfo(&alarm);
}

inline QList<quorvex::AlarmCard*> cards(const quorvex::CQuorvexDlg& dialog, const char* strip) // the oldest first
{
    const QLayout* layout = dialog.findChild<QScrollArea*>(strip)->widget()->layout();
    QList<quorvex::AlarmCard*> cards;
    // Item 0 of the layout is skipped. From 1 on, each item must be an AlarmCard, as the cast
    // checks nothing.
    for (int i = 1; i < layout->count(); ++i) cards += static_cast<quorvex::AlarmCard*>(layout->itemAt(i)->widget());
    return cards;
}
