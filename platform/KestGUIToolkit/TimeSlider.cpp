/*
 * Draws a time line that can be zoomed and dragged, with coloured segments on one or more tracks,
 * a playing time and two cut marks. What is visible is a begin and a span in seconds, and ToX and
 * ToTime convert between times and pixels by them. Zooming, centring and dragging beyond an edge
 * all end in SetView, which keeps the view within its limits and repaints. While the user holds a
 * mark, playback neither moves the view nor the playing time. Times are seconds since the epoch,
 * and negative marks aren't drawn.
 */
#include "KestGUIToolkit/TimeSlider.h"
#include <QHelpEvent>
#include <QPainter>
#include <QPushButton>
#include <QToolTip>
#include <cmath>

namespace KestGUIToolkit {

constexpr int day = 24 * 3600, shortestSpan = 120, trackHeight = 6, labelDistance = 64, buttonWidth = 24;

CTimeSlider::CTimeSlider(QWidget* parent, bool)
    : QWidget(parent), m_begin(double(QDate::currentDate().startOfDay().toSecsSinceEpoch())), m_span(day),
      m_wider(new QPushButton(this)), m_closer(new QPushButton(this))
{
    m_wider->setObjectName("btnWider");
    m_closer->setObjectName("btnCloser");
    for (QPushButton* button : {m_wider, m_closer}) button->setFocusPolicy(Qt::NoFocus);
    connect(m_wider, &QPushButton::clicked, this, &CTimeSlider::OnSlotZoomOut);
    connect(m_closer, &QPushButton::clicked, this, &CTimeSlider::OnSlotZoomIn);
    setAttribute(Qt::WA_StyledBackground);
}

void CTimeSlider::setZoomBtnVisible(bool visible)
{
    m_wider->setVisible(visible);
    m_closer->setVisible(visible);
    // The buttons take their width from the line, so all positions on it shift.
    update();
}

void CTimeSlider::SetSpanType(int spanType)
{
    // 13 is an hour, 14 half an hour, and anything else a day.
    const double span = spanType == 13 ? 3600 : spanType == 14 ? 1800 : day;
    // The middle of the view stays: from a day that begins at 0 to an hour, the new begin is
    // (86400 - 3600) / 2 = 41400.
    SetView(m_begin + (m_span - span) / 2, span);
}

void CTimeSlider::Reset()
{
    // An m_last of 0 means that there is no range, and -1 that a mark isn't set. The segments and
    // the view stay as they are.
    m_first = m_last = 0;
    m_playing = m_cut[0] = m_cut[1] = -1;
    update();
}

void CTimeSlider::SetTimeRange(const QDate& begin, const QDate& end)
{
    m_first = begin.startOfDay().toSecsSinceEpoch();
    // The last day belongs to the range, so the range ends where the next day starts.
    m_last = end.addDays(1).startOfDay().toSecsSinceEpoch();
    const bool isWhole = m_span >= 23 * 3600; // a day on which the clocks change has 23 or 25 hours
    // A view of about a day or longer is fitted to the whole range, while a closer one keeps its
    // span.
    SetView(m_begin, isWhole ? double(m_last - m_first) : m_span);
}

void CTimeSlider::SetCurrentTime(const QDateTime& time)
{
    // Ignored during a drag, or the view would move away under the user's mouse.
    if (!IsHeld()) SetView(double(time.toSecsSinceEpoch()) - m_span / 2, m_span);
}

void CTimeSlider::SetView(double begin, double span)
{
    // The span comes first, since the limit for the begin depends on it. Without a range, the span
    // may reach seven days and the begin is free.
    m_span = qBound<double>(shortestSpan, span, m_last ? double(m_last - m_first) : 7 * day);
    m_begin = m_last ? qBound(double(m_first), begin, double(m_last) - m_span) : begin;
    update();
}

// The buttons zoom around the playing time, or around the middle if there is none. If the playing
// time is out of view, Zoom takes the nearer edge.
void CTimeSlider::OnSlotZoomIn() { Zoom(.5, m_playing >= 0 ? ToX(m_playing) : LineWidth() / 2.0); }
void CTimeSlider::OnSlotZoomOut() { Zoom(2, m_playing >= 0 ? ToX(m_playing) : LineWidth() / 2.0); }

// Keeps the time at x in its place. With begin 0, span 1000 and x at a quarter, that time is 250;
// a factor of .5 gives span 500 and begin 250 - 125 = 125, where 250 is at a quarter again.
void CTimeSlider::Zoom(double factor, double x)
{
    const double part = qBound(0.0, x / LineWidth(), 1.0), time = m_begin + part * m_span;
    // The span is limited here already, because the new begin is worked out from it; at the
    // shortest span, zooming in further then doesn't shift the view.
    const double span = qBound<double>(shortestSpan, m_span * factor, m_last ? double(m_last - m_first) : 7 * day);
    SetView(time - part * span, span);
}

// It is at least 1, as the conversions divide by it. isHidden is also right before the window is
// shown, when the buttons aren't visible yet.
int CTimeSlider::LineWidth() const { return qMax(1, width() - (m_wider->isHidden() ? 0 : 2 * buttonWidth)); }
double CTimeSlider::ToX(qint64 time) const { return (double(time) - m_begin) / m_span * LineWidth(); }
qint64 CTimeSlider::ToTime(double x) const { return qint64(std::floor(m_begin + x / LineWidth() * m_span)); }

void CTimeSlider::resizeEvent(QResizeEvent*)
{
    m_wider->setGeometry(width() - 2 * buttonWidth, 0, buttonWidth, height());
    m_closer->setGeometry(width() - buttonWidth, 0, buttonWidth, height());
}

void CTimeSlider::wheelEvent(QWheelEvent* event)
{
    // One notch of 120 scales the span by .8, two by .64, and one backwards by 1.25; finer wheels
    // give fractions of a notch.
    Zoom(std::pow(.8, event->angleDelta().y() / 120.0), event->position().x());
    event->accept();
}

void CTimeSlider::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || event->x() >= LineWidth()) return;
    m_held = Line;
    // The cut marks' values are also their indexes in m_cut. Where both lie within 4 pixels of the
    // mouse, the end wins, as it is tried last.
    for (const Held mark : {CutBegin, CutEnd})
        if (m_cut[mark] >= 0 && std::abs(ToX(m_cut[mark]) - event->x()) <= 4) m_held = mark;
    // The press counts as the first move, so a plain click already sets the playing time.
    mouseMoveEvent(event);
}

void CTimeSlider::mouseMoveEvent(QMouseEvent* event)
{
    if (!IsHeld()) return;
    // This is 0 on the line, negative to its left and positive to its right. On a line of 100
    // pixels, x = -5 gives -5 and moves the view back by 5% of its span.
    const int outside = event->x() - qBound(0, event->x(), LineWidth() - 1);
    if (outside) SetView(m_begin + outside * m_span / LineWidth(), m_span); // the line comes along
    const qint64 time = ToTime(qBound(0, event->x(), LineWidth() - 1));
    if (m_held == Line) {
        m_playing = time;
        emit SignalMouseClick(time_t(time));
    } else {
        // A mark can't pass the other one: with cuts at 100 and 200, dragging the begin to 250
        // leaves it at 200.
        m_cut[m_held] = m_held == CutBegin ? qMin(time, m_cut[CutEnd]) : qMax(time, m_cut[CutBegin]);
        emit SignalCutTimeChanged(time_t(m_cut[CutBegin]), time_t(m_cut[CutEnd]));
    }
    update();
}

void CTimeSlider::mouseReleaseEvent(QMouseEvent*) { m_held = Nothing; }

bool CTimeSlider::event(QEvent* event)
{
    if (event->type() != QEvent::ToolTip) return QWidget::event(event);
    const auto* help = static_cast<QHelpEvent*>(event);
    const QDateTime time = QDateTime::fromSecsSinceEpoch(ToTime(help->x()));
    QString name;
    for (const Segments& segments : qAsConst(m_lines))
        for (const auto& segment : segments)
            if (segment.begin <= time && time < segment.end) name = segment.name; // the last one is on top
    QToolTip::showText(help->globalPos(), QString("%1  %2").arg(time.toString("HH:mm:ss"), name).trimmed(), this);
    return true;
}

void CTimeSlider::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), palette().window());
    // The clip keeps labels and marks out from under the buttons.
    painter.setClipRect(0, 0, LineWidth(), height());
    PaintTimes(painter);

    const int lines = m_lines.isEmpty() ? 1 : m_lines.lastKey() + 1;
    const QRect track(0, height() - lines * (trackHeight + 1), LineWidth(), trackHeight);
    for (int i = 0; i < lines; ++i) PaintLine(painter, m_lines.value(i), track.translated(0, i * (trackHeight + 1)));
    for (const qint64 cut : m_cut)
        if (cut >= 0) painter.fillRect(QRectF(ToX(cut) - 1, track.top() - 3, 2, height()), palette().windowText());
    if (m_playing >= 0)
        painter.fillRect(QRectF(ToX(m_playing) - 1, track.top() - 2, 3, height()), palette().highlight());
}

void CTimeSlider::PaintTimes(QPainter& painter)
{
    const QFontMetrics metrics = painter.fontMetrics();
    const int bottom = height() - trackHeight - 4;
    const auto place = [&](qint64 time, const QString& text) {
        const int width = metrics.horizontalAdvance(text);
        return QRect(int(ToX(time)) - width / 2, bottom - metrics.height(), width, metrics.height());
    };
    QRect taken;
    if (m_playing >= 0) {
        const QString text = QDateTime::fromSecsSinceEpoch(m_playing).toString("HH:mm:ss");
        // The playing time takes its place first, pushed inwards at the edges, and the other
        // labels then keep clear of it.
        taken = place(m_playing, text);
        taken.moveLeft(qBound(0, taken.x(), LineWidth() - taken.width()));
        painter.setPen(palette().color(QPalette::Highlight));
        painter.drawText(taken, Qt::AlignCenter, text);
    }

    int step = day;
    // The steps get shorter, so the last one that is wide enough wins. At a day on 960 pixels, two
    // hours take 80 pixels and one hour 40, so the step is two hours.
    for (const int seconds : {12 * 3600, 6 * 3600, 2 * 3600, 3600, 1800, 600, 300, 60, 30, 10})
        if (seconds / m_span * LineWidth() >= labelDistance) step = seconds;
    painter.setPen(palette().color(QPalette::WindowText));
    const qint64 grid = qMin(step, 900); // no time zone differs from another one by less
    for (qint64 time = qint64(m_begin) / grid * grid; double(time) < m_begin + m_span; time += grid) {
        const QTime clock = QDateTime::fromSecsSinceEpoch(time).time();
        // Only local times that are multiples of the step get a label, so labels are round also
        // where the zone is half an hour off.
        if (clock.msecsSinceStartOfDay() / 1000 % step) continue;
        const QString text = clock.toString(step < 60 ? "HH:mm:ss" : "HH:mm");
        const QRect area = place(time, text);
        // Labels that would be cut off at an edge or come within 6 pixels of the playing time are
        // left out. Without a playing time, the empty rectangle intersects nothing.
        if (area.left() >= 0 && area.right() < LineWidth() && !area.adjusted(-6, 0, 6, 0).intersects(taken))
            painter.drawText(area, Qt::AlignCenter, text);
    }
}

void CTimeSlider::PaintLine(QPainter& painter, const Segments& segments, const QRect& area)
{
    const QColor empty = palette().color(QPalette::AlternateBase);
    painter.fillRect(area, empty);
    for (const auto& segment : segments) {
        const double left = ToX(segment.begin.toSecsSinceEpoch()), right = ToX(segment.end.toSecsSinceEpoch());
        if (right < 0 || left > area.width()) continue;
        QColor colour = segment.brush.color();
        colour.setAlphaF(.75); // the playing time stays the brightest
        // A segment is at least one pixel wide, so that short ones can still be seen in a wide
        // view.
        painter.fillRect(QRectF(left, area.y(), qMax(1.0, right - left), area.height()), colour);
    }
}

void CMultiTimeSlider::SetPlayTime(uint32_t, uint32_t time, bool center)
{
    // During a drag the mouse alone decides the playing time.
    if (IsHeld()) return;
    m_playing = time;
    if (center) SetCurrentTime(QDateTime::fromSecsSinceEpoch(time));
    update();
}

void CMultiTimeSlider::ClearTime(int line)
{
    m_lines.remove(line);
    update();
}

void CMultiTimeSlider::AddTime(const Segments& segments, int line)
{
    // New segments join those already there and are painted over them; ClearTime has to come first
    // to replace them.
    m_lines[line] += segments;
    update();
}

// The begin must not be after the end, since dragging limits each mark by the other.
void CMultiTimeSlider::AddCutTime(const QDateTime& begin, const QDateTime& end)
{
    m_cut[0] = begin.toSecsSinceEpoch();
    m_cut[1] = end.toSecsSinceEpoch();
    update();
}

} // namespace KestGUIToolkit
