#pragma once
#include "Livecast/Scene.h"

namespace Livecast {

std::unique_ptr<Scene> MakeScene(const std::string& cameraID, const std::string& name); // of a camera of any kind

} // namespace Livecast
