/*
 * Chooses the scene for a camera: a mosaic when the site finds it with channel kind 2, otherwise,
 * also when unknown, a plain one.
 */
#include "Livecast/MakeScene.h"
#include "Livecast/MosaicScene.h"
#include "Site/Site.h"

namespace Livecast {

std::unique_ptr<Scene> MakeScene(const std::string& cameraID, const std::string& name)
{
    const kest7310::ICamera* camera = site::Site::Instance()->FindCamera(cameraID);
    if (camera && camera->GetChannelData().channelKind == 2) return std::make_unique<MosaicScene>(*camera);
    return std::make_unique<Scene>(cameraID, name);
}

} // namespace Livecast
