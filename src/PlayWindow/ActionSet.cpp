#include "PlayWindow/ActionSet.h"
#include "KestGUIToolkit/Action.h"
#include "KestGUIToolkit/IconManager.h"
#include "KestGUIToolkit/Menu.h"
#include "PlayWindow/ScreenClass.h"
#include <QActionGroup>
#include <QCoreApplication>
#include <QHash>
#include <QPainter>
#include <QPixmapCache>
#include <algorithm>

namespace KestPlayWindow {

QIcon FindIcon(int number)
{
    using KestGUIToolkit::CIconManager;
    if (!number) return {};
    return KestGUIToolkit::CUiSingleton<CIconManager>::Instance()->GetIconCacheByType(
        KestGUIToolkit::IconCacheType(number));
}

QIcon FindIcon(const QString& file)
{
    static QHash<QString, QIcon> icons;
    QIcon& icon = icons[file];
    if (icon.isNull()) icon = QIcon(file);
    return icon;
}

QPixmap FindRowButton(const QString& file)
{
    QPixmap picture;
    if (QPixmapCache::find(file, &picture)) return picture;
    const int size = 24 * quorvex::SizeFactor(), edge = size / 8; // a click on the edge counts, too
    picture = QPixmap(size, size);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    QIcon(file).paint(&painter, picture.rect().adjusted(edge, edge, -edge, -edge));
    QPixmapCache::insert(file, picture);
    return picture;
}

void HangOn(QToolButton* button, KestGUIToolkit::CAction* entry, int icon, const char* iconOn)
{
    static const QString toolBarIcons(":/Kest7310/Toolbar/Images/Public/Control/Toolbar/%1.svg");
    entry->SetLinkButton(button);
    const auto follow = [=] {
        const bool isOn = iconOn && ActionSet::IsOn(*entry);
        button->setIcon(isOn ? FindIcon(toolBarIcons.arg(iconOn)) : FindIcon(icon));
        if (!icon) button->setText(entry->iconText());
    };
    follow();
    QObject::connect(entry, &QAction::changed, button, follow);
}

void TakeDoubleClickForOne(QAbstractButton* button)
{
    struct Filter : QObject {
        using QObject::QObject;
        bool eventFilter(QObject*, QEvent* event) override { return event->type() == QEvent::MouseButtonDblClick; }
    };
    button->installEventFilter(new Filter(button));
}

void ActionSet::Make(QObject* owner, const QSet<int>& wanted)
{
    if (!m_actions.isEmpty()) return;
    for (const ActionRow* row = m_rows; row != m_end; ++row)
        if (row->id && (row->parent ? m_actions.contains(row->parent) : wanted.contains(row->id))) Add(*row, owner);
}

void ActionSet::Add(const ActionRow& row, QObject* owner)
{
    const QString text = Text(row.text, row.more);
    const bool isCheckable = row.flags & (ActionRow::Switch | ActionRow::Choice);
    QAction* action = nullptr;
    if (isCheckable) action = new KestGUIToolkit::CActionwithRightIcon({}, text, owner); // the menu draws the mark
    else action = new KestGUIToolkit::CAction(FindIcon(row.icon), text, owner);
    action->setEnabled(!(row.flags & ActionRow::Disabled));
    action->setVisible(!(row.flags & ActionRow::Hidden));
    if (row.flags & ActionRow::Choice) {
        QAction* parent = m_actions[row.parent];
        auto* group = parent->findChild<QActionGroup*>();
        (group ? group : new QActionGroup(parent))->addAction(action);
    }
    const auto choose = [=, id = row.id] {
        if (!action->menu()) m_choose(id); // else a button has opened it
    };
    QObject::connect(action, &QAction::triggered, owner, choose, Qt::QueuedConnection); // they still work with it
    m_actions[row.id] = action;
}

void ActionSet::Fill(QMenu* menu) const
{
    for (const ActionRow* row = m_rows; row != m_end; ++row) {
        if (!row->id && !menu->isEmpty() && !menu->actions().last()->isSeparator()) menu->addSeparator();
        QAction* action = FindAction(row->id);
        if (!action || row->flags & ActionRow::Apart) continue;
        QAction* parent = FindAction(row->parent);
        if (parent && !parent->menu()) parent->setMenu(new KestGUIToolkit::CMenu(menu));
        (parent ? parent->menu() : menu)->addAction(action);
    }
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
    if (QAction* action = FindAction(id)) action->setVisible(on);
}

void ActionSet::SetActionState(int id, bool on)
{
    QAction* action = FindAction(id);
    if (!action || IsOn(*action) == on) return;
    const ActionRow& row = *std::find_if(m_rows, m_end, [id](const ActionRow& each) { return each.id == id; });
    action->setData(on);
    action->setText(Text(on && row.textOn ? row.textOn : row.text, row.more));
    if (row.iconOn)
        action->setIcon(on ? FindIcon(QString(":/Kest7310/Menu/Images/Public/Menu/%1_nor.svg").arg(row.iconOn))
                           : FindIcon(row.icon));
}

} // namespace KestPlayWindow
