// What a camera sees that looks all round: a fisheye's disc, or the two strips of a panoramic camera, from which a view
// can be cut that turns and zooms.
#pragma once
#include "Kest7310/Kest7310.h"
#include "Livecast/Scene.h"
#include "Livecast/WidePicture.h"
#include <mutex>
#include <optional>

namespace Livecast {

class WideScene : public Scene {
public:
    WideScene(const kest7310::ICamera& camera, bool isPanoramic);

    struct View {
        double bearing = 0, tilt = 20, zoom = 0; // degrees; a zoom of 1 halves what is seen
    };
    // Both from any thread; false: the camera has no view, or it is off.
    bool SwitchView(bool on); // it begins at the front
    // The closer it looks, the less it turns. The step is told as far as it was made: the view has ends.
    bool TurnView(View& step);

    QRegion Paint(QSize size, const QDateTime& now) override;
    std::vector<WidePart> GetParts() const override;
    void FindSteps(std::vector<QLineF>& steps, double seconds, double height) const override;
    void SetParts(const std::vector<WidePart>& parts) override { m_parts = parts; }

private:
    const std::string m_deviceID;
    const int m_channel;
    const bool m_isPanoramic;
    WidePicture m_wide;
    std::vector<WidePart> m_parts; // empty: as the view tells

    mutable std::mutex m_mutex; // guards m_view
    std::optional<View> m_view; // none while it is off
};

} // namespace Livecast
