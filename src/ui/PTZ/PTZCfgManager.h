// What a panel asks of its camera besides movements. Each task waits for the device in the background, and its answer
// comes as a signal, unless the panel has another camera by then.
#pragma once
#include "ui/PTZ/PTZControl.h"

namespace KestPlayWindow {

class CPTZCfgManager : public QObject {
    Q_OBJECT

public:
    enum Task { // orders have their turn among all that the camera is told
        OneKeyFocus,
        ResetPosition,
        Menu,
        SynchronizeFOV,
        SetDeicing,
        SetPTDeicing,
        SetManualFaceSnap,
        SetAutomaticCruise,
        ManualRanging,

        GetDeicing, // the first of the questions, which wait for no order
        GetPTDeicing,
        ChangeDeicing, // asks for the state before a change
        ChangePTDeicing,
        GetManualFaceSnap,
        GetAutomaticCruise,
        GetLock,          // whether the cruise still goes on; answers as GetAutomaticCruise
        RegionalExposure, // asks whether the camera can do it
        RegionalFocus,    // asks whether the camera can do it
        ManualPersonTrack // asks whether the camera can do it
    };
    static bool IsQuestion(Task task) { return task >= GetDeicing; }

    explicit CPTZCfgManager(const CPTZControl& control);
    void Post(Task task, bool on = false); // nothing without a camera
    // Any command, as the camera's stream takes it. Nobody but the caller ends what it begins.
    void PostPTZControl(uint32_t command, bool stop, int speed);
    void PostPTZControlWithSerial(uint32_t command, bool stop, int speed, const std::string& cloudSession);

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
    void signalPTZControlFinished(bool bSuccess, bool bStop);

private:
    const CPTZControl m_control;
    int m_question = 0;
    std::map<Task, int> m_told; // the newest question of its kind that was answered: earlier ones tell nothing new
};

} // namespace KestPlayWindow
