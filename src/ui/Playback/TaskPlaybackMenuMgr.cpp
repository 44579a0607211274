/*
 * Builds a playback menu from a table: the constructor hands the rows to the base class, with a
 * callback that passes the id of a triggered entry to OnActionTriggered, and then lists the
 * entries to create in the order of the table.
 */
#include "ui/Playback/TaskPlaybackMenuMgr.h"

using Entry = KestPlayWindow::PlaybackMenuParam;
static const auto disabled = KestPlayWindow::ActionRow::Disabled;

// All rows but SwitchToLiveView carry the disabled flag. Recording and Sound alone have a second
// pair of strings, for their other state.
static const KestPlayWindow::ActionRow rows[] = {
    // entries of a camera's recordings, whose controls they are
    {Entry::Pause, 0, "Pause", 143, disabled}, // this and the next take turns
    {Entry::Play, 0, "Play", 142, disabled},
    {Entry::Stop, 0, "Stop", 144, disabled},
    {Entry::SlowForward, 0, "SlowForward", 146, disabled},
    {Entry::FastForward, 0, "FastForward", 145, disabled},
    {Entry::SingleFrame, 0, "SingleFrame", 147, disabled},
    {Entry::Screenshot, 0, "Screenshot", 110, disabled},
    {Entry::Recording, 0, "StartRecording", 112, disabled, {}, "StopRecording", "RecordStop"},
    {Entry::Sound, 0, "AudioOn", 125, disabled, {}, "CloseVoice", "VolumeClose"},
    {Entry::SwitchToLiveView, 0, "SwitchToLiveView", 159},
};

TaskPlaybackMenuMgr::TaskPlaybackMenuMgr(QWidget* owner)
    : CPlaybackMenuManager(owner, {"TaskPlaybackMenuMgr", rows, [this](int id) { OnActionTriggered(id); }})
{
    CreateMenu({Entry::Pause, Entry::Play, Entry::Stop, Entry::SlowForward, Entry::FastForward, Entry::SingleFrame,
        Entry::Screenshot, Entry::Recording, Entry::Sound, Entry::SwitchToLiveView});
}
