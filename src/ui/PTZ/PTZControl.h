// The commands of a panel to its camera: each refusal is told to the user, each success that counts is written down.
#pragma once
#include "PlayWindow/InBackground.h"
#include "ui/PTZ/CameraPatrols.h"
#include "ui/PTZ/PresetStore.h"
#include <QCoreApplication>
#include <QPointer>

namespace KestPlayWindow {

class CPTZControl { // a copy follows this one to its next camera, and may outlive it: see ForThisCamera
public:
    using Done = std::function<void()>; // after success, on the GUI thread, also when the panel has gone

    void SetCamera(kest7310::ICamera* camera, const std::string& cloudSession); // null: none
    kest7310::ICamera* GetCamera() const { return Now() ? &Now()->camera : nullptr; }
    const std::shared_ptr<PtzConnection>& Now() const { return *m_now; } // null: no camera
    CPTZControl ForThisCamera() const;                                   // a copy that stays with the camera

    // The work gets the connection, in the background; the answer comes only while that is still the panel's.
    template <class Work, class Tell> void Ask(QObject* owner, Work work, Tell tell) const
    {
        const auto isWanted = [control = std::weak_ptr(m_now), owner = QPointer<QObject>(owner), connection = Now()] {
            const auto now = control.lock(); // whoever has asked may be gone before the owner
            return owner && now && connection == *now;
        };
        Now()->queue.Ask([=, connection = Now()] {
            if (!isWanted()) return false;
            InBackground(
                qApp, [=] { return work(*connection); },
                [=](const auto& result) {
                    connection->queue.Told();
                    if (isWanted()) tell(result);
                });
            return true;
        });
    }

    bool CanTurn(bool isFishEye) const; // or its view can; false also without a camera

    void Toggle(kest7310::IPTZState::Item item, uint32_t command, int speed) const; // a switch, from what is shown now
    void OneTouchLightHouse(int seconds) const; // unsteered for so long, it returns to where it looks now; 0: no more

    enum Round { Patrol, Pattern, Recording, Scan, OneTouch }; // what a camera does by itself until it is told to stop
    int GetRunning(Round round) const;                         // its number; 0: none
    void Begin(Round round, int number) const;                 // no scan; ends what can't go on beside it
    void EndRounds() const;                                    // patrols and patterns: somebody steers
    void ForgetRounds() const;                                 // something has taken their place
    void End(Round round) const;                               // if it still runs in its turn
    void DeletePattern(int number) const;                      // 0: all
    static void EndRecording(kest7310::ICamera& camera);       // whatever panel has begun it; nobody is told

    void Turn(PtzConnection::Call call, const char* failure) const;   // to a place or somebody, which ends its scan
    void Adjust(PtzConnection::Call call, const char* failure) const; // whatever doesn't turn it

    // What the camera keeps, for whoever has no pages for it; the abilities are its own, as Featurix tells them. The
    // receiver owns this. An answer comes unless there is another camera by then; none: it was refused, and the last
    // error is set.
    template <class Value> using Answer = std::function<void(const std::optional<Value>& value)>;
    void GetDevicePreset(QObject* receiver, const Featurix::Preset& ability, bool isFishEye,
        const Answer<std::vector<PresetStruct>>& answer) const;
    void RequestDevicePatrols(QObject* receiver, const Featurix::Patrol& ability, bool isFishEye,
        const Answer<std::vector<CruisePathStruct>>& answer) const;
    void GetDevicePatrolByNo(QObject* receiver, int number, const Featurix::Patrol& ability, bool isFishEye,
        const Answer<CruisePathStruct>& answer) const;
    void SetDevicePatrol(const CruisePathStruct& path, const Featurix::Patrol& ability, bool isFishEye) const;
    void DelDevicePatrolByNo(int number, const Featurix::Patrol& ability, bool isFishEye) const;

private:
    static constexpr const char* failed = "ControllingPTZFailed";
    void Send(PtzConnection::Call call, const char* failure, bool isLogged, Done done) const;
    const std::shared_ptr<std::shared_ptr<PtzConnection>> m_now = std::make_shared<std::shared_ptr<PtzConnection>>();
};

} // namespace KestPlayWindow
