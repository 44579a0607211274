#pragma once
#include "Livecast/Scene.h"
#include <vector>

namespace Livecast {

// What a microphone hears: the steps and cars that the camera beside it sees, the louder the nearer, over a little
// noise.
class PlaceSound { // used by one thread
public:
    static constexpr int samplesASecond = 16000;

    explicit PlaceSound(const std::string& microphoneID);
    std::vector<int16_t> Listen(const QDateTime& begin, int milliseconds);
    static float GetLevel(const std::vector<int16_t>& samples); // decibels above silence, up to 60

private:
    Scene m_scene;
    uint32_t m_noise = 1;
    double m_rumble = 0, m_thump = 0; // the noise, without its high tones
};

} // namespace Livecast
