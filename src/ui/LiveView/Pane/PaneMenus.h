#pragma once
#include "ui/LiveView/Pane/PlayPane.h"

class PaneBody;
class PaneCover;

class PaneMenus : public PanePart { // opens the menu of the picture, and hands its entries to the parts
public:
    using Entries = QList<CLiveViewMenuMgr::LiveViewActionType>;
    PaneMenus(PlayPane& pane, const PaneBody& body, const PaneCover& cover, const Entries& entries)
        : PanePart(pane), m_body(body), m_cover(cover), m_entries(entries)
    {
    }
    void Show(const QPoint& at);                                              // on the screen
    void Hear(const CLiveViewMenuMgr& menu, const PreviewController& source); // of another kind than cameras
    void UpdateEntries();                                                     // for whoever shows them
    void SetInstantPlaybackText(const QString& text);
    void Choose(int entry, const EntryDetails& details); // the window may be gone afterwards
    // While cameras take turns: for all of them, and only here. Else also for windows that show the camera later.
    void ChooseStream(CLiveViewMenuMgr::CheckActionType choice);

private:
    void PreviewStops() override { Hide(); } // else a late click is the next camera's
    bool Act(int entry, const EntryDetails&) override;
    void Hide();          // but the menu of the turns, which is for all their cameras
    bool HasMenu() const; // also while the camera is tried for
    void MakeEntries();
    void Follow(const PreviewController& source); // also while the menu is open
    void Follow();

    const PaneBody& m_body;
    const PaneCover& m_cover;
    const Entries m_entries;
    bool m_isFollowing = false; // from its first use on
};
