/*
 * Gives panels and held movements their way to a camera, in turn or at once. Send and SendIf wait
 * in the queue, while SendNow goes out immediately; either way the call counts as unanswered until
 * its answer has run. That count holds back the waiting steps, so a stop can overtake them without
 * setting them off.
 */
#include "ui/PTZ/PtzConnection.h"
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

PtzConnection::PtzConnection(kest7310::ICamera& chosen, const std::string& session)
    : camera(chosen), device(WithoutSecrets(chosen.GetDeviceData())), cloudSession(session), queue(PtzQueue::To(chosen))
{
    stream.SetStream(&camera);
    fisheye.SetStream(&camera);
    // A movement whose stop was refused takes its session from the queue, so one begun on an older
    // connection can go on with this newer session.
    if (!session.empty()) queue.cloudSession = session;
}

bool PtzConnection::Control(const std::string& session, uint32_t command, bool isStop, int speed) const
{
    // The argument decides, not the member cloudSession: a movement passes its own session, which
    // may have changed since it began.
    return session.empty() ? stream.Control(command, isStop, speed) : stream.Control(session, command, isStop, speed);
}

void PtzConnection::SendNow(Call call, Answer answer)
{
    queue.Sent();
    InBackground(
        qApp, [self = shared_from_this(), call = std::move(call)] { return call(*self); },
        [self = shared_from_this(), answer = std::move(answer)](bool isDone) {
            // The answer runs first. If it sends a stop while one call is open, the count goes
            // from 1 to 2 and Answered brings it back to 1, so no waiting step slips in before the
            // stop.
            answer(isDone);
            self->queue.Answered();
        });
}

void PtzConnection::ShowFailure(const char* text, const char* context) const
{
    KestPlayWindow::TellFailure(QApplication::activeWindow(), camera, QCoreApplication::translate(context, text));
}

void PtzConnection::WriteLog() const
{
    KestPlayWindow::WriteCameraLog(kest7310::OperationLogStruct::PTZControl, device, camera);
}

void PtzConnection::ForgetScan() const
{
    if (camera.GetPTZState()->Get(IPTZState::AutoScan)) SetState(camera, IPTZState::AutoScan, false);
}

void PtzConnection::SetState(kest7310::ICamera& camera, IPTZState::Item item, int value)
{
    // Set before the signal, so that a slot called directly reads the new value.
    camera.GetPTZState()->Set(item, value);
    emit CPTZWndSyncManager::Instance()->NotifyWnds(camera.GetID());
}

void PtzConnection::Send(Call call, Answer answer)
{
    SendIf([] { return true; }, std::move(call), std::move(answer));
}

void PtzConnection::SendIf(std::function<bool()> isWanted, Call call, Answer answer)
{
    // If MakeSure sends a stop here, the count is 1 and the second step waits for its answer. If
    // no movement is unsure, the second step can follow at once.
    queue.Enqueue([self = shared_from_this(), isWanted] {
        for (const QPointer<PtzMovement>& movement : self->queue.movements)
            if (movement && isWanted()) movement->MakeSure();
    });
    queue.Enqueue([self = shared_from_this(), isWanted, call = std::move(call), answer = std::move(answer)] {
        // When it is no longer wanted, the answer is not called either.
        if (isWanted()) self->SendNow(call, answer);
    });
}
