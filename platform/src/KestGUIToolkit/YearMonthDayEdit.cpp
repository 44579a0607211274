#include "KestGUIToolkit/YearMonthDayEdit.h"
#include <QCalendarWidget>
#include <QTextCharFormat>

KestGUIToolkit::CYearMonthDayEdit::CYearMonthDayEdit(QWidget* parent) : QDateTimeEdit(parent)
{
    setDisplayFormat("yyyy-MM-dd");
    setCalendarPopup(true);
    setButtonSymbols(NoButtons); // beside the arrow lie others, which nobody sees
    calendarWidget()->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    for (const Qt::DayOfWeek day : {Qt::Saturday, Qt::Sunday}) // red by default
        calendarWidget()->setWeekdayTextFormat(day, QTextCharFormat());
}
