#pragma once
#include "PlayWindow/AskDevice.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "ui/Playback/BasePlayDisplayWnd.h"
#include "ui/Playback/EagleEyeController.h"

namespace KestPlayWindow {

class CAudioDBDataDelegate;
class CDigitalZoomDelegate;
class CPlaybackEditTag;
class CPlaybackMenuManager;
class CSearchLabelFileController;

class SyncPlaybackController : public QObject { // the host's: it plays several cameras together
public:
    using QObject::QObject;
    virtual bool IsSyncPlaybacking() const = 0;
    virtual void StopSyncPlayback() = 0;
    virtual void SetSyncPlaybackTime(time_t time) = 0;
};

// Shows recorded pictures, and does what is chosen in their menu, unless it concerns the play window around it.
class CBasePlaybackDisplayWnd : public CBasePlayDisplayWnd {
    Q_OBJECT

public:
    CBasePlaybackDisplayWnd(CPlaybackMenuManager* menu, QWidget* parent);
    ~CBasePlaybackDisplayWnd() override;
    // A CInstantPlaybackController: others are ignored. Until then, and when it has gone, nothing happens. Another one
    // takes its place; the menu needs it, too.
    void SetPlaybackController(CAbstractPlaybackController* controller) override;
    void AddDrawDelegate(CAbstractDrawDelegate* delegate); // the player draws what it shows
    CPlaybackMenuManager* GetPlayWndMenu() const { return m_menu; }
    // In place of the first one, which may then go. Null: nothing changes.
    virtual void SetPlaybackMenuManager(CPlaybackMenuManager* menu);
    void SetSyncPlaybackController(SyncPlaybackController* controller) { m_together = controller; } // null: none
    void SetSyncPlaybackTime(const QDateTime& time);                                                // of all, or here
    bool IsSupportPlaybackPrivacy(); // the device's user may remove the mask; waits for the device, as events go on
    void CloseEditTagWnd();

    // The view in the picture of a panoramic camera. It opens where it was left: the host keeps that for the camera.
    const CEagleEyeController::View& GetView() const { return m_panorama.GetView(); }
    bool MoveView(const PanoramaStep& step); // false: the last error tells why
    // On: all of the picture, as it was recorded, until the user chooses the view. Off: the view, as it was left.
    // False: the user was told why.
    bool ShowPlain(bool on);
    bool IsZoomed() const; // a part of the picture fills the window

signals:
    void SignalZoomChanged();
    void SignalTouched();                           // by a finger or the wheel, of which no click tells
    void signalAnalyzeResult(QByteArray byteArray); // CPlaybackRemoteEvent::GetFiveValues
    void signalPlayBackToolBarShow();               // it plays: its tools can be shown

public slots:
    // The window may be gone afterwards.
    void OnBasePlaybackDisplayMenu(KestPlayWindow::PlaybackMenuParam struPlaybackMenuParam);

private:
    using Window = CBasePlaybackDisplayWnd;
    using Player = CInstantPlaybackController;
    bool event(QEvent* event) override;
    void FollowMenu();
    void LeaveMenu();
    void SwitchZoom();
    bool BeginZoom(const QWheelEvent& wheel); // false: it isn't offered, or the wheel turns back
    void OnPlaybackEagleStateChanged(bool on);
    void ShowView(); // as it was left
    void ForgetView();
    void ShowFailure(const char* text);
    DeviceAnswer<bool> AskForMask();
    void SwitchMask();
    bool LeaveOthers();   // that play together, if this camera can't; false: the user wants to stay
    void PlayBackwards(); // after a stop: from the last record on
    void GoTo(time_t time);
    void AddTag(bool isNamed); // by the user; else by the device
    void EditTags();
    void OnSetDisplayRegion(float left, float top, float right, float bottom);

    CPlaybackMenuManager* m_menu;
    QPointer<CInstantPlaybackController> m_player; // null: none yet, or it has gone
    CEagleEyeController m_panorama;
    bool m_isPlain = false;
    CDigitalZoomDelegate* const m_zoom; // a child: event() hears of it at once, and reads what stands above
    CAudioDBDataDelegate* const m_sound;
    QPointer<CPlaybackEditTag> m_pEditTagWnd; // from its first use on
    QPointer<SyncPlaybackController> m_together;
};

} // namespace KestPlayWindow
