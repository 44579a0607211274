#pragma once
#include "ui/LiveView/PlayPane.h"

class PaneZeroChannel : public PanePart { // a recorder's cameras in one picture
public:
    using PanePart::PanePart;
    void Scale(QPoint at); // enlarges the camera that is seen there, or shows them all again

private:
    bool Event(QEvent* event) override;
};
