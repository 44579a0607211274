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
    void SetShowFaceContrast(bool show) { Show(FaceContrastAlarms, show); }
    void SetShowHFPD(bool show) { Show(HFPDAlarms, show); }
    void SetShowFaceCapture(bool show) { Show(FaceCaptureAlarms, show); }
    void SetShowTargets(bool show) { Show(TargetAlarms, show); }
    void SetShowFaceList(bool show) { Show(FaceListAlarms, show); }
    void SetShowLFPD(bool show) { Show(LFPDAlarms, show); }

signals:
    void signalNewAlarmComing(const quorvex::AlarmPointer& struAlarmInfo);

private slots:
    void OnClientAlarmEvent(void* pAlarm);

private:
    void Show(AlarmGroup group, bool show) { m_shown = show ? m_shown | group : m_shown & ~group; }

    bool m_connected = false;
    int m_shown = 0; // groups
};

} // namespace quorvex
