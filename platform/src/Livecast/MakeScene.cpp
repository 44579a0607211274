/*
 * Picks the scene class that paints a camera. The order of the tests decides: a camera that would
 * pass several gets the first match, and an ID without a camera gets a plain Scene.
 */
#include "Livecast/MakeScene.h"
#include "Livecast/DomeScene.h"
#include "Livecast/HeatScene.h"
#include "Livecast/MosaicScene.h"
#include "Livecast/WideScene.h"
#include "Site/Fisheye.h"
#include "Site/Site.h"

namespace Livecast {

std::unique_ptr<Scene> MakeScene(const std::string& cameraID, const std::string& name)
{
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(cameraID);
    if (!camera) return std::make_unique<Scene>(cameraID, name);
    if (camera->GetChannelData().channelKind == 2) return std::make_unique<MosaicScene>(*camera);
    if (site::FindLook(cameraID)) return std::make_unique<DomeScene>(cameraID, name);
    if (camera->GetAbilityRecord().manualThermometry) return std::make_unique<HeatScene>(cameraID, name);
    const bool isPanoramic = camera->GetAbilityRecord().eagleEye;
    // Both kinds share WideScene, which is told by isPanoramic which of them it has.
    if (isPanoramic || site::IsFisheye(camera->GetDeviceID(), camera->GetChannelNo()))
        return std::make_unique<WideScene>(*camera, isPanoramic);
    return std::make_unique<Scene>(cameraID, name);
}

} // namespace Livecast
