// The dashboard's only receiver of the host's alarms. It passes on the kinds that are shown.
#pragma once
#include "Quorvex/AlarmKinds.h"
#include <QObject>

namespace quorvex {

class CQuorvexListener : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;
    void SetAlarmConnected(bool connected);
    void SetShowFaceContrast(bool show) { m_show[AlarmKind::FaceContrast] = show; }
    void SetShowHFPD(bool show) { m_show[AlarmKind::HFPD] = show; }
    void SetShowFaceCapture(bool show) { m_show[AlarmKind::FaceCapture] = show; }
    void SetShowTargets(bool show) { m_show[AlarmKind::Targets] = show; }
    void SetShowFaceList(bool show) { m_show[AlarmKind::FaceList] = show; }
    void SetShowLFPD(bool show) { m_show[AlarmKind::LFPD] = show; }

signals:
    void signalNewAlarmComing(const quorvex::AlarmPointer& struAlarmInfo);

private slots:
    void OnClientAlarmEvent(void* pAlarm);

private:
    bool m_connected = false;
    bool m_show[AlarmKind::GroupCount] = {};
};

} // namespace quorvex
