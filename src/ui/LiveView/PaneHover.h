#pragma once
#include "ui/LiveView/PlayPane.h"

class PaneHover : public PanePart { // selection, what shows while the mouse is inside, and where the picture lies
public:
    using PanePart::PanePart;
    void Select(); // the window may be gone afterwards
    void SetDisplayScale(int mode);
    void UpdateDisplayRect(); // of the picture, or of the hint in an idle window
    void ShowHoverControls(); // title and close button, while a preview runs and the mouse is inside

private:
    bool Event(QEvent* event) override;
    void PlaceTitle();

    int m_scaleMode = 0; // 0 fill the window, 1 4:3, 2 16:9, 3 the picture's own size
    bool m_mouseInside = false;
};
