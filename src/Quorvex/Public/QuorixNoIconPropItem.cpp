/*
 * Builds the form in the constructor; the destructor stands here, where the form's type is
 * complete.
 */
#include "Quorvex/Public/QuorixNoIconPropItem.h"
#include "ui_QuorixNoIconPropItem.h"

namespace quorvex {

CQuorixNoIconPropItem::CQuorixNoIconPropItem(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_QuorixNoIconPropItem>())
{
    m_ui->setupUi(this);
}

CQuorixNoIconPropItem::~CQuorixNoIconPropItem() = default;

} // namespace quorvex
