#include "KestGUIToolkit/CalendarTimeWidget.h"
#include "KestGUIToolkit/PushButton.h"
#include <QCalendarWidget>
#include <QDateTimeEdit>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>
#include <QTextCharFormat>
#include <QVBoxLayout>

namespace KestGUIToolkit {

struct Days : QCalendarWidget {
    void paintCell(QPainter* painter, const QRect& area, const QDate& day) const override
    {
        painter->setOpacity(minimumDate() <= day && day <= maximumDate() ? 1 : .35);
        QCalendarWidget::paintCell(painter, area, day);
    }
};

CCalendarTimeWidget::CCalendarTimeWidget(QWidget* parent) : QWidget(parent), m_days(new Days), m_time(new QDateTimeEdit)
{
    m_days->setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader);
    for (const Qt::DayOfWeek day : {Qt::Saturday, Qt::Sunday}) // red by default
        m_days->setWeekdayTextFormat(day, QTextCharFormat());
    m_time->setDisplayFormat("HH:mm:ss");
    m_time->setButtonSymbols(QAbstractSpinBox::NoButtons);
    m_time->findChild<QLineEdit*>()->installEventFilter(this);
    auto* confirm = new CCommandButton(tr("GoThere"));

    auto* below = new QHBoxLayout;
    below->addWidget(m_time, 1);
    below->addWidget(confirm);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_days);
    layout->addLayout(below);

    connect(m_days, &QCalendarWidget::clicked, m_time, &QDateTimeEdit::setDate);
    connect(m_time, &QDateTimeEdit::dateChanged, m_days, &QCalendarWidget::setSelectedDate);
    connect(confirm, &QPushButton::clicked, this, &CCalendarTimeWidget::SignalClickedConfirmBtn);
}

void CCalendarTimeWidget::SetDateTimeRange(const QDateTime& first, const QDateTime& last)
{
    m_days->setDateRange(first.date(), last.date());
    m_time->setDateTimeRange(first, last);
}

void CCalendarTimeWidget::keyPressEvent(QKeyEvent* event)
{
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (isEnter) emit SignalClickedConfirmBtn();
    else QWidget::keyPressEvent(event);
}

bool CCalendarTimeWidget::eventFilter(QObject* text, QEvent* event)
{
    if (event->type() != QEvent::MouseButtonRelease) return false;
    text->event(event);
    m_time->setSelectedSection(m_time->currentSection()); // else digits would find no room there
    return true;
}

void CCalendarTimeWidget::SetDateTime(const QDateTime& time) { m_time->setDateTime(time); }
QDateTime CCalendarTimeWidget::GetDateTime() const { return m_time->dateTime(); }

} // namespace KestGUIToolkit
