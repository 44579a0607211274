/*
 * Switches and turns the cut-out view of a panoramic camera that plays on a port. Both calls find
 * the port's WideScene, need the site's consent for its camera, and then change the scene.
 * EagleEyeRotate also writes back the step that was really made, since the view may have stopped
 * at an end.
 */
#include "Mediora/EagleEyeCtrl.h"
#include "Livecast/PlayPort.h"
#include "Livecast/WideScene.h"
#include "Site/Site.h"
#include <QtMath>

using Livecast::PlayPort;
using Livecast::WideScene;

static WideScene* FindScene(const std::shared_ptr<PlayPort>& port)
{
    return port ? dynamic_cast<WideScene*>(port->scene.get()) : nullptr;
}

bool Mediora::CEagleEyeCtrl::EagleEyeSetParam(int port, int command, void* param)
{
    constexpr int switchView = 1177;
    if (command != switchView || !param) return site::Site::Fail(site::notSupported);
    const bool on = *static_cast<const uint8_t*>(param) != 0;
    const auto played = PlayPort::Find(port);
    // Switching off succeeds where there is no view; only switching on needs one.
    if (!FindScene(played)) return !on || site::Site::Fail(site::notSupported);
    return site::Site::Instance()->ApplyHere("EagleEyeSetParam", played->cameraID)
        && (FindScene(played)->SwitchView(on) || !on || site::Site::Fail(site::notSupported));
}

bool Mediora::CEagleEyeCtrl::EagleEyeRotate(int port, tagZARPE7SRTransformParam* request)
{
    const auto played = PlayPort::Find(port);
    if (!FindScene(played) || !request || !request->values) return site::Site::Fail(site::notSupported);
    if (!site::Site::Instance()->ApplyHere("EagleEyeRotate", played->cameraID)) return false;

    float* values = request->values;
    // Degrees of a step. What is seen goes with a drag; the finest steps are those of a held direction.
    const double side = -90 / (8 * M_PI), height = -90 * 9 / 16. / (4 * M_PI), finest = .00455, held = .65 / finest;
    const bool isHeld = qMax(qAbs(values[0]), qAbs(values[1])) < 1.01 * finest;
    // A held .00455 turns by .65 degrees, a dragged .1 by about -.36, both before TurnView allows
    // for the zoom.
    WideScene::View step{values[0] * (isHeld ? held : side), values[1] * (isHeld ? held : height), values[3]};
    if (!FindScene(played)->TurnView(step)) return site::Site::Fail(site::notSupported);
    // Told in the units of a drag, even for a held direction: .65 degrees become about -.18.
    values[0] = float(step.bearing / side);
    values[1] = float(step.tilt / height);
    values[3] = float(step.zoom);
    return true;
}
