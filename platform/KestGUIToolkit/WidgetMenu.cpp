#include "KestGUIToolkit/WidgetMenu.h"
#include <QWidgetAction>

KestGUIToolkit::CWidgetMenu::CWidgetMenu(QWidget* parent) : CMenu(parent), m_widget(new QWidget(this))
{
    m_widget->setAttribute(Qt::WA_NoMousePropagation); // a click beside a control would close the menu
    auto* page = new QWidgetAction(this);
    page->setDefaultWidget(m_widget);
    addAction(page);
}
