#include "ui/PTZ/PTZControl.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"

namespace KestPlayWindow {

void CPTZControl::SetCamera(kest7310::ICamera* camera, const std::string& cloudSession)
{
    const bool isBound = camera && camera->GetChannelData().channelKind != device::zeroChannel;
    *m_now = isBound ? std::make_shared<PtzBinding>(*camera, cloudSession) : nullptr;
}

CPTZControl CPTZControl::ForThisCamera() const
{
    CPTZControl control;
    *control.m_now = Now();
    return control;
}

bool CPTZControl::CanTurn(bool isFishEye) const
{
    return GetCamera() && (isFishEye || !PtzRoad::IsFixed(*GetCamera()));
}

void CPTZControl::Send(
    PtzBinding::Call call, const char* failure, bool isLogged, Done done, Done tellNotSupported) const
{
    const std::shared_ptr<PtzBinding> binding = Now();
    if (!binding) return;
    binding->Send(std::move(call), [=](bool isDone) {
        if (!isDone && tellNotSupported && Fundo::Error::GetLastError() == device::notSupported)
            return tellNotSupported();
        if (!isDone) return binding->ShowFailure(failure);
        if (isLogged) binding->WriteLog();
        done();
    });
}

void CPTZControl::Toggle(kest7310::IPTZState::Item item, uint32_t command, int speed) const
{
    const std::shared_ptr<PtzBinding> binding = Now();
    if (!binding) return;
    const bool on = !binding->camera.GetPTZState()->Get(item); // a second click before the answer means the same
    Send([=](const PtzBinding& bound) { return bound.Control(command, !on, speed); }, failed, on,
        [=] { PtzBinding::SetState(binding->camera, item, on); });
}

void CPTZControl::OneTouchLightHouse(int seconds) const
{
    Adjust([=](const PtzBinding& bound) { return bound.stream.OneTouchLightHouse(seconds > 0, seconds); }, failed);
}

void CPTZControl::Turn(PtzBinding::Call call, const char* failure) const
{
    Send(std::move(call), failure, true, [binding = Now()] { binding->ForgetScan(); });
}

void CPTZControl::Adjust(PtzBinding::Call call, const char* failure) const
{
    Send(std::move(call), failure, true, [] {});
}

} // namespace KestPlayWindow
