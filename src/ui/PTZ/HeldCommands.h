// What a user holds on a panel, and the movements that it makes.
#pragma once
#include "ui/PTZ/PTZControl.h"

class HeldCommands {
public:
    explicit HeldCommands(const KestPlayWindow::CPTZControl& control) : m_control(control) {}
    ~HeldCommands() { LetGo(); }
    void Press(uint32_t command, int speed);
    void Release(uint32_t command);
    void LetGo(); // of everything

private:
    Q_DISABLE_COPY(HeldCommands)
    void Forget(uint32_t command);
    void Move(PtzQueue::Axes axes); // as what is held tells

    struct Held {
        uint32_t command = 0;
        int speed = 0;
    };
    struct Moved {
        Held held;                      // two directions as one
        QPointer<PtzMovement> movement; // lives until the camera stands still
    };
    const KestPlayWindow::CPTZControl& m_control;
    std::vector<Held> m_held; // the newest last
    Moved m_moved[PtzQueue::AxesCount];
};
