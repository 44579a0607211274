/*
 * Gives the instant player a playback made for analysis tasks, and hands it the task and files to
 * play.
 */
#pragma once
#include "controller/Playback/InstantPlaybackController.h"

namespace KestPlayWindow {

class TaskPlaybackController : public CInstantPlaybackController { // finds and plays the records of an analysis task
public:
    explicit TaskPlaybackController(QObject* parent)
        : CInstantPlaybackController(parent, std::make_unique<Rewindo::CPlaybackTask>(true))
    {
    }

private:
    bool SetPlayerParams(HWND window, kest7310::IElement* element, const Rewindo::PlaybackFiles& files) override
    {
        auto* task = dynamic_cast<kest7310::ITask*>(element);
        // The cast relies on the playback that the constructor has made. The task is null if the
        // element isn't one.
        return static_cast<Rewindo::CPlaybackTask*>(GetPlayback())->SetParams(window, task, files);
    }
};

} // namespace KestPlayWindow
