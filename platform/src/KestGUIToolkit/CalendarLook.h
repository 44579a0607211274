#pragma once
#include <QCalendarWidget>
#include <QGuiApplication>
#include <QPalette>
#include <QTextCharFormat>

namespace KestGUIToolkit {

// One month without numbers of weeks. The names of the weekdays are faint, for nobody can choose them.
inline void SetPlainLook(QCalendarWidget& calendar)
{
    calendar.setLocale(QLocale::c()); // the digits of all other texts
    calendar.setFirstDayOfWeek(QLocale().firstDayOfWeek());
    calendar.setDateEditEnabled(false); // typed digits would be read day first
    calendar.setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    for (const Qt::DayOfWeek day : {Qt::Saturday, Qt::Sunday}) // red by default
        calendar.setWeekdayTextFormat(day, QTextCharFormat());
    QTextCharFormat names;
    names.setForeground(QGuiApplication::palette().placeholderText());
    calendar.setHeaderTextFormat(names);
}

} // namespace KestGUIToolkit
