// Which alarms go on at which camera, for play windows that show it later, and which of them are shown at all.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include <QVariant>
#include <map>

namespace KestPlayWindow {

struct AlarmParam {
    kest7310::Alarm::AlarmType enumAlarmType = 3; // the type with which the alarm began
    QString strAlarmName;
};

class CStreamPlayWindowAlarmListener { // through Fundo::CSingleton; GUI thread
public:
    using AlarmType = kest7310::Alarm::AlarmType;
    // Types of one category are one alarm: the last beginning counts, and whichever of them ends, ends it.
    void CollectCameraAlarms(const std::string& channelID, AlarmType type, bool begins, const QString& name);
    // Lists what goes on at a camera, as values of AlarmParam; the last one is to be shown. False: there is no camera.
    bool MatchAlarmToCamera(const kest7310::ICamera* camera, QList<QVariant>& alarms) const;
    bool HasCameraAlarm(const kest7310::ICamera* camera, AlarmType type) const; // any alarm of the type's category
    bool IsShownAlarmType(AlarmType type) const;

private:
    std::map<std::pair<std::string, int>, AlarmParam> m_alarms; // by channel and category
};

} // namespace KestPlayWindow
template <> KestPlayWindow::CStreamPlayWindowAlarmListener*
Fundo::CSingleton<KestPlayWindow::CStreamPlayWindowAlarmListener>::Instance();
Q_DECLARE_METATYPE(KestPlayWindow::AlarmParam)
