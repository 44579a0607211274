// The entries of a menu, made from a table. They exist without it: a tool bar may show them first.
#pragma once
#include <QHash>
#include <QMenu>
#include <QPointer>
#include <QSet>
#include <functional>

class QAbstractButton;
class QToolButton;
namespace KestGUIToolkit {
class CAction;
}

namespace KestPlayWindow {

struct ActionRow {
    enum Flag : uint8_t {
        Disabled = 1,
        Apart = 2,  // in no menu
        Switch = 4, // can be on or off
        Choice = 8, // one of the entries in its submenu is on
        Hidden = 16 // until its owner shows it
    };
    int id = 0;                 // 0: a line, unless nothing or a line stands above it
    int parent = 0;             // entry further up whose submenu holds it; 0: the menu itself
    const char* text = nullptr; // as a key
    int icon = 0;               // number of the icon cache; 0: none
    uint8_t flags = 0;
    const char* more = nullptr;                      // takes the place of %1 in the text, or follows it
    const char *textOn = nullptr, *iconOn = nullptr; // the entry's second form; null: as the first form
};

QIcon FindIcon(int number);                 // an icon of the icon cache; 0: none
QIcon FindIcon(const QString& file);        // the same one for all who ask: it parses and paints its drawing once
QPixmap FindRowButton(const QString& file); // the drawing as a button in a row, which is of one size everywhere

// The button hangs on the entry: a click is the entry's, and it is seen, enabled and dressed as the entry is. While
// that is on, it may have an icon of its own.
void HangOn(QToolButton* button, KestGUIToolkit::CAction* entry, int icon, const char* iconOn = nullptr);

void TakeDoubleClickForOne(QAbstractButton* button); // else it would end what it begins, or order it twice

class ActionSet { // an entry that was not made is left alone
public:
    template <size_t Count>
    ActionSet(const char* translationContext, const ActionRow (&rows)[Count], std::function<void(int id)> choose)
        : m_context(translationContext), m_rows(rows), m_end(rows + Count), m_choose(std::move(choose))
    {
    }
    // To be called once: makes the wanted entries and those in their submenus. A choice may delete the owner.
    void Make(QObject* owner, const QSet<int>& wanted);
    void Fill(QMenu* menu) const; // adds all entries that were made, and their submenus
    QAction* FindAction(int id) const { return m_actions.value(id); } // null: the entry was not made
    void SetVisible(int id, bool on);
    void SetActionState(int id, bool on);
    static bool IsOn(const QAction& entry) { return entry.data().toBool(); } // true: the second form is shown

private:
    QString Text(const char* text, const char* more) const;
    void Add(const ActionRow& row, QObject* owner);

    const char* const m_context;
    const ActionRow *const m_rows, *const m_end;
    const std::function<void(int)> m_choose;
    QHash<int, QPointer<QAction>> m_actions;
};

} // namespace KestPlayWindow
