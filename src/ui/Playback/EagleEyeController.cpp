/*
 * Turns the view in a panoramic picture through the player, and translates mouse, wheel and touch
 * events into steps for that. TakeEvent doesn't move the view itself: it hands each step to the
 * caller's function, which can pass it to one of the rotate methods. m_view follows the player
 * only after a successful call, while m_dragged holds the last place of a drag.
 */
#include "ui/Playback/EagleEyeController.h"
#include "Mediora/EagleEyeCtrl.h"
#include <QLineF>
#include <QTouchEvent>

namespace KestPlayWindow {

bool CEagleEyeController::EagleEyeSetParam(int port, bool on)
{
    const int switchView = 1177;
    int32_t block[]{on, 0, 1, 0, 1};
    if (!Mediora::CEagleEyeCtrl().EagleEyeSetParam(port, switchView, block)) return false;
    m_view = {on, 0, 0, 0};
    // A drag begun in the former view must not go on in the new one.
    LetGo();
    return true;
}

bool CEagleEyeController::EagleEyeRotate(int port, const PanoramaStep& step)
{
    float values[]{step.right, step.down, 0, step.zoom}; // the player writes down how far it came
    tagZARPE7SRTransformParam request{values};
    if (!Mediora::CEagleEyeCtrl().EagleEyeRotate(port, &request)) return false;
    // Adds what the player wrote back, not what was asked: if 0.3 to the right was wanted and 0.1
    // was reached, horizontal grows by 0.1.
    m_view = {true, m_view.horizontal + values[0], m_view.vertical + values[1], m_view.zoom + values[3]};
    return true;
}

bool CEagleEyeController::EagleEyeRotateAndStore(int port, const PanoramaStep& step, kest7310::ICamera& camera)
{
    if (!EagleEyeRotate(port, step)) return false;
    camera.SetEagleEyePlayBack(m_view);
    return true;
}

bool CEagleEyeController::TakeEvent(
    const QEvent& event, QSize picture, const std::function<void(const PanoramaStep&)>& turn)
{
    const auto drag = [&](QPoint to) {
        // The first place has nothing to be compared with, so it just starts the drag. From 100
        // over 110 to 125, the steps are 10 and 15.
        const QPoint from = m_dragged.value_or(to);
        m_dragged = to;
        if (to != from) turn(DragPanorama(to - from, picture));
    };
    switch (event.type()) {
    case QEvent::MouseButtonPress: {
        const auto& press = static_cast<const QMouseEvent&>(event);
        LetGo();
        if (press.button() == Qt::LeftButton) m_dragged = press.pos();
        return m_dragged.has_value();
    }
    case QEvent::MouseMove: {
        const auto& move = static_cast<const QMouseEvent&>(event);
        if (!(move.buttons() & Qt::LeftButton)) LetGo(); // it may have been released elsewhere
        if (m_dragged) drag(move.pos());
        return m_dragged.has_value();
    }
    case QEvent::MouseButtonRelease: LetGo(); return false;
    case QEvent::Wheel: turn(TurnWheel(static_cast<const QWheelEvent&>(event).angleDelta().y())); return true;
    case QEvent::TouchBegin: LetGo(); [[fallthrough]];
    case QEvent::TouchUpdate: {
        const auto fingers = static_cast<const QTouchEvent&>(event).touchPoints();
        // A second finger drops the drag, so when one is left it starts afresh from there, without
        // a jump.
        if (fingers.size() == 1) drag(fingers[0].pos().toPoint()); // the mouse doesn't hear of it
        else LetGo();
        // Two fingers that have just come down haven't moved yet; three or more are taken, but
        // turn nothing.
        if (fingers.size() != 2 || event.type() == QEvent::TouchBegin) return true;
        turn(Pinch(QLineF(fingers[0].pos(), fingers[1].pos()).length(),
            QLineF(fingers[0].startPos(), fingers[1].startPos()).length()));
        return true;
    }
    case QEvent::TouchEnd:
    case QEvent::TouchCancel: LetGo(); return true;
    default: return false;
    }
}

} // namespace KestPlayWindow
