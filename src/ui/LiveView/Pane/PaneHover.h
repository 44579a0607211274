#pragma once
#include "PlayWindow/KeyFocus.h"
#include "PlayWindow/PointerAt.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include <QTimer>

class CStreamPlayStateBar;
class PaneBody;

class PaneHover : public PanePart { // selection, title, close button, states and tool bar, and where the picture lies
public:
    PaneHover(PlayPane& pane, const PaneBody& body);
    void Select(); // the window may be gone afterwards
    void SetDisplayScale(int mode);
    void UpdateDisplayRect(); // of the picture, or of the hint in an idle window
    void ShowHoverControls(); // the tool bar is only over a picture, title and close button also without one
    void SetShowToolBarOnHover(bool isAllowed);
    void SuppressCloseButton() { m_hasClose = false; }
    void LetToolBarDock(bool isAllowed); // below the picture, if the user wants it there
    void SetCovered(bool isCovered);     // something tells why there is none
    void SetState(int state, bool on);   // a CStreamPlayStateBar::StateType
    void SetPlaybackSpeed(int level);
    void FollowZoom();     // the title tells of it, and stays
    void FollowPlayType(); // live, or the past
    void FollowMenu(const KestPlayWindow::CBasePlayWndMenu& menu);
    void RemakeToolBar();   // its menus have changed
    bool IsTopUsed() const; // by the title, or by the states at its end
    // The place that is seen there, as fractions of the whole picture.
    QPointF ToPicture(const QPoint& window) const;

private:
    bool Event(QEvent* event) override;
    bool ChildEvent(QObject* child, QEvent* event) override;
    unsigned GetUses() const override;
    void PreviewStarted(const kest7310::ICamera& camera) override;
    void PreviewStops() override;
    void ShowFocus() const;
    bool HasOpened() const; // a menu, or a window of a tool button
    void AddTop();          // title and close button
    void onResizeTitle();
    bool HasPicture() const;
    bool IsPictureSeen() const; // nothing covers it
    QRect FindRoom() const;     // above a docked tool bar
    QRect FitPicture(QSize shape) const;
    bool IsToolBarAllowed() const;
    bool IsDocked() const;
    void ShowToolBar(bool show);
    void MakeToolBar();
    void PlaceToolBar();
    void KeepMessagesOffToolBar();
    void FindMouse();

    const PaneBody& m_body;
    KestPlayWindow::KeyFocus m_focus;
    CStreamPlayStateBar* m_states = nullptr; // from the first one on
    QTimer m_soon;                           // the first picture is likely to come
    mutable KestPlayWindow::PointerAt m_hand;
    int m_scaleMode = 0; // 0 fill the window, 1 4:3, 2 16:9, 3 the picture's own size
    bool m_mouseInside = false, m_isCovered = false, m_showToolBar = true, m_mayDock = false, m_hasClose = true;
};
