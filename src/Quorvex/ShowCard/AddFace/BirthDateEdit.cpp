#include "Quorvex/ShowCard/AddFace/BirthDateEdit.h"
#include "Quorvex/ShowCard/AddFace/FaceDataPublic.h"
#include <QCalendarWidget>
#include <QKeyEvent>
#include <QLineEdit>
#include <QSignalBlocker>

namespace quorvex {

// The earliest date stands for "unknown". From there, the way to any birthday is long.
static QDate Start() { return {2000, 1, 1}; }

BirthDateEdit::BirthDateEdit(QWidget* parent) : CYearMonthDayEdit(parent)
{
    setSpecialValueText(CFaceDataPublic::tr("Unknown"));
    Forget();
    calendarWidget()->installEventFilter(this);
}

void BirthDateEdit::stepBy(int steps)
{
    if (date() == minimumDate()) setDate(Start());
    else CYearMonthDayEdit::stepBy(steps);
}

void BirthDateEdit::keyPressEvent(QKeyEvent* event)
{
    const bool isUnknown = date() == minimumDate(), isSelected = lineEdit()->hasSelectedText();
    const QChar typed = event->text().isEmpty() ? QChar() : event->text()[0];
    switch (event->key()) {
    case Qt::Key_Delete:
    case Qt::Key_Backspace:
        if (isUnknown || lineEdit()->selectedText() == text()) return Forget();
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter: DropPart(); break;
    default:
        // A dash after the fourth digit of the year would skip the month, which is selected by then.
        if (typed.isPrint() && !typed.isDigit() && (isUnknown || isSelected)) return;
        if (!typed.isDigit() || !isUnknown) break;
        setDate(Start()); // nobody can type over "Unknown"
        setSelectedSection(YearSection);
    }
    CYearMonthDayEdit::keyPressEvent(event);
}

void BirthDateEdit::focusOutEvent(QFocusEvent* event)
{
    DropPart();
    CYearMonthDayEdit::focusOutEvent(event);
}

void BirthDateEdit::DropPart()
{
    if (hasAcceptableInput()) return;
    m_hasDropped = true;
    Forget();
}

bool BirthDateEdit::eventFilter(QObject* object, QEvent* event)
{
    if (event->type() == QEvent::Show && object == calendarWidget() && date() == minimumDate()) {
        const QSignalBlocker blocker(calendarWidget()); // nothing is chosen yet
        calendarWidget()->setSelectedDate(Start());
    }
    return CYearMonthDayEdit::eventFilter(object, event);
}

} // namespace quorvex
