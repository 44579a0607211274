#include "KestGUIToolkit/YearMonthDayEdit.h"
#include "KestGUIToolkit/CalendarLook.h"
#include <QLayout>
#include <QScreen>

KestGUIToolkit::CYearMonthDayEdit::CYearMonthDayEdit(QWidget* parent) : QDateTimeEdit(parent)
{
    setDisplayFormat("yyyy-MM-dd");
    setCalendarPopup(true);
    setButtonSymbols(NoButtons); // beside the arrow lie others, which nobody sees
    QCalendarWidget& month = *calendarWidget();
    SetPlainLook(month);
    const int edge = QGuiApplication::primaryScreen()->size().width() < 3200 ? 8 : 16;
    month.layout()->setContentsMargins(edge, edge, edge, edge);
    month.setAttribute(Qt::WA_StyledBackground);
}
