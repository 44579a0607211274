/*
 * Ties a tool button to an action: its clicks trigger the action, and changes of the action are
 * copied to the button. A dynamic property of the button points back, and Find reads it.
 */
#include "KestGUIToolkit/Action.h"
#include <QVariant>

namespace KestGUIToolkit {

static const char* const linkProperty = "linkedAction";

CAction::CAction(const QIcon& icon, const QString& text, QObject* parent) : QAction(icon, text, parent)
{
    connect(this, &QAction::changed, this, &CAction::UpdateButton);
}

CAction::CAction(const QString& text, QObject* parent) : CAction(QIcon(), text, parent) {}

void CAction::SetLinkButton(QToolButton* button)
{
    // Otherwise clicks on the former button would still trigger this action, and Find would still
    // lead here.
    if (m_button) {
        m_button->disconnect(this);
        m_button->setProperty(linkProperty, {});
    }
    m_button = button;
    if (!button) return;
    connect(button, &QToolButton::clicked, this, &QAction::trigger);
    button->setProperty(linkProperty, QVariant::fromValue<QObject*>(this));
    UpdateButton();
}

CAction* CAction::Find(const QToolButton* button)
{
    return qobject_cast<CAction*>(button->property(linkProperty).value<QObject*>());
}

void CAction::UpdateButton()
{
    if (!m_button) return;
    m_button->setEnabled(isEnabled());
    m_button->setToolTip(toolTip());
    m_button->setCheckable(isCheckable());
    m_button->setChecked(isChecked());
    // A button in a closed window is not visible although nobody has hidden it, so isHidden is
    // what can be compared.
    if (m_button->isHidden() == isVisible()) m_button->setVisible(isVisible());
}

} // namespace KestGUIToolkit
