// What a user holds on a panel, and the movements that it makes.
#pragma once
#include "ui/PTZ/PTZControl.h"
#include <map>

class PtzHands {
public:
    explicit PtzHands(const KestPlayWindow::CPTZControl& control) : m_control(control) {}
    void Press(uint32_t command, int speed);
    void Release(uint32_t command);
    void LetGo(); // of everything

private:
    void Forget(uint32_t command);
    void Move(PtzRoad::Axes axes); // as what is held tells

    struct Held {
        uint32_t command;
        int speed;
    };
    const KestPlayWindow::CPTZControl& m_control;
    std::vector<Held> m_held; // the newest last
    std::map<PtzRoad::Axes, PtzHold> m_holds;
};
