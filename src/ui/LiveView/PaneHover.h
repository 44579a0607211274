#pragma once
#include "ui/LiveView/PlayPane.h"

class CStreamPlayStateBar;

class PaneHover : public PanePart { // selection, title, close button and states, and where the picture lies
public:
    using PanePart::PanePart;
    void Select(); // the window may be gone afterwards
    void SetDisplayScale(int mode);
    void UpdateDisplayRect();          // of the picture, or of the hint in an idle window
    void ShowHoverControls();          // title and close button: while the mouse is inside or there is no picture
    void SetCovered(bool isCovered);   // something tells why there is none
    void SetState(int state, bool on); // a CStreamPlayStateBar::StateType

private:
    bool Event(QEvent* event) override;
    void PreviewStops() override;
    void PlaceTitle();

    CStreamPlayStateBar* m_states = nullptr; // from the first one on
    int m_scaleMode = 0;                     // 0 fill the window, 1 4:3, 2 16:9, 3 the picture's own size
    bool m_mouseInside = false, m_isCovered = false;
};
