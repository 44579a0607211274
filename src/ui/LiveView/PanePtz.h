#pragma once
#include "ui/LiveView/PlayPane.h"

class PaneHover;

class PanePtz : public PanePart { // what the mouse does in the picture: digital zoom, and steering the camera
public:
    PanePtz(PlayPane& pane, PaneHover& hover);
    void OnEZoomControl(float left, float top, float right, float bottom);

private:
    bool Event(QEvent* event) override;
    bool ChildEvent(QObject* child, QEvent* event) override;
    bool Act(int entry, int, unsigned) override;
    void PreviewStarted(const kest7310::ICamera&) override;
    void PreviewStops() override;
    void PreviewEnded(const kest7310::ICamera*) override { PreviewStops(); }
    bool Press(const QMouseEvent* event);

    PaneHover& m_hover;
};
