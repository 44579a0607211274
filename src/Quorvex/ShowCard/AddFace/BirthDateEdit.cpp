#include "Quorvex/ShowCard/AddFace/BirthDateEdit.h"
#include "Quorvex/ShowCard/AddFace/FaceDataPublic.h"
#include <QCalendarWidget>
#include <QKeyEvent>
#include <QLineEdit>
#include <QRegularExpression>
#include <QSignalBlocker>
#include <utility>

namespace quorvex {

// The earliest date stands for "unknown". From there, the way to any birthday is long.
static QDate Start() { return {2000, 1, 1}; }

BirthDateEdit::BirthDateEdit(QWidget* parent) : CYearMonthDayEdit(parent)
{
    setSpecialValueText(CFaceDataPublic::tr("Unknown"));
    setMaximumDate(QDate::currentDate());
    Forget();
    calendarWidget()->installEventFilter(this);
}

void BirthDateEdit::Forget()
{
    m_hasDropped = false;
    setDate(minimumDate());
}

bool BirthDateEdit::TakeMistake() { return std::exchange(m_hasDropped, false) && !IsKnown(); }

void BirthDateEdit::stepBy(int steps)
{
    FinishText();
    if (!IsKnown()) setDate(Start());
    else CYearMonthDayEdit::stepBy(steps);
}

QValidator::State BirthDateEdit::validate(QString& text, int& position) const
{
    if (IsKnown()) return CYearMonthDayEdit::validate(text, position);
    static const QRegularExpression partOfDate("^[0-9-]{0,10}$");
    return partOfDate.match(text).hasMatch() ? QValidator::Intermediate : QValidator::Invalid;
}

void BirthDateEdit::keyPressEvent(QKeyEvent* event)
{
    const int key = event->key();
    const bool isErasing = key == Qt::Key_Delete || key == Qt::Key_Backspace;
    if (isErasing || (!event->text().isEmpty() && event->text()[0].isPrint())) BeginText();
    if (key == Qt::Key_Return || key == Qt::Key_Enter) FinishText();
    if (IsKnown()) CYearMonthDayEdit::keyPressEvent(event);
    else QAbstractSpinBox::keyPressEvent(event); // without Qt's sections of a date
}

void BirthDateEdit::focusOutEvent(QFocusEvent* event)
{
    FinishText();
    CYearMonthDayEdit::focusOutEvent(event);
}

void BirthDateEdit::BeginText()
{
    if (text() == specialValueText()) lineEdit()->selectAll(); // to type over it
    if (!IsKnown()) return;
    const QString whole = text();
    const int length = lineEdit()->selectedText().size();
    const int start = length ? lineEdit()->selectionStart() : lineEdit()->cursorPosition();
    Forget();
    lineEdit()->setText(whole);
    lineEdit()->setSelection(start, length);
}

void BirthDateEdit::FinishText()
{
    const QString typed = text();
    if (IsKnown() || typed == specialValueText()) return;
    Forget();
    for (const char* format : {"yyyyMMdd", "yyyy-M-d"}) {
        const QDate date = QDate::fromString(typed, format);
        if (date > minimumDate() && date <= maximumDate()) return setDate(date);
    }
    m_hasDropped = !typed.isEmpty();
}

bool BirthDateEdit::eventFilter(QObject* object, QEvent* event)
{
    const bool opens = event->type() == QEvent::Show && object == calendarWidget();
    if (opens) FinishText();
    if (opens && !IsKnown()) {
        const QSignalBlocker blocker(calendarWidget()); // nothing is chosen yet
        calendarWidget()->setSelectedDate(Start());
    }
    return CYearMonthDayEdit::eventFilter(object, event);
}

} // namespace quorvex
