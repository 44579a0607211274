#pragma once
#include "KestGUIToolkit/YearMonthDayEdit.h"

// Shows a day with its day of the week. A click anywhere opens the month, not only one at the arrow.
class DayEdit : public KestGUIToolkit::CYearMonthDayEdit {
    Q_OBJECT

public:
    explicit DayEdit(QWidget* parent = nullptr);

private:
    QDate Read(const QString& typed) override;
    void mousePressEvent(QMouseEvent* event) override;
    bool eventFilter(QObject* month, QEvent* event) override;
    void FadeLaterDays();
};
