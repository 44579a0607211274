#pragma once
#include "KestGUIToolkit/TableView.h"

namespace KestPlayWindow {

class PtzRoundView : public KestGUIToolkit::CTableView { // shows a PtzRoundModel
protected:
    PtzRoundView(QWidget* parent, int widest);

private:
    void resizeEvent(QResizeEvent* event) override;

    const int m_widest; // column, which gets what the others leave
};

} // namespace KestPlayWindow
