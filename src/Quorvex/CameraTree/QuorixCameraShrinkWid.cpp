#include "Quorvex/CameraTree/QuorixCameraShrinkWid.h"
#include "ui_QuorixCameraShrinkWid.h"

namespace quorvex {

CQuorixCameraShrinkWid::CQuorixCameraShrinkWid(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_QuorixCameraShrinkWid>())
{
    m_ui->setupUi(this);
    m_ui->btnShrink->setFocusPolicy(Qt::TabFocus); // a click leaves the keys to what it opens
    m_ui->btnShrink->setAutoDefault(true);         // for Enter
    m_ui->btnShrink->setToolTip(tr("Cameras"));
    connect(m_ui->btnShrink, &QPushButton::clicked, this, &CQuorixCameraShrinkWid::SignalShrinkBtnCk);
}

CQuorixCameraShrinkWid::~CQuorixCameraShrinkWid() = default;

} // namespace quorvex
