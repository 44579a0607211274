#include "Quorvex/QuorvexListener.h"
#include <algorithm>

namespace quorvex {

struct CQuorvexListener::Kind {
    bool CQuorvexListener::*show;
    std::initializer_list<int32_t> eventTypes;
};

const CQuorvexListener::Kind CQuorvexListener::s_kinds[] = {
    {&CQuorvexListener::m_bShowFaceContrast, {100103, 100114, 100506, 100510}},
    {&CQuorvexListener::m_bShowHFPD, {100112}},
    {&CQuorvexListener::m_bShowFaceCapture, {100101, 100102}},
    {&CQuorvexListener::m_bShowTargets,
        {100501, 100503, 100504, 100509, 100511, 901, 904, 1103, 1104, 100001, 100002, 100003, 100004}},
    {&CQuorvexListener::m_bShowFaceList, {100104}},
    {&CQuorvexListener::m_bShowLFPD, {100117}},
};

void CQuorvexListener::SetAlarmConnected(bool connected)
{
    auto* transfer = Fundo::CSingleton<hubstore::AlarmTransfer>::Instance();
    disconnect(transfer, &hubstore::AlarmTransfer::signalAlarmEventInfo, this, &CQuorvexListener::OnClientAlarmEvent);
    if (connected)
        connect(transfer, &hubstore::AlarmTransfer::signalAlarmEventInfo, this, &CQuorvexListener::OnClientAlarmEvent);
}

void CQuorvexListener::OnClientAlarmEvent(void* pAlarm)
{
    if (!pAlarm) return;
    const hubstore::IntelAlarmEventInfo alarm = static_cast<hubstore::IAlarmEvent*>(pAlarm)->GetAlarmEventInfo();
    for (const Kind& kind : s_kinds) {
        if (std::find(kind.eventTypes.begin(), kind.eventTypes.end(), alarm.eventType) == kind.eventTypes.end())
            continue;
        if (this->*kind.show) emit signalNewAlarmComing(alarm);
        return;
    }
}

} // namespace quorvex
