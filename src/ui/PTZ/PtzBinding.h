// What whoever steers a camera works with. Calls wait for the device, the GUI thread never does.
#pragma once
#include "Livecast/PtzStream.h"
#include "PlayWindow/InBackground.h"
#include "ui/PTZ/PtzRoad.h"
#include <QCoreApplication>
#include <memory>

// A camera as a panel has chosen it: made anew each time, shared by whoever still works with it. All that are made for
// one camera share its road.
class PtzBinding : public std::enable_shared_from_this<PtzBinding> {
public:
    using Call = std::function<bool(const PtzBinding& binding)>; // in the background
    using Answer = std::function<void(bool isDone)>;             // with the last error set

    PtzBinding(kest7310::ICamera& camera, const std::string& cloudSession);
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
    PtzRoad& road; // on the GUI thread

private:
    friend PtzMovement;
    void SendNow(Call call, Answer answer); // not in its turn
};

// A held movement. Its end goes to the camera that began it, and is repeated until the camera has taken it.
class PtzHold {
public:
    PtzHold(const std::shared_ptr<PtzBinding>& binding, uint32_t command, int speed);
    ~PtzHold();
    const uint32_t command;
    const int speed;

private:
    Q_DISABLE_COPY(PtzHold)
    QPointer<PtzMovement> m_movement; // lives until the camera stands still
};

class PtzLink { // a member of the panel: what it is bound to. A copy stays with the camera
public:
    PtzLink() = default;
    PtzLink(const PtzLink& other) { Bind(other.Now()); }
    PtzLink& operator=(const PtzLink& other)
    {
        Bind(other.Now());
        return *this;
    }
    PtzLink Share() const { return PtzLink(m_now); } // goes along with this one, and may outlive it
    void Bind(std::shared_ptr<PtzBinding> binding) { *m_now = std::move(binding); } // null: to nothing
    const std::shared_ptr<PtzBinding>& Now() const { return *m_now; }

    // The work gets the binding, in the background; the answer comes only while that one is still the panel's.
    template <class Work, class Answer> void Ask(QObject* panel, Work work, Answer answer) const
    {
        const auto isWanted = [link = std::weak_ptr(m_now), panel = QPointer<QObject>(panel), binding = Now()] {
            const auto now = link.lock(); // whoever has asked may be gone before the panel
            return panel && now && binding == *now;
        };
        Now()->road.Ask([=, binding = Now()] {
            if (!isWanted()) return false;
            KestPlayWindow::InBackground(
                qApp, [=] { return work(*binding); },
                [=](const auto& result) {
                    binding->road.Told();
                    if (isWanted()) answer(result);
                });
            return true;
        });
    }

private:
    using Shared = std::shared_ptr<std::shared_ptr<PtzBinding>>;
    explicit PtzLink(const Shared& now) : m_now(now) {}

    const Shared m_now = std::make_shared<std::shared_ptr<PtzBinding>>();
};
