// What a recorder's zero channel shows: all its cameras, or the one that a client had enlarged.
#pragma once
#include "Livecast/Scene.h"

namespace kest7310 {
struct ICamera;
}

namespace Livecast {

class MosaicScene : public Scene {
public:
    explicit MosaicScene(const kest7310::ICamera& zeroChannel);
    QRegion Paint(QSize size, const QDateTime& now) override;

private:
    const std::string m_deviceID;
    const int m_channel;
    std::vector<std::pair<const kest7310::ICamera*, std::unique_ptr<Scene>>> m_scenes;
    const kest7310::ICamera* m_enlarged = nullptr;
};

} // namespace Livecast
