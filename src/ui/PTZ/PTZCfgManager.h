// What a panel asks of its camera besides movements. Each task waits for the device in the background, and its answer
// comes as a signal, unless the panel has another camera by then.
#pragma once
#include "ui/PTZ/PtzBinding.h"

namespace KestPlayWindow {

class CPTZCfgManager : public QObject {
    Q_OBJECT

public:
    enum Task {
        OneKeyFocus, // the first six answer with signalAsyncResultFinished
        ResetPosition,
        Menu,
        OneTouchPatrol,
        LightHouse, // with the seconds after which the camera goes back
        SynchronizeFOV,
        GetDeicing,
        GetPTDeicing,
        ChangeDeicing, // asks for the state before a change
        ChangePTDeicing,
        SetDeicing,
        SetPTDeicing,
        GetManualFaceSnap,
        SetManualFaceSnap,
        GetAutomaticCruise,
        GetLock, // whether the cruise still goes on; answers as GetAutomaticCruise
        SetAutomaticCruise,
        RegionalExposure,  // asks whether the camera can do it
        RegionalFocus,     // asks whether the camera can do it
        ManualPersonTrack, // asks whether the camera can do it
        ManualRanging,
        BallLink // has no answer
    };

    explicit CPTZCfgManager(const PtzLink& link) : m_link(link) {}
    void Post(Task task, bool on = false, int seconds = 0); // nothing without a camera

signals: // on the GUI thread, with the last error set; none when there was no failure
    void SignalAnswered(KestPlayWindow::CPTZCfgManager::Task task); // before the answer itself
    // What runs; left out when the camera doesn't tell.
    void singalGetDeicingStateFinished(bool bSuccess);
    void signalManualFaceSnapStatusFinished(bool bSuccess);
    void signalManualPTDeicingStatusFinished(bool bSuccess);
    void signalAutomaticCruiseStateFinished(int iState);
    void signalSetManualFaceSnapFinished(bool bRet);
    void signalSetAutomaticCruiseFinished(bool bRet, uint uErrorCode, int iLockTime);
    void signalChangeDeicingFinished(bool bGetRet, uint iErrorCode);
    void signalChangePTDeicingFinished(bool bGetRet, uint iErrorCode);
    void SignalHeaterSet(bool on, int error); // 0: done
    void signalAsyncResultFinished(KestPlayWindow::CPTZCfgManager::Task enumRet, bool bSetRet);
    void signalShowErrorInfo(QString strErrorInfo);
    void signalSetManualPersonTrackFinished(bool bSupport, QString strErrorInfo);
    void signalSetRegionalExposureFinished(bool bSetRet);
    void signalRegionalFocusFinished(bool bSetRet);

private:
    const PtzLink& m_link;
};

} // namespace KestPlayWindow
