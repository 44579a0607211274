// What the left mouse button does in the picture of a play window: a mode turns gestures into digital zoom, or into
// commands for the camera.
#pragma once
#include "PlayWindow/Overlay.h"
#include "PlayWindow/PictureZoom.h"
#include <QObject>
#include <string>

class CLiveViewMenuMgr;

class COnScreenPtzController : public QObject {
    Q_OBJECT

public:
    enum Mode {
        NoMode, // the mouse selects and drags the window
        PTZControl,
        DigitalZoom,
        Positioning, // the camera turns to what was framed, or clicked
        ManualTracking,
        BallLinkage, // as ManualTracking, by the dome that is linked to the camera
        ManualThermometry,
        RegionalExposure,
        RegionalFocus,
        PersonTracking
    };
    COnScreenPtzController(QWidget* picture, CLiveViewMenuMgr* menu); // the picture fills its widget

    int GetMode() const { return m_mode; }
    bool IsSteering() const;                             // what the mouse does is an order to the camera
    void SetMode(int mode);                              // ends the one before, and its gesture
    const QRectF& GetRegion() const { return m_region; } // of the picture, that fills the window
    // The picture of a camera ends, and one begins. If it is the same camera, the mouse steers it as before; only
    // steering and tracking by hand have ended.
    void Suspend();
    void Resume(const std::string& cameraID);
    // They stay on the picture, below what a gesture draws.
    void SetMarks(const KestPlayWindow::Shapes& marks);

    // The left button, in pixels of the picture.
    void OnMousePress(const QPoint& pos);
    void OnMouseMove(const QPoint& pos, bool leftButtonDown);
    void OnMouseRelease(const QPoint& pos);
    void LetGo(); // nobody will tell of the release: the gesture has no effect, and a movement ends

    void ZoomByWheel(const QPoint& pos, int delta);

signals:
    void SignalModeChanged();
    // The codes of CPTZControlWnd::PtzControlType. Each movement ends with a stop of its own code, before the next one
    // begins. AutoScan has no stop: it switches.
    void SignalOnScreenPtzCtrl(int iCommand, bool bStop);
    // Fractions of the picture, which fill the window from now on; 1, 1, 0, 0: all of it.
    void SignalEZoomCtrl(float fLefPer, float fTopPer, float fRightPer, float fBottomPer);
    // From where the button was pressed to where it was released: 1/255 of the picture, thousandths, or fractions.
    void Signal3DPosition(int iXStart, int iYStart, int iXEnd, int iYEnd);
    void SignalRegionalExposurePosition(int iXStart, int iYStart, int iXEnd, int iYEnd);
    void SignalRegionalFocusPosition(int iXStart, int iYStart, int iXEnd, int iYEnd);
    void SignalManualTrack(float fStartX, float fStartY, float fEndX, float fEndY);
    void SignalBallLinkage(float fStartX, float fStartY, float fEndX, float fEndY, int iType);
    void SignalManualTherData(int iX, int iY);                                            // pixels
    void signalManualPersonTrack(float fStartX, float fStartY, float fEndX, float fEndY); // y counts from the bottom
    void SignalDrawDigitalZoom(QVector<Mediora::Sharp> vssharp); // what to show of the gesture; empty: no more

private:
    struct ModeRow;
    static const ModeRow s_modes[];

    QSize Size() const; // of the picture; never empty, as its widget may be
    QPoint Clamp(const QPoint& pos) const;
    void UpdateCursor();
    void Draw();
    void Steer();
    void SetRegion(const QRectF& region);
    void ApplyEZoom();
    using FrameSignal = void (COnScreenPtzController::*)(int, int, int, int);
    void TellFrame(FrameSignal signal, int unit);

    QWidget* const m_picture;
    CLiveViewMenuMgr* const m_menu;
    int m_mode = NoMode;
    std::string m_camera;           // ID of the one that is shown, or was last
    int m_left = NoMode;            // in which it was steered when its picture ended
    const char* m_cursor = nullptr; // name of the one that is shown
    bool m_isPressed = false;
    QPoint m_from, m_to; // of the gesture, in the picture
    int m_movement = 0;  // code of the one that runs; 0: none
    QRectF m_region = KestPlayWindow::wholePicture;
    KestPlayWindow::Shapes m_marks;
};
