/*
 * Works out which controls are enabled and visible from a table of rules. Each rule names the
 * phases it holds in, the controls it sets and a function that draws the value from the facts.
 * Enter runs through the whole table for one phase and writes the results into the stored states.
 * Nothing is reset between calls, so a control keeps its value from earlier phases until a rule
 * for a new phase names it.
 */
#include "controller/Playback/ControlStates.h"

namespace KestPlayWindow {
namespace {

using namespace PlayPhase;
using Facts = const PlayFacts&;

bool on(Facts) { return true; }
bool off(Facts) { return false; }
bool isBound(Facts is) { return is.isEnabled; }
bool isForward(Facts is) { return !is.isReverse; }
bool isAlone(Facts is) { return !is.isSync; }
// Play is of use during playback only to leave reverse or converted playback.
bool canPlay(Facts is) { return is.isReverse || is.isConverting; } // else it does so already
bool canReverse(Facts is) { return is.bSupportReversePlayback && !is.isSync; }
bool hasSpeeds(Facts is) { return !is.isSync && !is.isCloud; }
// With clips the level can rise as long as it is below 4, without them below 3. At level 3, a
// player with clips can still go faster and one without cannot.
bool canPlayFaster(Facts is) { return is.isPlaying && is.isNormal && !is.isCloud && is.speed < (is.hasClips ? 4 : 3); }
// The lower bound is -4 with clips and 0 without, so at level 0 only a player with clips can go
// slower.
bool canPlaySlower(Facts is) { return is.isPlaying && is.isNormal && !is.isCloud && is.speed > (is.hasClips ? -4 : 0); }
bool canConvert(Facts is) { return is.bSupportConvertPlayback; }
bool canTag(Facts is) { return is.bSupportTag; }
bool canSearch(Facts is)
{
    return is.bSupportMotionSearch || is.bSupportLineCrossingSearch || is.bSupportIntrusionSearch;
}
bool hasMotion(Facts is) { return is.bSupportMotionSearch; }
bool hasLines(Facts is) { return is.bSupportLineCrossingSearch; }
bool hasIntrusion(Facts is) { return is.bSupportIntrusionSearch; }
bool hasMask(Facts is) { return is.bSupportPrivacyMask; }
bool hasFisheye(Facts is) { return is.bSupportFishEye; }
bool hasWideView(Facts is) { return is.bSupportEagleEye; }
bool hasPicture(Facts is) { return !is.isSound; }
bool hasLast(Facts is) { return is.hasLast; }
bool hasClips(Facts is) { return is.hasClips; }

// Sets of phases for the rules: shown has a picture or sound under way, and bound adds Ready and
// Stopped. Opening and the synchronous phases are in neither, so rules must name them themselves.
constexpr uint16_t shown = Playing | Paused | Frame, bound = shown | Ready | Stopped;

constexpr auto Enabled = ControlRule::Enabled, Visible = ControlRule::Visible;

struct ControlRules : PlaybackMenuParam { // the base names the controls
    static const std::array<uint8_t, 10> pictureControls;
    static const ControlRule all[];
};

// Nine names for ten places: the last stays 0, which Enter skips.
constexpr std::array<uint8_t, 10> ControlRules::pictureControls{DigitalZoom, TemperatureInformation,
    AccuratePositioning, Screenshot, OtherCaptureModes, PrintSnapshot, SendCaptureFileEmail, CustomCapture, Recording};

// Order matters, as a later rule overwrites an earlier one for the same control and target. When
// forward playback begins on a player that supports reverse, is alone and does not convert, the
// rule for bound shows Play, and the next one for Playing hides it because canPlay is false;
// BackPlay stays visible. In the same way, Stopped first disables all picture controls, and the
// rule after it gives some of them back if the last picture stays. Put exceptions below the
// general rule.
constexpr ControlRule ControlRules::all[]{
    // Directions. A control that would change nothing is hidden.
    {Unbound | Opening, Enabled, {BackPlay, Play}, off},
    {Ready | Paused | Frame, Enabled, {BackPlay, Play}, on},
    {Stopped, Enabled, {BackPlay, Play}, isBound},
    {Playing, Enabled, {BackPlay}, isForward},
    {Playing, Enabled, {Play}, canPlay},
    {bound | SyncOff, Visible, {BackPlay}, canReverse},
    {Playing, Visible, {BackPlay}, [](Facts is) { return canReverse(is) && !canPlay(is); }},
    {bound, Visible, {Play}, on},
    {Playing, Visible, {Play}, [](Facts is) { return !is.isSync && canPlay(is); }},
    {SyncOn, Visible, {Play}, [](Facts is) { return !is.isPlaying && !is.isBusy; }},
    {SyncOn | SyncPaused, Visible, {BackPlay}, off},
    {SyncPaused, Visible, {Play}, off},

    // Pause, stop, single frames.
    {Playing, Enabled, {Pause}, on},
    {Opening | Paused | Frame | Stopped, Enabled, {Pause}, off},
    {Playing, Visible, {Pause}, isAlone},
    {Ready | Paused | Frame | Stopped | SyncOn | SyncPaused, Visible, {Pause}, off},
    {shown | Opening | SyncPaused, Enabled, {Stop}, on},
    {Stopped, Enabled, {Stop}, off},
    {Ready, Visible, {Stop}, on},
    {Opening | Stopped, Enabled, {SingleFrame, SingleFrameReverse}, off},
    {shown, Enabled, {SingleFrame}, on},
    {shown, Enabled, {SingleFrameReverse}, canReverse},
    {Ready | shown | SyncOff, Visible, {SingleFrame}, isAlone},
    {Ready | shown | SyncOff, Visible, {SingleFrameReverse}, canReverse},
    {Stopped | SyncOn, Visible, {SingleFrame, SingleFrameReverse}, off},

    // Speeds.
    {Opening, Enabled, {FastForward, SlowForward}, off},
    {bound | SyncOn | SyncOff, Enabled, {FastForward}, canPlayFaster},
    {bound | SyncOn | SyncOff, Enabled, {SlowForward}, canPlaySlower},
    {bound | SyncOn | SyncOff, Visible, {FastForward, SlowForward}, hasSpeeds},

    // What is done with the picture and the sound.
    {shown, Enabled, pictureControls, on},
    {Opening | Stopped | Restarting, Enabled, pictureControls, off},
    {Stopped, Enabled, {DigitalZoom, Screenshot, OtherCaptureModes, PrintSnapshot, SendCaptureFileEmail, CustomCapture},
        hasLast},
    {Ready, Visible, pictureControls, on},
    {Ready, Visible, {DigitalZoom, Screenshot, OtherCaptureModes, TemperatureInformation}, hasPicture},
    {Ready, Visible, {Sound, SwitchToLiveView}, on},
    {Unbound | bound, Visible, {Recording}, hasClips},
    {shown, Enabled, {Sound}, isForward},
    {Opening | Stopped, Enabled, {Sound}, off},
    {shown | SyncOff, Enabled, {FisheyeExpansion, PanoramicView}, on},
    {Unbound | Opening | Ready | Stopped | SyncOn, Enabled, {FisheyeExpansion, PanoramicView}, off},
    {Unbound | bound, Visible, {FisheyeExpansion}, hasFisheye},
    {Unbound | bound, Visible, {PanoramicView}, hasWideView},
    {shown, Enabled, {PrivacyMask}, hasMask},
    {Opening | Ready | Stopped | Restarting, Enabled, {PrivacyMask}, off},
    {bound, Visible, {PrivacyMask}, hasMask},

    // What is done with the records.
    {Unbound, Enabled, {Download}, off},
    {Opening | Ready, Enabled, {Download}, on},
    {Unbound | Ready, Visible, {Download}, on},
    {Unbound | Opening, Enabled, {TranscodingPlayback}, off},
    {Ready, Enabled, {TranscodingPlayback}, on},
    {Playing, Enabled, {TranscodingPlayback}, [](Facts is) { return !is.isConverting; }},
    {Paused, Enabled, {TranscodingPlayback}, isAlone},
    {Stopped, Enabled, {TranscodingPlayback}, [](Facts is) { return is.isEnabled && !is.isSync; }},
    {Unbound | bound, Visible, {TranscodingPlayback}, canConvert},
    {Playing, Visible, {TranscodingPlayback}, [](Facts is) { return is.bSupportConvertPlayback && !is.isConverting; }},
    {SyncPaused, Visible, {TranscodingPlayback}, off},
    {Unbound | Opening, Enabled, {TagControl}, off},
    {Ready | shown, Enabled, {TagControl, EditTag}, [](Facts is) { return !is.isCloud; }},
    {Ready | shown, Enabled, {AddDefaultTag, AddCustomTag}, [](Facts is) { return is.takesTags; }},
    {Opening | Stopped | Restarting, Enabled, {AddDefaultTag, AddCustomTag}, off},
    {bound, Visible, {TagControl}, canTag},
    {Unbound, Visible, {TagControl}, on},
    {Unbound | Stopped, Enabled, {VCASearch}, off},
    {Ready, Enabled, {VCASearch}, on},
    {shown, Enabled, {VCASearch}, canSearch},
    {Unbound | bound, Visible, {VCASearch}, canSearch},
    {Ready | Stopped, Enabled, {EnableMotionDetection, EnableTraversingPlane, EnableIntrusionDetection}, off},
    {shown, Enabled, {EnableMotionDetection}, hasMotion},
    {shown, Enabled, {EnableTraversingPlane}, hasLines},
    {shown, Enabled, {EnableIntrusionDetection}, hasIntrusion},
    {bound, Visible, {EnableMotionDetection}, hasMotion},
    {bound, Visible, {EnableTraversingPlane}, hasLines},
    {bound, Visible, {EnableIntrusionDetection}, hasIntrusion},
};

} // namespace

ControlStates::ControlStates()
{
    // Everything starts as enabled and visible, which is what a control keeps if no rule names it.
    for (auto& states : m_states) states.set();
}

// The synchronous phases hold beside another one, so they need calls of their own, and the later
// call wins where both set the same control.
void ControlStates::Enter(Phase phase, const PlayFacts& facts)
{
    for (const ControlRule& rule : ControlRules::all) {
        if (!(rule.phases & phase)) continue;
        // Each value is asked anew from the facts given here. A control is one byte and the bitset
        // has 256 places, so the index cannot run out of range.
        for (const uint8_t control : rule.controls)
            if (control) m_states[rule.target][control] = rule.value(facts);
    }
}

} // namespace KestPlayWindow
