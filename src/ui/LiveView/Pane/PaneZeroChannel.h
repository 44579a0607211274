#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class PaneHover;

class PaneZeroChannel : public PanePart { // a recorder's cameras in one picture
public:
    PaneZeroChannel(PlayPane& pane, const PaneHover& hover) : PanePart(pane), m_hover(hover) {}
    void Scale(QPoint at); // enlarges the camera that is seen there, or shows them all again

private:
    bool Event(QEvent* event) override; // tells the window of every double click, in any picture

    const PaneHover& m_hover;
};
