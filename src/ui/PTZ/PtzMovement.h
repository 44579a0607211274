// How a held movement comes to its camera: its start in its turn, its stop at once, and again until the camera stands
// still, however late it answers.
#pragma once
#include "Device/Errors.h"
#include "ui/PTZ/PtzConnection.h"
#include <QElapsedTimer>
#include <QTimer>

class PtzMovement : public QObject { // from the press until the camera stands still; on the GUI thread
public:
    PtzMovement(std::shared_ptr<PtzConnection> connection, uint32_t command, int speed);
    void Release();
    void MakeSure() // stops the camera for certain, before it gets another order
    {
        if (m_isUnsure) SendStop();
    }

private:
    void Begin();
    void OnBegun(bool isDone);
    void SendStop(int pause = 0); // ms, before it
    void OnStopped(bool isTaken, bool isLast);
    void StopAfterAll();
    void StopAgain();
    void TellRefusal();
    void EndWithProgram();
    void Control(bool isStop, int pause, PtzConnection::Answer answer); // not in its turn

    const std::shared_ptr<PtzConnection> m_connection;
    std::string m_session = m_connection->cloudSession;
    const uint32_t m_command;
    const int m_speed;
    enum { Waits, IsSent, IsAnswered } m_start = Waits;
    bool m_isReleased = false, m_isFailureTold = false;
    bool m_isReplaced = false; // the hand went on to another direction, and waits for that
    bool m_isUnsure = false;   // the stop that was taken may have overtaken the start
    int m_openStops = 0;
    device::Error m_stopError = device::noAnswer; // of the last stop that was refused
    QElapsedTimer m_clock;                        // since the press, then since the release
    int m_tap = 0;                                // ms from one to the other: so long it moves when it comes later
    QTimer m_nextStop;
};
