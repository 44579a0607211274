/*
 * Keeps the running outputs as a set of device and kind, so a pair that was never switched on
 * reads as Off.
 */
#include "ui/LiveView/SirensAndLights.h"

namespace KestPlayWindow {

SirensAndLights* SirensAndLights::Instance()
{
    static SirensAndLights instance;
    return &instance;
}

AlarmOutput::State SirensAndLights::Get(const std::string& deviceID, AlarmOutput::Kind kind) const
{
    return m_running.count({deviceID, kind}) ? AlarmOutput::On : AlarmOutput::Off;
}

void SirensAndLights::Set(const std::string& deviceID, AlarmOutput::Kind kind, AlarmOutput::State state)
{
    if (state == AlarmOutput::On) m_running.emplace(deviceID, kind);
    else m_running.erase({deviceID, kind});
    // Sent after the set has changed, so listeners can call Get, and even when the state is the
    // same.
    emit Changed(deviceID);
}

} // namespace KestPlayWindow
