#pragma once
#include "ui/LiveView/PlayPane.h"

class PaneHover;

class PaneLive : public PanePart { // live view: starts and stops it, and dresses the window as the preview tells
public:
    PaneLive(PlayPane& pane, PaneHover& hover) : PanePart(pane), m_hover(hover) {}
    bool StartPreview(const std::string& cameraID, int streamType);
    void StopPreview();
    void StopByUser(); // the window may be gone after this and the next
    void OnUpdate(const KestPlayWindow::CLiveViewEvent& event);
    void ShowTipText(const QString& text);

private:
    bool Event(QEvent* event) override;
    void Close() override { StopPreview(); }

    PaneHover& m_hover;
};
