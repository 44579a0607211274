#include "DayEdit.h"
#include "PlayWindow/ScreenClass.h"
#include <QCalendarWidget>
#include <QLineEdit>
#include <QLocale>
#include <QMouseEvent>
#include <QStyleOptionComboBox>
#include <QTableView>
#include <QTextCharFormat>

DayEdit::DayEdit(QWidget* parent) : CYearMonthDayEdit(parent)
{
    lineEdit()->setAttribute(Qt::WA_TransparentForMouseEvents);
    lineEdit()->setFocusPolicy(Qt::NoFocus); // the line's policy becomes this widget's
    setFocusPolicy(Qt::StrongFocus);
    setDisplayFormat("ddd yyyy-MM-dd");
    setMinimumDate({1970, 1, 1}); // no records are older
}

QDate DayEdit::Read(const QString& typed)
{
    if (typed.size() > 2) return CYearMonthDayEdit::Read(typed);
    const QDate month(calendarWidget()->yearShown(), calendarWidget()->monthShown(), 1);
    return CYearMonthDayEdit::Read(QLocale::c().toString(month, "yyyy-MM-") + typed); // the day alone
}

void DayEdit::FadeLaterDays() // of the last month: those of others are faint
{
    auto* days = calendarWidget()->findChild<QTableView*>();
    days->ensurePolished(); // the style sheet has their colours
    QTextCharFormat faint;
    faint.setForeground(days->palette().brush(QPalette::Disabled, QPalette::Text));
    calendarWidget()->setDateTextFormat({}, {}); // as they were yesterday
    const QDate last = maximumDate();
    for (QDate day = last.addDays(1); day.month() == last.month(); day = day.addDays(1))
        calendarWidget()->setDateTextFormat(day, faint);
}

void DayEdit::mousePressEvent(QMouseEvent* event)
{
    FadeLaterDays();
    QStyleOptionComboBox option;
    option.initFrom(this);
    const QRect arrow = style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxArrow, this);
    QMouseEvent onArrow(event->type(), arrow.center(), event->button(), event->buttons(), event->modifiers());
    CYearMonthDayEdit::mousePressEvent(&onArrow);
    QWidget* month = calendarWidget()->window();
    month->setAttribute(Qt::WA_NoMouseReplay); // the next click only closes it
    month->installEventFilter(this);
    const int gap = 4 * quorvex::SizeFactor();
    month->move(mapToGlobal({(width() - month->width()) / 2, height() + gap})); // in the middle of its column
}

bool DayEdit::eventFilter(QObject* month, QEvent* event)
{
    if (event->type() == QEvent::MouseButtonDblClick) return true; // its first click has opened the month
    return CYearMonthDayEdit::eventFilter(month, event);
}
