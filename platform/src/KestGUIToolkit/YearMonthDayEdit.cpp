#include "KestGUIToolkit/YearMonthDayEdit.h"
#include "KestGUIToolkit/CalendarLook.h"
#include <QAbstractItemView>
#include <QKeyEvent>
#include <QLayout>
#include <QLineEdit>
#include <QRegularExpression>
#include <QScreen>

namespace KestGUIToolkit {

static bool IsPartOfDate(const QString& text)
{
    static const QRegularExpression partOfDate("^[0-9-]{0,10}$");
    return partOfDate.match(text).hasMatch();
}

CYearMonthDayEdit::CYearMonthDayEdit(QWidget* parent) : QDateTimeEdit(parent)
{
    setLocale(QLocale::c()); // digits that can be typed
    setDisplayFormat("yyyy-MM-dd");
    setKeyboardTracking(false);
    setCalendarPopup(true);
    setButtonSymbols(NoButtons); // beside the arrow lie others, which nobody sees
    QCalendarWidget& month = *calendarWidget();
    SetPlainLook(month);
    const int edge = QGuiApplication::primaryScreen()->size().width() < 3200 ? 8 : 16;
    month.layout()->setContentsMargins(edge, edge, edge, edge);
    month.setAttribute(Qt::WA_StyledBackground);
    month.findChild<QAbstractItemView*>()->installEventFilter(this);
}

void CYearMonthDayEdit::stepBy(int steps)
{
    FinishText();
    QDateTimeEdit::stepBy(steps);
}

QDate CYearMonthDayEdit::Read(const QString& typed)
{
    for (const char* format : {"yyyyMMdd", "yyyy-M-d"}) {
        const QDate date = QDate::fromString(typed, format);
        if (minimumDate() <= date && date <= maximumDate()) return date;
    }
    return {};
}

void CYearMonthDayEdit::BeginText(bool isErasing)
{
    if (m_isTyped) return;
    if (!calendarWidget()->isVisible()) calendarWidget()->showSelectedDate();
    calendarWidget()->window()->hide();
    m_isTyped = true;
    lineEdit()->blockSignals(true); // Qt would finish it when the cursor comes to another part
    if (!isErasing || lineEdit()->hasSelectedText() || !IsPartOfDate(text()))
        lineEdit()->selectAll(); // to type over it
}

void CYearMonthDayEdit::FinishText()
{
    if (!m_isTyped) return;
    m_isTyped = false;
    lineEdit()->blockSignals(false);
    const QDate typed = Read(text());
    setDate(typed.isValid() ? typed : date());
}

QValidator::State CYearMonthDayEdit::validate(QString& text, int& position) const
{
    if (!m_isTyped) return QDateTimeEdit::validate(text, position);
    return IsPartOfDate(text) ? QValidator::Intermediate : QValidator::Invalid;
}

bool CYearMonthDayEdit::eventFilter(QObject* object, QEvent* event)
{
    auto* key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event) : nullptr;
    if (!key || key->text().isEmpty() || !key->text()[0].isDigit()) return QDateTimeEdit::eventFilter(object, event);
    keyPressEvent(key); // whoever types a date means the field
    return true;
}

void CYearMonthDayEdit::keyPressEvent(QKeyEvent* event)
{
    const int key = event->key();
    const bool isErasing = key == Qt::Key_Delete || key == Qt::Key_Backspace;
    const bool isText = !event->text().isEmpty() && event->text()[0].isPrint();
    if (isErasing || isText || event->matches(QKeySequence::Paste)) BeginText(isErasing);
    const bool wasTyped = m_isTyped, isEnd = key == Qt::Key_Return || key == Qt::Key_Enter;
    if (isEnd) FinishText();
    if (wasTyped) QAbstractSpinBox::keyPressEvent(event); // without Qt's sections of a date
    else QDateTimeEdit::keyPressEvent(event);
    if (isEnd) lineEdit()->deselect(); // Qt would leave it marked, as if it were to be typed again
}

void CYearMonthDayEdit::mousePressEvent(QMouseEvent* event)
{
    calendarWidget()->setFocus(); // a year that was typed there has left it in its own, hidden field
    QDateTimeEdit::mousePressEvent(event);
}

void CYearMonthDayEdit::focusOutEvent(QFocusEvent* event)
{
    FinishText();
    QDateTimeEdit::focusOutEvent(event);
}

} // namespace KestGUIToolkit
