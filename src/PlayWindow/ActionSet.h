// The entries of a menu, made from a table. They exist without it: a tool bar may show them first.
#pragma once
#include <QHash>
#include <QMenu>
#include <QPointer>
#include <QSet>
#include <functional>

namespace KestPlayWindow {

struct ActionRow {
    enum Flag : uint8_t {
        Disabled = 1,
        Apart = 2,  // in no menu
        Switch = 4, // on or off
        Choice = 8  // of those in its submenu, one is on
    };
    int id = 0;                 // 0: a line, unless nothing or a line stands above it
    int parent = 0;             // entry further up whose submenu holds it; 0: the menu itself
    const char* text = nullptr; // as a key
    int icon = 0;               // number of the icon cache; 0: none
    uint8_t flags = 0;
    const char* more = nullptr;                      // takes the place of %1 in the text, or follows it
    const char *textOn = nullptr, *iconOn = nullptr; // of an entry that has two forms; null: the same in both
};

QIcon FindIcon(int number); // of the icon cache; 0: none

class ActionSet { // an entry that was not made is left alone
public:
    template <size_t Count>
    ActionSet(const char* translationContext, const ActionRow (&rows)[Count], std::function<void(int id)> choose)
        : m_context(translationContext), m_rows(rows), m_end(rows + Count), m_choose(std::move(choose))
    {
    }
    // Once: those that are wanted, with what their submenus hold. Whoever is told of a choice may delete the owner.
    void Make(QObject* owner, const QSet<int>& wanted);
    void Fill(QMenu* menu) const;                               // with all that were made; makes their submenus
    QAction* Find(int id) const { return m_actions.value(id); } // null when it was not made
    void SetVisible(int id, bool on);
    void SetForm(int id, bool on);
    static bool IsOn(const QAction& entry) { return entry.data().toBool(); } // its second form is shown

private:
    QString Text(const char* text, const char* more) const;
    void Add(const ActionRow& row, QObject* owner);

    const char* const m_context;
    const ActionRow *const m_rows, *const m_end;
    const std::function<void(int)> m_choose;
    QHash<int, QPointer<QAction>> m_actions;
};

} // namespace KestPlayWindow
