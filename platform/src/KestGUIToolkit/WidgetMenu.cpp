#include "KestGUIToolkit/WidgetMenu.h"
#include <QKeyEvent>
#include <QWidgetAction>

namespace KestGUIToolkit {

CWidgetMenu::CWidgetMenu(QWidget* parent) : CMenu(parent), m_widget(new QWidget(this))
{
    m_widget->setAttribute(Qt::WA_NoMousePropagation); // a click beside a control would close the menu
    auto* page = new QWidgetAction(this);
    page->setDefaultWidget(m_widget);
    addAction(page);
}

void CWidgetMenu::keyPressEvent(QKeyEvent* event) // Enter would choose the widget, and close the menu
{
    if (event->key() == Qt::Key_Escape) CMenu::keyPressEvent(event);
}

} // namespace KestGUIToolkit
