// Commands to doors and locks. A device may take its time for them: they run in the background.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include <QObject>
#include <functional>

namespace KestPlayWindow {

class CDeviceCfgManager : public QObject { // through Fundo::CSingleton; GUI thread
    Q_OBJECT

public:
    // Whoever gives an order hears what has come of it, also after a window was closed; then a signal tells everybody.
    using Answer = std::function<void(const QString& tip)>;
    enum LockAction { Close, Open, KeepOpen, KeepClosed };
    // Steers a lock of the camera's own station. Locks count from 0.
    void PostUnlockDoor(const kest7310::ICamera& camera, int doorNo, int doorAction, const Answer& answer);
    // Steers a linked door by "OPEN", "CLOSE", "ALWAYSOPEN" or "ALWAYSCLOSE"; answers with its name, the command's, and
    // what became of it.
    void PostDoorOperate(
        const std::string& command, const CameraDoorRecord& door, const QString& text, const Answer& answer);
    void PostNetAppAbility(int userID); // asks whether a device shows its programs; a signal tells

signals:
    void SignalUnlockDoorFinished(QString strTipInfo);
    void SignalDoorOperateFinished(QString strTipInfo);
    void SignalTrackEnableFinished(int iResult); // of a switch: 2 the camera follows people, 1 not, 0 unknown
    void SignalGetNetAppAbilityFinished(bool bShow);
};

} // namespace KestPlayWindow
template <> KestPlayWindow::CDeviceCfgManager* Fundo::CSingleton<KestPlayWindow::CDeviceCfgManager>::Instance();
