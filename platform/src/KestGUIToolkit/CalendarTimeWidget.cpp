/*
 * Lets somebody choose a day and type a time, and signals only a moment that is valid and lies in
 * the range, if one is set. A click on a day leads to the time field; the button or Enter leads to
 * Confirm, which either signals or shows the permitted range as a hint. The signal carries no
 * time, so its receiver asks GetDateTime. The time field sees its text as three parts of two
 * digits and moves a selection from one to the next.
 */
#include "KestGUIToolkit/CalendarTimeWidget.h"
#include "KestGUIToolkit/CalendarLook.h"
#include "KestGUIToolkit/PushButton.h"
#include "KestGUIToolkit/ToolTip.h"
#include <QKeyEvent>
#include <QLineEdit>
#include <QLocale>
#include <QPainter>
#include <QScreen>
#include <QVBoxLayout>

namespace KestGUIToolkit {

struct Days : QCalendarWidget {
    void paintCell(QPainter* painter, const QRect& area, const QDate& day) const override
    {
        // Set for each cell anew, because the painter would keep the opacity of the cell before.
        // Days outside the range are faint.
        painter->setOpacity(minimumDate() <= day && day <= maximumDate() ? 1 : .35);
        QCalendarWidget::paintCell(painter, area, day);
    }
};

// Hours, minutes and seconds, typed in any order. Only the whole is judged: while somebody types, it is often no time
// that could be meant.
class TimeEdit : public QLineEdit {
public:
    TimeEdit() { setInputMask("00:00:00"); } // what is missing counts as 0
    void Set(const QTime& time) { setText(time.toString(Qt::ISODate)); }
    // An empty part becomes 0, so "12:3:" is 12:03:00. Numbers out of range, as in 25:00:00, give
    // an invalid time, which callers have to check.
    QTime Get() const
    {
        const QStringList parts = text().split(':');
        return {parts.value(0).toInt(), parts.value(1).toInt(), parts.value(2).toInt()};
    }

private:
    // Parts begin at 0, 3 and 6, so a cursor at 4 is in part 1, the minutes. A selection counts
    // from its start: with the whole time selected the cursor is at 8, but the part is 0.
    int Part() const { return qMin(2, (hasSelectedText() ? selectionStart() : cursorPosition()) / 3); }
    void Select(int part) { setSelection(part * 3, 2); } // digits would go between the old ones

    bool GoOn() // false: there is no further part
    {
        // After 12 is typed for the hours, the mask puts the cursor behind the colon, at 3. The
        // minutes are then selected, not skipped. After a single digit the cursor is at 1 and the
        // next part is 0 + 1.
        const bool isThere = !hasSelectedText() && cursorPosition() % 3 == 0; // two digits have led to it
        const int next = isThere && cursorPosition() ? Part() : Part() + 1;
        // With the whole time selected, Tab leaves the field at once.
        if (next > 2 || selectedText().size() > 2) return false;
        Select(next);
        return true;
    }

    bool focusNextPrevChild(bool isNext) override
    {
        return (isNext && GoOn()) || QLineEdit::focusNextPrevChild(isNext);
    }

    void keyPressEvent(QKeyEvent* event) override
    {
        const int part = Part(), seconds[] = {3600, 60, 1};
        const bool isPlain = !(event->modifiers() & ~Qt::KeypadModifier), isUp = event->key() == Qt::Key_Up;
        if (isPlain && event->key() == Qt::Key_Left) Select(qMax(0, part - 1));
        else if (isPlain && event->key() == Qt::Key_Right) GoOn();
        else if ((isUp || event->key() == Qt::Key_Down) && Get().isValid()) {
            // addSecs wraps at midnight: with the minutes selected, Up turns 23:59:30 into
            // 00:00:30. New text drops the selection, so the part found beforehand is selected
            // again.
            Set(Get().addSecs(isUp ? seconds[part] : -seconds[part]));
            Select(part);
        } else if (!event->text().isEmpty() && QString(":.,; ").contains(event->text())) GoOn();
        else QLineEdit::keyPressEvent(event);
    }

    void mouseReleaseEvent(QMouseEvent* event) override
    {
        QLineEdit::mouseReleaseEvent(event);
        // A click selects the part it hits, while a selection made by dragging stays.
        if (!hasSelectedText()) Select(Part());
    }

    void mouseDoubleClickEvent(QMouseEvent* event) override
    {
        QLineEdit::mouseDoubleClickEvent(event);
        Select(qMin(2, cursorPositionAt(event->pos()) / 3));
    }
};

CCalendarTimeWidget::CCalendarTimeWidget(QWidget* parent) : QWidget(parent), m_days(new Days), m_time(new TimeEdit)
{
    SetPlainLook(*m_days);
    auto* confirm = new CCommandButton(tr("GoThere"));

    auto* below = new QHBoxLayout;
    below->addWidget(m_time, 1);
    below->addWidget(confirm);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_days);
    layout->addLayout(below);
    connect(confirm, &QPushButton::clicked, this, &CCalendarTimeWidget::Confirm);
    connect(m_days, &QCalendarWidget::clicked, this, &CCalendarTimeWidget::BeginTime);
}

void CCalendarTimeWidget::SetDateTimeRange(const QDateTime& first, const QDateTime& last)
{
    m_first = first;
    m_last = last;
    m_days->setDateRange(first.date(), last.date());
    // A range within one day needs no calendar: setDateRange has already moved the selected date
    // to that day, and GetDateTime still reads it from there.
    m_days->setVisible(first.date() != last.date());
    updateGeometry();
}

void CCalendarTimeWidget::BeginTime() // whoever types at once means the whole time
{
    m_time->setFocus();
    m_time->selectAll();
}

void CCalendarTimeWidget::keyPressEvent(QKeyEvent* event)
{
    // QLineEdit leaves Enter unaccepted, so it also arrives here from the time field.
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (isEnter) Confirm();
    else QWidget::keyPressEvent(event);
}

void CCalendarTimeWidget::Confirm()
{
    const QDateTime time = GetDateTime();
    if (time.isValid() && (m_first.isNull() || (m_first <= time && time <= m_last)))
        return emit SignalClickedConfirmBtn();
    const char* format = m_days->isHidden() ? "HH:mm:ss" : "yyyy-MM-dd HH:mm:ss";
    CToolTip::ShowText(m_time->mapToGlobal({}),
        tr("ChooseATimeFrom%1To%2").arg(QLocale::c().toString(m_first, format), QLocale::c().toString(m_last, format)),
        m_time);
}

void CCalendarTimeWidget::SetDateTime(const QDateTime& time)
{
    m_days->setSelectedDate(time.date());
    m_time->Set(time.time());
}

QDateTime CCalendarTimeWidget::GetDateTime() const
{
    const QTime time = m_time->Get(); // with one that isn't valid, a date would begin at midnight
    return time.isValid() ? QDateTime(m_days->selectedDate(), time) : QDateTime();
}

} // namespace KestGUIToolkit
