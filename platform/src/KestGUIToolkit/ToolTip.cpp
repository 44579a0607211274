#include "KestGUIToolkit/ToolTip.h"
#include "KestGUIToolkit/PlainTip.h"
#include <QAbstractButton>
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
    QToolTip::showText(globalPosition, PlainTip(text), widget);
    QWidget* const tip = text.isEmpty() ? nullptr : FindTip();
    if (!tip) return;
    const int top = globalPosition.y() - s_gap - tip->height(); // Qt has put it below the point
    if (top >= tip->screen()->geometry().top()) tip->move(tip->x(), top);
    tip->windowHandle()->setFlag(Qt::WindowTransparentForInput); // a click is meant for what it covers
}

void CToolTip::ShowBeside(QWidget* field, const QString& text)
{
    ShowText(field->mapToGlobal({}), text, field);
    QWidget* const tip = FindTip();
    if (!tip) return;
    const bool isBox = qobject_cast<QAbstractButton*>(field); // which may be wider than its text
    const int end = isBox ? qMin(field->sizeHint().width(), field->width()) : field->width();
    const QPoint place = field->mapToGlobal({end + s_gap, (field->height() - tip->height()) / 2});
    const QWidget* const window = field->window();
    if (place.x() + tip->width() <= window->mapToGlobal({window->width(), 0}).x()) tip->move(place);
}
