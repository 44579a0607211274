// What a camera does by itself until it is told to stop. It is kept at the camera, for all its panels.
#include "ui/PTZ/PTZControl.h"
#include <QCoreApplication>

using kest7310::ICamera;
using kest7310::IPTZState;

namespace KestPlayWindow {

static constexpr struct { // by CPTZControl::Round
    IPTZState::Item isRunning, number;
    uint32_t begin, end; // commands
} rounds[] = {
    {IPTZState::PatrolRunning, IPTZState::RunningPatrol, PtzCommand::RunPatrol, PtzCommand::StopPatrol},
    {IPTZState::PatternRunning, IPTZState::RunningPattern, PtzCommand::RunPattern, PtzCommand::StopPattern},
    {IPTZState::PatternRecording, IPTZState::RecordingPattern, PtzCommand::RecordPattern, PtzCommand::EndPatternRecord},
    {IPTZState::AutoScan, IPTZState::AutoScan, PtzCommand::Scan, PtzCommand::Scan},
};

static int GetNumber(ICamera& camera, CPTZControl::Round round)
{
    const IPTZState& state = *camera.GetPTZState();
    return state.Get(rounds[round].isRunning) ? state.Get(rounds[round].number) : 0;
}

static void SetNumber(ICamera& camera, CPTZControl::Round round, int number) // 0: none
{
    camera.GetPTZState()->Set(rounds[round].number, number);
    PtzBinding::SetState(camera, rounds[round].isRunning, number != 0);
}

static bool Steer(const PtzBinding& binding, CPTZControl::Round round, uint32_t command, int number)
{
    switch (round) {
    case CPTZControl::Patrol: return binding.stream.Cruise(command, uint8_t(number), 0, 0, false);
    case CPTZControl::Scan: return binding.Control(command, true, 1);
    default: return binding.stream.TrackEx(command, number);
    }
}

static const char* WhyNotSupported(CPTZControl::Round round) // says a camera of what has never been set up
{
    switch (round) {
    case CPTZControl::Patrol: return "ThePatrolIsEmpty";
    case CPTZControl::Pattern: return "ThePatternIsEmpty";
    default: return nullptr;
    }
}

int CPTZControl::GetRunning(Round round) const { return GetCamera() ? GetNumber(*GetCamera(), round) : 0; }

void CPTZControl::Begin(Round round, int number) const
{
    const std::shared_ptr<PtzBinding> binding = m_link.Now();
    if (!binding) return;
    if (round != Patrol) { // which another one takes the place of
        End(Recording);
        End(Patrol);
    }
    if (round != Pattern) End(Pattern);
    if (round == Recording) End(Scan); // which the others take the place of

    const auto begin = [=](const PtzBinding& bound) { return Steer(bound, round, rounds[round].begin, number); };
    const auto show = [=] {
        if (round != Recording) binding->ForgetScan();
        SetNumber(binding->camera, round, number);
    };
    Send(begin, failed, true, show, WhyNotSupported(round));
}

void CPTZControl::End(Round round) const
{
    const std::shared_ptr<PtzBinding> binding = m_link.Now();
    if (!binding) return;
    binding->SendIf([=] { return binding->camera.GetPTZState()->Get(rounds[round].isRunning) != 0; },
        [=](const PtzBinding& bound) { return Steer(bound, round, rounds[round].end, GetNumber(bound.camera, round)); },
        [=](bool isDone) {
            if (isDone) SetNumber(binding->camera, round, 0);
            else binding->ShowFailure(failed);
        });
}

void CPTZControl::DeletePattern(int number) const
{
    const auto erase = [=](const PtzBinding& binding) {
        return number ? binding.stream.TrackEx(PtzCommand::DeletePattern, number)
                      : binding.stream.TrackEx(PtzCommand::DeleteAllPatterns, 1);
    };
    const CPTZControl control = *this; // of this camera, whatever the panel has by then
    Send(erase, failed, false, [=] {
        if (!number || control.GetRunning(Pattern) == number) control.End(Pattern); // it would go on all the same
    });
}

void CPTZControl::EndRecording(ICamera& camera)
{
    const int pattern = GetNumber(camera, Recording);
    if (!pattern) return;
    InBackground(
        qApp, [=, &camera] { return Livecast::TrackEx(&camera, rounds[Recording].end, pattern); },
        [=, &camera](bool isDone) {
            if (!isDone) FUNDO_LOG(Error, "STO_MEM_CRUISE failed");
            else if (GetNumber(camera, Recording) == pattern) SetNumber(camera, Recording, 0);
        });
}

} // namespace KestPlayWindow
