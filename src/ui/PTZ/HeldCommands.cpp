/*
 * Keeps a list of held commands and turns it into movements, at most one for each group of axes. A
 * press or release first changes the list, then Move works out from the whole list what that group
 * should do now. A running movement is replaced when that result differs from it.
 */
#include "ui/PTZ/HeldCommands.h"
#include "ui/PTZ/PtzMovement.h"
#include <algorithm>

void HeldCommands::Press(uint32_t command, int speed)
{
    // Pressed again, a command goes to the end with its new speed, so the list never has it twice.
    Forget(command);
    m_held.push_back({command, speed});
    Move(PtzQueue::AxesOf(command));
}

void HeldCommands::Release(uint32_t command)
{
    Forget(command);
    Move(PtzQueue::AxesOf(command));
}

void HeldCommands::LetGo()
{
    m_held.clear();
    // With the list empty, Move wants nothing for any group and releases what still runs.
    for (int axes = 0; axes < PtzQueue::AxesCount; ++axes) Move(PtzQueue::Axes(axes));
}

void HeldCommands::Forget(uint32_t command)
{
    m_held.erase(
        std::remove_if(m_held.begin(), m_held.end(), [command](const Held& held) { return held.command == command; }),
        m_held.end());
}

// Two directions give the one between them; of opposite ones the newer counts.
static uint32_t Combine(uint32_t older, uint32_t newer)
{
    static constexpr struct {
        uint32_t command;
        int right, down;
    } directions[] = {{PtzCommand::Up, 0, -1}, {PtzCommand::Down, 0, 1}, {PtzCommand::Left, -1, 0},
        {PtzCommand::Right, 1, 0}, {PtzCommand::UpLeft, -1, -1}, {PtzCommand::UpRight, 1, -1},
        {PtzCommand::DownLeft, -1, 1}, {PtzCommand::DownRight, 1, 1}};
    // The newer command overwrites the older one's sign on each axis it uses: UpLeft, then Right,
    // gives right 1 and down -1, thus UpRight.
    int right = 0, down = 0;
    for (const uint32_t command : {older, newer})
        for (const auto& direction : directions) {
            if (direction.command != command) continue;
            if (direction.right) right = direction.right;
            if (direction.down) down = direction.down;
        }
    for (const auto& direction : directions)
        if (direction.right == right && direction.down == down) return direction.command;
    return newer; // no direction
}

void HeldCommands::Move(PtzQueue::Axes axes)
{
    Held wanted;
    for (const Held& held : m_held)
        if (PtzQueue::AxesOf(held.command) == axes) wanted = {Combine(wanted.command, held.command), held.speed};
    Moved& now = m_moved[axes];
    // An unchanged result must not interrupt the running movement.
    if (now.held.command == wanted.command && now.held.speed == wanted.speed) return;
    if (now.movement) now.movement->Release();
    now = {};
    const std::shared_ptr<PtzConnection>& connection = m_control.Now();
    if (!wanted.command || !connection) return;
    m_control.EndRounds();
    now = {wanted, new PtzMovement(connection, wanted.command, wanted.speed)};
}
