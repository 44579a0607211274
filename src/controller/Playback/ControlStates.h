// Which controls of a playback can be seen and used. A button and the menu's entry for the same are one control.
#pragma once
#include "controller/Playback/PlaybackAbility.h"
#include "controller/Playback/PlaybackMenuParam.h"
#include <bitset>

namespace KestPlayWindow {

struct PlayFacts : PlaybackAbilityInfo { // asked once for every change
    bool isEnabled = false;              // the player has a camera
    bool isPlaying = false, isBusy = false, isReverse = false, isConverting = false;
    bool isNormal = false;  // neither paused nor in single frames
    int speed = 0;          // speed level
    bool isSound = false;   // a microphone's, without a picture
    bool hasLast = false;   // everything has been played, and the last picture stays
    bool isSync = false;    // the player plays together with others
    bool isCloud = false;   // the device is reached through the cloud
    bool hasClips = true;   // the player can make clips and play slowly
    bool takesTags = false; // tags can be set in the file that plays
};

namespace PlayPhase {
enum Phase : uint16_t {
    Unbound = 1, // there is no camera; Stopped holds, too
    Opening = 2,
    Ready = 4,
    Playing = 8,
    Paused = 16,
    Frame = 32,
    Stopped = 64,
    SyncOn = 128, // the phases of synchronous playback hold beside another phase
    SyncOff = 256,
    SyncPaused = 512,
    Restarting = 1024 // unseen: what is seen is not the player's picture
};
}

struct ControlRule {
    uint16_t phases; // in any other phase, the control stays as it is
    enum Target : uint8_t { Enabled, Visible } target;
    std::array<uint8_t, 10> controls; // PlaybackActionType; 0 ends the list
    bool (*value)(const PlayFacts&);
};

class ControlStates { // a control that no phase changes can always be seen and used
public:
    ControlStates();
    void Enter(PlayPhase::Phase phase, const PlayFacts& facts);
    bool Is(ControlRule::Target target, int control) const { return m_states[target][size_t(control)]; }

private:
    std::array<std::bitset<256>, 2> m_states; // one for each control that a rule can name
};

} // namespace KestPlayWindow
