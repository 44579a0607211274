// The loudspeakers of a device, and who talks through them.
#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

namespace kest7310 {
struct ICamera;
}

namespace site {

class JsonNode;

struct VoiceStore {                            // the voice channels of a device
    int channels = 0;                          // its own voice channels, from 1 on; channel 0 is channel 1
    int firstCamera = 0, firstCameraVoice = 0; // channel of its first network camera, and that one's voice channel
    std::set<int> inUse;                       // somebody talks through these
    std::set<int> watched;                     // these raise alarms when they hear something unusual
};
VoiceStore ReadVoiceStore(const JsonNode& node); // throws std::runtime_error with the place and the reason
struct CameraVoice {
    std::vector<int> channels; // of its device's, which stand beside this camera
};
CameraVoice ReadCameraVoice(const JsonNode& node); // throws std::runtime_error with the place and the reason

bool IsTalkSeen(const kest7310::ICamera& camera); // a loudspeaker near it is in use

// A talk from its start to its end. Every call to the device asks the site by the given name.
using Hear = std::function<void(const unsigned char* data, size_t size)>;
int StartTalk(const char* call, const std::string& deviceID, int channel); // -1: refused, the last error is set
void HearTalk(int talk, const Hear& hear); // what the device hears, on a thread of its own
std::string FindTalk(int talk);            // its device; empty: it has ended
bool StopTalk(const char* call, int talk); // hear is not called afterwards; false: there is none

} // namespace site
