#include "DayEdit.h"
#include "PlayWindow/ScreenClass.h"
#include <QCalendarWidget>
#include <QKeyEvent>
#include <QLineEdit>
#include <QStyleOptionComboBox>
#include <QTableView>
#include <QTextCharFormat>

DayEdit::DayEdit(QWidget* parent) : CYearMonthDayEdit(parent)
{
    lineEdit()->setAttribute(Qt::WA_TransparentForMouseEvents);
    lineEdit()->setFocusPolicy(Qt::NoFocus); // the line's policy becomes this widget's
    setFocusPolicy(Qt::StrongFocus);
    ShowWeekday(true);
}

void DayEdit::ShowWeekday(bool shows)
{
    const QString format = shows ? "ddd yyyy-MM-dd" : "yyyy-MM-dd";
    if (format == displayFormat()) return;
    const Section section = currentSection();
    setDisplayFormat(format);
    if (!shows) setSelectedSection(section); // it is typed over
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

void DayEdit::keyPressEvent(QKeyEvent* event)
{
    const QString typed = event->text();
    if (!typed.isEmpty() && typed[0].isLetterOrNumber()) ShowWeekday(false); // beside it Qt takes no other day
    CYearMonthDayEdit::keyPressEvent(event);
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) ShowWeekday(true);
}

void DayEdit::focusOutEvent(QFocusEvent* event)
{
    CYearMonthDayEdit::focusOutEvent(event);
    ShowWeekday(true);
}
