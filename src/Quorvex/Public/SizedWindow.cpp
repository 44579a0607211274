/*
 * Sizes, places and stacks frameless dialogs over a dashboard. A derived class calls SetFrame
 * before FitTo, which needs the button and the layout stored there, and FitTo before the window is
 * shown, as the search for a place relies on the screen size. Showing leads through TakePlace to
 * FindPlace, which weighs what a place would cover. Each activation raises the window with those
 * it has opened and renews the event filters through which Escape finds the topmost one.
 */
#include "Quorvex/Public/SizedWindow.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/WindowShape.h"
#include <QCoreApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QLayout>
#include <QPushButton>
#include <QScreen>
#include <QWindow>
#include <array>
#include <climits>

namespace quorvex {

SizedWindow::SizedWindow(QWidget* parent, double width, double height)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_width(width), m_height(height)
{
    KestPlayWindow::RoundCorners(this);
    setAttribute(Qt::WA_DeleteOnClose);
    // The parent must not be null: it receives this signal, and the search for a place later
    // starts from it.
    connect(this, &QDialog::finished, parent, &QWidget::activateWindow); // a window manager may be missing
}

void SizedWindow::SetFrame(QPushButton* close, QLayout* room)
{
    m_close = close;
    m_room = room;
    SizeRoom(this);
    connect(close, &QPushButton::clicked, this, &QWidget::close);
    for (QLabel* label : findChildren<QLabel*>()) label->setTextFormat(Qt::PlainText); // devices write on them
}

void SizedWindow::FitTo(QSize screen)
{
    m_screenSize = screen;
    // A screen 1920 pixels wide gives margins of 36, 29 and 34 and a close button of 24, which is
    // also its smallest size.
    setFixedSize(int(m_width * screen.width()), int(m_height * screen.height()));
    const int side = screen.width() / 52, top = screen.width() / 66, bottom = screen.width() / 56;
    m_room->setContentsMargins(side, top, side, bottom);
    const int button = qMax(24, screen.width() / 80);
    m_close->setFixedSize(button, button);
    m_close->setToolTip(Translate("Close")); // not before: a base may have set up the form
}

// Areas that overlap each other count twice. One that does not meet the window, or was never set,
// adds 0, since the intersection is then an empty rectangle.
static int CountCovered(const QRect& window, const std::vector<QRect>& areas) // pixels
{
    int covered = 0;
    for (const QRect& area : areas) {
        const QSize size = area.intersected(window).size();
        covered += size.width() * size.height();
    }
    return covered;
}

// Measured from the close button, so it is right only once the layout has put that button in its
// place.
int SizedWindow::HeadHeight() const { return m_close->mapTo(this, m_close->rect().bottomLeft()).y() + 8; }

// Climbs from opener to opener until the parent is no SizedWindow. That parent counts as the
// dashboard, and the area kept free is read from the first window on behalf of the whole chain.
const SizedWindow* SizedWindow::FindFirst() const
{
    const SizedWindow* first = this;
    while (const auto* opener = qobject_cast<const SizedWindow*>(first->parentWidget())) first = opener;
    return first;
}

// Tries each pairing of a column with a row and takes the one that does the least harm. Candidates
// are the middle, the left and right edges of the screen, and the places that touch an area to be
// spared. An area from x 700, 500 wide, offers a window of 600 the columns 100 and 1200.
QPoint SizedWindow::FindPlace(const QWidget& window) const
{
    const SizedWindow* first = FindFirst();
    const QWidget* dashboard = first->parentWidget();
    const int gap = m_screenSize.width() / 64;
    std::vector<QRect> windows, titles;
    for (const SizedWindow* other : dashboard->findChildren<SizedWindow*>()) {
        const bool isOpener = other == window.parentWidget(); // it may be covered
        if (other == &window || isOpener || !other->isVisible()) continue;
        // Widened on both sides, so that a window touching this area still keeps a gap: 30 pixels
        // on a screen 1920 wide.
        windows.push_back(other->geometry().adjusted(-gap, 0, gap, 0));
        // Only the left half of the head counts as the title.
        titles.emplace_back(other->pos(), QSize(other->width() / 2, other->HeadHeight()));
    }
    const std::vector<QRect> spared[] = {titles, windows, {first->m_keptFree}}; // what matters most comes first

    const QRect screen(dashboard->screen()->geometry().topLeft(), m_screenSize);
    const QPoint middle = screen.center() - window.rect().center();
    // The best place is in the middle, or touches an edge. Sideways is better than into a corner.
    std::vector<int> columns{middle.x(), screen.x(), screen.x() + screen.width() - window.width()}, rows{middle.y()};
    for (const std::vector<QRect>& areas : spared)
        for (const QRect& area : areas) {
            columns.insert(columns.end(), {area.x() - window.width(), area.x() + area.width()});
            rows.insert(rows.end(), {area.y() - window.height(), area.y() + area.height()});
        }
    // Arrays compare element by element: one pixel of a covered title outweighs any area of
    // covered windows, and the distance from the middle decides only between equals. INT_MAX loses
    // to any candidate, so the middle remains if none fits on the screen.
    std::pair<std::array<int, 4>, QPoint> best{{INT_MAX}, middle}; // with the harm that it does
    for (const int x : columns)
        for (const int y : rows) {
            const QRect place({x, y}, window.size());
            if (!screen.contains(place)) continue;
            const std::array<int, 4> harm{CountCovered(place, spared[0]), CountCovered(place, spared[1]),
                CountCovered(place, spared[2]), (place.topLeft() - middle).manhattanLength()};
            if (harm < best.first) best = {harm, place.topLeft()};
        }
    return best.second;
}

void SizedWindow::TakePlace()
{
    // The search runs again if the other window steps aside, since its new position offers other
    // columns.
    QPoint place = FindPlace(*this);
    QList<SizedWindow*> others;
    // Only the first window of a chain may push another aside, and only one that the dashboard has
    // opened directly.
    if (FindFirst() == this)
        for (auto* other : parentWidget()->findChildren<SizedWindow*>(QString(), Qt::FindDirectChildrenOnly))
            if (other != this && other->isVisible()) others += other;
    SizedWindow* other = others.size() == 1 ? others[0] : nullptr;
    // A window that the user has dragged stays where it is, and so does one that is not in the
    // way.
    if (other && !other->m_isPlacedByUser && other->geometry().intersects({place, size()})) {
        other->move(screen()->geometry().x() + m_screenSize.width() / 64, other->y());
        place = FindPlace(*this);
    }
    move(place); // once: before the window is on the screen, a second move would be lost
}

QPoint SizedWindow::FindPlaceAbove(const QWidget& window) const
{
    QRect room(screen()->geometry().topLeft(), m_screenSize);
    const QRect kept = FindFirst()->m_keptFree;
    // If the window fits to the left of the area kept free, the room ends there. With that area
    // from x 1400 on a screen starting at 0, a window of 600 goes no further right than 800.
    if (kept.x() - room.x() >= window.width()) room.setRight(kept.x() - 1);
    const QPoint place = geometry().center() - window.rect().center();
    const QPoint last = room.bottomRight() - window.rect().bottomRight();
    // The lower bound is applied last, so a window larger than the room keeps its top left corner
    // in it.
    return {qMax(room.x(), qMin(place.x(), last.x())), qMax(room.y(), qMin(place.y(), last.y()))};
}

QString SizedWindow::Translate(const char* key) const
{
    return QCoreApplication::translate(metaObject()->className(), key);
}

void SizedWindow::showEvent(QShowEvent* event)
{
    // Qt sets this attribute with the first move, so a window that was given a position, or is
    // shown again, keeps it.
    if (!testAttribute(Qt::WA_Moved)) TakePlace();
    if (!focusWidget()) setFocus(); // else the close button has it, and Enter closes
    QDialog::showEvent(event);
    activateWindow();
}

bool SizedWindow::event(QEvent* event)
{
    // Done before the base class handles the event, on each activation, because the order of the
    // windows may have changed since the last one.
    if (event->type() == QEvent::WindowActivate) ComeToTop();
    return QDialog::event(event);
}

// Without a window manager, nobody else raises the window. The last filter is the first one to see a key.
void SizedWindow::ComeToTop()
{
    raise();
    // Installing a filter again moves it to the front. The windows opened by this one follow in
    // the recursion below, so the topmost installs last and is asked first.
    for (const QWidget* below = parentWidget(); below; below = below->window()->parentWidget())
        below->window()->windowHandle()->installEventFilter(this);
    for (QWidget* above : findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly)) {
        if (auto* sized = qobject_cast<SizedWindow*>(above)) sized->ComeToTop();
        else if (above->isWindow()) above->raise();
    }
}

bool SizedWindow::eventFilter(QObject* window, QEvent* event)
{
    const bool isEscape = event->type() == QEvent::KeyPress && static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape;
    // A hidden window may still be installed as a filter; it lets the key pass to the next one.
    if (!isEscape || !isVisible()) return QDialog::eventFilter(window, event);
    reject();
    // The key ends here, so one press closes one window.
    return true;
}

void SizedWindow::keyPressEvent(QKeyEvent* event)
{
    // A dialog would press its first button, the one that closes it.
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter) QDialog::keyPressEvent(event);
}

// The title moves the window by itself, but not the frame around it.
void SizedWindow::mousePressEvent(QMouseEvent* event)
{
    // A null grip means that no drag is under way; a press below the head or with another button
    // resets it.
    m_grip = event->button() == Qt::LeftButton && event->y() < HeadHeight() ? event->pos() : QPoint();
}

void SizedWindow::mouseMoveEvent(QMouseEvent* event)
{
    if (m_grip.isNull()) return;
    m_isPlacedByUser = true;
    // The grip stays under the pointer: gripped at (40, 10) with the pointer at (540, 310), the
    // window goes to (500, 300).
    move(event->globalPos() - m_grip);
}

} // namespace quorvex
