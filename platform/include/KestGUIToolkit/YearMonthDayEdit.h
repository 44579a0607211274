#pragma once
#include <QDateTimeEdit>
#include <QWheelEvent>

namespace KestGUIToolkit {

class CYearMonthDayEdit : public QDateTimeEdit { // a date, typed or chosen in a calendar
    Q_OBJECT

public:
    explicit CYearMonthDayEdit(QWidget* parent = nullptr);

private:
    void wheelEvent(QWheelEvent* event) override { event->ignore(); } // whoever scrolls past means no other year
};

} // namespace KestGUIToolkit
