#include "ui/Playback/TaskPlaybackMenuMgr.h"

static const auto disabled = KestPlayWindow::ActionRow::Disabled;

static const KestPlayWindow::ActionRow rows[] = {
    // numbered as those of a camera's recordings, whose controls they are
    {3, 0, "Pause", 143, disabled}, // this and the next take turns
    {2, 0, "Play", 142, disabled},
    {4, 0, "Stop", 144, disabled},
    {6, 0, "SlowForward", 146, disabled},
    {5, 0, "FastForward", 145, disabled},
    {8, 0, "SingleFrame", 147, disabled},
    {17, 0, "Screenshot", 110, disabled},
    {22, 0, "StartRecording", 112, disabled, {}, "StopRecording", "RecordStop"},
    {24, 0, "AudioOn", 125, disabled, {}, "CloseVoice", "VolumeClose"},
    {28, 0, "SwitchToLiveView", 159},
};

TaskPlaybackMenuMgr::TaskPlaybackMenuMgr(QWidget* owner)
    : CPlaybackMenuManager(owner, {"TaskPlaybackMenuMgr", rows, [this](int id) { Choose(id); }})
{
    using Entry = KestPlayWindow::PlaybackMenuParam;
    CreateMenu({Entry::Pause, Entry::Play, Entry::Stop, Entry::SlowForward, Entry::FastForward, Entry::SingleFrame,
        Entry::Screenshot, Entry::Recording, Entry::Sound, Entry::SwitchToLiveView});
}
