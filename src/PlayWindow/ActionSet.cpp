#include "PlayWindow/ActionSet.h"
#include "KestGUIToolkit/Action.h"
#include "KestGUIToolkit/IconManager.h"
#include "KestGUIToolkit/Menu.h"
#include <QActionGroup>
#include <QCoreApplication>
#include <algorithm>

namespace KestPlayWindow {

static QIcon FindIcon(int number)
{
    using KestGUIToolkit::CIconManager;
    if (!number) return {};
    return KestGUIToolkit::CUiSingleton<CIconManager>::Instance()->GetIconCacheByType(
        KestGUIToolkit::IconCacheType(number));
}

void ActionSet::Build(QMenu* menu, const QSet<int>& wanted)
{
    for (const ActionRow* row = m_rows; row != m_end; ++row) {
        if (!row->id) {
            if (!menu->isEmpty() && !menu->actions().last()->isSeparator()) menu->addSeparator();
        } else if (row->parent ? m_actions.contains(row->parent) : wanted.contains(row->id)) Add(*row, menu);
    }
}

void ActionSet::Add(const ActionRow& row, QMenu* menu)
{
    const QString text = Text(row.text, row.more);
    QMenu* place = menu;
    if (row.parent && !(row.flags & ActionRow::Apart)) {
        QAction* parent = m_actions[row.parent];
        if (!parent->menu()) parent->setMenu(new KestGUIToolkit::CMenu(menu));
        place = parent->menu();
    }
    const bool isCheckable = row.flags & (ActionRow::Switch | ActionRow::Choice);
    QAction* action = nullptr;
    if (isCheckable) action = new KestGUIToolkit::CActionwithRightIcon({}, text, menu); // the menu draws the mark
    else action = new KestGUIToolkit::CAction(FindIcon(row.icon), text, menu);
    action->setEnabled(!(row.flags & ActionRow::Disabled));
    if (row.flags & ActionRow::Choice) {
        auto* group = place->findChild<QActionGroup*>();
        (group ? group : new QActionGroup(place))->addAction(action);
    }
    if (!(row.flags & ActionRow::Apart)) place->addAction(action);
    // later: the menu still works with the entry
    QObject::connect(
        action, &QAction::triggered, menu, [this, id = row.id] { m_choose(id); }, Qt::QueuedConnection);
    m_actions[row.id] = action;
}

QString ActionSet::Text(const char* text, const char* more) const
{
    const auto translate = [this](const char* key) { return QCoreApplication::translate(m_context, key); };
    const QString translated = translate(text);
    if (!more) return translated;
    return translated.contains("%1") ? translated.arg(translate(more)) : translated + translate(more);
}

void ActionSet::SetVisible(int id, bool on)
{
    if (QAction* action = Find(id)) action->setVisible(on);
}

void ActionSet::SetForm(int id, bool on)
{
    QAction* action = Find(id);
    if (!action) return;
    const ActionRow& row = *std::find_if(m_rows, m_end, [id](const ActionRow& each) { return each.id == id; });
    const QString text = Text(on && row.textOn ? row.textOn : row.text, row.more);
    if (text == action->text()) return;
    action->setText(text);
    if (row.iconOn)
        action->setIcon(
            on ? QIcon(QString(":/Kest7310/Menu/Images/Public/Menu/%1_nor.svg").arg(row.iconOn)) : FindIcon(row.icon));
}

} // namespace KestPlayWindow
