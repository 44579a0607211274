/*
 * Shows a text in m_pLabel, whose object name carries the screen's suffix for the style sheets.
 * The name is given once, on construction, so the screen class has to be known by then.
 */
#include "Quorvex/Public/VehiclePropTextWnd.h"
#include "PlayWindow/ScreenClass.h"
#include "ui_VehiclePropTextWnd.h"

namespace quorvex {

CVehiclePropTextWnd::CVehiclePropTextWnd(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_VehiclePropTextWnd>())
{
    m_ui->setupUi(this);
    NameByScreen(m_ui->m_pLabel, QStringLiteral("m_pLabel"));
    m_ui->label->setVisible(ScreenClass() > 0); // on the smallest screens the text needs its room
}

CVehiclePropTextWnd::~CVehiclePropTextWnd() = default;

void CVehiclePropTextWnd::SetValueText(const QString& text) { m_ui->m_pLabel->setText(text); }

void CVehiclePropTextWnd::SetVisible(bool visible)
{
    // Hides the labels and not the widget itself, which a layout would otherwise close up.
    m_ui->label->setVisible(visible);
    m_ui->m_pLabel->setVisible(visible);
}

} // namespace quorvex
