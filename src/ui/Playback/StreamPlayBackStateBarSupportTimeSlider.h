#pragma once
#include "controller/Playback/InstantPlaybackController.h"
#include "controller/Playback/ParsePlaybackFile.h"
#include <QDateTime>
#include <QFrame>
#include <memory>

class Ui_CPlaybackToolAndTimeSlider;

namespace KestPlayWindow {

class CBasePlayDisplayWnd;
class CPlaybackMenuManager;

// Below a window that plays recordings: its buttons, and a time line with all that was found. The buttons show what a
// click will do.
class CStreamPlayBackStateBarSupportTimeSlider : public QFrame {
    Q_OBJECT

public:
    CStreamPlayBackStateBarSupportTimeSlider(const CBasePlayDisplayWnd* window, bool unused, QWidget* parent);
    ~CStreamPlayBackStateBarSupportTimeSlider() override;
    void SetStartTime(const QDateTime& time); // of what is started next, also after a stop
    void ResetBar();                          // and forgets the camera
    void AddCutTime(const QDateTime& begin, const QDateTime& end);
    void SelectPlaybackTime(uint seconds); // silent
    void SetPlaybackTimeVisible(bool visible);
    void SetFullScreenButtonVisible(bool visible);
    void SetSpeedControlsVisible(bool visible);
    void SetOstraSearchVisible(bool visible);                      // while it plays
    void AddPictureTools(CPlaybackMenuManager& menu);              // once: what this menu offers of them
    void SetResetSpanOnFiles(bool reset) { m_resetsSpan = reset; } // else new files are added to the others

signals:
    void SignalCutTimeChanged(time_t tmBegin, time_t tmEnd);
    void SignalClickedOstraSearch();
    void SignalPlaybackTimeChanged(uint uTime);
    void SignalClickedFullScreen();

public slots:
    void OnUpdateTimeSlider(time_t tmPlay);

private:
    void Drive(CInstantPlaybackController& player, CPlaybackMenuManager* menu);
    void OnPhasePlaybackFile();
    void ShowAll(); // that was found
    void OnUpdatePlayBtnState();

    const std::unique_ptr<Ui_CPlaybackToolAndTimeSlider> m_ui;
    const QPointer<CInstantPlaybackController> m_controller; // null: the window has none
    // The last search, and what was found before it, if new files are added to that.
    QList<CParsePlaybackFile::Segment> m_found, m_earlier;
    QDateTime m_start;          // chosen while something else played; null: it goes on where it has stopped
    QPair<QDate, QDate> m_days; // shown last
    bool m_resetsSpan = true, m_isSearchOffered = false;
};

} // namespace KestPlayWindow
