#include "KestGUIToolkit/TimeSlider.h"
#include <QGuiApplication>
#include <QHelpEvent>
#include <QPainter>
#include <QPushButton>
#include <QToolTip>
#include <cmath>

namespace KestGUIToolkit {

constexpr int day = 24 * 3600, shortestSpan = 120, tag = 1000;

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
    setAttribute(Qt::WA_OpaquePaintEvent); // nothing below it is painted again
    m_scroll.setInterval(40);
    connect(&m_scroll, &QTimer::timeout, this, &CTimeSlider::Scroll);
}

void CTimeSlider::setZoomBtnVisible(bool visible)
{
    m_wider->setVisible(visible);
    m_closer->setVisible(visible);
    UpdateGround();
}

void CTimeSlider::SetSpanType(int spanType)
{
    const double span = spanType == 13 ? 3600 : spanType == 14 ? 1800 : day;
    SetView(m_begin + (m_span - span) / 2, span);
    m_isChosen = false;
}

void CTimeSlider::Reset()
{
    m_first = m_last = 0;
    m_playing = m_cut[0] = m_cut[1] = -1;
    update();
}

void CTimeSlider::SetTimeRange(const QDate& begin, const QDate& end)
{
    m_first = begin.startOfDay().toSecsSinceEpoch();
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
    const bool isLeaving = IsSeen(m_playing) && !IsSeen(time);
    m_playing = time;
    if (isLeaving || (center && !m_isChosen)) SetView(double(time) - m_span / 2, m_span);
    update();
}

void CTimeSlider::SetView(double begin, double span)
{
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
    const double span = qBound<double>(shortestSpan, m_span * factor, m_last ? double(m_last - m_first) : 7 * day);
    SetView(time - part * span, span);
    m_isChosen = true;
}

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
    Zoom(std::pow(.8, event->angleDelta().y() / 120.0), event->position().x());
    event->accept();
}

void CTimeSlider::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || event->x() >= LineWidth()) return;
    m_held = Line;
    for (const Held mark : {CutBegin, CutEnd})
        if (m_cut[mark] >= 0 && std::abs(ToX(m_cut[mark]) - event->x()) <= 4) m_held = mark;
    m_playing = m_held == Line ? -1 : m_playing; // it is asked for, whatever plays
    mouseMoveEvent(event);
}

void CTimeSlider::mouseMoveEvent(QMouseEvent* event)
{
    if (m_held == Nothing) return;
    m_pointer = event->x();
    const bool isInside = 0 <= m_pointer && m_pointer < LineWidth();
    if (isInside) m_scroll.stop();
    else if (!m_scroll.isActive()) m_scroll.start();
    Follow();
}

void CTimeSlider::Follow()
{
    const qint64 time = ToTime(qBound(0, m_pointer, LineWidth() - 1));
    update();
    if (m_held == Line) {
        if (std::exchange(m_playing, time) != time) emit SignalMouseClick(time_t(time));
    } else {
        m_cut[m_held] = m_held == CutBegin ? qMin(time, m_cut[CutEnd]) : qMax(time, m_cut[CutBegin]);
        emit SignalCutTimeChanged(time_t(m_cut[CutBegin]), time_t(m_cut[CutEnd]));
    }
}

void CTimeSlider::Scroll()
{
    const int outside = m_pointer - qBound(0, m_pointer, LineWidth() - 1);
    SetView(m_begin + outside / 4.0 * m_span / LineWidth(), m_span); // the further out, the faster
    m_isChosen = true;
    Follow();
}

void CTimeSlider::mouseReleaseEvent(QMouseEvent*) { LetGo(); }

void CTimeSlider::LetGo()
{
    m_held = Nothing;
    m_scroll.stop();
}

bool CTimeSlider::event(QEvent* event)
{
    if (event->type() == QEvent::Hide) LetGo();
    if (event->type() != QEvent::ToolTip) return QWidget::event(event);
    const auto* help = static_cast<QHelpEvent*>(event);
    const QDateTime time = QDateTime::fromSecsSinceEpoch(ToTime(help->x()));
    QString name;
    for (const Segments& segments : qAsConst(m_lines))
        for (const auto& segment : segments)
            if (IsAt(segment, help->x())) name = segment.name; // the last one is on top
    QToolTip::showText(help->globalPos(), QString("%1  %2").arg(time.toString("HH:mm:ss"), name).trimmed(), this);
    return true;
}

bool CTimeSlider::IsAt(const struTimeSliderData::TimeSegmentParam& segment, double x) const
{
    const double begin = ToX(segment.begin.toSecsSinceEpoch()), end = ToX(segment.end.toSecsSinceEpoch()), mark = 3;
    return segment.type == tag ? qAbs(begin - x) <= mark : begin <= x && x < qMax(end, begin + mark);
}

void CTimeSlider::UpdateGround()
{
    m_ground = {};
    update();
}

void CTimeSlider::paintEvent(QPaintEvent*)
{
    if (m_ground.isNull()) PaintGround();
    QPainter painter(this);
    painter.drawPixmap(0, 0, m_ground);
    painter.setClipRect(0, 0, LineWidth(), height());
    for (const qint64 cut : m_cut)
        if (cut >= 0) painter.fillRect(QRectF(ToX(cut) - 1, LineTop(0) - 3, 2, height()), palette().windowText());
    if (m_playing < 0) return;

    const QString text = QDateTime::fromSecsSinceEpoch(m_playing).toString("HH:mm:ss");
    QRect area = TimeArea(m_playing, text);
    area.moveLeft(qBound(0, area.x(), LineWidth() - area.width()));
    for (const QRect& label : qAsConst(m_labels))
        if (label.intersects(area.adjusted(-6, 0, 6, 0))) painter.fillRect(label, palette().window());
    painter.setPen(palette().color(QPalette::Highlight));
    painter.drawText(area, Qt::AlignCenter, text);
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
    for (int line = 0; line < LineCount(); ++line)
        PaintLine(painter, m_lines.value(line), {0, LineTop(line), LineWidth(), LineHeight()});
}

int CTimeSlider::LineCount() const { return m_lines.isEmpty() ? 1 : m_lines.lastKey() + 1; }
int CTimeSlider::LineHeight() const { return LineCount() == 1 ? height() / 4 : height() / 3 / LineCount() - 1; }
int CTimeSlider::LineTop(int line) const { return height() - (LineCount() - line) * (LineHeight() + 1); }

QRect CTimeSlider::TimeArea(qint64 time, const QString& text) const
{
    const QFontMetrics metrics = fontMetrics();
    const int width = metrics.horizontalAdvance(text);
    return {int(ToX(time)) - width / 2, qMax(0, LineTop(0) - 3 - metrics.height()), width, metrics.height()};
}

void CTimeSlider::PaintTimes(QPainter& painter)
{
    m_labels.clear();
    const int labelDistance = 64 * height() / GetHintHeight();
    int step = day;
    for (const int seconds : {12 * 3600, 6 * 3600, 2 * 3600, 3600, 1800, 600, 300, 60, 30, 10})
        if (seconds / m_span * LineWidth() >= labelDistance) step = seconds;
    painter.setPen(palette().color(QPalette::WindowText));
    const qint64 grid = qMin(step, 900); // no time zone differs from another one by less
    for (qint64 time = qint64(m_begin) / grid * grid; double(time) < m_begin + m_span; time += grid) {
        const QTime clock = QDateTime::fromSecsSinceEpoch(time).time();
        if (clock.msecsSinceStartOfDay() / 1000 % step) continue;
        const QString text = clock.toString(step < 60 ? "HH:mm:ss" : "HH:mm");
        const QRect area = TimeArea(time, text);
        if (area.left() < 0 || area.right() >= LineWidth()) continue;
        painter.drawText(area, Qt::AlignCenter, text);
        m_labels += area;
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
        if (segment.type == tag) {
            const QBrush& bright = QGuiApplication::palette().text(); // whatever its colour: it is only a mark
            painter.fillRect(QRectF(left - 1, area.y() - 3, 2, area.height() + 3), bright);
            continue;
        }
        colour.setAlphaF(.75); // the playing time stays the brightest
        painter.fillRect(QRectF(left, area.y(), qMax(1.0, right - left), area.height()), colour);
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
    m_lines[line] += segments;
    UpdateGround();
}

void CMultiTimeSlider::AddCutTime(const QDateTime& begin, const QDateTime& end)
{
    m_cut[0] = begin.toSecsSinceEpoch();
    m_cut[1] = end.toSecsSinceEpoch();
    update();
}

} // namespace KestGUIToolkit
