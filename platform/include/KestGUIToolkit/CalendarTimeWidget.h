#pragma once
#include <QDateTime>
#include <QWidget>

class QCalendarWidget;

namespace KestGUIToolkit {

class TimeEdit;

class CCalendarTimeWidget : public QWidget { // a day, if there are several, a time, and a button that confirms them
    Q_OBJECT

public:
    explicit CCalendarTimeWidget(QWidget* parent = nullptr);
    void SetDateTimeRange(const QDateTime& first, const QDateTime& last);
    void SetDateTime(const QDateTime& time);
    QDateTime GetDateTime() const; // not valid: what was typed is no time

signals:
    void SignalClickedConfirmBtn(); // the time lies in the range

private:
    void showEvent(QShowEvent*) override { BeginTime(); }
    void keyPressEvent(QKeyEvent* event) override;
    void BeginTime();
    void Confirm();

    QCalendarWidget* const m_days;
    TimeEdit* const m_time;
    QDateTime m_first, m_last;
};

} // namespace KestGUIToolkit
