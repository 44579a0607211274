// What a play window is made of: the window as its parts see it, and the parts. GUI thread only.
#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include "PlayWindow/SeenStream.h"
#include "ui/LiveView/LiveViewMenuMgr.h"
#include <QCoreApplication>
#include <QFrame>
#include <QSet>

class CLiveViewController;
class CLiveViewWndTitle;
class COnScreenPtzController;
class QDropEvent;
class QLabel;
class QPushButton;
class CPTZControlWnd;
namespace domeview {
class Domeview;
class FishEyeModeFrame;
struct FisheyeStateInfo;
}
namespace KestPlayWindow {
class CAlarmIOControlWidget;
class CInstantPlaybackDisplayWnd;
class CPlaybackMenuManager;
class CStreamPlayStateBarSupportTimeSlider;
}
class PreviewController;

struct PaneTraits {           // how the kinds of play windows differ where all do the same thing
    const char* dragProperty; // on the mime data of a window that is dragged; holds its index
    int frame;                // pixels left free above and below the picture
    int pulseMs;              // length of a zoom step by the wheel
    bool needsClock;          // nothing is played of a device that can't be reached; else it is taken to have our time
    bool smartEntries;        // there can be live entries for exhaust gas and the camera's rules
};

enum class PaneKind : uint8_t { // of what is shown
    Camera,
    Task,  // an analysis task
    Sound, // a microphone
    ByTime // the past of a camera whose device has no list of its records
};

enum class AlarmHostOutput { ElectricLock = 1, AlarmLamp = 4 }; // as the device SDK numbers them

struct PaneTools {                       // what each kind of elements has of its own
    PreviewController* source = nullptr; // what is live
    CLiveViewMenuMgr* liveMenu = nullptr;
    KestPlayWindow::CPlaybackMenuManager* playbackMenu = nullptr;        // null: nothing is played here
    KestPlayWindow::CInstantPlaybackDisplayWnd* playback = nullptr;      // null until its first use
    KestPlayWindow::CInstantPlaybackDisplayWnd* otherPlayback = nullptr; // seeks another past while that one is seen
};

struct PaneWidgets : PaneTools { // children of the window; they live as long as it does. The tools are of what is shown
    QLabel* live = nullptr;      // the preview draws on its native window
    QPushButton* close = nullptr; // a child, as the title, only once it is seen: see PaneHover::AddTop
    CLiveViewWndTitle* title = nullptr;
    CLiveViewController* preview = nullptr; // of cameras
    COnScreenPtzController* gestures = nullptr;
    KestPlayWindow::CStreamPlayStateBarSupportTimeSlider* bar = nullptr; // null until its first use

    KestPlayWindow::CAlarmIOControlWidget* outputs = nullptr; // a window of its own
    domeview::Domeview* fisheye = nullptr;                    // null unless the picture is unfolded
    domeview::FishEyeModeFrame* views = nullptr;              // chooses the views of fisheye: a window of its own
};

class PlayPane {
public:
    explicit PlayPane(const PaneTraits& paneTraits) : traits(paneTraits) {}
    virtual ~PlayPane() = default;
    const PaneTraits& traits;
    PaneWidgets ui;
    PaneKind kind = PaneKind::Camera;
    bool showsPast = false; // in place of the live picture
    bool isSteered = false; // what it shows is the panel's, as that one's manager tells
    int index = -1;         // of the window, as its owner counts
    bool dragOut = true, takesGroups = false, syncBallLinkage = true; // allowed by the owner

    KestPlayWindow::SeenStream& GetSeen() const;               // the live picture, or the recorded one in its place
    virtual QFrame* Frame() = 0;                               // the window itself
    virtual void Hear(const PreviewController& source) = 0;    // its notices are the window's
    QString Text(const char* key, const char* about = nullptr) // what else a translation may tell apart
    {
        return QCoreApplication::translate(Frame()->metaObject()->className(), key, about);
    }

    // These functions raise signals of the window. A receiver may close the window: call them last.
    virtual void Selected() = 0;
    virtual void ClosedByUser() = 0;
    virtual void Continue() = 0; // after the time limit of the cloud
    virtual void LiveViewChanged(const KestPlayWindow::CLiveViewEvent& event) = 0;
    virtual void PlayTypeChanged(bool isPast) = 0;
    virtual void PlaybackResult(bool isStarted) = 0;
    virtual void PlaybackSoundChanged() = 0;
    virtual void ClipChanged(bool /*isRecording*/) {} // some kinds of windows tell their host
    virtual void FailureShown(int /*module*/, int /*code*/) {}
    virtual void StreamChanged(const std::string&) {} // of a camera that plays another one now
    virtual void Exchange(int from, int to) = 0;
    virtual void Dropped(QDropEvent* event) = 0;
    virtual void DoubleClicked(QPoint at, bool zeroChannel) = 0;  // in the picture
    virtual bool Ask(int entry, const std::string& cameraID) = 0; // the host; false: it has no answer to this entry
    virtual void AskForTurns(bool& areTaken) = 0;                 // by cameras, for which the host cares
    virtual void AskForSize(bool* isFullScreen, bool* isOnePicture) = 0;
    virtual void AskForFisheye(domeview::FisheyeStateInfo& kept) = 0; // how the views were left; unchanged: unknown
    virtual void KeepFisheye(domeview::FisheyeStateInfo& left) = 0;   // nobody may close the window in there
};

class PanePart : public QObject { // one task of a window; it hears signals and answers itself, for it goes first
public:
    explicit PanePart(PlayPane& pane) : m_pane(pane) {}
    virtual bool Event(QEvent*) { return false; } // true: neither later parts nor the base class see it
    // Of a child, or a child's child, that the window filters (installEventFilter). True: it doesn't get the event.
    virtual bool ChildEvent(QObject*, QEvent*) { return false; }
    virtual void Close() {}                           // silent; nothing of this part runs afterwards
    virtual void SetPTZControlWnd(CPTZControlWnd*) {} // leaves the one before; null: there is none

    struct EntryDetails { // of the live menu; few entries have any
        int seconds = 0;  // to look back, or of a turn
        int voiceChannel = 0;
    };
    virtual bool Act(int /*entry*/, const EntryDetails&) { return false; } // it was chosen. True: it was this part's

    enum Use : unsigned { // what the user has begun here, and loses with the picture
        Unused = 0,
        Recording = 1, // also of the past
        Talking = 2,
        Zoomed = 4,
        LookingBack = 8,
        Typing = 16,    // a stream key
        Choosing = 32,  // in a menu, or what else a button has opened
        Measuring = 64, // temperatures
        Steering = 128  // or working in the panel
    };
    virtual unsigned GetUses() const { return Unused; } // flags

    // For elements of this kind, when the first one comes. Without a source: they are another part's.
    virtual PaneTools MakeTools(PaneKind, const PaneTools& /*ofCameras*/) { return {}; }

    virtual void PictureHides() {} // the live one, which runs on
    virtual void PreviewStops() {} // it still runs: undo what belongs to it. The window may be gone afterwards
    // None of these may close the window.
    virtual void FindRefused(const kest7310::ICamera&, QSet<int>&) {} // entries of the menu that its preview can't do
    // The menu or the tool bar is about to show its entries: for those that depend on more than the camera's kind.
    virtual void MenuOpens(const kest7310::ICamera&) {}
    virtual void PreviewStarted(const kest7310::ICamera&) {}
    virtual void PreviewEnded(const kest7310::ICamera*) {} // as the library tells, later; null: the camera is gone

protected:
    PlayPane& m_pane;
};
