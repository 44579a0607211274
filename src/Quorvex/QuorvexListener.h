// The dashboard's only receiver of the host's alarms. It passes on the kinds that are shown.
#pragma once
#include "Hubstore/Hubstore.h"
#include <QObject>

namespace quorvex {

class CQuorvexListener : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;
    void SetAlarmConnected(bool connected);
    void SetShowFaceContrast(bool show) { m_bShowFaceContrast = show; }
    void SetShowHFPD(bool show) { m_bShowHFPD = show; }
    void SetShowFaceCapture(bool show) { m_bShowFaceCapture = show; }
    void SetShowTargets(bool show) { m_bShowTargets = show; }
    void SetShowFaceList(bool show) { m_bShowFaceList = show; }
    void SetShowLFPD(bool show) { m_bShowLFPD = show; }

signals:
    void signalNewAlarmComing(const hubstore::IntelAlarmEventInfo& struAlarmInfo);

private slots:
    void OnClientAlarmEvent(void* pAlarm);

private:
    struct Kind;
    static const Kind s_kinds[];

    bool m_bShowFaceContrast = false; // comparisons and monitoring
    bool m_bShowHFPD = false;
    bool m_bShowFaceCapture = false;
    bool m_bShowTargets = false; // human bodies, vehicles, smart events
    bool m_bShowFaceList = false;
    bool m_bShowLFPD = false;
};

} // namespace quorvex
