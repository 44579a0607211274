// What lies over a camera's picture: its own rules, and whatever the user of the stream draws.
#pragma once
#include "Livecast/Callback.h"
#include "Mediora/Targets.h"
#include "Windows/Windows.h"
#include <QImage>
#include <QRegion>
#include <atomic>

namespace Livecast {

class Scene;

class Drawings {
public:
    explicit Drawings(const std::string& cameraID) : m_cameraID(cameraID) {}

    Callback<int, HDC, FRAME_INFO*, _INTEL_INFO_EX*> targets; // any thread sets these
    std::atomic<bool> showsRules{false}, showsExhaust{false};

    // The stream's thread. Returns the scene's picture with everything on it, and adds to changed where that differs
    // from the last one.
    const QImage& Draw(const Scene& scene, int port, FRAME_INFO frame, QRegion& changed);

private:
    const std::string m_cameraID;
    QImage m_picture; // null while nothing lies over the scene
    QRegion m_drawn;
};

} // namespace Livecast
