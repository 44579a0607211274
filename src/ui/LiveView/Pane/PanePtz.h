#pragma once
#include "ui/LiveView/Pane/PlayPane.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QTimer>

class PaneHover;

// What the mouse does in the picture: digital zoom, and steering the camera, for which PanePtzPanel.cpp has the road.
class PanePtz : public PanePart {
public:
    PanePtz(PlayPane& pane, PaneHover& hover);
    ~PanePtz() override;
    void OnEZoomControl(float left, float top, float right, float bottom);
    void Do3DPosition(const tagKB3DPTZCONTROL* frame, bool stop);
    bool EndMouseMode();      // of the live picture; false: there is none, or nobody sees it
    void SyncPTZPanelState(); // the mouse points the linked dome, if one is; the camera is asked

private:
    unsigned GetUses() const override;
    bool Event(QEvent* event) override;
    bool ChildEvent(QObject* child, QEvent* event) override;
    bool Act(int entry, const EntryDetails&) override;
    void MenuOpens(const kest7310::ICamera&) override;
    void PreviewStarted(const kest7310::ICamera& camera) override;
    void PreviewStops() override;
    void PreviewEnded(const kest7310::ICamera*) override { PreviewStops(); }
    void SetPTZControlWnd(CPTZControlWnd* panel) override;
    void ShowStates();
    bool Press(const QMouseEvent* event);
    bool TurnWheel(const QWheelEvent& wheel);

    void ConnectGestures();
    void OnPtzControl(int code, bool stop);
    bool Begin(int& movement, int code);
    void End(int& movement); // also when the user has lost the right
    bool IsWheelForCamera() const;
    void ZoomCamera(bool isCloser); // one step
    bool LinkDome(int entry);
    // The panel, if a live picture is shown, the panel has its camera, which selecting the window brings about, and the
    // user may steer it; else null, and a lack of rights is told. Whatever a picture asks of the panel goes through
    // here, but for the end of a movement.
    CPTZControlWnd* ReachPanel(bool turnsIt = true); // false: the dome that it is linked to

    PaneHover& m_hover;
    QPointer<CPTZControlWnd> m_panel;
    bool m_isRefusalTold = false; // since the last press, of this camera
    // The last press, or the first one of a double click, has chosen the window. That is all it does, unless it is held
    // or becomes a frame.
    bool m_isChoice = false;
    QPoint m_pressed;
    int m_held = 0; // movement of such a press
    QTimer m_holdTimer;
    // Key codes of the panel, which moves the camera until they end; 0: none.
    int m_movement = 0, m_zoomStep = 0;
    QTimer m_wheelTimer;             // ends the step; and then its rest, until which the wheel is deaf
    std::shared_ptr<void> m_watched; // shared by all play windows of the camera
};
