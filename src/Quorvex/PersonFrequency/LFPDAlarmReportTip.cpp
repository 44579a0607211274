#include "Quorvex/PersonFrequency/LFPDAlarmReportTip.h"
#include "ui_CLFPDAlarmReportTip.h"

namespace quorvex {

CLFPDAlarmReportTip::CLFPDAlarmReportTip(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_CLFPDAlarmReportTip>())
{
    m_ui->setupUi(this);
    m_ui->m_pbtLFPDAlarmClose->setToolTip(tr("Close"));
    connect(m_ui->m_pbtLFPDAlarmClose, &QPushButton::clicked, this, &CLFPDAlarmReportTip::SignalClosed);
    connect(m_ui->m_pbtLFPDAlarm, &QPushButton::clicked, this, &CLFPDAlarmReportTip::SignalShowLFPDAlarm);
}

CLFPDAlarmReportTip::~CLFPDAlarmReportTip() = default;

void CLFPDAlarmReportTip::SetTipText(const QString& text) { m_ui->m_pbtLFPDAlarm->setText(text); }

} // namespace quorvex
