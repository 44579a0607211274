// What lies over a camera's picture: its own rules, and whatever the user of the stream draws.
#pragma once
#include "Livecast/Callback.h"
#include "Mediora/Targets.h"
#include "Windows/Windows.h"
#include <QImage>
#include <QRegion>
#include <atomic>
#include <functional>

namespace Livecast {

class Scene;

class Layer { // a picture with something over it
public:
    // Changed is told of the picture below, and becomes that of what is returned. Null: nothing lies over it.
    const QImage& Draw(const QImage& below, QRegion& changed, const std::function<void(QPainter&)>& paint);

private:
    QImage m_picture; // null while nothing lies over it
    QRegion m_drawn;
};

class Drawings {
public:
    explicit Drawings(const std::string& cameraID) : m_cameraID(cameraID) {}

    Callback<int, HDC, FRAME_INFO*, _INTEL_INFO_EX*> targets; // any thread sets these
    std::atomic<bool> showsRules{false}, showsExhaust{false};

    // The stream's thread: what the camera draws on its picture, and then what others draw on the region of it that is
    // shown. Changed is as a layer has it.
    const QImage& DrawMarks(const Scene& scene, QRegion& changed);
    const QImage& DrawTargets(
        const Scene& scene, const QImage& shown, const QRectF& region, int port, FRAME_INFO frame, QRegion& changed);

private:
    const std::string m_cameraID;
    Layer m_marks, m_labels;
};

} // namespace Livecast
