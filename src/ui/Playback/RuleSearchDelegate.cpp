/*
 * Draws a line or an area over a picture and lets the mouse change it. The corners are kept as
 * fractions of the picture, so the rule survives a resize and the next Attach; pixels are worked
 * out when it is drawn or grabbed. A press runs Grab, which notes what was hit, and moves then run
 * Drag, which ends in Show: that sends the shapes out and puts the button in its place. Mouse
 * events are watched and passed on.
 */
#include "ui/Playback/RuleSearchDelegate.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/StackLevel.h"
#include <QLineF>
#include <QMouseEvent>
#include <QToolButton>

namespace KestPlayWindow {

using Delegate = CRuleSearchDelegate;

// Cut to whole pixels: 5 at a factor of 1, 7 at 1.5.
static int Grip() { return 5 * quorvex::SizeFactor(); } // pixels around corners and lines

void CRuleSearchDelegate::SetRuleType(int type)
{
    m_polygon.clear();
    // Two points are a line, four an area. The rest of the code tells them apart by this number,
    // so dragging must not add or remove a point.
    if (type == Line) m_polygon << QPointF(.25, .25) << QPointF(.75, .75);
    else m_polygon << QPointF(.25, .25) << QPointF(.25, .75) << QPointF(.75, .75) << QPointF(.75, .25);
}

bool CRuleSearchDelegate::Attach(QWidget* picture)
{
    if (!CAbstractDrawDelegate::Attach(picture)) return false;
    // Made once, as a child of the picture's parent. If that deletes it, the QPointer is null and
    // the next Attach makes another.
    if (!m_button) {
        m_button = new QToolButton(picture->parentWidget());
        m_button->setObjectName("m_pRuleSearchBtn");
        new StackLevel(m_button, StackLevel::RuleButton);
        m_button->setAttribute(Qt::WA_NativeWindow); // it lies over the picture, which is native
        const int side = 48 * quorvex::SizeFactor();
        m_button->setFixedSize(side, side);
        m_button->setIconSize({side, side});
        m_button->setIcon(QIcon(":/Kest7310/Icon/Images/Public/Icon/OstraSearchBtn.png"));
        m_button->setToolTip(tr("Search"));
        connect(m_button, &QToolButton::clicked, this, &Delegate::SignalClickedSearchBtn, Qt::QueuedConnection);
    }
    m_button->show();
    Show();
    return true;
}

void CRuleSearchDelegate::Detach()
{
    if (!IsAttached()) return;
    m_grabbed = Nothing;
    ShowButton(false);
    CAbstractDrawDelegate::Detach();
}

void CRuleSearchDelegate::Reset()
{
    m_grabbed = Nothing;
    SetRuleType(m_polygon.size() == 2 ? Line : Area);
    // Without a picture there is no size to work out pixels from; the next Attach draws the rule.
    if (m_picture) Show();
}

void CRuleSearchDelegate::ShowButton(bool isShown)
{
    if (m_button) m_button->setVisible(isShown);
}

void CRuleSearchDelegate::SetSearching(bool isSearching)
{
    if (m_button) m_button->setEnabled(!isSearching);
}

bool CRuleSearchDelegate::eventFilter(QObject* picture, QEvent* event)
{
    if (picture != m_picture) return false;
    const auto mouse = [event]() -> const QMouseEvent& { return *static_cast<QMouseEvent*>(event); };
    switch (event->type()) {
    case QEvent::MouseButtonPress:
        // Asks for all buttons that are down: the left one pressed while another is held grabs
        // nothing.
        if (mouse().buttons() == Qt::LeftButton) Grab(mouse().localPos());
        break;
    case QEvent::MouseMove:
        if (m_grabbed != Nothing) Drag(mouse().localPos());
        break;
    case QEvent::MouseButtonRelease: m_grabbed = Nothing; break;
    case QEvent::Resize: Show(); break;
    default: break;
    }
    return false;
}

QPointF CRuleSearchDelegate::ToPixels(const QPointF& point) const
{
    return {point.x() * m_picture->width(), point.y() * m_picture->height()};
}

void CRuleSearchDelegate::Grab(const QPointF& place)
{
    const auto isNear = [&](const QPointF& point) { return QLineF(ToPixels(point), place).length() < Grip(); };
    const auto corner = std::find_if(m_polygon.begin(), m_polygon.end(), isNear);
    const auto isOnLine = [&] {
        const QPointF begin = ToPixels(m_polygon[0]), end = ToPixels(m_polygon[1]);
        // The product with a vector of length 1 across the line is the distance from it, though
        // from the endless line. The two lengths below keep to the part between the ends: on a
        // line from (0,0) to (100,0), (50,3) is a hit with a grip of 5, while (120,3) is 120 away
        // from the beginning and is not.
        const QLineF line(begin, end), across = line.normalVector().unitVector();
        const QPointF way = place - begin;
        const bool isBeside = qAbs(QPointF::dotProduct(way, across.p2() - across.p1())) < Grip();
        return isBeside && QLineF(begin, place).length() < line.length() && QLineF(end, place).length() < line.length();
    };
    const QPointF part(place.x() / m_picture->width(), place.y() / m_picture->height());
    // Corners go first, so that one can be taken although it also touches the whole. Their numbers
    // start at 0, clear of the negative values of Grabbed.
    if (corner != m_polygon.end()) m_grabbed = int(corner - m_polygon.begin());
    else if (m_polygon.size() == 2 ? isOnLine() : m_polygon.containsPoint(part, Qt::WindingFill)) m_grabbed = Whole;
    m_grabbedPolygon = m_polygon;
    m_from = place;
}

void CRuleSearchDelegate::Drag(const QPointF& place)
{
    const double width = m_picture->width(), height = m_picture->height();
    if (m_grabbed == Whole) {
        // The way is measured from the press and applied to the shape as it was then, so a shape
        // held at an edge is under the mouse again when that comes back. An area from .25 to .75
        // can move by .25 either way: 200 pixels in a picture 400 wide would be .5, and are held
        // at .25.
        const QRectF bounds = m_grabbedPolygon.boundingRect();
        m_polygon =
            m_grabbedPolygon.translated(qBound(-bounds.left(), (place.x() - m_from.x()) / width, 1 - bounds.right()),
                qBound(-bounds.top(), (place.y() - m_from.y()) / height, 1 - bounds.bottom()));
    } else {
        m_polygon[m_grabbed] = {qBound(0., place.x() / width, 1.), qBound(0., place.y() / height, 1.)};
    }
    Show();
}

void CRuleSearchDelegate::Show()
{
    const bool isLine = m_polygon.size() == 2;
    Mediora::Sharp rule;
    rule.kind = isLine ? LineShape : PolygonShape;
    rule.color = isLine ? 0x0000C0FF : 0x0000FF00; // orange, green
    rule.lineWidth = 3;
    Shapes shapes;
    const int grip = Grip();
    for (const QPointF& point : qAsConst(m_polygon)) {
        const QPoint corner(int(ToPixels(point).x()), int(ToPixels(point).y()));
        rule.points.emplace_back(corner.x(), corner.y());
        Mediora::Sharp handle;
        handle.kind = EllipseShape;
        handle.color = rule.color;
        handle.points = {{corner.x() - grip, corner.y() - grip}, {corner.x() + grip, corner.y() + grip}};
        shapes += handle;
    }
    // The rule gets its points in the loop that makes the handles, and goes ahead of them in the
    // list once it is complete.
    shapes.prepend(rule);
    emit SignalDrawDigitalZoom(shapes);
    PlaceButton();
}

void CRuleSearchDelegate::PlaceButton() // beside the corner that is furthest to the right
{
    if (!m_button) return;
    const auto isLeft = [](const QPointF& a, const QPointF& b) { return a.x() < b.x(); };
    const QPoint corner = ToPixels(*std::max_element(m_polygon.begin(), m_polygon.end(), isLeft)).toPoint();
    const int grip = Grip();
    // Keeps the button inside the picture: with a width of 400, a button of 48 and a grip of 5 its
    // left side stops at 347, so a corner at 380 has it there and not at 385.
    const QSize room = m_picture->size() - m_button->size() - QSize(grip, grip);
    m_button->move(m_picture->pos() + QPoint(qMin(corner.x() + grip, room.width()), qMin(corner.y(), room.height())));
}

} // namespace KestPlayWindow
