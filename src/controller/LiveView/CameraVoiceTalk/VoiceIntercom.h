// The ways to a device's loudspeaker and microphone. Every call waits for the device: they are for the background.
#pragma once
#include <memory>
#include <string>

namespace KestPlayWindow {

struct VoicePlace {       // where somebody is talked with
    int accessMode = 0;   // of the device: 1 through the cloud, 3 by registration, any other by the device SDK
    int userID = -1;      // the device SDK's login
    int voiceChannel = 1; // of the device SDK
    int channelNo = 1;    // of the camera
    std::string deviceID, serialNo, cloudSession;
    bool pausesDetection = false; // a device that listens for unusual sounds doesn't while the talk begins
};

class VoiceIntercom { // it is open until it has been closed
public:
    static std::unique_ptr<VoiceIntercom> Open(const VoicePlace& place); // null: refused, the last error is set
    virtual ~VoiceIntercom() = default;
    void Close(); // repeated while the device refuses, for a few seconds: it would go on listening

private:
    virtual bool Stop() = 0;
};

} // namespace KestPlayWindow
