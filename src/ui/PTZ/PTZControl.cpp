/*
 * Carries the commands of a panel to the camera it is bound to. The binding is a connection in a
 * holder that copies of a control share, so SetCamera on one moves them all. A command takes the
 * connection of that moment and keeps it in its callbacks: a late answer is noted at the camera
 * that was asked, even if the panel has moved on. Without a connection, commands are dropped
 * silently.
 */
#include "ui/PTZ/PTZControl.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "ui/PTZ/PtzAbilities.h"

namespace KestPlayWindow {

void CPTZControl::SetCamera(kest7310::ICamera* camera, const std::string& cloudSession)
{
    const bool isBound = camera && camera->GetChannelData().channelKind != device::zeroChannel;
    *m_now = isBound ? std::make_shared<PtzConnection>(*camera, cloudSession) : nullptr;
}

CPTZControl CPTZControl::ForThisCamera() const
{
    // A new control has a holder of its own, which a later SetCamera on this one doesn't reach.
    CPTZControl control;
    *control.m_now = Now();
    return control;
}

bool CPTZControl::CanTurn(bool isFishEye) const
{
    return GetCamera() && (isFishEye || !PtzAbilities::IsFixed(*GetCamera()));
}

void CPTZControl::Send(PtzConnection::Call call, const char* failure, bool isLogged, Done done) const
{
    const std::shared_ptr<PtzConnection> connection = Now();
    if (!connection) return;
    connection->Send(std::move(call), [=](bool isDone) {
        if (!isDone) return connection->ShowFailure(failure);
        if (isLogged) connection->WriteLog();
        done();
    });
}

void CPTZControl::Toggle(kest7310::IPTZState::Item item, uint32_t command, int speed) const
{
    const std::shared_ptr<PtzConnection> connection = Now();
    if (!connection) return;
    const bool on = !connection->camera.GetPTZState()->Get(item); // a second click before the answer means the same
    const auto order = [=](const PtzConnection& connection) { return connection.Control(command, !on, speed); };
    connection->Send(order, [=](bool isDone) {
        const bool mayBeDone = isDone || Fundo::Error::GetLastError() == device::noAnswer;
        if (!isDone) connection->ShowFailure(failed);
        else if (on) connection->WriteLog();
        // Without an answer the camera may have switched all the same: what was off counts as on,
        // and the next click sends the stop.
        if (mayBeDone) PtzConnection::SetState(connection->camera, item, on); // else the next click would repeat it
    });
}

void CPTZControl::OneTouchLightHouse(int seconds) const
{
    Adjust([=](const PtzConnection& connection) { return connection.stream.OneTouchLightHouse(seconds > 0, seconds); },
        failed);
}

void CPTZControl::Turn(PtzConnection::Call call, const char* failure) const
{
    // Taken now, not in the callback: by then the panel may have another camera, whose scan must
    // not be forgotten.
    Send(std::move(call), failure, true, [connection = Now()] { connection->ForgetScan(); });
}

void CPTZControl::Adjust(PtzConnection::Call call, const char* failure) const
{
    Send(std::move(call), failure, true, [] {});
}

} // namespace KestPlayWindow
