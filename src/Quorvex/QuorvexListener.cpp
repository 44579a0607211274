#include "Quorvex/QuorvexListener.h"
#include "Hubstore/Hubstore.h"

namespace quorvex {

void CQuorvexListener::SetAlarmConnected(bool connected)
{
    m_connected = connected;
    auto* transfer = Fundo::CSingleton<hubstore::AlarmTransfer>::Instance();
    disconnect(transfer, &hubstore::AlarmTransfer::signalAlarmEventInfo, this, &CQuorvexListener::OnClientAlarmEvent);
    if (connected)
        connect(transfer, &hubstore::AlarmTransfer::signalAlarmEventInfo, this, &CQuorvexListener::OnClientAlarmEvent);
}

void CQuorvexListener::OnClientAlarmEvent(void* pAlarm)
{
    if (!pAlarm) return;
    const auto alarm = std::make_shared<const hubstore::IntelAlarmEventInfo>(
        static_cast<hubstore::IAlarmEvent*>(pAlarm)->GetAlarmEventInfo()); // the only copy

    if (!m_connected) return; // the dashboard was closed meanwhile
    const AlarmKind* kind = FindAlarmKind(alarm->eventType);
    if (kind && m_shown & kind->group) emit signalNewAlarmComing(alarm);
}

} // namespace quorvex
