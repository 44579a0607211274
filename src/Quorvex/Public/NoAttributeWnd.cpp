#include "Quorvex/Public/NoAttributeWnd.h"
#include "ui_NoAttributeWnd.h"

namespace quorvex {

CNoAttributeWnd::CNoAttributeWnd(QWidget* parent) : QWidget(parent), m_ui(std::make_unique<Ui_NoAttributeWnd>())
{
    m_ui->setupUi(this);
}

CNoAttributeWnd::~CNoAttributeWnd() = default;

} // namespace quorvex
