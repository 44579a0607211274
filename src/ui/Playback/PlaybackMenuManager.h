#pragma once
#include "PlayWindow/BasePlayWndMenu.h"
#include "controller/Playback/InstantPlaybackController.h"

namespace KestPlayWindow {

class CPrecisePositionMenuWidget;

// The menu of a recorded picture. What its entries, and the buttons that hang on them, can do follows the player.
class CPlaybackMenuManager : public CBasePlayWndMenu {
    Q_OBJECT

public:
    using PlaybackActionType = PlaybackMenuParam::PlaybackActionType;
    explicit CPlaybackMenuManager(QWidget* owner);
    void CreateMenu(const QList<PlaybackActionType>& entries);      // once: its entries. Until then nothing is changed
    void SetPlaybackController(CInstantPlaybackController* player); // after it; the one before has been disconnected
    CInstantPlaybackController* GetPlaybackController() const { return m_player; } // null: none yet, or it has gone
    QAction* GetAction(PlaybackActionType entry) const { return m_entries.FindAction(entry); } // null: it isn't offered

    void SetAllActionsVisible(bool areVisible); // but those in submenus, until the player changes its state
    void AskForTime(const QRect& place);        // to go to: opens that page beside a place on the screen
    void SetDigitalZoomState(bool isOn) { m_entries.SetActionState(PlaybackMenuParam::DigitalZoom, isOn); }
    void SetRecordState(bool isOn) { m_entries.SetActionState(PlaybackMenuParam::Recording, isOn); }
    void SetEagleEyeState(bool isOn) { m_entries.SetActionState(PlaybackMenuParam::PanoramicView, isOn); }
    void SetFisheyeState(bool isOpen) { m_entries.SetVisible(PlaybackMenuParam::ChooseViews, isOpen); }
    void SetPrivacyMaskState(bool isMasked) { m_entries.SetActionState(PlaybackMenuParam::PrivacyMask, !isMasked); }
    void SetRuleSearchState(int entry); // of the three rules, whose search is on; 0: none
    bool IsMenuEnabled() const;         // in spite of its name: the privacy mask hides what it is to hide

signals:
    void SignalPlaybackMenuTriggered(KestPlayWindow::PlaybackMenuParam struPlaybackMenuParam);

protected:
    CPlaybackMenuManager(QWidget* owner, const ActionSet& entries);
    void OnActionTriggered(int id);

private:
    void Follow();
    void AddPages(QMenu* menu) override;
    void OfferTimes(CPrecisePositionMenuWidget& page) const;
    void OnPrecisePosition(const QDateTime& time);
    void OnStartConvertPlayback(int resolution, int bitRate, int frameRate);

    QPointer<CInstantPlaybackController> m_player;
};

} // namespace KestPlayWindow
