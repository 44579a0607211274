#pragma once
#include "Kest7310/Kest7310.h"

class QWidget;

// A device's ear for unusual sounds. Every call waits for the device; false also: it has failed.
class CAlarmAudioDection {
public:
    static bool IsAudioDetection(const kest7310::ICamera& camera); // its device listens by its first voice channel
    static bool StartAudioDection(const kest7310::ICamera& camera, int voiceChannel);
    static bool StopAudioDection(const kest7310::ICamera& camera, int voiceChannel);
    // Talks by the device's loudspeaker, or by the camera's own, also without a picture. What comes of it is told by
    // CCameraVoiceTalkController, which also ends it. It doesn't wait.
    static void StartTalk(const kest7310::ICamera& camera, QWidget* parent, bool toDevice);
    static bool IsAlarmForAudioDetectionSupported(int login); // the device raises alarms by it
};
