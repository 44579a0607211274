// The panel that steers the camera of the selected window; one for all windows.
#pragma once
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PtzAbilities.h"
#include <QFrame>
#include <map>

class Ui_CPTZControlClass;

class CPTZControlWnd : public QFrame {
    Q_OBJECT

public:
    CPTZControlWnd(QWidget* parent, bool, bool isFishEye, bool useAbilityCache);
    ~CPTZControlWnd() override;

    void SetCamera(kest7310::ICamera* camera, const std::string& cloudSession); // null: none
    void SetPTZControlEnabled(bool enable);                                     // whether the user may steer it
    void SetPanelOpen(bool open);                                               // with the function buttons
    // A movement, which goes on until its stop. Speed below 1: that of the slider.
    void KeyboardPTZControl(int keyCode, bool stop, int speed);
    bool TakeArrowKey(const QKeyEvent& event); // pressed or released; false: it is another key, or nothing is steered

signals:
    // The view of a fisheye or panoramic camera is turned by the window that shows it.
    void SignalPTZControlStart(int iCommand, int iSpeed);
    void SignalPTZControlStop();
    void SignalPTZAutoScanClicked(int iSpeed);
    void SignalEagleControl(int iCommand, int iSpeed);
    void SignalEagleControlStop();
    void SignalEagleAutoScanClicked(int iSpeed);

private slots:
    void OnAutoTurn();
    void OnClickBtnLight();
    void OnClickBtnWiper();

private:
    bool eventFilter(QObject* watched, QEvent* event) override; // of the lens buttons
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;

    void Start(uint32_t command, int speed);
    void Stop(uint32_t command);
    void Release(uint32_t command);
    void Move(int axes); // as what is held tells
    bool TurnsView(const QMetaMethod& signal) const;
    void StopAll();
    void StopRunningActions() const; // whatever turns the camera by itself
    void OnUpdateBtnsState();

    const std::unique_ptr<Ui_CPTZControlClass> m_ui;
    KestPlayWindow::CPTZControl m_control;
    const bool m_bFishEye, m_bUseAbilityCache;
    PtzAbilities m_abilities; // empty until the camera has told them
    struct Held {
        uint32_t command;
        int speed;
    };
    std::vector<Held> m_held;       // the newest last
    std::map<int, PtzHold> m_holds; // by what they move
    int m_speed = 0;                // that the user has chosen for cameras with all speeds
};
