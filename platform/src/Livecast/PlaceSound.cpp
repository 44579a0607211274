/*
 * Makes sound from what the scene shows at a moment: Listen turns what is seen into loudness, then
 * mixes steps and rumbling out of one stream of noise. The noise and its two smoothed forms stay
 * in the object, so the next call goes on where the last one ended.
 */
#include "Livecast/PlaceSound.h"
#include "Site/Site.h"
#include <cmath>

namespace Livecast {

static Scene FindScene(const std::string& microphoneID)
{
    const kest7310::ICamera* camera = site::Site::Instance()->FindCameraOf(microphoneID);
    return camera ? Scene(camera->GetID(), camera->GetName()) : Scene(microphoneID, {});
}

PlaceSound::PlaceSound(const std::string& microphoneID) : m_scene(FindScene(microphoneID)) {}

std::vector<int16_t> PlaceSound::Listen(const QDateTime& begin, int milliseconds)
{
    m_scene.Look(begin);
    double cars = 0;
    std::vector<double> walkers; // how loud each one steps
    for (const Seen& seen : m_scene.GetSeen()) {
        // Twice the height is eight times as loud.
        const double loudness = std::pow(seen.area.height(), 3);
        if (seen.isCar) cars += loudness;
        else walkers.push_back(loudness);
    }

    constexpr double stepsASecond = 1.8, fading = .06; // seconds until a step can hardly be heard
    std::vector<int16_t> samples(size_t(samplesASecond) * size_t(milliseconds) / 1000);
    double steps = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        if (i % (samplesASecond / 1000) == 0) { // once a millisecond
            // Steps are timed by the clock, so that the next stretch keeps the rhythm. The full
            // hour fits too: 3600 * 1.8 = 6480 whole steps.
            const double seconds = double(begin.toMSecsSinceEpoch() % 3600000) / 1000 + double(i) / samplesASecond;
            steps = 0;
            for (size_t who = 0; who < walkers.size(); ++who) {
                const double ofStep = std::fmod(seconds * stepsASecond + .37 * double(who), 1) / stepsASecond;
                steps += walkers[who] * std::exp(-ofStep / fading);
            }
        }
        // Overflow is wanted here: the product wraps at 32 bits.
        m_noise = m_noise * 1664525 + 1013904223;
        const double noise = double(m_noise) / 2147483648. - 1;
        m_thump += .15 * (noise - m_thump);
        m_rumble += .03 * (noise - m_rumble);
        const double sound = .002 * noise + 50 * steps * m_thump + 30 * cars * m_rumble;
        samples[i] = int16_t(32767 * std::tanh(sound));
    }
    return samples;
}

float PlaceSound::GetLevel(const std::vector<int16_t>& samples)
{
    double power = 0;
    for (const int16_t sample : samples) power += double(sample) * sample;
    // A mean of 327.67 is .01 of full scale and gives 60 - 40 = 20; the 1e-9 keeps the logarithm
    // finite in silence.
    const double loudness = std::sqrt(power / double(samples.size())) / 32767;
    return float(std::max(0., 60 + 20 * std::log10(loudness + 1e-9)));
}

} // namespace Livecast
