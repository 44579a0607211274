// The panel that steers the camera of the selected window; one for all windows. PTZControlWnd.cpp moves the camera,
// PTZControlWndCamera.cpp binds the panel to it, and PTZControlWndModes.cpp does what play windows ask for when
// somebody draws on their picture.
#pragma once
#include "PlayWindow/PointerAt.h"
#include "ui/PTZ/HeldCommands.h"
#include "ui/PTZ/HeldKeys.h"
#include "ui/PTZ/PTZCfgManager.h"
#include "ui/PTZ/PTZControl.h"
#include "ui/PTZ/PanelWait.h"
#include "ui/PTZ/PtzAbilities.h"
#include <QFrame>
#include <set>

class FunctionButtons;
class PatrolPage;
class PatternPage;
class PresetPage;
class Ui_CPTZControlClass;

class CPTZControlWnd : public QFrame {
    Q_OBJECT

public:
    explicit CPTZControlWnd(QWidget* parent, bool unused = false, bool isFishEye = false, bool useAbilityCache = false);
    ~CPTZControlWnd() override;

    void SetCamera(kest7310::ICamera* camera, const std::string& cloudSession); // null: none
    void SetPTZControlEnabled(bool enable); // whether the user may steer it, if there is something to turn
    void ShowOnlyView(bool isOnlyView);     // of a recorded panorama: nothing reaches the camera
    kest7310::ICamera* GetCamera() const { return m_control.GetCamera(); }
    bool IsInUse(); // the user holds, types, edits or records something here, is asked, or has the hand here
    void SetPanelOpen(bool open); // with the function buttons
    void SetPatrolFrameVisible(bool apply, bool visible);
    void LoadAbilityFromDevice() { AskAbilities(false); } // for a panel that asks only the host's cache by itself
    void UpdatePatternTab(bool isFishEye);
    enum PtzControlType { // key codes, by which play windows and keyboards steer
        FocusNear = 1,
        FocusFar = 2,
        ZoomIn = 3,
        ZoomOut = 4,
        IrisOpen = 5,
        IrisClose = 6,
        Light = 7,
        Wiper = 8,
        AutoScan = 9,
        Up = 10,
        UpRight = 11,
        Right = 12,
        DownRight = 13,
        Down = 14,
        DownLeft = 15,
        Left = 16,
        UpLeft = 17,
        AutoFocus = 18,
        ResetLens = 19,
        GoToPreset = 20,       // by its number
        RunPatrol = 21,        // by its number
        RunPattern = 22,       // the chosen one
        RunPatternInPlace = 36 // of a recording, which ends for it
    };
    // Lens and directions move the camera until their stop; light, wiper and scan are switched. Speed below 1: that of
    // the slider. No session: the panel's own. 0: nothing was done. 1 also when a camera that can do it is to be turned
    // by Position3D.
    int KeyboardPTZControl(
        int keyCode, bool stop, int number, int speed, bool prefer3D, const std::string& cloudSession);
    void StepSpeed(bool up);
    bool TakeKey(const QKeyEvent& event); // pressed or released; false: it steers nothing

    // The camera turns to a part of its picture, in 1/255 of it. Drawn from right to left, it sees more.
    bool Position3D(const tagKB3DPTZCONTROL* frame, bool stop);
    void SelZoomIn(int xStart, int yStart, int xEnd, int yEnd);
    // What the others work on: thousandths, or fractions of the picture.
    void RegionalExposure(int xStart, int yStart, int xEnd, int yEnd);
    void RegionalFocus(int xStart, int yStart, int xEnd, int yEnd);
    void ManualTrack(float xStart, float yStart, float xEnd, float yEnd, int type); // 1: the dome that it is linked to
    void ManualPersonTrack(float xStart, float yStart, float xEnd, float yEnd);
    void SetBallLinkState(bool on);
    int GetBallLinkStatus() const { return m_abilities.linkage; } // 1 linked, 0 not, -1 unknown

    // Presets of a fisheye camera are views into its picture, which the selected window shows.
    std::vector<Livecast::FishEyePresetInfo> GetFishEyePresets() const;      // as they are listed
    void AddFishEyePresetToTable(const Livecast::FishEyePresetInfo& preset); // in place of the one with its number
    // The patrol through these views that was started last; and whether the picture follows it.
    void GetSelectedFishEyeCruisePath(std::vector<Livecast::FishEyeCruisePoint>& points) const;
    void PlaySelectedPattern(bool play);

    // What the mouse does in the picture of the selected window, as that tells.
    void MouseModeChanged(); // what was asked for here before comes no more
    void Set3DPositionState(bool on);
    void SetManualTrackState(bool on);
    void SetManualPersonTrackState(bool on);
    void SetRegionalExposureState(bool on);
    void SetRegionalFocusState(bool on);

signals:
    // The user wants the mouse to do this, or no more.
    void SignalOpen3DPos(bool bOpen);
    void SignalOpenRegionalExposure(bool bOpen);
    void SignalOpenRegionalFocus(bool bOpen);
    void SignalOpenManualTrack(bool bOpen);
    void signalOpenManualPersonTrack(bool bOpen);
    void SignalBallLinked();               // the camera tells it when the panel gets it
    void SignalNeedGetAbilityFromDevice(); // the host's cache doesn't know what the camera can do
    void SignalUpdateAbility();            // now the panel knows it

    // The view of a fisheye or panoramic camera is turned by the window that shows it.
    void SignalPTZControlStart(int iCommand, int iSpeed);
    void SignalPTZControlStop();
    void SignalPTZAutoScanClicked(int iSpeed);
    void SignalRunPratrol(); // GetSelectedFishEyeCruisePath tells where to; others have their command already
    void SinalStopPratrol();
    void SignalSetPreset(int iPresetNum);  // AddFishEyePresetToTable is to get the present view, under this number
    void SignalCallPreset(int iPresetNum); // of GetFishEyePresets
    void SignalEagleControl(int iCommand, int iSpeed);
    void SignalEagleControlStop();
    void SignalEagleAutoScanClicked(int iSpeed);

public slots:
    void ClearAllPattern(); // asks first

private slots:
    void OnAutoTurn();

private:
    friend FunctionButtons;
    bool eventFilter(QObject* watched, QEvent* event) override; // of the lens buttons
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;

    void AskAbilities(bool onlyCache);
    void UpdateEnabled();
    void ClearPages();
    void FillPages();
    void OfferPage(QWidget* page, bool isThere);
    void ConnectPresets();
    void ConnectRounds();
    bool RunByNumber(int keyCode, int number);
    void Turn(PtzConnection::Call call, const char* failure);
    void Tell(const QString& text); // of the camera

    void Start(uint32_t command, int speed);
    void Stop(uint32_t command);
    bool TurnsView(const QMetaMethod& signal) const;
    std::vector<QWidget*> FindLensButtons() const; // but those of the zoom, which a view has, too
    void StopAll();
    void OnUpdateBtnsState();

    const std::unique_ptr<Ui_CPTZControlClass> m_ui;
    KestPlayWindow::CPTZControl m_control;
    KestPlayWindow::CPTZCfgManager m_tasks{m_control};
    std::unique_ptr<PanelWait> m_wait;
    std::unique_ptr<PresetPage> m_presets;
    std::unique_ptr<PatrolPage> m_patrols;
    std::unique_ptr<PatternPage> m_patterns;
    const bool m_bUseAbilityCache;
    bool m_bFishEye = false, m_bPanelOpen = false, m_isAllowed = false;
    PtzAbilities m_abilities;
    HeldCommands m_held{m_control};
    KestPlayWindow::PointerAt m_hand;
    std::set<uint32_t> m_pressed; // what moves the camera, or the view in its picture
    int m_speed = 0;              // the user's choice for cameras with all speeds
    std::unique_ptr<FunctionButtons> m_functions;
    HeldKeys m_keys;
};
