/*
 * Carries a panel's commands to one camera: the call runs in the background, and its result goes
 * to the answer. Send and SendIf put their steps on the camera's road, and SendNow tells the road
 * when a call starts and when it has been answered. Bindings to one camera share that road and the
 * camera's PTZ state, so SetState also notifies the windows.
 */
#include "ui/PTZ/PtzBinding.h"
#include "Device/Errors.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/OperationLog.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PtzMovement.h"
#include <QApplication>

using kest7310::IPTZState;
using KestPlayWindow::InBackground;

static kest7310::CameraDeviceData WithoutSecrets(kest7310::CameraDeviceData device)
{
    device.password.clear();
    device.streamKey.clear();
    return device;
}

PtzBinding::PtzBinding(kest7310::ICamera& boundCamera, const std::string& session)
    : camera(boundCamera), device(WithoutSecrets(boundCamera.GetDeviceData())), cloudSession(session),
      road(PtzRoad::To(boundCamera))
{
    stream.SetStream(&camera);
    fisheye.SetStream(&camera);
    // An empty session leaves the one that an earlier binding put there.
    if (!session.empty()) road.cloudSession = session;
}

bool PtzBinding::Control(const std::string& session, uint32_t command, bool isStop, int speed) const
{
    return session.empty() ? stream.Control(command, isStop, speed) : stream.Control(session, command, isStop, speed);
}

void PtzBinding::SendNow(Call call, Answer answer)
{
    // Told before the work starts, so the road knows of the call however soon it ends. Both
    // lambdas below hold the binding, which must therefore be owned by a shared_ptr; it lives
    // until the answer even if the panel has moved on.
    road.Sent();
    InBackground(
        qApp, [self = shared_from_this(), call = std::move(call)] { return call(*self); },
        [self = shared_from_this(), answer = std::move(answer)](bool isDone) {
            answer(isDone);
            self->road.Answered();
        });
}

void PtzBinding::ShowFailure(const char* text, const char* context) const
{
    KestPlayWindow::TellFailure(QApplication::activeWindow(), camera, QCoreApplication::translate(context, text));
}

void PtzBinding::WriteLog() const
{
    KestPlayWindow::WriteCameraLog(kest7310::OperationLogStruct::PTZControl, device, camera);
}

void PtzBinding::ForgetScan() const
{
    // Without this check the windows would be notified even when no scan is recorded.
    if (camera.GetPTZState()->Get(IPTZState::AutoScan)) SetState(camera, IPTZState::AutoScan, false);
}

void PtzBinding::SetState(kest7310::ICamera& camera, IPTZState::Item item, int value)
{
    camera.GetPTZState()->Set(item, value);
    emit CPTZWndSyncManager::Instance()->NotifyWnds(camera.GetID());
}

void PtzBinding::Send(Call call, Answer answer)
{
    SendIf([] { return true; }, std::move(call), std::move(answer));
}

void PtzBinding::SendIf(std::function<bool()> isWanted, Call call, Answer answer)
{
    // A step of its own, ahead of the call, because MakeSure may send a stop that belongs before
    // it. isWanted is asked again in the second step, since the wish can end between the two.
    road.Enqueue([self = shared_from_this(), isWanted] {
        for (const QPointer<PtzMovement>& movement : self->road.movements)
            if (movement && isWanted()) movement->MakeSure();
    });
    road.Enqueue([self = shared_from_this(), isWanted, call = std::move(call), answer = std::move(answer)] {
        if (isWanted()) self->SendNow(call, answer);
    });
}
