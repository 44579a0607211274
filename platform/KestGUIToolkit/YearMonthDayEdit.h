#pragma once
#include <QDateTimeEdit>

namespace KestGUIToolkit {

class CYearMonthDayEdit : public QDateTimeEdit { // a date, typed or chosen in a calendar
    Q_OBJECT

public:
    explicit CYearMonthDayEdit(QWidget* parent = nullptr);
};

} // namespace KestGUIToolkit
