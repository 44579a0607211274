#include "ui/LiveView/TaskLiveviewMenuMgr.h"

using KestPlayWindow::ActionRow;

static const int lookBacks = CLiveViewMenuMgr::lookBacks;

static const ActionRow rows[] = {
    // the numbers are those of a camera's menu, which tool buttons and parts know
    {3, 0, "StopLiveView", 109},
    {4, 0, "Screenshot", 110},
    {9, 0, "StartRecording", 112, {}, {}, "StopRecording", "RecordStop"},
    {18, 0, "AudioOn", 125, {}, {}, "CloseVoice", "VolumeClose"},
    {14, 0, "SwitchToInstantPlayback", 116},
    {lookBacks + 30, 14, "%1s", 0, {}, "30"},
    {lookBacks + 60, 14, "%1m", 0, {}, "1"},
    {lookBacks + 180, 14, "%1m", 0, {}, "3"},
    {lookBacks + 300, 14, "%1m", 0, {}, "5"},
    {lookBacks + 480, 14, "%1m", 0, {}, "8"},
    {lookBacks + 600, 14, "%1m", 0, {}, "10"},
};

TaskLiveviewMenuMgr::TaskLiveviewMenuMgr(QWidget* owner)
    : CLiveViewMenuMgr(owner, {"TaskLiveviewMenuMgr", rows, [this](int id) { Choose(id); }})
{
    CreateMenu({StopLiveView, Screenshot, StartRecording, AudioOn, SwitchToInstantPlayback});
}
