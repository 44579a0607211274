#pragma once
#include "controller/Playback/AbstractPlaybackController.h"
#include <QFrame>
#include <QPointer>

namespace KestPlayWindow {

// Where a player shows recorded pictures. Nobody else paints there, so that the last one stays when it stops: whoever
// doesn't want to see it any more hides the window.
class CBasePlayDisplayWnd : public QFrame {
    Q_OBJECT

public:
    explicit CBasePlayDisplayWnd(QWidget* parent) : QFrame(parent) { setAttribute(Qt::WA_PaintOnScreen); }
    virtual void SetPlaybackController(CAbstractPlaybackController* controller) { m_controller = controller; }
    CAbstractPlaybackController* GetPlaybackController() const { return m_controller; } // null when it has gone

private:
    QPaintEngine* paintEngine() const override { return nullptr; }
    void paintEvent(QPaintEvent*) override {}
    void hideEvent(QHideEvent*) override { parentWidget()->update(geometry()); } // Qt doesn't think of it

    QPointer<CAbstractPlaybackController> m_controller;
};

} // namespace KestPlayWindow
