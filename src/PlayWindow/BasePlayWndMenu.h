#pragma once
#include "PlayWindow/ActionSet.h"

namespace KestPlayWindow {

// A menu of a play window. Its entries exist without it, for tool buttons that hang on them; the menu itself is made
// when it is first opened, and nobody waits for the choice.
class CBasePlayWndMenu : public QObject {
    Q_OBJECT

public:
    ~CBasePlayWndMenu() override;
    void ShowMenu(const QPoint& at);                            // on the screen
    void SetExtraAction(QAction* action);                       // the host's, in place of the last one; null: none
    virtual void ShowSubmenu(int entry, const QWidget& button); // opens beside the button, if the entry has a submenu
    void ShowSubmenuAt(int entry, const QRect& place);          // opens beside a place on the screen
    void HideMenu();
    bool IsOpen() const { return m_open; } // true: the menu or a submenu is open
    bool IsWholeOpen() const { return m_open && m_open == m_menu; }
    bool IsSubmenuOpen(int entry) const;                                  // beside a button
    QAction* FindEntry(int id) const { return m_entries.FindAction(id); } // null: the entry isn't offered

signals:
    void SignalMenuShow(); // the whole menu is about to open
    void SignalMenuClosed();

protected:
    CBasePlayWndMenu(QWidget* owner, const ActionSet& entries) : QObject(owner), m_entries(entries), m_owner(owner) {}
    QMenu* GetMenu();
    virtual void AddPages(QMenu*) {} // submenus that are more than a list of entries

    ActionSet m_entries;
    QString m_itemStyle; // beside the sheet of the menu, from its first use on

private:
    void Open(QMenu* menu, const QPoint& at);
    bool eventFilter(QObject* menu, QEvent* event) override;

    QWidget* const m_owner;
    QPointer<QMenu> m_menu; // from its first use on
    QPointer<QAction> m_extra;
    QPointer<QMenu> m_open; // the menu, or the submenu of a button
};

} // namespace KestPlayWindow
