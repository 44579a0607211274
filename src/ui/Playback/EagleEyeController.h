// The view that turns in the picture of a panoramic camera, for the window that plays it, live or recorded.
#pragma once
#include "Kest7310/Kest7310.h"
#include "PlayWindow/PanoramaSteps.h"
#include <functional>
#include <optional>

class QEvent;

namespace KestPlayWindow {

class CEagleEyeController {
public:
    using View = kest7310::ICamera::EagleEyePlayBackStruct;

    // The port names the player. False: nothing has changed, and the last error is set.
    bool EagleEyeSetParam(int port, bool on); // it begins at the front
    bool EagleEyeRotate(int port, const PanoramaStep& step);
    // The camera keeps where it looks then, for its next start.
    bool EagleEyeRotateAndStore(int port, const PanoramaStep& step, kest7310::ICamera& camera);
    const View& GetView() const { return m_view; } // where it looks

    // What mouse and fingers do in the picture. True: the event was theirs; those that ask for a step call turn.
    bool TakeEvent(const QEvent& event, QSize picture, const std::function<void(const PanoramaStep&)>& turn);
    void LetGo() { m_dragged.reset(); }

private:
    View m_view;
    std::optional<QPoint> m_dragged; // where it was last seen; none: nothing is dragged
};

} // namespace KestPlayWindow
