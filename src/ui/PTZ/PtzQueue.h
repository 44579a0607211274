// What is on its way to one camera, from all panels and pictures, and what only this client knows of it. GUI thread.
#pragma once
#include "QXNetSDK/PtzRecords.h"
#include <QElapsedTimer>
#include <QPointer>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace kest7310 {
struct ICamera;
}
class PtzMovement;

class PtzQueue {
public:
    using ByCamera = std::map<std::pair<const kest7310::ICamera*, std::string>, PtzQueue>;
    static ByCamera& All(); // until the program ends: what a camera was told holds while nobody looks
    static PtzQueue& To(const kest7310::ICamera& camera);

    void Enqueue(std::function<void()> begin); // after everything that was sent before has been answered
    void Sent();                               // in its turn or not: whatever waits, waits for this answer, too
    void Answered();
    bool IsBusy() const { return m_unanswered || !m_waiting.empty(); }

    // Questions wait for no order, but a camera that leaves as many unanswered as a selection asks gets no more of
    // them. Asked in their turn; false: nobody wants to know any more.
    void Ask(std::function<bool()> ask);
    void Told(); // the answer to a question

    enum Axes { PanAndTilt, Zoom, Focus, Iris, AxesCount }; // they move side by side
    static Axes AxesOf(uint32_t command);
    QPointer<PtzMovement> movements[AxesCount], newest[AxesCount]; // begun last; ordered last
    QElapsedTimer refused;                                         // since a movement was
    std::string cloudSession;                                      // the newest one; earlier ones may have ended

    std::weak_ptr<void> watched; // while a play window shows it live

    // No camera tells these, and the host has no place for them.
    bool isPatrolling = false; // by one touch
    bool canLinkDome = true;   // false: it says that no other one turns to what is clicked in its picture
    bool isDomeAlone = false;  // that one was told to follow people by itself
    int fishEyePatrol = 0;     // through its views, that was started last

private:
    void TellWhetherBusy();
    void SendNext();
    void AskNext();

    std::deque<std::function<void()>> m_waiting;
    std::deque<std::function<bool()>> m_questions;
    int m_unanswered = 0, m_untold = 0;
    bool m_wasBusy = false; // as was told last
};
