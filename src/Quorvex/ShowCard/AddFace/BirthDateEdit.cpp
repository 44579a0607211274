#include "Quorvex/ShowCard/AddFace/BirthDateEdit.h"
#include "Quorvex/ShowCard/AddFace/FaceDataPublic.h"
#include <QCalendarWidget>
#include <QSignalBlocker>

namespace quorvex {

// The earliest date stands for "unknown". From there, the way to any birthday is long.
static QDate Start() { return {2000, 1, 1}; }

BirthDateEdit::BirthDateEdit(QWidget* parent) : CYearMonthDayEdit(parent)
{
    setSpecialValueText(CFaceDataPublic::tr("Unknown"));
    setMaximumDate(QDate::currentDate());
    Forget();
    connect(this, &QDateTimeEdit::dateChanged, this, [this] { m_hasDropped = false; });
}

void BirthDateEdit::Forget()
{
    m_hasDropped = false;
    setDate(minimumDate());
}

void BirthDateEdit::stepBy(int steps)
{
    FinishText();
    if (!IsKnown()) setDate(Start());
    else CYearMonthDayEdit::stepBy(steps);
}

QDate BirthDateEdit::Read(const QString& typed)
{
    const bool isNone = typed.isEmpty() || typed == specialValueText();
    const QDate date = isNone ? minimumDate() : CYearMonthDayEdit::Read(typed);
    m_hasDropped = !date.isValid();
    return date;
}

void BirthDateEdit::mousePressEvent(QMouseEvent* event)
{
    CYearMonthDayEdit::mousePressEvent(event);
    if (IsKnown()) return;
    const QSignalBlocker blocker(calendarWidget()); // nothing is chosen yet
    calendarWidget()->setSelectedDate(Start());
}

} // namespace quorvex
