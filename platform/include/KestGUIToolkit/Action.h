// Entries of menus that tool buttons and marks hang on.
#pragma once
#include <QAction>
#include <QPointer>
#include <QToolButton>

namespace KestGUIToolkit {

class CAction : public QAction {
    Q_OBJECT

public:
    CAction(const QIcon& icon, const QString& text, QObject* parent);
    CAction(const QString& text, QObject* parent);
    ~CAction() override { SetLinkButton(nullptr); }
    // The button is seen, enabled and checked as the action is and has its tool tip; its click triggers the action. It
    // may be deleted first. Null lets the button go.
    void SetLinkButton(QToolButton* button);
    static CAction* Find(const QToolButton* button); // the action that the button hangs on; null: none

private:
    void UpdateButton();

    QPointer<QToolButton> m_button;
};

class CActionwithRightIcon : public QAction { // one of several choices, of which one is checked
    Q_OBJECT

public:
    CActionwithRightIcon(const QIcon& icon, const QString& text, QObject* parent) : QAction(icon, text, parent)
    {
        setCheckable(true);
    }
};

} // namespace KestGUIToolkit
