// What a camera keeps, for hosts that list it themselves.
#include "ui/PTZ/PTZControl.h"
#include "Device/Errors.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PanelText.h"
#include "ui/PTZ/PatrolLimits.h"

namespace KestPlayWindow {

// Lets the readers below answer in one way, with or without a camera. With one, the work runs in
// the background and the answer comes later; without one, the answer is called before this
// returns, so callers must be ready for both.
template <class Work, class Answer>
static void AskOrRefuse(const CPTZControl& control, QObject* receiver, Work work, const Answer& answer)
{
    if (control.Now()) return control.Ask(receiver, work, answer);
    // Set before the answer, as the receiver reads the last error when it gets no value.
    Fundo::Error::SetLastError(device::noCamera);
    answer({});
}

void CPTZControl::GetDevicePreset(QObject* receiver, const Featurix::Preset& ability, bool isFishEye,
    const Answer<std::vector<PresetStruct>>& answer) const
{
    // Captures by value, since this runs after the caller's references may have gone.
    const auto read = [=](const PtzConnection& connection) {
        return PresetStore::Of(connection, ability, isFishEye).Read(connection, ability);
    };
    AskOrRefuse(*this, receiver, read, answer);
}

void CPTZControl::RequestDevicePatrols(QObject* receiver, const Featurix::Patrol& ability, bool isFishEye,
    const Answer<std::vector<CruisePathStruct>>& answer) const
{
    const auto read = [=, limits = PatrolLimits(ability, isFishEye)](const PtzConnection& connection) {
        // A camera without patrols is asked for 0 of them, instead of for each number up to the
        // limit.
        const int count = CameraPatrols::HasAny(connection) ? limits.patrols : 0;
        return CameraPatrols::Of(isFishEye).ReadAll(connection, count, limits.points);
    };
    AskOrRefuse(*this, receiver, read, answer);
}

void CPTZControl::GetDevicePatrolByNo(QObject* receiver, int number, const Featurix::Patrol& ability, bool isFishEye,
    const Answer<CruisePathStruct>& answer) const
{
    const auto read = [=, points = PatrolLimits(ability, isFishEye).points](const PtzConnection& connection) {
        return CameraPatrols::Of(isFishEye).Read(connection, number, points);
    };
    AskOrRefuse(*this, receiver, read, answer);
}

// Sends a change of a stored patrol. Unlike Adjust it writes no log on success.
static void Change(const std::shared_ptr<PtzConnection>& connection, PtzConnection::Call call, const char* failure)
{
    if (!connection) return;
    connection->Send(std::move(call), [=](bool isDone) {
        if (!isDone) connection->ShowFailure(failure, ptz::panel);
        // Sent after a failure too: a change that got no answer may have been made all the same,
        // so lists should not rely on what they show.
        emit CPTZWndSyncManager::Instance()->PatrolsChanged(connection->camera.GetID(), nullptr);
    });
}

void CPTZControl::SetDevicePatrol(const CruisePathStruct& path, const Featurix::Patrol& ability, bool isFishEye) const
{
    // The path is copied into the call, so the caller may change or drop its own while this waits.
    const auto write = [=, points = PatrolLimits(ability, isFishEye).points](const PtzConnection& connection) {
        return CameraPatrols::Of(isFishEye).Write(connection, path, points);
    };
    Change(Now(), write, "FailedToModifyPatrol");
}

void CPTZControl::DelDevicePatrolByNo(int number, const Featurix::Patrol& ability, bool isFishEye) const
{
    const auto clear = [=, points = PatrolLimits(ability, isFishEye).points](const PtzConnection& connection) {
        return CameraPatrols::Of(isFishEye).Clear(connection, number, points);
    };
    Change(Now(), clear, "FailedToDelete");
}

} // namespace KestPlayWindow
