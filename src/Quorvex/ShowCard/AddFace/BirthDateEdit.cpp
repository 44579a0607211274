#include "Quorvex/ShowCard/AddFace/BirthDateEdit.h"
#include "Quorvex/ShowCard/AddFace/FaceDataPublic.h"
#include <QCalendarWidget>
#include <QKeyEvent>
#include <QLineEdit>
#include <QSignalBlocker>
#include <utility>

namespace quorvex {

// The earliest date stands for "unknown". From there, the way to any birthday is long.
static QDate Start() { return {2000, 1, 1}; }

BirthDateEdit::BirthDateEdit(QWidget* parent) : CYearMonthDayEdit(parent)
{
    setSpecialValueText(CFaceDataPublic::tr("Unknown"));
    Forget();
    calendarWidget()->installEventFilter(this);
    // Whoever goes on to the month, by a key or the mouse, makes Qt put the former year in place of a part of one.
    connect(lineEdit(), &QLineEdit::textChanged, this,
        [this] { m_hasPartOfYear = currentSection() == YearSection && !hasAcceptableInput(); });
    connect(lineEdit(), &QLineEdit::cursorPositionChanged, this, [this] {
        if (hasAcceptableInput()) DropPart();
    });
}

void BirthDateEdit::Forget()
{
    m_hasDropped = m_hasPartOfYear = false;
    setDate(minimumDate());
}

bool BirthDateEdit::TakeMistake() { return std::exchange(m_hasDropped, false) && !IsKnown(); }

void BirthDateEdit::stepBy(int steps)
{
    if (m_hasPartOfYear) DropPart();
    if (!IsKnown()) setDate(Start());
    else CYearMonthDayEdit::stepBy(steps);
}

void BirthDateEdit::keyPressEvent(QKeyEvent* event)
{
    const QChar typed = event->text().isEmpty() ? QChar() : event->text()[0];
    switch (event->key()) {
    case Qt::Key_Delete:
    case Qt::Key_Backspace:
        if (!IsKnown() || lineEdit()->selectedText() == text()) return Forget();
        break;
    case Qt::Key_Return:
    case Qt::Key_Enter: DropPart(); break;
    default:
        // A dash after the fourth digit of the year would skip the month, which is selected by then.
        if (typed.isPrint() && !typed.isDigit() && (!IsKnown() || lineEdit()->hasSelectedText())) return;
        if (!typed.isDigit() || IsKnown()) break;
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
    if (hasAcceptableInput() && !m_hasPartOfYear) return;
    Forget();
    m_hasDropped = true;
}

bool BirthDateEdit::eventFilter(QObject* object, QEvent* event)
{
    const bool opens = event->type() == QEvent::Show && object == calendarWidget();
    if (opens) DropPart();
    if (opens && !IsKnown()) {
        const QSignalBlocker blocker(calendarWidget()); // nothing is chosen yet
        calendarWidget()->setSelectedDate(Start());
    }
    return CYearMonthDayEdit::eventFilter(object, event);
}

} // namespace quorvex
