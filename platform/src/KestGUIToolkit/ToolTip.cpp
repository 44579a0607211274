#include "KestGUIToolkit/ToolTip.h"
#include "KestGUIToolkit/PlainTip.h"
#include <QApplication>
#include <QScreen>
#include <QWindow>

using KestGUIToolkit::CToolTip;

static const int s_gap = 4;

static QWidget* FindTip()
{
    for (QWidget* tip : QApplication::topLevelWidgets())
        if (tip->isVisible() && tip->inherits("QTipLabel")) return tip;
    return nullptr;
}

void CToolTip::ShowText(const QPoint& globalPosition, const QString& text, QWidget* widget)
{
    // Qt puts it below the point, and takes it away again if it comes under the mouse there.
    const int cursor = 16, enough = QGuiApplication::primaryScreen()->size().height() / 15;
    QToolTip::showText(globalPosition - QPoint(0, cursor + enough), PlainTip(text), widget);
    QWidget* const tip = text.isEmpty() ? nullptr : FindTip();
    if (!tip) return;
    const int top = globalPosition.y() - s_gap - tip->height();
    // Above the first field of a dialog stand its title and, at the right end, the button that closes it.
    const bool isOfField = widget && globalPosition == widget->mapToGlobal(QPoint());
    const int left = isOfField ? globalPosition.x() + qMax(0, (widget->width() - tip->width()) * 2 / 3) : tip->x();
    tip->move(left, top >= tip->screen()->geometry().top() ? top : globalPosition.y() + cursor);
    tip->windowHandle()->setFlag(Qt::WindowTransparentForInput); // a click is meant for what it covers
}

void CToolTip::ShowBeside(QWidget* field, const QString& text)
{
    ShowText(field->mapToGlobal({}), text, field);
    QWidget* const tip = FindTip();
    if (!tip) return;
    const QPoint place = field->mapToGlobal({field->width() + s_gap, (field->height() - tip->height()) / 2});
    const QRect window(field->window()->mapToGlobal({}), field->window()->size());
    const bool isInside = place.x() + tip->width() / 2 < window.right(); // its end may stand out
    if (isInside && place.x() + tip->width() < tip->screen()->geometry().right()) tip->move(place);
}
