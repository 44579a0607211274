#include "Quorvex/Public/SizedWindow.h"
#include "PlayWindow/ScreenClass.h"
#include <QCoreApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QLayout>
#include <QPushButton>
#include <QScreen>
#include <QWindow>
#include <algorithm>
#include <optional>

namespace quorvex {

SizedWindow::SizedWindow(QWidget* parent, double width, double height)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_width(width), m_height(height)
{
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_DeleteOnClose);
    connect(this, &QDialog::finished, parent, &QWidget::activateWindow); // a window manager may be missing
}

void SizedWindow::SetFrame(QPushButton* close, QLayout* room)
{
    m_close = close;
    m_room = room;
    SizeRoom(this);
    connect(close, &QPushButton::clicked, this, &QWidget::close);
    close->setToolTip(Translate("Close"));
    for (QLabel* label : findChildren<QLabel*>()) label->setTextFormat(Qt::PlainText); // devices write on them
}

void SizedWindow::FitTo(QSize screen)
{
    m_screenSize = screen;
    setFixedSize(int(m_width * screen.width()), int(m_height * screen.height()));
    const int side = screen.width() / 52, top = screen.width() / 66, bottom = screen.width() / 56;
    m_room->setContentsMargins(side, top, side, bottom);
    const int button = qMax(24, screen.width() / 80);
    m_close->setFixedSize(button, button);
    if (!testAttribute(Qt::WA_Moved)) move(FindPlace());
}

// Where none of the others is covered, as near as that gets.
static std::optional<QPoint> FindGap(const QRect& window, const QRect& screen, const std::vector<QRect>& others)
{
    std::vector<int> columns{window.x()}, rows{window.y()}; // the nearest place touches what it leaves uncovered
    for (const QRect& other : others) {
        columns.insert(columns.end(), {other.x() - window.width(), other.x() + other.width()});
        rows.insert(rows.end(), {other.y() - window.height(), other.y() + other.height()});
    }
    std::optional<QPoint> nearest;
    const auto distance = [&](const QPoint& place) { return (place - window.topLeft()).manhattanLength(); };
    for (const int x : columns)
        for (const int y : rows) {
            const QRect place(QPoint(x, y), window.size());
            const bool covers = std::any_of(
                others.begin(), others.end(), [&place](const QRect& other) { return place.intersects(other); });
            if (covers || !screen.contains(place)) continue;
            if (!nearest || distance(place.topLeft()) < distance(*nearest)) nearest = place.topLeft();
        }
    return nearest;
}

int SizedWindow::HeadHeight() const { return m_close->mapTo(this, m_close->rect().bottomLeft()).y() + 8; }

QPoint SizedWindow::FindPlace() const
{
    const QWidget* dashboard = parentWidget();
    while (qobject_cast<const SizedWindow*>(dashboard)) dashboard = dashboard->parentWidget();
    std::vector<QRect> windows, titles;
    for (const SizedWindow* other : dashboard->findChildren<SizedWindow*>()) {
        if (!other->isVisible()) continue;
        windows.push_back(other->geometry());
        titles.emplace_back(other->pos(), QSize(other->width() / 2, other->HeadHeight()));
    }
    const QRect screen(dashboard->screen()->geometry().topLeft(), m_screenSize);
    const QRect middle(screen.center() - rect().center(), size());
    if (const auto beside = FindGap(middle, screen, windows)) return *beside;
    return FindGap(middle, screen, titles).value_or(middle.topLeft());
}

QString SizedWindow::Translate(const char* key) const
{
    return QCoreApplication::translate(metaObject()->className(), key);
}

void SizedWindow::showEvent(QShowEvent* event)
{
    QDialog::showEvent(event);
    activateWindow();
}

bool SizedWindow::event(QEvent* event)
{
    if (event->type() == QEvent::WindowActivate) ComeToTop();
    return QDialog::event(event);
}

// Without a window manager, nobody else raises the window. The last filter is the first one to see a key.
void SizedWindow::ComeToTop()
{
    raise();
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
    if (!isEscape || !isVisible()) return QDialog::eventFilter(window, event);
    reject();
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
    m_grip = event->button() == Qt::LeftButton && event->y() < HeadHeight() ? event->pos() : QPoint();
}

void SizedWindow::mouseMoveEvent(QMouseEvent* event)
{
    if (!m_grip.isNull()) move(event->globalPos() - m_grip);
}

} // namespace quorvex
