// Finds a widget's windows and its place on the screen.
#pragma once
#include <QWidget>

namespace KestGUIToolkit {

QWidget* GetParentWindow(QObject* object);      // window of the object or of its nearest parent that is a widget
QWidget* GetIndependentWindow(QWidget* widget); // the nearest one that is no pop-up; may be null
QRect GetAvailableGeometry(const QRect& rect, QWidget* widget); // the rectangle, moved into the widget's screen

} // namespace KestGUIToolkit
