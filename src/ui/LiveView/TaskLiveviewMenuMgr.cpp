/*
 * Keeps the menu entries for an analysis task's picture in a static table, which the base class
 * gets together with the callback for a chosen entry; the constructor then picks the entries that
 * make up the menu.
 */
#include "ui/LiveView/TaskLiveviewMenuMgr.h"

using KestPlayWindow::ActionRow;
using Menu = CLiveViewMenuMgr;
static const int lookBacks = Menu::lookBacks;

// A look-back's id is lookBacks plus its seconds: 480 is shown as "8" in "%1m", since 480 seconds
// are 8 minutes. The second field ties it to SwitchToInstantPlayback.
static const ActionRow rows[] = {
    // entries of a camera's menu, which tool buttons and parts know
    {Menu::StopLiveView, 0, "StopLiveView", 109},
    {Menu::Screenshot, 0, "Screenshot", 110},
    {Menu::StartRecording, 0, "StartRecording", 112, {}, {}, "StopRecording", "RecordStop"},
    {Menu::AudioOn, 0, "AudioOn", 125, {}, {}, "CloseVoice", "VolumeClose"},
    {Menu::SwitchToInstantPlayback, 0, "SwitchToInstantPlayback", 116},
    {lookBacks + 30, Menu::SwitchToInstantPlayback, "%1s", 0, {}, "30"},
    {lookBacks + 60, Menu::SwitchToInstantPlayback, "%1m", 0, {}, "1"},
    {lookBacks + 180, Menu::SwitchToInstantPlayback, "%1m", 0, {}, "3"},
    {lookBacks + 300, Menu::SwitchToInstantPlayback, "%1m", 0, {}, "5"},
    {lookBacks + 480, Menu::SwitchToInstantPlayback, "%1m", 0, {}, "8"},
    {lookBacks + 600, Menu::SwitchToInstantPlayback, "%1m", 0, {}, "10"},
};

TaskLiveviewMenuMgr::TaskLiveviewMenuMgr(QWidget* owner, bool looksBack)
    : CLiveViewMenuMgr(owner, {"TaskLiveviewMenuMgr", rows, [this](int id) { OnActionTriggered(id); }})
{
    QList<LiveViewActionType> entries{StopLiveView, Screenshot, StartRecording, AudioOn};
    if (looksBack) entries += SwitchToInstantPlayback;
    CreateMenu(entries);
}
