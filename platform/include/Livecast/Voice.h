// Talks with devices that are reached through the registration server: their streams, the microphone, the loudspeaker.
#pragma once
#include <string>

namespace Livecast {

struct CEStreamCtrl { // every call waits for the device
    using VoiceFun = int (*)(unsigned char* data, unsigned long length, unsigned long user); // called on its own thread
    bool InitVoiceTalkServe();
    long StartGetVoiceTalkStream(const std::string& deviceID); // returns a session; -1: refused
    bool StartVoiceTalk(long session);
    bool StopVoiceTalk(long session); // the callback is not called afterwards
    bool SetVoiceTalkCallBack(long session, VoiceFun callback, unsigned long user);
    long GetVoiceTalkCallBackHandle(long session); // what the microphone takes; -1: there is no such session
};
struct CVoiceCapture {
    bool startCaptureVoice(long handle); // false: there is no microphone
    void stopCaptureVoice() {}
};
struct CVoicePlay { // the loudspeaker; the simulated host has none
    void initPlayHandle() {}
    int processVoiceData(const unsigned char*, unsigned long) { return 1; } // 1: done
    void stopPlayVoice() {}
};

} // namespace Livecast
