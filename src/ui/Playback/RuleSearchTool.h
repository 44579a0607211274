#pragma once
#include <QObject>

namespace KestPlayWindow {

class CBasePlayDisplayWnd;
class CInstantPlaybackController;
class CPlaybackMenuManager;
class CRuleSearchDelegate;

// The search for whoever has broken a rule, from the entries of the menu on: they show the rule over the picture, and
// the button beside it searches.
class RuleSearchTool : public QObject { // a child of the window
    Q_OBJECT

public:
    RuleSearchTool(CBasePlayDisplayWnd* window, CPlaybackMenuManager* menu, CInstantPlaybackController* player);

private:
    void Choose(int entry);
    void Open(int entry); // 0: none
    void ShowRule();
    void Search();
    void OnFound();

    CBasePlayDisplayWnd* const m_window;
    CPlaybackMenuManager* const m_menu;
    CInstantPlaybackController* const m_player;
    CRuleSearchDelegate* const m_rule;
    int m_entry = 0; // that is on; 0: none
};

} // namespace KestPlayWindow
