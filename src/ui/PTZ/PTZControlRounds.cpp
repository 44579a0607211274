// What a camera does by itself until it is told to stop. It is kept at the camera, for all its panels.
#include "Device/Errors.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PanelText.h"
#include <QApplication>

using kest7310::ICamera;
using kest7310::IPTZState;

namespace KestPlayWindow {

// One bit for each round, so that one number can name several: Patrol is 1, Pattern 2, Recording
// 4, Scan 8 and OneTouch 16.
static constexpr int BitOf(CPTZControl::Round round) { return 1 << round; }

// The rows must stay in the order of the enum, as a round is used as the index. For Scan the state
// is also the number, and one command both begins and ends it.
static constexpr struct { // by CPTZControl::Round
    IPTZState::Item isRunning, number;
    uint32_t begin, end; // commands
    // For a patrol this is 2 | 16 = 18: a running pattern or one-touch round is ended by a command
    // first, while a scan is only forgotten once the patrol has begun.
    int replaces;        // what its begin must end; whatever else turns the camera ends with it
} rounds[] = {
    {IPTZState::PatrolRunning, IPTZState::RunningPatrol, PtzCommand::RunPatrol, PtzCommand::StopPatrol,
        BitOf(CPTZControl::Pattern) | BitOf(CPTZControl::OneTouch)},
    {IPTZState::PatternRunning, IPTZState::RunningPattern, PtzCommand::RunPattern, PtzCommand::StopPattern,
        BitOf(CPTZControl::Recording) | BitOf(CPTZControl::Patrol) | BitOf(CPTZControl::OneTouch)},
    {IPTZState::PatternRecording, IPTZState::RecordingPattern, PtzCommand::RecordPattern, PtzCommand::EndPatternRecord,
        BitOf(CPTZControl::Recording) | BitOf(CPTZControl::Patrol) | BitOf(CPTZControl::Pattern)
            | BitOf(CPTZControl::Scan) | BitOf(CPTZControl::OneTouch)},
    {IPTZState::AutoScan, IPTZState::AutoScan, PtzCommand::Scan, PtzCommand::Scan, 0},
    {{}, {}, 0, 0, BitOf(CPTZControl::Patrol) | BitOf(CPTZControl::Pattern)}, // has no state at the host
};

static bool IsRunning(ICamera& camera, CPTZControl::Round round)
{
    return round == CPTZControl::OneTouch ? PtzQueue::To(camera).isPatrolling
                                          : camera.GetPTZState()->Get(rounds[round].isRunning) != 0;
}

static int GetNumber(ICamera& camera, CPTZControl::Round round)
{
    if (!IsRunning(camera, round)) return 0;
    // A one-touch round has no number of its own, so 1 stands for running.
    return round == CPTZControl::OneTouch ? 1 : camera.GetPTZState()->Get(rounds[round].number);
}

static void SetNumber(ICamera& camera, CPTZControl::Round round, int number) // 0: none
{
    if (round == CPTZControl::OneTouch) {
        PtzQueue::To(camera).isPatrolling = number != 0;
        // The flag is kept in the camera's queue, not in its PTZ state, so the panels have to be
        // told from here.
        return emit CPTZWndSyncManager::Instance()->NotifyWnds(camera.GetID());
    }
    camera.GetPTZState()->Set(rounds[round].number, number);
    PtzConnection::SetState(camera, rounds[round].isRunning, number != 0);
}

static bool Steer(const PtzConnection& connection, CPTZControl::Round round, bool isBegin, int number)
{
    const uint32_t command = isBegin ? rounds[round].begin : rounds[round].end;
    switch (round) {
    case CPTZControl::Patrol: return connection.stream.Cruise(command, uint8_t(number), 0, 0, false);
    // This stops the scan whatever isBegin says, since the flag and not the command tells start
    // from stop. So Begin must not be called with Scan; Toggle starts one.
    case CPTZControl::Scan: return connection.Control(command, true, 1);
    case CPTZControl::OneTouch: return connection.stream.OneTouchCurise(isBegin);
    default: return connection.stream.TrackEx(command, number);
    }
}

static const char* WhyNotSupported(CPTZControl::Round round) // says a camera of what has never been set up
{
    switch (round) {
    case CPTZControl::Patrol: return "NoPresetOfThePatrolIsSet";
    case CPTZControl::Pattern: return "ThePatternIsEmpty";
    // Null leads Begin to the ordinary failure message.
    default: return nullptr;
    }
}

int CPTZControl::GetRunning(Round round) const { return GetCamera() ? GetNumber(*GetCamera(), round) : 0; }

void CPTZControl::Begin(Round round, int number) const
{
    const std::shared_ptr<PtzConnection> connection = Now();
    if (!connection) return;
    // These are queued before the begin. Each looks in its turn whether its round still runs, so
    // nothing is sent for one that has stopped meanwhile.
    for (const Round other : {Recording, Patrol, Pattern, Scan, OneTouch})
        if (rounds[round].replaces & BitOf(other)) End(other);

    const auto begin = [=](const PtzConnection& connection) { return Steer(connection, round, true, number); };
    connection->Send(begin, [=](bool isDone) {
        // Read first, before the log or a message can set another error.
        const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
        const char* const whyNot = WhyNotSupported(round);
        if (isDone) connection->WriteLog();
        else if (whyNot && error == device::notSupported)
            ShowInfo(QApplication::activeWindow(), About(connection->camera) + ptz::Text(whyNot));
        else connection->ShowFailure(failed);
        if (!isDone && !(error == device::noAnswer)) return; // else it may run, and is to end when somebody steers
        // A recording has the Scan bit in its replaces, so the scan was already sent its own end.
        // For the others only the noted state is cleared.
        if (round != Recording) connection->ForgetScan();
        SetNumber(connection->camera, round, number);
    });
}

// Asked in its turn. Whoever has begun it may be another panel.
static void EndRound(const std::shared_ptr<PtzConnection>& connection, CPTZControl::Round round,
    const std::function<void()>& tellRefusal)
{
    // Shared because the check fills it and the command reads it afterwards. Read any earlier, it
    // would miss a round whose begin still waits in the queue.
    const auto number = std::make_shared<int>();
    const auto isRunning = [=] {
        *number = GetNumber(connection->camera, round);
        return IsRunning(connection->camera, round);
    };
    connection->SendIf(
        isRunning, [=](const PtzConnection& connection) { return Steer(connection, round, false, *number); },
        [=](bool isDone) {
            // After a refusal the round stays noted as running, so that a later End tries again.
            if (isDone) SetNumber(connection->camera, round, 0);
            else tellRefusal();
        });
}

void CPTZControl::End(Round round) const
{
    if (const auto connection = Now()) EndRound(connection, round, [=] { connection->ShowFailure(failed); });
}

void CPTZControl::EndRounds() const
{
    // Scan and Recording are left alone: a scan is ended by Turn or Toggle, a recording by its own
    // End.
    for (const Round round : {Pattern, Patrol, OneTouch}) End(round);
}

// Unlike EndRounds this sends nothing and only clears what is noted, for the rounds that are noted
// as running. It needs a camera to be set.
void CPTZControl::ForgetRounds() const
{
    for (const Round round : {Scan, Pattern, Patrol, OneTouch})
        if (IsRunning(*GetCamera(), round)) SetNumber(*GetCamera(), round, 0);
}

void CPTZControl::DeletePattern(int number) const
{
    const auto erase = [=](const PtzConnection& connection) {
        return number ? connection.stream.TrackEx(PtzCommand::DeletePattern, number)
                      : connection.stream.TrackEx(PtzCommand::DeleteAllPatterns, 1);
    };
    // A plain copy would follow the panel to its next camera and might end a pattern there. This
    // one stays with the camera whose pattern is deleted.
    const CPTZControl control = ForThisCamera();
    Send(erase, failed, false, [=] {
        // With pattern 2 running, deleting 3 leaves it alone; deleting 2, or 0 for all, ends it.
        if (!number || control.GetRunning(Pattern) == number) control.End(Pattern); // it would go on all the same
    });
}

void CPTZControl::EndRecording(ICamera& camera)
{
    // A busy queue may still hold the begin of a recording, which isn't noted yet. Then the end is
    // queued too, and finds out in its turn whether there is something to stop.
    if (!IsRunning(camera, Recording) && !PtzQueue::To(camera).IsBusy()) return; // nor can it begin any more
    EndRound(std::make_shared<PtzConnection>(camera, std::string()), Recording,
        [] { FUNDO_LOG(Error, "STO_MEM_CRUISE failed"); });
}

} // namespace KestPlayWindow
