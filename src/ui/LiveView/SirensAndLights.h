// Which devices' own sirens and lights run. No device tells: it is kept here for all windows, as it was switched last.
#pragma once
#include "ui/LiveView/LiveViewAlarmControlModel.h"
#include <set>

namespace KestPlayWindow {

class SirensAndLights : public QObject {
    Q_OBJECT

public:
    static SirensAndLights* Instance();
    AlarmOutput::State Get(const std::string& deviceID, AlarmOutput::Kind kind) const;
    void Set(const std::string& deviceID, AlarmOutput::Kind kind, AlarmOutput::State state);

signals:
    void Changed(const std::string& deviceID);

private:
    std::set<std::pair<std::string, AlarmOutput::Kind>> m_running;
};

} // namespace KestPlayWindow
