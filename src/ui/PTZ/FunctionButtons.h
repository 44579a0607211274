// The function buttons of the panel: what a click asks of the camera, and what runs there.
#pragma once
#include "ui/PTZ/PTZCfgManager.h"
#include <QTimer>
#include <set>

class CPTZControlWnd;
class Ui_CPTZControlClass;

class FunctionButtons : public QObject {
public:
    explicit FunctionButtons(CPTZControlWnd& panel); // its form is there
    void Reset();                                    // the panel has another camera, or none
    void ShowRunning();                              // something at the camera has changed
    void CloseModes();                               // the mouse does nothing in the picture any more
    void ForgetMode() { m_question = -1; }           // something else was chosen for the mouse

private:
    using Task = KestPlayWindow::CPTZCfgManager::Task;
    struct Function;
    static const Function functions[];
    static const Function& Find(Task task);

    bool eventFilter(QObject* watched, QEvent* event) override; // of the frame around them
    void ConnectAnswers();
    const std::shared_ptr<PtzConnection>& Now() const; // the panel's camera; null: none
    void Click(const Function& function);
    void Post(Task task, bool on = true);                // no question that the camera still has to answer
    void onShowLastErrorInfo(const QString& text) const; // with the last error

    void ChangeMouse(const Function& function);
    void Order(const Function& function);
    void OnClickBtnLight(const Function&);
    void OnClickBtnWiper(const Function&);
    void OnClickBtnMenu(const Function&);
    void OnClickBtnCurise(const Function&);
    void OnClickBtnLightHouse(const Function&);
    void OnClickBtnManualFaceSnap(const Function&);

    bool IsModeWanted(Task question); // still; asked once
    void OpenMode(Task question, bool isPossible, const QString& reason);
    void onAsyncSetFinished(Task task, bool isDone);
    void ChangeHeater(Task task, bool isOn, uint32_t error);
    void OnHeaterSet(bool on, int error);
    void onSetManualFaceSnapFinished(bool isDone);
    void onSetAutomaticCruiseFinished(bool isDone, uint32_t error, int lockTime);

    void Blink();
    void TellChange() const; // to all panels of the camera
    void ShowLensHeater(bool isOn);
    void ShowJointHeater(bool isOn);
    void UpdateFaceSnapButtons(bool isOn);
    void ShowCruise(bool isOn);

    CPTZControlWnd& m_panel;
    const Ui_CPTZControlClass& m_ui;
    int m_question = -1;            // task whose answer opens the mode that was chosen last; -1: none
    bool m_isCaptureWanted = false; // of faces, by the last order
    std::set<Task> m_questions;     // unanswered
    QTimer m_cruise, m_blink;       // the first runs while the camera has an automatic one
    bool m_isBright = false;
};
