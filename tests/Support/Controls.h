// Controls that are drawn, and whether each gets its own clicks.
#pragma once
#include "KestGUIToolkit/TimeSlider.h"
#include <QAbstractButton>

inline QRect findDrawn(const QWidget& widget) // on the screen, without what its parents cut off
{
    QRect drawn = widget.rect();
    for (const QWidget* each = &widget; !each->isWindow(); each = each->parentWidget())
        drawn = drawn.translated(each->pos()) & each->parentWidget()->rect();
    return drawn.translated(widget.window()->mapToGlobal({}));
}

inline QWidgetList findControls(const QWidget& window) // that are drawn, and can be used
{
    QWidgetList controls;
    for (auto* widget : window.findChildren<QWidget*>()) {
        const bool isControl = qobject_cast<QAbstractButton*>(widget)
            || qobject_cast<KestGUIToolkit::CTimeSlider*>(widget) || widget->focusPolicy() & Qt::ClickFocus;
        const bool isUsable = widget->isVisible() && widget->isEnabled() && widget->window() == window.window();
        if (isControl && isUsable && !findDrawn(*widget).isEmpty()) controls << widget;
    }
    return controls;
}

inline QString describe(const QWidget* widget)
{
    if (!widget) return "another program";
    if (!widget->toolTip().isEmpty()) return widget->toolTip();
    return widget->objectName().isEmpty() ? widget->metaObject()->className() : widget->objectName();
}

template <class Find> QStringList findCovered(const QWidget& window, Find findAt) // controls whose click goes elsewhere
{
    QStringList covered;
    for (const QWidget* control : findControls(window)) {
        const QWidget* found = findAt(findDrawn(*control).center());
        if (found != control && !control->isAncestorOf(found))
            covered << describe(control) + " under " + describe(found);
    }
    return covered;
}

inline QString findCoveredInside(const QWidget& window) // for one without native windows in it: Qt knows its order
{
    const auto findAt = [&window](QPoint place) { return window.childAt(window.mapFromGlobal(place)); };
    return findCovered(window, findAt).join(", ");
}
