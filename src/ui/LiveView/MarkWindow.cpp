/*
 * Paints the marks that are on as a row of cells, from the right edge to the left, and shapes the
 * window to these cells. A change of state, alarm text, size or visibility ends in Update(), which
 * resizes, shapes and repaints the window and sets its tool tip. Each() alone decides where a mark
 * lies, so shape, tool tip, hit test and painting agree. It counts from the window's width, so the
 * window must have its new size before Each() is called.
 */
#include "ui/LiveView/MarkWindow.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/WindowShape.h"
#include <QCoreApplication>
#include <QFontMetrics>
#include <QPainter>
#include <algorithm>

// Indexed by Kind, so the rows keep the order of the enum. The alarm has no text until SetAlarm()
// gives it one, and its sign here also serves types that alarmSigns does not list.
static const struct {
    const char *context, *text, *sign;
} kinds[] = {{"CCameraRecordStateBar", "Recording", "device_record"}, {"", "", "AlarmState_sli"},
    {"CCameraAudioAlarmStateBar", "Kest-7310_Client.f4e65cb5a92f4a89aa04825c1e40681a.msg", "AudioAlarm"},
    {"CCameraLightAlarmStateBar", "Kest-7310_Client.c89206fe6dfb43afa0b44c6f7edc681e.msg", "LightAlarm"}};

// Both ends of a range belong to it: 100102 lies in 100101 to 100104 and gets target_alarm, while
// 5 lies in none and gets the sign from kinds.
static const struct {
    int first, last; // types; a host may mark some that no alarm here has
    const char* sign;
} alarmSigns[] = {{3, 3, "motion_alarm"}, {1103, 1104, "perimeter_alarm"}, {100001, 100004, "perimeter_alarm"},
    {100101, 100104, "target_alarm"}, {100110, 100110, "target_alarm"}, {100112, 100112, "target_alarm"},
    {100114, 100114, "target_alarm"}, {100501, 100501, "target_alarm"}, {100503, 100504, "target_alarm"},
    {100509, 100509, "target_alarm"}, {201092, 201092, "perimeter_alarm"}, {205003, 205004, "perimeter_alarm"},
    {205015, 205016, "perimeter_alarm"}, {209022, 209024, "perimeter_alarm"}, {209026, 209026, "perimeter_alarm"},
    {209037, 209037, "perimeter_alarm"}, {209500, 209503, "perimeter_alarm"}};

static QIcon GetSign(const char* name)
{
    return KestPlayWindow::FindIcon(QString(":/Kest7310/Icon/Images/Public/Icon/%1.svg").arg(name));
}

// The letters shrink with the sign: a size of 24 gives 13 pixels, 16 gives 8.
static QFont GetFont(int size)
{
    QFont font("Roboto");
    font.setPixelSize(size * 13 / 24);
    return font;
}

MarkWindow::MarkWindow(QWidget* parent)
    : QWidget(parent, Qt::Tool | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus)
{
    setAttribute(Qt::WA_ShowWithoutActivating);
    setAttribute(Qt::WA_AlwaysShowToolTips); // its window is never the active one
    for (size_t kind = 0; kind < m_marks.size(); ++kind)
        m_marks[kind] = {GetSign(kinds[kind].sign), QCoreApplication::translate(kinds[kind].context, kinds[kind].text)};
    Update();
}

// The kind comes as a plain int and becomes an index, so others are ignored.
void MarkWindow::SetState(int kind, bool isOn)
{
    if (kind < Recording || kind > Light) return;
    if (std::exchange(m_marks[size_t(kind)].isOn, isOn) != isOn) Update();
}

// Changes sign and text only; whether the alarm is seen is up to SetState().
void MarkWindow::SetAlarm(int type, const QString& text)
{
    const auto* sign = std::find_if(std::begin(alarmSigns), std::end(alarmSigns),
        [type](const auto& signs) { return type >= signs.first && type <= signs.last; });
    m_marks[Alarm].sign = GetSign(sign == std::end(alarmSigns) ? kinds[Alarm].sign : sign->sign);
    m_marks[Alarm].text = KestPlayWindow::PlainText(text);
    Update();
}

bool MarkWindow::IsAnyActive() const
{
    return std::any_of(m_marks.begin(), m_marks.end(), [](const Mark& mark) { return mark.isOn; });
}

// The mark must be the element of m_marks and no copy, as IsWritten() knows the recording by its
// address. At size 24 a written mark takes 37 pixels and its text, any other 24.
int MarkWindow::FindWidth(const Mark& mark, int size, bool showText) const
{
    if (!IsWritten(mark, showText) || mark.text.isEmpty()) return size;
    return size * 37 / 24 + QFontMetrics(GetFont(size)).horizontalAdvance(mark.text);
}

static const int gap = 3;

QSize MarkWindow::FindSize(int size, bool showText) const
{
    // Starts one gap below zero, as n marks have n - 1 gaps: two bare signs of 24 give -3 + 27 +
    // 27 = 51. With no mark on, the width becomes 1.
    int width = -gap;
    for (const Mark& mark : m_marks)
        if (mark.isOn) width += gap + FindWidth(mark, size, showText);
    return {qMax(1, width), size};
}

template <class Use> void MarkWindow::Each(const Use& use) const
{
    // In a width of 51 the first bare sign gets x = 27, the next one x = 0.
    int right = width();
    for (const Mark& mark : m_marks) {
        if (!mark.isOn) continue;
        const int width = FindWidth(mark, m_size, m_showText);
        use(mark, QRect(right - width, 0, width, m_size));
        right -= width + gap;
    }
}

void MarkWindow::SetIconSize(int size, bool showText)
{
    if (size == m_size && showText == m_showText) return;
    m_size = size;
    m_showText = showText;
    Update();
}

void MarkWindow::SetSeen(bool isSeen)
{
    if (std::exchange(m_isSeen, isSeen) != isSeen) Update();
}

void MarkWindow::Update()
{
    resize(FindSize(m_size, m_showText));
    std::vector<QRect> seen;
    if (m_isSeen) Each([&](const Mark&, const QRect& place) { seen.push_back(place); });
    KestPlayWindow::SetShape(this, seen, m_size / 2);
    setUpdatesEnabled(!seen.empty());               // else each play window has a picture of nothing painted
    const QString text = FindText(rect().center()); // of a mark that is alone
    setToolTip(text);
    repaint(); // at once: what is uncovered shows anything until then
}

QString MarkWindow::FindText(const QPoint& point) const
{
    QString text;
    Each([&](const Mark& mark, const QRect& place) {
        if (m_isSeen && place.contains(point)) text = mark.text;
    });
    return text;
}

void MarkWindow::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setFont(GetFont(m_size));
    painter.fillRect(rect(), QColor(12, 14, 17)); // it must be seen on any picture
    // At size 24 the sign has 17 pixels and an edge of 3. In a written cell it starts at 6 and the
    // text at 27, which leaves 10 of the 37 behind the text.
    const int sign = m_size * 17 / 24, edge = (m_size - sign) / 2;
    Each([&](const Mark& mark, const QRect& place) {
        painter.setPen(Qt::white);
        if (&mark == &m_marks[Alarm])
            painter.drawRoundedRect(QRectF(place).adjusted(0.5, 0.5, -0.5, -0.5), m_size / 2., m_size / 2.);
        // FindWidth() gives more than m_size only to a cell with text, so the width tells it.
        const bool isWritten = place.width() > m_size;
        mark.sign.paint(&painter, place.x() + edge * (isWritten ? 2 : 1), edge, sign, sign);
        if (isWritten)
            painter.drawText(place.adjusted(m_size * 27 / 24, 0, 0, 0), Qt::AlignLeft | Qt::AlignVCenter, mark.text);
    });
}
