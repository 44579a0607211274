/*
 * Draws a round pad of eight directions around a centre button and tells by signals what is
 * pressed and released. The shapes are fixed in units around the middle; FindSection brings the
 * mouse into these units, and paintEvent scales them to the widget. Mouse events change the states
 * of the sections, which choose the colours at the next painting. A pressed direction is kept in
 * m_pressed, and until it is let go Hover changes nothing. The centre is never kept there: its
 * checked state comes from outside through SetSectionChecked.
 */
#include "ui/PTZ/PTZCloud.h"
#include "PlayWindow/ActionSet.h"
#include <QMouseEvent>
#include <QPainter>
#include <QToolTip>
#include <cmath>

// Everything is drawn around the middle of a pad of this size, then scaled.
static constexpr double whole = 136, outer = 58, inner = 27, centre = 16, halfBand = 19;

static QPainterPath Disc(double radius)
{
    QPainterPath path;
    path.addEllipse(QPointF(), radius, radius);
    return path;
}

static QPainterPath SectionPath(int section) // the ring in a grid of three by three
{
    if (section == CPTZCloud::Center) return Disc(centre);
    // Sections count from 1, row by row. Section 6 has column 2 and row 1, thus x from 19 to 58
    // and y from -19 to 19; what the ring between 27 and 58 has in that cell is the right arm.
    const double edges[] = {-outer, -halfBand, halfBand, outer};
    const int column = (section - 1) % 3, row = (section - 1) / 3;
    QPainterPath cell;
    cell.addRect(QRectF(QPointF(edges[column], edges[row]), QPointF(edges[column + 1], edges[row + 1])));
    return Disc(outer).subtracted(Disc(inner)).intersected(cell);
}

CPathWithStatus::CPathWithStatus(QWidget* parent, const char* name, const QPainterPath& shape)
    : QWidget(parent), path(shape)
{
    setObjectName(name);
    // Holds a shape, its state and its colours, but takes no room, so it covers nothing of the
    // pad.
    setFixedSize(0, 0);
}

QColor CPathWithStatus::GetColor() const
{
    // Indexed by the state, so the colours have to keep the order of its values.
    const QColor colours[] = {m_colorNormal, m_colorHover, m_colorPress, m_colorCheck, m_colorDisable};
    return colours[state];
}

CPTZCloud::CPTZCloud(QWidget* parent)
    : QFrame(parent), m_xorPath(new CPathWithStatus(this, "m_xorPath", Disc(whole / 2).subtracted(Disc(outer)))),
      m_circle3Path(new CPathWithStatus(this, "m_circle3Path", Disc(inner))),
      m_circle4Path(new CPathWithStatus(this, "m_circle4Path", Disc(centre)))
{
    // numbered clockwise from the top
    const char* const names[] = {"section8", "section1", "section2", "section7", "sectionCenter", "section3",
        "section6", "section5", "section4"};
    for (int section = TopLeft; section <= BottomRight; ++section)
        m_sections[size_t(section - 1)] = new CPathWithStatus(this, names[section - 1], SectionPath(section));
    // Without it, moves would come only while a button is down, and nothing would show under a
    // mere pointer.
    setMouseTracking(true);
}

void CPTZCloud::SetSectionChecked(int section, bool checked)
{
    if (section < TopLeft || section > BottomRight) return;
    Section(section)->state = checked ? CPathWithStatus::Checked : CPathWithStatus::Normal;
    update();
}

void CPTZCloud::SetSectionsEnabled(const std::vector<int>& sections, bool enabled)
{
    // The former state is overwritten, so enabling a checked section also unchecks it.
    for (const int section : sections)
        if (section >= TopLeft && section <= BottomRight)
            Section(section)->state = enabled ? CPathWithStatus::Normal : CPathWithStatus::Disabled;
    update();
}

int CPTZCloud::FindSection(QPointF place) const
{
    // Reverses the scaling of paintEvent. On a pad 272 wide and high, the place (220, 136) lies 84
    // right of the middle, which gives 42 units and so section 6.
    const QPointF point = (place - QRectF(rect()).center()) * whole / width();
    for (int section = TopLeft; section <= BottomRight; ++section)
        if (Section(section)->state != CPathWithStatus::Disabled && Section(section)->path.contains(point))
            return section;
    // No section has the number 0, so callers can test the result like a flag. The gap between the
    // centre and the ring ends here too, as do disabled sections.
    return 0;
}

void CPTZCloud::LetGo()
{
    // Has to come before Hover, which returns at once while something is pressed. No release is
    // signalled here.
    m_pressed = 0;
    // A place outside the pad, where no section is found, so no section is left hovered.
    Hover({-1, -1});
}

bool CPTZCloud::event(QEvent* event)
{
    if (!isEnabled()) return QFrame::event(event);
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    // The second press of a quick pair comes as a double click and has to count as a press as
    // well.
    case QEvent::MouseButtonDblClick: OnMousePress(static_cast<QMouseEvent*>(event)); return true;
    case QEvent::MouseButtonRelease: OnMouseRelease(static_cast<QMouseEvent*>(event)); return true;
    case QEvent::MouseMove: Hover(static_cast<QMouseEvent*>(event)->localPos()); return true;
    // Entering and leaving also go on to QFrame, unlike the mouse events above, which end here.
    case QEvent::Enter: Hover(static_cast<QEnterEvent*>(event)->localPos()); break;
    case QEvent::Leave: Hover({-1, -1}); break;
    case QEvent::ToolTip: // below the pad, which it would cover
        QToolTip::showText(mapToGlobal({0, height() - 16}), toolTip(), this);
        return true;
    default: break;
    }
    return QFrame::event(event);
}

void CPTZCloud::OnMousePress(QMouseEvent* event)
{
    const int section = event->button() == Qt::LeftButton ? FindSection(event->localPos()) : 0;
    if (!section) return;
    if (section == Center) { // it turns when the camera has answered
        // The state is only read: a checked centre asks to stop, any other to start. As m_pressed
        // stays 0, letting the button go signals nothing more.
        if (Section(Center)->state == CPathWithStatus::Checked) emit signalReleaseSection(event, Center);
        else emit signalPressSection(event, Center);
        return;
    }
    m_pressed = section;
    Section(section)->state = CPathWithStatus::Pressed;
    update();
    emit signalPressSection(event, section);
}

void CPTZCloud::OnMouseRelease(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || !m_pressed) return;
    // Cleared first, so that Hover works again. The signal names the section that was pressed,
    // even if the pointer has left it since.
    const int section = std::exchange(m_pressed, 0);
    Hover(event->localPos());
    emit signalReleaseSection(event, section);
}

void CPTZCloud::Hover(QPointF place)
{
    if (m_pressed) return;
    const int found = FindSection(place);
    // Sections that aren't free keep their state; the others are reset before the one under the
    // pointer is marked, so at most one of them is hovered.
    for (CPathWithStatus* section : m_sections)
        if (section->IsFree()) section->state = CPathWithStatus::Normal;
    if (found && Section(found)->IsFree()) Section(found)->state = CPathWithStatus::Hover;
    SetHoverSection(found);
    update();
}

void CPTZCloud::SetHoverSection(int section)
{
    // Indexed by the section's number, hence the empty first entry. The centre's text depends on
    // whether it is checked now.
    const QString tips[] = {{}, tr("LeftUp"), tr("TurnUp"), tr("TurnUpToTheRight"), tr("TurningToTheLeft"),
        Section(Center)->state == CPathWithStatus::Checked ? tr("StopAudoRotation") : tr("StartAutoRotation"),
        tr("ToTheRightTurn"), tr("LeftDown"), tr("TurnDown"), tr("TurnDownToTheRight")};
    setToolTip(section < TopLeft || section > BottomRight ? QString() : tips[section]);
}

// As if light came from above: a disc darkens what is below it, and its upper edge the disc itself.
static void PaintShadows(QPainter& painter, double radius, const QColor& within, const QColor& below)
{
    if (!within.isValid() && !below.isValid()) return;
    painter.setOpacity(1 / 3.);
    // The crescents overlap at the edge of the disc: an opaque colour covers about 70 percent
    // there, as 1 - (2/3)³, and fades to a third at the far side.
    for (const double depth : {1., 2., 3.}) { // softly
        const QPainterPath disc = Disc(radius), lower = disc.translated(0, depth);
        if (within.isValid()) painter.fillPath(disc.subtracted(lower), within);
        if (below.isValid()) painter.fillPath(lower.subtracted(disc), below);
    }
    painter.setOpacity(1);
}

void CPTZCloud::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(QRectF(rect()).center());
    const double scale = width() / whole;
    painter.scale(scale, scale);
    const auto fill = [&](const CPathWithStatus* shape) { painter.fillPath(shape->path, shape->GetColor()); };

    painter.fillPath(Disc(outer), m_circle3Path->GetColor()); // the directions lie on it
    fill(m_xorPath);
    fill(m_circle3Path);
    fill(m_circle4Path);
    for (const CPathWithStatus* section : m_sections) {
        // A normal section is not filled, so the disc painted before shows through.
        if (section->state != CPathWithStatus::Normal) fill(section);
        if (section->state != CPathWithStatus::Hover && section->state != CPathWithStatus::Pressed) continue;
        painter.save();
        // The pen is 4 wide and centred on the circle; the clip keeps its inner half within this
        // section, so from radius 56 to 58 for a direction.
        painter.setClipPath(section->path);
        painter.strokePath(Disc(section == Section(Center) ? centre : outer), QPen(section->m_colorForePress, 4));
        painter.restore();
    }

    PaintShadows(painter, outer, m_colorCircle2InnerShadow, m_colorCircle2OuterShadow);
    PaintShadows(painter, inner, m_colorCircle3InnerShadow, m_colorCircle3OuterShadow);

    painter.setPen(m_colorCuttingLine);
    const double outerEnd = std::sqrt(outer * outer - halfBand * halfBand),
                 innerEnd = std::sqrt(inner * inner - halfBand * halfBand);
    for (const double side : {-halfBand, halfBand})
        for (const double way : {-1., 1.}) {
            painter.drawLine(QPointF(way * innerEnd, side), QPointF(way * outerEnd, side));
            painter.drawLine(QPointF(side, way * innerEnd), QPointF(side, way * outerEnd));
        }

    // Only the pictures drawn from here on are faded; the shapes are already painted.
    if (!isEnabled()) painter.setOpacity(.35);
    const auto draw = [&](const char* name, QPoint middle, int width) {
        const QString path = ":/Kest7310/PTZ/Images/Public/Component/PTZ/%1.svg";
        // Asked for in the size it has on the widget: 24 units at scale 2 need 48 pixels, else the
        // painter would have to enlarge a smaller picture.
        const QPixmap picture = KestPlayWindow::FindIcon(path.arg(name)).pixmap(int(std::lround(width * scale)));
        painter.drawPixmap(QRect(middle - QPoint(width, width) / 2, QSize(width, width)), picture);
    };
    draw("Middle", {}, 24);
    for (const QPoint corner : {QPoint(-33, -33), QPoint(33, -33), QPoint(33, 33), QPoint(-33, 33)})
        draw("Bottom", corner, 4);
    draw("PtzUp", {0, -43}, 24);
    draw("PtzRight", {43, 0}, 24);
    draw("PtzDown", {0, 43}, 24);
    draw("PtzLeft", {-43, 0}, 24);
}
