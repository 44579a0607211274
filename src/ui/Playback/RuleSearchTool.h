#pragma once
#include <QObject>
#include <QRectF>
#include <optional>

namespace KestPlayWindow {

class CBasePlaybackDisplayWnd;
class CDigitalZoomDelegate;
class CInstantPlaybackController;
class CPlaybackMenuManager;
class CRuleSearchDelegate;

// The search for whoever has broken a rule, from the entries of the menu on: they show the rule over the picture, and
// the button beside it searches. Meanwhile the picture is shown as it was recorded, for so it is searched. The rule
// stays until another camera is played.
class RuleSearchTool : public QObject { // a child of the window
    Q_OBJECT

public:
    RuleSearchTool(CBasePlaybackDisplayWnd* window, CPlaybackMenuManager* menu, CInstantPlaybackController* player);
    static bool IsRule(int entry); // of the menu
    void SetMenu(CPlaybackMenuManager* menu);
    void Close() { Open(0); }
    bool EndGesture(); // the digital zoom, or the rule below it; false: the mouse does nothing in the picture

private:
    void Choose(int entry);
    void Open(int entry); // 0: none
    void ShowRule();
    void HideRule();
    void FollowEnd();
    void FollowCamera();
    void ZoomBack();
    void Search();
    void OnFound(int hits);

    CBasePlaybackDisplayWnd* const m_window;
    CPlaybackMenuManager* m_menu;
    CInstantPlaybackController* const m_player;
    CRuleSearchDelegate* const m_rule;
    CDigitalZoomDelegate* const m_zoom;
    int m_entry = 0; // the entry that is on; 0: none
    std::string m_cameraID;
    std::optional<QRectF> m_enlarged; // what was seen of the picture before; none: it wasn't zoomed
};

} // namespace KestPlayWindow
