#include "PlayWindow/BasePlayWndMenu.h"
#include "KestGUIToolkit/Menu.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/VideoSheet.h"
#include <QEvent>
#include <QScreen>

namespace KestPlayWindow {

CBasePlayWndMenu::~CBasePlayWndMenu() { delete m_menu; }

QMenu* CBasePlayWndMenu::GetMenu()
{
    if (m_menu) return m_menu;
    m_menu = new KestGUIToolkit::CMenu(m_owner);
    m_menu->setStyleSheet(VideoSheet() + m_itemStyle);
    m_menu->setToolTipsVisible(true); // of entries that have more to tell than their names
    AddPages(m_menu);
    m_entries.Fill(m_menu);
    return m_menu;
}

void CBasePlayWndMenu::ShowMenu(const QPoint& at)
{
    const QPointer<QObject> self = this;
    emit SignalMenuShow();
    if (!self) return;
    if (m_extra) GetMenu()->addAction(m_extra);
    if (!GetMenu()->isEmpty()) Open(m_menu, at);
}

void CBasePlayWndMenu::SetExtraAction(QAction* action)
{
    if (m_menu && m_extra) m_menu->removeAction(m_extra);
    m_extra = action;
}

void CBasePlayWndMenu::ShowSubmenu(int entry, const QWidget& button)
{
    ShowSubmenuAt(entry, {button.mapToGlobal({}), button.size()});
}

void CBasePlayWndMenu::ShowSubmenuAt(int entry, const QRect& place)
{
    GetMenu();
    QMenu* menu = FindEntry(entry)->menu();
    if (!menu) return;
    QRect area(place.bottomLeft() + QPoint(0, 2), menu->sizeHint());
    if (area.bottom() > m_owner->screen()->availableGeometry().bottom()) area.moveBottom(place.top() - 1);
    Open(menu, KestGUIToolkit::GetAvailableGeometry(area, m_owner).topLeft());
}

void CBasePlayWndMenu::Open(QMenu* menu, const QPoint& at)
{
    m_open = menu;
    menu->installEventFilter(this);
    menu->popup(at);
}

bool CBasePlayWndMenu::eventFilter(QObject* menu, QEvent* event)
{
    if (event->type() == QEvent::Hide) {
        menu->removeEventFilter(this);
        m_open = nullptr;
        emit SignalMenuClosed();
    }
    return event->type() == QEvent::MouseButtonDblClick; // the second click would close what the first has opened
}

bool CBasePlayWndMenu::IsSubmenuOpen(int entry) const
{
    const QAction* action = FindEntry(entry);
    return m_open && action && action->menu() == m_open;
}

void CBasePlayWndMenu::HideMenu()
{
    if (m_open) m_open->hide();
}

} // namespace KestPlayWindow
