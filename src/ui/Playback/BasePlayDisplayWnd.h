#pragma once
#include "controller/Playback/AbstractPlaybackController.h"
#include "ui/Playback/AbstractDrawDelegate.h"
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

    // One at a time decides what the mouse does in the picture. They are children of the window.
    void AddDrawDelegate(CAbstractDrawDelegate* delegate) { m_delegates += delegate; }
    void AttachDrawDelegate(int kind); // a CAbstractDrawDelegate::Kind; of an unknown one: none is attached
    void DetachDrawDelegate(int kind);
    void ResetDrawDelegate(int kind);
    CAbstractDrawDelegate* GetDrawDelegate(int kind) const; // null: the window has none
    bool IsDrawDelegateAttached(int kind) const;

public slots:
    void OnCloseAllDraw() { AttachDrawDelegate(0); }

private:
    QPaintEngine* paintEngine() const override { return nullptr; }
    void paintEvent(QPaintEvent*) override {}
    void hideEvent(QHideEvent*) override { parentWidget()->update(geometry()); } // Qt doesn't think of it
    void mouseMoveEvent(QMouseEvent* event) override;

    QPointer<CAbstractPlaybackController> m_controller;
    QList<QPointer<CAbstractDrawDelegate>> m_delegates; // null: it has gone
};

} // namespace KestPlayWindow
