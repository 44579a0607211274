#include "Quorvex/PersonFrequency/LFPDNoAppearanceDetails.h"
#include "PlayWindow/PlainText.h"
#include "ui_CLFPDNoAppearanceDetails.h"

namespace quorvex {

CLFPDNoAppearanceDetails::CLFPDNoAppearanceDetails(QWidget* parent, const std::string& name, QSize screen)
    : SizedWindow(parent, 0.28645833, 0.2962963)
{
    Ui_CLFPDNoAppearanceDetails ui;
    ui.setupUi(this);
    ui.m_pLabelTip->setText(KestPlayWindow::PlainText(name) + tr("TheFrequencyIs0"));
    SetFrame(ui.m_pBtnNoAppearClose, ui.verticalLayout);
    FitTo(screen);
}

} // namespace quorvex
