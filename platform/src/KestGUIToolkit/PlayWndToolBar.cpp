/*
 * Lays out widgets in a left and a right group and moves what doesn't fit into a small window,
 * which a button with dots opens. Adding, removing, resizing, showing or hiding a widget ends in
 * LayoutAll, which works from m_sides and the widgets' hidden flags and makes the bar or the small
 * window their parent. It does nothing while the bar is invisible; the Show event makes up for
 * that.
 */
#include "KestGUIToolkit/PlayWndToolBar.h"
#include "KestGUIToolkit/Action.h"
#include "KestGUIToolkit/Windows.h"
#include <QCursor>
#include <QEvent>

namespace KestGUIToolkit {

constexpr int gap = 4;

static int WidthOf(const QList<QWidget*>& widgets) // with a gap behind each
{
    int width = 0;
    for (const QWidget* widget : widgets) width += widget->width() + gap;
    return width;
}

static void Place(const QList<QWidget*>& widgets, QWidget* parent, int x)
{
    for (QWidget* widget : widgets) {
        // setParent hides a widget, so it is shown again; otherwise the next call of Shown would
        // leave it out.
        if (widget->parentWidget() != parent) {
            widget->setParent(parent);
            widget->show();
        }
        widget->move(x, (parent->height() - widget->height()) / 2);
        x += widget->width() + gap;
    }
}

CPlayWndToolBar::CPlayWndToolBar(QWidget* parent)
    : QFrame(parent),
      m_pExtendWidget(new QFrame(this, Qt::Tool | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus)),
      m_dots(new QToolButton(this))
{
    m_dots->setObjectName("m_pExtendBtn");
    m_dots->setText("\u2026");
    m_dots->setFixedSize(25, 24);
    connect(m_dots, &QToolButton::clicked, this, &CPlayWndToolBar::ToggleExtension);
    m_pExtendWidget->setObjectName("m_pExtendWidget");
    m_pExtendWidget->setAttribute(Qt::WA_ShowWithoutActivating);
    m_pExtendWidget->installEventFilter(this);
}

CPlayWndToolBar::~CPlayWndToolBar()
{
    for (const auto& widgets : m_sides)
        for (QWidget* widget : widgets) widget->disconnect(this); // they die after this
}

void CPlayWndToolBar::AddWidgets(int side, const QList<QWidget*>& widgets)
{
    for (QWidget* widget : widgets) {
        if (m_sides[0].contains(widget) || m_sides[1].contains(widget)) continue;
        m_sides[side].append(widget);
        const auto* button = qobject_cast<QToolButton*>(widget);
        const CAction* action = button ? CAction::Find(button) : nullptr;
        widget->setVisible(!action || action->isVisible());
        widget->installEventFilter(this);
        connect(widget, &QObject::destroyed, this, [this, widget] {
            for (auto& widgets : m_sides) widgets.removeAll(widget);
            LayoutAll();
        });
    }
    LayoutAll();
}

void CPlayWndToolBar::DeleteWidgets(const QList<QWidget*>& widgets)
{
    // The copy keeps the loop steady if the argument is one of the lists in m_sides, which
    // removeAll changes.
    for (QWidget* widget : QList<QWidget*>(widgets)) {
        if (m_sides[0].removeAll(widget) + m_sides[1].removeAll(widget) == 0) continue;
        disconnect(widget, &QObject::destroyed, this, nullptr);
        widget->hide();
    }
    LayoutAll();
}

QList<QWidget*> CPlayWndToolBar::Shown(int side) const
{
    // isHidden is asked, not isVisible: a widget in the closed small window is invisible without
    // being hidden itself.
    QList<QWidget*> shown;
    for (QWidget* widget : m_sides[side])
        if (!widget->isHidden()) shown.append(widget);
    return shown;
}

void CPlayWndToolBar::LayoutAll()
{
    // It is laid out when it is shown. A window that dies has hidden it before, and must not give its buttons new
    // parents.
    if (m_isLayingOut || !isVisible()) return;
    // Place may show widgets, and their events come back here through eventFilter; the flag stops
    // that recursion.
    m_isLayingOut = true;
    for (auto* button : findChildren<QToolButton*>(QString(), Qt::FindDirectChildrenOnly)) {
        if (button == m_dots || m_sides[0].contains(button) || m_sides[1].contains(button)) continue;
        button->installEventFilter(this);
        button->hide();
    }

    QList<QWidget*> left = Shown(0), right = Shown(1), behind;
    // WidthOf counts a gap behind the last widget too, which needs no room: groups of 68 and 34
    // fit into 98.
    const bool fits = WidthOf(left) + WidthOf(right) - gap <= width();
    // If all fits, the loops below take nothing. Otherwise the right group gives up its first
    // widgets, then the left one its last: A B C and D E may become A B, with C D E behind, still
    // in order.
    const int room = fits ? width() + gap : width() - m_dots->width();
    while (WidthOf(left) + WidthOf(right) > room && !right.isEmpty()) behind.append(right.takeFirst());
    while (WidthOf(left) > room && !left.isEmpty()) behind.prepend(left.takeLast());

    Place(left, this, 0);
    Place(right, this, width() - WidthOf(right) + gap);
    m_dots->setVisible(!behind.isEmpty());
    m_dots->move(width() - WidthOf(right) - m_dots->width(), 0);
    // One gap in front and one behind each widget: two of 30 need 2 * 34 + 4 = 72. The window is
    // resized before Place, which centres by its parent's height.
    m_behind = {WidthOf(behind) + gap, height() + 2 * gap};
    if (behind.isEmpty()) m_pExtendWidget->hide();
    else m_pExtendWidget->resize(m_behind);
    Place(behind, m_pExtendWidget, gap);
    m_isLayingOut = false;
}

void CPlayWndToolBar::ToggleExtension()
{
    if (m_pExtendWidget->isVisible()) return m_pExtendWidget->hide();
    QRect place({}, m_behind); // its own size may be an earlier one, of which the screen has told late
    // The lower right corner meets the upper right one of the dots, so the window opens above
    // them.
    place.moveBottomRight(m_dots->mapToGlobal(QPoint(m_dots->width(), 0)));
    place.moveLeft(qMax(place.left(), mapToGlobal({}).x())); // over its own picture
    m_pExtendWidget->setGeometry(GetAvailableGeometry(place, this));
    m_pExtendWidget->show();
}

bool CPlayWndToolBar::IsMouseEnterExtend() const
{
    return m_pExtendWidget->isVisible() && m_pExtendWidget->geometry().contains(QCursor::pos());
}

bool CPlayWndToolBar::event(QEvent* event)
{
    if (event->type() == QEvent::Resize || event->type() == QEvent::Show) LayoutAll();
    if (event->type() == QEvent::Hide) m_pExtendWidget->hide();
    return QFrame::event(event);
}

bool CPlayWndToolBar::eventFilter(QObject* watched, QEvent* event)
{
    const auto type = event->type();
    if (watched == m_pExtendWidget) {
        // While m_bPopupOpen is set, the pointer may leave the small window without closing it.
        if (type == QEvent::Leave && !m_bPopupOpen) {
            m_pExtendWidget->hide();
            emit signalHideToolBarAndTopWidget();
        }
    } else if (type == QEvent::ShowToParent || type == QEvent::HideToParent || type == QEvent::Resize) {
        LayoutAll();
    }
    return QFrame::eventFilter(watched, event);
}

} // namespace KestGUIToolkit
