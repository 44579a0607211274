// What a camera was ordered, in words.
#pragma once
#include "QXNetSDK/PtzRecords.h"
#include <QString>
#include <map>

// Turns the number of a command into text that a test can compare and a person can read in a
// failure.
inline QString nameOf(uint32_t command) // 0: the call has none
{
    using Command = PtzCommand;
    // Built once, on the first call. A new command needs a line here to show up by name, and two
    // commands with the same number would leave one name.
    static const std::map<uint32_t, const char*> names{{Command::Light, "Light"}, {Command::Wiper, "Wiper"},
        {Command::SetPreset, "SetPreset"}, {Command::ClearPreset, "ClearPreset"}, {Command::ZoomIn, "ZoomIn"},
        {Command::ZoomOut, "ZoomOut"}, {Command::FocusNear, "FocusNear"}, {Command::FocusFar, "FocusFar"},
        {Command::IrisOpen, "IrisOpen"}, {Command::IrisClose, "IrisClose"}, {Command::Up, "Up"},
        {Command::Down, "Down"}, {Command::Left, "Left"}, {Command::Right, "Right"}, {Command::UpLeft, "UpLeft"},
        {Command::UpRight, "UpRight"}, {Command::DownLeft, "DownLeft"}, {Command::DownRight, "DownRight"},
        {Command::Scan, "Scan"}, {Command::ClearPatrolPoint, "ClearPatrolPoint"},
        {Command::RecordPattern, "RecordPattern"}, {Command::EndPatternRecord, "EndPatternRecord"},
        {Command::RunPattern, "RunPattern"}, {Command::RunPatrol, "RunPatrol"}, {Command::StopPatrol, "StopPatrol"},
        {Command::CallPreset, "CallPreset"}, {Command::StopPattern, "StopPattern"},
        {Command::DeletePattern, "DeletePattern"}, {Command::DeleteAllPatterns, "DeleteAllPatterns"},
        {Command::Menu, "Menu"}};
    const auto name = names.find(command);
    // A number without a name comes back in digits, so an unexpected order stays visible in the
    // text of a failed comparison.
    return name == names.end() ? QString::number(command) : name->second;
}
