// The ways to a device's loudspeaker and microphone. Every call waits for the device: they are for the background.
#pragma once
#include <memory>
#include <string>

namespace KestPlayWindow {

struct VoicePlace {       // where somebody is talked with
    int accessMode = 0;   // how the device is reached: 1 through the cloud, 3 by registration, else by the device SDK
    int userID = -1;      // the device SDK's login
    int voiceChannel = 1; // as the device SDK counts it
    int channelNo = 1;    // the camera's
    std::string deviceID, serialNo, cloudSession;
    bool pausesDetection = false; // a device that listens for unusual sounds doesn't while the talk begins
};

class VoiceIntercom { // open until Close
public:
    static std::unique_ptr<VoiceIntercom> StartVoice(const VoicePlace& place); // null: refused, the last error is set
    virtual ~VoiceIntercom() = default;
    bool StopVoice(); // tries again for a few seconds while the device refuses; false: the device goes on listening

private:
    virtual bool Stop() = 0;
};

} // namespace KestPlayWindow
