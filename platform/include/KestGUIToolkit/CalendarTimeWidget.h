#pragma once
#include <QWidget>

class QCalendarWidget;
class QDateTimeEdit;

namespace KestGUIToolkit {

class CCalendarTimeWidget : public QWidget { // a day, a time on it, and a button that confirms them
    Q_OBJECT

public:
    explicit CCalendarTimeWidget(QWidget* parent = nullptr);
    void SetDateTimeRange(const QDateTime& first, const QDateTime& last);
    void SetDateTime(const QDateTime& time);
    QDateTime GetDateTime() const;

signals:
    void SignalClickedConfirmBtn();

private:
    void keyPressEvent(QKeyEvent* event) override;
    bool eventFilter(QObject* text, QEvent* event) override;

    QCalendarWidget* const m_days;
    QDateTimeEdit* const m_time; // holds the day, too, but shows only the time
};

} // namespace KestGUIToolkit
