// The bar at the lower edge of a play window, over the picture: its tool buttons, and above them the time line of what
// was recorded.
#pragma once
#include "Kest7310/Kest7310.h"
#include <QFrame>

class CLiveViewMenuMgr;
class CStreamPlayToolBar;
class QVBoxLayout;
namespace KestGUIToolkit {
class CMultiTimeSlider;
}

namespace KestPlayWindow {

class CBasePlayWndMenu;
class CInstantPlaybackController;
class CPlaybackMenuManager;

class CStreamPlayStateBarSupportTimeSlider : public QFrame {
    Q_OBJECT

public:
    // Hidden, for live view. Without a playback menu there is nothing else. What plays without a search has no line.
    CStreamPlayStateBarSupportTimeSlider(
        CLiveViewMenuMgr* liveMenu, CPlaybackMenuManager* playbackMenu, QWidget* parent, bool hasTimeLine = true);
    enum PlayType { LiveView = 0, InstantPlayback = 1, Fisheye = 2 }; // Fisheye: live, unfolded into views
    void SetPlayType(int playType);      // at any moment; the playback menu has its entries and its player by then
    void Freeze() { m_isFrozen = true; } // it stays as it is: SetPlayType has no effect any more
    void SetToolbarConfig(const kest7310::ToolbarStruct& config);
    void SetHasPicture(bool hasPicture); // else there are only the buttons of the turns
    bool HasPicture() const { return m_hasPicture; }
    bool IsEmpty() const;
    bool IsMouseEnterExtend() const; // the pointer is over what stands behind the dots
    bool IsExtended() const;         // what stands behind the dots is open

signals:
    void SignalChangedToolBarHeight(int iChangedHeight);
    void SignalToolButtonPressed();       // the bar may be gone afterwards
    void SignalHideToolBarAndTopWidget(); // it is no longer held

private:
    static int ToolsOf(int playType) { return playType == InstantPlayback; }
    CStreamPlayToolBar* MakeToolBar(int picture, CBasePlayWndMenu* menu);
    void MakeTimeLine(CInstantPlaybackController& player);
    void ShowParts();
    void ShowPicture(); // where no buttons are
    void OnUpdateTimeSlider(time_t tmPlay);
    void OnPhasePlaybackFile();
    bool event(QEvent* event) override;
    bool eventFilter(QObject* line, QEvent* event) override;

    CPlaybackMenuManager* const m_playbackMenu;
    const bool m_hasTimeLine;
    QVBoxLayout* const m_layout;
    CStreamPlayToolBar* m_tools[2]{};                       // live, and recorded: null until its first use
    KestGUIToolkit::CMultiTimeSlider* m_timeLine = nullptr; // null until its first use
    kest7310::ToolbarStruct m_config;
    int m_playType = LiveView;
    bool m_hasPicture = true, m_isFrozen = false;
    bool m_isCentred = false; // the time line has been centred on what plays, once for each playback
};

} // namespace KestPlayWindow
