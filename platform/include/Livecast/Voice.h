// Talks with devices that are reached through the registration server: their streams, the microphone, the loudspeaker.
#pragma once
#include <string>

namespace Livecast {

struct CEStreamCtrl { // every call waits for the device
    using VoiceFun = int (*)(unsigned char* data, unsigned long length, unsigned long user); // on a thread of its own
    bool InitVoiceTalkServe();
    long StartGetVoiceTalkStream(const std::string& deviceID); // a session; -1: refused
    bool StartVoiceTalk(long session);
    bool StopVoiceTalk(long session); // the callback is not called afterwards
    bool SetVoiceTalkCallBack(long session, VoiceFun callback, unsigned long user);
    long GetVoiceTalkCallBackHandle(long session); // for the microphone; -1: there is no such session
};
struct CVoiceCapture {
    bool startCaptureVoice(long handle); // false: there is no microphone
    void stopCaptureVoice() {}
};
struct CVoicePlay { // nobody hears it
    void initPlayHandle() {}
    int processVoiceData(const unsigned char*, unsigned long) { return 1; } // done
    void stopPlayVoice() {}
};

} // namespace Livecast
