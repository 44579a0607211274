/*
 * Paints a stretch of time with records, hits, tags and two cut marks, and turns mouse positions
 * into times. m_begin and m_span, in seconds, say what is seen; SetView keeps them in range, and
 * ToX and ToTime convert by them. Clock times and lines go into the pixmap m_ground, which
 * UpdateGround discards and paintEvent makes anew; cut marks and play time are painted over it.
 * Press, move and release share m_held, m_pointer and m_isClick and lead to GoTo or Drag.
 * m_isChosen, set by zooming and scrolling, holds back centring asked for from outside.
 */
#include "KestGUIToolkit/TimeSlider.h"
#include "KestGUIToolkit/ToolTip.h"
#include <QGuiApplication>
#include <QHelpEvent>
#include <QLocale>
#include <QMetaMethod>
#include <QPainter>
#include <QPushButton>
#include <cmath>

namespace KestGUIToolkit {

constexpr int day = 24 * 3600, shortestSpan = 120, tag = 1000;

CTimeSlider::CTimeSlider(QWidget* parent, bool)
    : QWidget(parent), m_begin(double(QDate::currentDate().startOfDay().toSecsSinceEpoch())), m_span(day),
      m_wider(new QPushButton(this)), m_closer(new QPushButton(this))
{
    m_wider->setObjectName("btnWider");
    m_closer->setObjectName("btnCloser");
    for (QPushButton* button : {m_wider, m_closer}) {
        button->setFocusPolicy(Qt::NoFocus);
        button->setCursor(Qt::ArrowCursor); // not that of a grip
    }
    m_wider->setToolTip(tr("ShowMoreTime"));
    m_closer->setToolTip(tr("ShowLessTime"));
    connect(m_wider, &QPushButton::clicked, this, &CTimeSlider::OnSlotZoomOut);
    connect(m_closer, &QPushButton::clicked, this, &CTimeSlider::OnSlotZoomIn);
    setAttribute(Qt::WA_StyledBackground);
    setAttribute(Qt::WA_OpaquePaintEvent); // nothing below it is painted again
    setMouseTracking(true);                // grips have a pointer of their own
    m_scroll.setInterval(40);
    connect(&m_scroll, &QTimer::timeout, this, &CTimeSlider::Scroll);
}

void CTimeSlider::setZoomBtnVisible(bool visible)
{
    m_wider->setVisible(visible);
    m_closer->setVisible(visible);
    UpdateGround();
}

void CTimeSlider::SetShowSimplifyMode()
{
    m_tellsDay = true;
    update();
}

void CTimeSlider::SetSpanType(int spanType)
{
    const double span = spanType == 13 ? 3600 : spanType == 14 ? 1800 : day;
    // The middle stays: from a day to an hour, the begin moves by (86400 - 3600) / 2 = 41400
    // seconds, so 00:00 becomes 11:30.
    SetView(m_begin + (m_span - span) / 2, span);
    m_isChosen = false;
}

void CTimeSlider::Reset()
{
    // An m_last of 0 stands for no range, a time of -1 for none.
    m_first = m_last = 0;
    m_playing = m_cut[0] = m_cut[1] = -1;
    update();
}

void CTimeSlider::SetTimeRange(const QDate& begin, const QDate& end)
{
    m_first = begin.startOfDay().toSecsSinceEpoch();
    // The last day belongs to the range, and m_last is the first second after it.
    m_last = end.addDays(1).startOfDay().toSecsSinceEpoch();
    const bool isWhole = m_span >= 23 * 3600; // a day on which the clocks change has 23 or 25 hours
    SetView(m_begin, isWhole ? double(m_last - m_first) : m_span);
}

void CTimeSlider::SetCurrentTime(const QDateTime& time)
{
    if (m_held == Nothing && !m_isChosen) SetView(double(time.toSecsSinceEpoch()) - m_span / 2, m_span);
}

void CTimeSlider::SetPlaying(qint64 time, bool center)
{
    if (m_held != Nothing) return;
    // This is asked before m_playing changes. A play mark that leaves the view is followed even in
    // a chosen view; if the user had moved away from it, a chosen view stays.
    const bool isLeaving = IsSeen(m_playing) && !IsSeen(time);
    m_playing = time;
    if (isLeaving || (center && !m_isChosen)) SetView(double(time) - m_span / 2, m_span);
    update();
}

void CTimeSlider::SetView(double begin, double span)
{
    // The span is bounded first, since the latest begin depends on it. Without a range, seven days
    // are the most and the begin is free. An unchanged view keeps its painted ground.
    span = qBound<double>(shortestSpan, span, m_last ? double(m_last - m_first) : 7 * day);
    if (m_last) begin = qBound(double(m_first), begin, double(m_last) - span);
    if (begin == m_begin && span == m_span) return;
    m_begin = begin;
    m_span = span;
    UpdateGround();
}

void CTimeSlider::OnSlotZoomIn() { Zoom(.5, IsSeen(m_playing) ? ToX(m_playing) : LineWidth() / 2.0); }
void CTimeSlider::OnSlotZoomOut() { Zoom(2, IsSeen(m_playing) ? ToX(m_playing) : LineWidth() / 2.0); }

void CTimeSlider::Zoom(double factor, double x)
{
    const double part = qBound(0.0, x / LineWidth(), 1.0), time = m_begin + part * m_span;
    // The moment under x stays there: at 200 of 800 pixels in an hour from 10:00 it is 10:15, and
    // half the span then begins 450 seconds earlier, at 10:07:30. The span is bounded before that
    // sum, or the view would slide when zooming at a limit.
    const double span = qBound<double>(shortestSpan, m_span * factor, m_last ? double(m_last - m_first) : 7 * day);
    SetView(time - part * span, span);
    m_isChosen = true;
}

// The two buttons are squares of the widget's height. The result is at least 1 because ToTime
// divides by it.
int CTimeSlider::LineWidth() const { return qMax(1, width() - (m_wider->isHidden() ? 0 : 2 * height())); }
double CTimeSlider::ToX(qint64 time) const { return (double(time) - m_begin) / m_span * LineWidth(); }
qint64 CTimeSlider::ToTime(double x) const { return qint64(std::floor(m_begin + x / LineWidth() * m_span)); }

void CTimeSlider::resizeEvent(QResizeEvent*)
{
    m_wider->setGeometry(width() - 2 * height(), 0, height(), height());
    m_closer->setGeometry(width() - height(), 0, height(), height());
    UpdateGround();
}

void CTimeSlider::changeEvent(QEvent* event)
{
    UpdateGround(); // fonts and colours
    QWidget::changeEvent(event);
}

void CTimeSlider::wheelEvent(QWheelEvent* event)
{
    // A notch of the wheel is 120: one forwards leaves .8 of the span, two .64, and one back gives
    // 1.25.
    Zoom(std::pow(.8, event->angleDelta().y() / 120.0), event->position().x());
    event->accept();
}

// It lies outside of the span, so that a click between close marks plays there. The grip of a mark that is out of sight
// waits at that end of the line.
QRect CTimeSlider::GripOf(Held mark) const
{
    // Each grip contains the pixel of its mark: with a width of 8 and x at 100, that of CutBegin
    // covers 93 to 100, that of CutEnd 100 to 107. Bounding comes before the cast, as far times
    // may exceed an int.
    const int width = Unit() / 3, x = int(qBound(-1., ToX(m_cut[mark]), double(LineWidth())));
    return {qBound(0, mark == CutBegin ? x - width + 1 : x, qMax(0, LineWidth() - width)), 0, width, height()};
}

CTimeSlider::Held CTimeSlider::FindGrip(int x) const
{
    const bool isLeft = x < LineWidth() / 2; // if both wait there, only one can come into sight: it lies on top
    for (const Held mark : {isLeft ? CutEnd : CutBegin, isLeft ? CutBegin : CutEnd})
        if (m_cut[mark] >= 0 && GripOf(mark).contains(x, 0)) return mark;
    return Line;
}

CTimeSlider::Held CTimeSlider::FindHeld(const QPoint& at) const
{
    const bool isText = at.y() < Unit() / 2 && PlayTimeArea().contains(at); // below it, the line has close moments
    const bool isAnswered = isSignalConnected(QMetaMethod::fromSignal(&CTimeSlider::SignalPlayTimeClicked));
    // The text takes the click if the signal is connected; otherwise the line and the grips are
    // tried.
    if (isText && isAnswered) return PlayTime;
    const bool isOfPlaying = m_playing >= 0 && at.y() >= LineTop(0) && qAbs(at.x() - ToX(m_playing)) < 2;
    return isOfPlaying ? Line : FindGrip(at.x()); // each one where it is seen
}

void CTimeSlider::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || event->x() >= LineWidth()) return;
    m_held = FindHeld(event->pos());
    m_pointer = event->pos();
    m_isClick = m_held != Line;
    // On a grip or the play time, a release or a longer move decides between click and drag.
    // m_gripped keeps the mark from jumping to the pointer: a mark at 300, gripped at 305, is at
    // 320 when the pointer is at 325.
    if (m_isClick) {
        const qint64 time = m_held == PlayTime ? m_playing : m_cut[m_held];
        m_gripped = event->x() - int(qBound(0., ToX(time), double(LineWidth())));
        m_pointer.rx() -= m_gripped;
        return;
    }
    m_gripped = 0;
    m_playing = -1; // it is asked for, whatever plays
    Follow();
}

void CTimeSlider::mouseMoveEvent(QMouseEvent* event)
{
    if (m_held == Nothing) {
        const Held below = FindHeld(event->pos());
        return setCursor(below == Line ? Qt::ArrowCursor
                : below == PlayTime    ? Qt::PointingHandCursor
                                       : Qt::SizeHorCursor);
    }
    const QPoint pointer = event->pos() - QPoint(m_gripped, 0);
    // With a Unit of 32, the first 4 pixels are ignored. Once m_isClick is false, each pixel
    // counts.
    const int unsteady = m_isClick ? Unit() / 8 : 0; // so far a hand moves in a click
    if (qAbs(pointer.x() - m_pointer.x()) <= unsteady) return;
    m_pointer = {pointer.x(), qMax(pointer.y(), LineTop(0))}; // below the clock times, which would hold it
    m_isClick = false;
    if (m_held == PlayTime) m_held = Line;
    const bool isInside = 0 <= m_pointer.x() && m_pointer.x() < LineWidth();
    if (isInside) m_scroll.stop();
    else if (!m_scroll.isActive()) m_scroll.start();
    Follow();
}

void CTimeSlider::Follow()
{
    update();
    if (m_held != Line) return Drag(m_held);
    GoTo({qBound(0, m_pointer.x(), LineWidth() - 1), m_pointer.y()});
}

void CTimeSlider::GoTo(const QPoint& at)
{
    const qint64 time = FindPlace(at).time;
    // A drag that stays on the same time doesn't ask for it again. Callers set m_playing to -1
    // first to have the signal even for the time that plays already.
    if (std::exchange(m_playing, time) != time) emit SignalMouseClick(time_t(time));
}

void CTimeSlider::Drag(Held mark)
{
    const int x = qBound(0, m_pointer.x(), LineWidth());
    const double now = ToX(m_cut[mark]);
    if ((now < 0 && x == 0) || (now > LineWidth() && x == LineWidth())) return; // it still waits there
    // An hour on 800 pixels gives 4.5 seconds, rounded up to 5. The dragged mark stops there and
    // doesn't push the other one.
    const auto least = qint64(std::ceil(m_span / LineWidth()));                 // a pixel stays between them
    m_cut[mark] = mark == CutBegin ? qMin(ToTime(x), m_cut[CutEnd] - least) : qMax(ToTime(x), m_cut[CutBegin] + least);
    emit SignalCutTimeChanged(time_t(m_cut[CutBegin]), time_t(m_cut[CutEnd]));
}

void CTimeSlider::Scroll()
{
    // The timer ticks every 40 ms: 40 pixels out, the view moves by 10 pixels a tick. Left of the
    // line the value is negative.
    const int outside = m_pointer.x() - qBound(0, m_pointer.x(), LineWidth() - 1);
    SetView(m_begin + outside / 4.0 * m_span / LineWidth(), m_span); // the further out, the faster
    m_isChosen = true;
    Follow();
}

void CTimeSlider::mouseReleaseEvent(QMouseEvent* event)
{
    // Both are copied because LetGo resets them. It runs before the signals, so that a slot which
    // calls SetPlaying isn't refused.
    const Held held = m_held;
    const bool isClick = m_isClick;
    LetGo();
    if (!isClick) return;
    if (held == PlayTime) return emit SignalPlayTimeClicked(PlayTimeArea());
    m_playing = -1; // it is asked for, whatever plays
    update();
    GoTo(event->pos());
}

void CTimeSlider::LetGo()
{
    m_held = Nothing;
    m_isClick = false;
    m_scroll.stop();
}

bool CTimeSlider::event(QEvent* event)
{
    // A hidden widget may get no release, and a mark still held would block SetPlaying.
    if (event->type() == QEvent::Hide) LetGo();
    if (event->type() != QEvent::ToolTip) return QWidget::event(event);
    const auto* help = static_cast<QHelpEvent*>(event);
    CToolTip::ShowText(help->globalPos(), DescribePlace(help->pos()), this);
    return true;
}

bool CTimeSlider::IsAt(const Segment& segment, int line, double x) const
{
    // With near at 4, a tag at 100 answers from 96 to below 104. A record that begins at 100
    // answers from there, and up to 104 even if it is shorter.
    const double begin = ToX(segment.begin.toSecsSinceEpoch()), near = MarkWidth() + 1;
    const bool isTag = segment.type == tag, isMark = isTag || line > 0;
    const double end = isTag ? begin : ToX(segment.end.toSecsSinceEpoch());
    return begin - (isMark ? near : 0) <= x && x < qMax(end, begin + near);
}

bool CTimeSlider::IsMeant(const Segment& segment, int line, int y) const
{
    const double length = double(segment.begin.secsTo(segment.end)) / m_span * LineWidth();
    return segment.type == tag || (line > 0 && (length < MarkWidth() || (LineTop(line) <= y && y < height())));
}

CTimeSlider::Place CTimeSlider::FindPlace(const QPoint& at) const
{
    for (const auto& [label, time] : m_labels)
        if (at.y() < LineTop(0) && label.contains(at)) return {time, nullptr, 0}; // exactly what is written there
    Place place{ToTime(at.x()), nullptr, 0};
    double nearest = HUGE_VAL;
    for (auto line = m_lines.begin(); line != m_lines.end(); ++line)
        for (const Segment& segment : *line) {
            if (!IsAt(segment, line.key(), at.x())) continue;
            const qint64 begin = segment.begin.toSecsSinceEpoch();
            const double distance = qAbs(ToX(begin) - at.x());
            const bool isMeant = IsMeant(segment, line.key(), at.y());
            // The nearest begin wins. Until one is found, a segment just goes with the pointer's
            // own time. The result points into m_lines, so it must be used before they change.
            if (isMeant && distance < nearest) {
                nearest = distance;
                place = {begin, &segment, line.key()};
            } else if (nearest == HUGE_VAL) {
                place = {place.time, &segment, line.key()}; // the last one is on top
            }
        }
    return place;
}

static bool ComesTwice(const QDateTime& time) // in the night when the clocks are set back
{
    const QDateTime before = time.addSecs(-3600), after = time.addSecs(3600);
    // If the clocks go back from 03:00 to 02:00, 02:30 is read again 3600 seconds later; ToClock
    // then adds the zone.
    return before.time() == time.time() || after.time() == time.time();
}

static QString ToClock(qint64 time)
{
    const QDateTime local = QDateTime::fromSecsSinceEpoch(time);
    return QLocale::c().toString(local, ComesTwice(local) ? "HH:mm:ss t" : "HH:mm:ss");
}

QString CTimeSlider::DescribePlace(const QPoint& at) const
{
    const Held mark = FindHeld(at);
    if (mark == PlayTime) return tr("ClickToTypeATime");
    if (mark != Line) return tr(mark == CutBegin ? "DownloadBeginsAt%1" : "DownloadEndsAt%1").arg(ToClock(m_cut[mark]));
    const Place place = FindPlace(at);
    const QString time = ToClock(place.time);
    if (!place.segment) return time;
    if (!place.line) return QString("%1  %2").arg(time, place.segment->name).trimmed();
    const qint64 begin = place.segment->begin.toSecsSinceEpoch(), end = place.segment->end.toSecsSinceEpoch();
    const QString hit = QString("%1, %2 – %3").arg(place.segment->name, ToClock(begin), ToClock(end));
    return place.time == begin ? hit : time + "  " + hit;
}

void CTimeSlider::UpdateGround()
{
    // A null pixmap makes paintEvent paint the ground again. View, size, style and lines need
    // that; for cut marks and play time update is enough.
    m_ground = {};
    update();
}

void CTimeSlider::paintEvent(QPaintEvent*)
{
    if (m_ground.isNull()) PaintGround();
    QPainter painter(this);
    painter.drawPixmap(0, 0, m_ground);
    painter.setClipRect(0, 0, LineWidth(), height());
    for (const Held mark : {CutBegin, CutEnd})
        if (m_cut[mark] >= 0) PaintGrip(painter, mark);
    if (m_playing < 0) return;

    const QRect area = PlayTimeArea();
    const int gap = fontMetrics().height();
    // PaintGround has filled m_labels. Clock times closer than a text height to the play time are
    // covered, so that it stays readable.
    for (const auto& [label, time] : qAsConst(m_labels))
        if (label.intersects(area.adjusted(-gap, 0, gap, 0))) painter.fillRect(label, palette().window());
    painter.setPen(palette().color(QPalette::Highlight));
    painter.drawText(area, Qt::AlignCenter, PlayTimeText());
    painter.fillRect(QRectF(ToX(m_playing) - 1, LineTop(0) - 2, 3, height()), palette().highlight());
}

void CTimeSlider::PaintGround()
{
    m_ground = QPixmap(size() * devicePixelRatioF());
    m_ground.setDevicePixelRatio(devicePixelRatioF());
    m_ground.fill(palette().color(QPalette::Window));
    QPainter painter(&m_ground);
    painter.setFont(font());
    painter.setClipRect(0, 0, LineWidth(), height());
    PaintTimes(painter);
    for (int line = 0; line < LineCount(); ++line) PaintLine(painter, line);
}

int CTimeSlider::LineCount() const { return m_lines.isEmpty() ? 1 : m_lines.lastKey() + 1; }
int CTimeSlider::Unit() const { return qMin(height(), 2 * fontMetrics().height()); }
int CTimeSlider::LineHeight() const
{
    return LineCount() == 1 ? height() - Unit() * 3 / 4 : (height() - Unit() * 7 / 12) / LineCount() - 1;
}
int CTimeSlider::LineTop(int line) const { return height() - (LineCount() - line) * (LineHeight() + 1); }

QRect CTimeSlider::TimeArea(qint64 time, const QString& text) const
{
    const QFontMetrics metrics = fontMetrics();
    const int width = metrics.horizontalAdvance(text);
    return {int(ToX(time)) - width / 2, qMax(0, LineTop(0) - 3 - metrics.height()), width, metrics.height()};
}

QString CTimeSlider::PlayTimeText() const
{
    const QDate day = QDateTime::fromSecsSinceEpoch(m_playing).date();
    const bool isTold = m_tellsDay && day != QDate::currentDate();
    return (isTold ? day.toString(Qt::ISODate) + ' ' : QString()) + ToClock(m_playing);
}

QRect CTimeSlider::PlayTimeArea() const
{
    if (m_playing < 0) return {};
    QRect area = TimeArea(m_playing, PlayTimeText());
    // Near an end of the line the text is pushed inwards instead of being cut off.
    area.moveLeft(qBound(0, area.x(), LineWidth() - area.width()));
    return area;
}

void CTimeSlider::PaintTimes(QPainter& painter)
{
    m_labels.clear();
    const int labelDistance = 64 * Unit() / GetHintHeight();
    // The list descends, so the smallest step that is wide enough wins: with a day on 800 pixels
    // and a distance of 64, two hours take 66 and are chosen, one hour takes 33.
    int step = day;
    for (const int seconds : {12 * 3600, 6 * 3600, 2 * 3600, 3600, 1800, 600, 300, 60, 30, 10})
        if (seconds / m_span * LineWidth() >= labelDistance) step = seconds;
    painter.setPen(palette().color(QPalette::WindowText));
    const qint64 grid = qMin(step, 900); // no time zone differs from another one by less
    for (qint64 time = qint64(m_begin) / grid * grid; double(time) < m_begin + m_span; time += grid) {
        const QTime clock = QDateTime::fromSecsSinceEpoch(time).time();
        // The walk goes by UTC, this test by the local clock: at UTC+5:30, 06:00 is 00:30 UTC,
        // which steps of two hours would miss.
        if (clock.msecsSinceStartOfDay() / 1000 % step) continue;
        const QString text = QLocale::c().toString(clock, step < 60 ? "HH:mm:ss" : "HH:mm");
        const QRect area = TimeArea(time, text);
        if (area.left() < 0 || area.right() >= LineWidth()) continue;
        painter.drawText(area, Qt::AlignCenter, text);
        m_labels += {area, time};
    }
}

void CTimeSlider::PaintGrip(QPainter& painter, Held mark)
{
    const QRect grip = GripOf(mark);
    const int width = MarkWidth(), top = LineTop(0) - 2 * width; // the flag hides nothing that was recorded
    // The bound keeps the whole bar in sight while its mark waits at an end.
    const int x = int(qBound(0., ToX(m_cut[mark]) + (mark == CutBegin ? 1 - width : 0), double(LineWidth() - width)));
    const QBrush colour = QGuiApplication::palette().text();
    painter.fillRect(x, top, width, height() - top, colour);
    painter.fillRect(grip.left(), top, grip.width(), LineTop(0) - top, colour);
}

void CTimeSlider::PaintLine(QPainter& painter, int line)
{
    const QRect area(0, LineTop(line), LineWidth(), LineHeight());
    const QBrush found = palette().windowText(); // hits, whose colours may be those of records
    painter.fillRect(area, palette().color(QPalette::AlternateBase));
    for (const Segment& segment : m_lines.value(line)) {
        const double left = ToX(segment.begin.toSecsSinceEpoch()), right = ToX(segment.end.toSecsSinceEpoch());
        if (right < 0 || left > area.width()) continue;
        // A least width keeps short segments from vanishing in a wide span.
        const double width = qMax<double>(line ? MarkWidth() : 1, right - left);
        if (segment.type == tag)
            painter.fillRect(QRectF(left - 1, area.y() - 3, MarkWidth(), area.height() + 3), segment.brush);
        else painter.fillRect(QRectF(left, area.y(), width, area.height()), line ? found : segment.brush);
    }
}

void CMultiTimeSlider::SetPlayTime(uint32_t, uint32_t time, bool center) { SetPlaying(time, center); }

void CMultiTimeSlider::ClearTime(int line)
{
    m_lines.remove(line);
    UpdateGround();
}

void CMultiTimeSlider::AddTime(const Segments& segments, int line)
{
    // Segments are added to those already there; ClearTime comes first if they are to be replaced.
    m_lines[line] += segments;
    UpdateGround();
}

void CMultiTimeSlider::AddCutTime(const QDateTime& begin, const QDateTime& end)
{
    // Both marks are replaced, and no signal is emitted, unlike in Drag.
    m_cut[0] = begin.toSecsSinceEpoch();
    m_cut[1] = end.toSecsSinceEpoch();
    update();
}

} // namespace KestGUIToolkit
