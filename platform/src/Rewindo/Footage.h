// The pictures that a recorder gives of a camera, for any moment.
#pragma once
#include "Livecast/PlaceSound.h"
#include "Livecast/PlayPort.h"
#include "Rewindo/Playback.h"
#include "Rewindo/PrivacyMask.h"

namespace Rewindo {

constexpr QSize recordedSize(1920, 1080);
constexpr int recordedBytes = 256 * 1024; // a second
constexpr int soundBytes = 2 * Livecast::PlaceSound::samplesASecond;
constexpr int pictureMs = 40; // from one picture to the next

class Footage { // used by one thread
public:
    Footage(const PlaybackFileRecord& camera, const PlaybackParam& param);
    // time: ms since 1970, by the recorder's clock. changed: since the last picture.
    QImage Paint(QSize size, int64_t time, QRegion* changed = nullptr);
    QSize GetSize() const { return m_size; } // as the recorder sends it; empty: it is a microphone's, without pictures
    const Livecast::PlayPort& GetPort() const { return *m_port; }

private:
    const std::shared_ptr<Livecast::PlayPort> m_port;
    QSize m_size = recordedSize;
    PrivacyMask m_mask;
};

} // namespace Rewindo
