// The strip that tells of an alarm for a rare visitor. A click on its text opens the report.
#pragma once
#include <QWidget>
#include <memory>

class Ui_CLFPDAlarmReportTip;

namespace quorvex {

class CLFPDAlarmReportTip : public QWidget {
    Q_OBJECT

public:
    explicit CLFPDAlarmReportTip(QWidget* parent);
    ~CLFPDAlarmReportTip() override;
    void SetTipText(const QString& text);

signals:
    void SignalClosed();
    void SignalShowLFPDAlarm();

private:
    std::unique_ptr<Ui_CLFPDAlarmReportTip> m_ui;
};

} // namespace quorvex
