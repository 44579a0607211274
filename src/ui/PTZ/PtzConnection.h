// What whoever steers a camera works with. Calls wait for the device, the GUI thread never does.
#pragma once
#include "Livecast/PtzStream.h"
#include "ui/PTZ/PtzQueue.h"
#include <memory>

// How a panel reaches the camera that it has chosen: made anew each time, shared by whoever still works with it. All
// connections to one camera share its queue.
class PtzConnection : public std::enable_shared_from_this<PtzConnection> {
public:
    using Call = std::function<bool(const PtzConnection& connection)>; // in the background
    using Answer = std::function<void(bool isDone)>;                   // with the last error set

    PtzConnection(kest7310::ICamera& camera, const std::string& cloudSession);
    void Send(Call call, Answer answer); // after everything that was sent before has been answered
    // Only if it is still wanted when its turn comes; the GUI thread is asked then.
    void SendIf(std::function<bool()> isWanted, Call call, Answer answer);
    bool Control(uint32_t command, bool isStop, int speed) const
    {
        return Control(cloudSession, command, isStop, speed);
    }
    bool Control(const std::string& session, uint32_t command, bool isStop, int speed) const;

    void ShowFailure(const char* text, const char* context = "QObject") const; // with the last error
    void WriteLog() const;                                                     // a command was obeyed
    void ForgetScan() const; // whatever else turns the camera has ended it
    // What runs at a camera, for all its panels.
    static void SetState(kest7310::ICamera& camera, kest7310::IPTZState::Item item, int value);

    kest7310::ICamera& camera;
    const kest7310::CameraDeviceData device; // without its passwords
    const std::string cloudSession;          // empty: the device is reached directly
    mutable Livecast::CPTZCtrlStream stream; // takes calls from several threads
    mutable Livecast::CFishEyePTZCtrlStream fisheye;
    PtzQueue& queue; // on the GUI thread

private:
    friend PtzMovement;
    void SendNow(Call call, Answer answer); // not in its turn
};
