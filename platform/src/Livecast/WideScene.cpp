/*
 * Decides which parts of the panorama a camera shows and lets WidePicture paint them. GetParts
 * prefers the parts set from outside, then a fisheye's disc, then the view if it is on, and
 * otherwise two strips. SwitchView and TurnView change the view under m_mutex, and the next Paint
 * or FindSteps picks it up through GetParts.
 */
#include "Livecast/WideScene.h"
#include "Site/Fisheye.h"
#include <algorithm>
#include <cmath>

namespace Livecast {

std::vector<WidePart> Scene::GetParts() const { return {}; }

WideScene::WideScene(const kest7310::ICamera& camera, bool isPanoramic)
    : Scene(camera.GetID(), camera.GetName()), m_deviceID(camera.GetDeviceID()), m_channel(camera.GetChannelNo()),
      m_isPanoramic(isPanoramic)
{
}

bool WideScene::SwitchView(bool on)
{
    std::lock_guard lock(m_mutex);
    if (!m_isPanoramic) return false;
    m_view = on ? std::optional(View()) : std::nullopt;
    return true;
}

// Changes step only if an end cuts it: a tilt of 70 with a step of 10 stops at 75 and leaves 5 in
// step.
static void Add(double& value, double& step, double lowest, double highest)
{
    const double sum = std::clamp(value + step, lowest, highest);
    if (sum != value + step) step = sum - value;
    value = sum;
}

bool WideScene::TurnView(View& step)
{
    std::lock_guard lock(m_mutex);
    if (!m_view) return false;
    step.bearing /= 1 + m_view->zoom;
    step.tilt /= 1 + m_view->zoom;
    // Keeps the bearing within half a turn: 170 plus 20 becomes -170.
    m_view->bearing = std::remainder(m_view->bearing + step.bearing, 360);
    Add(m_view->tilt, step.tilt, 5, 75);
    Add(m_view->zoom, step.zoom, 0, 2);
    return true;
}

std::vector<WidePart> WideScene::GetParts() const
{
    if (!m_parts.empty()) return m_parts;
    if (!m_isPanoramic) {
        const site::Mount mount = site::FindMount(m_deviceID, m_channel);
        return {{{0, 0, 1, 1}, {Lens::Round, 0, mount == site::Ceiling ? 90. : mount == site::Wall ? 0. : -90., 180}}};
    }
    std::lock_guard lock(m_mutex);
    if (m_view) return {{{0, 0, 1, 1}, {Lens::Flat, m_view->bearing, m_view->tilt, 90 / (1 + m_view->zoom)}}};
    // Each strip spans half the horizon, the second facing backwards.
    return {{{0, 0, 1, .5}, {Lens::Wide, 0, 18, 180}}, {{0, .5, 1, .5}, {Lens::Wide, 180, 18, 180}}};
}

void WideScene::FindSteps(std::vector<QLineF>& steps, double seconds, double height) const
{
    steps = FindWalks(GetParts(), seconds, height);
}

QRegion WideScene::Paint(QSize size, const QDateTime& now)
{
    return m_wide.Paint(m_picture, size, GetParts(), now, [&](QPainter& painter) {
        m_painted = {};
        PaintSurroundings(painter, now);
        PaintTexts(painter, now);
        return m_painted;
    });
}

} // namespace Livecast
