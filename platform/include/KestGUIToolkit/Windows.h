// Finds a widget's windows and its place on the screen.
#pragma once
#include <QWidget>

namespace KestGUIToolkit {

QWidget* GetParentWindow(QObject* object);      // the window of the object, or of its nearest parent that is a widget
QWidget* GetIndependentWindow(QWidget* widget); // the widget's nearest window that is no pop-up; may be null
QRect GetAvailableGeometry(const QRect& rect, QWidget* widget); // rect, moved into the widget's screen

} // namespace KestGUIToolkit
