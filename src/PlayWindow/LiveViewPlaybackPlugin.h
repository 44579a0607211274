#pragma once
#include <ctime>

// Tells a play window of a moment that is looked back over, in place of the present one. Seconds since 1970. Its owner
// gives it to the window.
struct CLiveViewPlaybackPlugin {
    virtual ~CLiveViewPlaybackPlugin() = default;
    virtual time_t GetBeginTime() = 0; // first and last moment that can be played
    virtual time_t GetEndTime() = 0;
    virtual time_t GetReferenceTime() = 0; // the moment from which seconds are counted back
};
