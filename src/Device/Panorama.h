// Whether a camera shows a panorama: a view in its picture is turned, not the camera. Menu, panel, live and recorded
// pictures all ask here. A dome that belongs to the same device is an ordinary one.
#pragma once
#include "Kest7310/Kest7310.h"

namespace device {

class PanoramaQuestion {
public:
    explicit PanoramaQuestion(const kest7310::ICamera& camera);
    bool IsKnown() const; // true: it is known to be a panorama; doesn't wait
    bool Ask() const;     // waits for the device, unless the host or an earlier answer tells

private:
    bool m_isDome, m_isPanorama; // says the host; neither: only the device knows
    int m_login, m_channel;
    std::string m_serialNo, m_version;
};

inline bool IsPanorama(const kest7310::ICamera& camera) { return PanoramaQuestion(camera).IsKnown(); }

} // namespace device
