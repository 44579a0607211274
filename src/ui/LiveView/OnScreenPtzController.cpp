/*
 * Turns presses, moves and releases of the left button into signals, by a table with one row for
 * each mode: its cursor, the figure drawn meanwhile and what the release does. The gesture is kept
 * in pixels of the picture, clamped to it, and becomes fractions or other units only when it is
 * told. Steer() compares the wanted movement with the running one, so it can be called after any
 * change and stops or starts only what differs. The zoomed region is kept here as well, and is
 * told anew when a picture begins.
 */
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/LiveViewMenuMgr.h"
#include "ui/PTZ/PTZControlWnd.h"
#include <QCursor>
#include <QPixmap>
#include <QPointer>
#include <QWidget>
#include <utility>

using KestPlayWindow::wholePicture;
using Gestures = COnScreenPtzController;
using Key = CPTZControlWnd::PtzControlType;

static const int smallestPart = 4; // of the picture, in the pixels that it has when it is whole

struct Field {
    int code;
    const char* cursor;
};
static constexpr Field s_fields[] = { // nine in the picture, row by row
    {Key::UpLeft, "PtzUpLeftCursor"}, {Key::Up, "PtzUpCursor"}, {Key::UpRight, "PtzUpRightCursor"},
    {Key::Left, "PtzLeftCursor"}, {Key::AutoScan, "PtzAutoCursor"}, {Key::Right, "PtzRightCursor"},
    {Key::DownLeft, "PtzDownLeftCursor"}, {Key::Down, "PtzDownCursor"}, {Key::DownRight, "PtzDownRightCursor"}};

// Whole division picks row and column: in 300 x 300 pixels, (250, 20) gives row 0 and column 2,
// thus UpRight. The place must be clamped, for y = 300 would give row 3, beyond the table.
static const Field& GetPtzDirection(const QPoint& pos, const QSize& picture)
{
    return s_fields[pos.y() * 3 / picture.height() * 3 + pos.x() * 3 / picture.width()];
}

// When finish is called, m_isPressed is already false, so Steer() there ends the movement.
struct Gestures::ModeRow {
    enum Figure { Nothing, Frame, Target, Point }; // shown while the button is pressed
    const char* cursor;
    int hotSpot;
    Figure figure;
    bool steers; // the camera, and not the picture
    // The button was released. The places are fractions of the picture.
    void (*finish)(Gestures& gesture, const QPointF& from, const QPointF& to);
};

// In the order of Mode.
const Gestures::ModeRow Gestures::s_modes[] = {
    {nullptr, 0, ModeRow::Nothing, false, nullptr},
    {nullptr, 16, ModeRow::Nothing, true, [](Gestures& gesture, auto&, auto&) { gesture.Steer(); }},
    {"EZoom", 11, ModeRow::Frame, false,
        [](Gestures& gesture, auto&, auto&) {
            // Takes the gesture in pixels, and the region as it is, which may be zoomed already.
            gesture.SetRegion(KestPlayWindow::ZoomToFrame(
                gesture.m_region, gesture.m_from, gesture.m_to, gesture.Size(), smallestPart));
        }},
    {"3DPosition", 14, ModeRow::Frame, true,
        [](Gestures& gesture, auto&, auto&) { gesture.TellFrame(&Gestures::Signal3DPosition, 255); }},
    {"3DPosition", 14, ModeRow::Target, true,
        [](Gestures& gesture, const QPointF& from, const QPointF& to) {
            emit gesture.SignalManualTrack(from.x(), from.y(), to.x(), to.y());
        }},
    {"3DPosition", 14, ModeRow::Target, true,
        [](Gestures& gesture, const QPointF& from, const QPointF& to) {
            emit gesture.SignalBallLinkage(from.x(), from.y(), to.x(), to.y(), 1);
        }},
    {"3DPosition", 14, ModeRow::Point, false,
        [](Gestures& gesture, auto&, auto&) { emit gesture.SignalManualTherData(gesture.m_to.x(), gesture.m_to.y()); }},
    {"MouseCursor", 16, ModeRow::Frame, true,
        [](Gestures& gesture, auto&, auto&) { gesture.TellFrame(&Gestures::SignalRegionalExposurePosition, 1000); }},
    {"MouseCursor", 16, ModeRow::Frame, true,
        [](Gestures& gesture, auto&, auto&) { gesture.TellFrame(&Gestures::SignalRegionalFocusPosition, 1000); }},
    {"3DPosition", 14, ModeRow::Frame, true,
        [](Gestures& gesture, const QPointF& from, const QPointF& to) {
            // The y is turned round: a press at a quarter from the top is told as 0.75.
            emit gesture.signalManualPersonTrack(from.x(), 1 - from.y(), to.x(), 1 - to.y());
        }},
};

COnScreenPtzController::COnScreenPtzController(QWidget* picture, CLiveViewMenuMgr* menu)
    : QObject(picture), m_picture(picture), m_menu(menu)
{
}

bool COnScreenPtzController::IsSteering() const { return s_modes[m_mode].steers; }

// The new mode is set before LetGo(), so a running movement gets its stop and the gesture's figure
// goes without finish being called. Any change of mode also shows the whole picture again. The
// signal comes last, when all this is done.
void COnScreenPtzController::SetMode(int mode)
{
    if (mode == m_mode) return;
    m_mode = mode;
    m_menu->UpdatePTZControlAction(mode == PTZControl);
    m_menu->UpdateDigitalZoomAction(mode == DigitalZoom);
    UpdateCursor();
    SetRegion(wholePicture);
    LetGo();
    emit SignalModeChanged();
}

void COnScreenPtzController::Suspend()
{
    const bool endsWithPicture = m_mode == PTZControl || m_mode == PersonTracking;
    // A second call finds NoMode, which does not steer, and leaves what was remembered.
    if (IsSteering() && !endsWithPicture) m_left = m_mode;
    SetMode(NoMode);
}

void COnScreenPtzController::Resume(const std::string& cameraID)
{
    // Both values are replaced whatever the outcome, so a mode that was left for one camera never
    // passes to another.
    const int left = std::exchange(m_left, NoMode);
    const bool isSame = std::exchange(m_camera, cameraID) == cameraID;
    if (isSame && left != NoMode) SetMode(left);
    // The wheel zooms without a mode, too. Suspend() leaves such a region, as SetMode() returns at
    // once when the mode is the same, so the new picture must be told of it.
    if (m_region != wholePicture) ApplyEZoom();
}

void COnScreenPtzController::SetMarks(const KestPlayWindow::Shapes& marks)
{
    if (marks.isEmpty() && m_marks.isEmpty()) return;
    m_marks = marks;
    Draw();
}

void COnScreenPtzController::OnMousePress(const QPoint& pos)
{
    m_isPressed = true;
    m_from = m_to = Clamp(pos);
    UpdateCursor();
    Draw();
    // Steer() takes the middle field for no movement and would send nothing, so the press there is
    // told here, once.
    const bool isScan = m_mode == PTZControl && GetPtzDirection(m_to, Size()).code == Key::AutoScan;
    if (isScan) emit SignalOnScreenPtzCtrl(Key::AutoScan, false);
    else Steer();
}

void COnScreenPtzController::OnMouseMove(const QPoint& pos, bool leftButtonDown)
{
    m_to = Clamp(pos);
    // The cursor follows the mouse without a button, too, as each of the nine fields has its own.
    UpdateCursor();
    if (!leftButtonDown) return LetGo(); // it may have been released elsewhere
    if (!m_isPressed) return;
    Draw();
    Steer();
}

void COnScreenPtzController::OnMouseRelease(const QPoint& pos)
{
    // After LetGo() a release no longer counts, nor does one whose press was not told here.
    if (!std::exchange(m_isPressed, false)) return;
    m_from = Clamp(m_from); // the window may be smaller now
    m_to = Clamp(pos);
    Draw();
    const auto locate = [this](const QPoint& place) {
        // The last pixel stays below 1: 299 of 300 gives 0.997.
        return QPointF(double(place.x()) / Size().width(), double(place.y()) / Size().height());
    };
    s_modes[m_mode].finish(*this, locate(m_from), locate(m_to));
}

// The flag falls first, since Draw() and Steer() read it to remove the figure and to stop.
void COnScreenPtzController::LetGo()
{
    if (!std::exchange(m_isPressed, false)) return;
    Draw();
    Steer();
}

void COnScreenPtzController::ZoomByWheel(const QPoint& pos, int delta)
{
    SetRegion(KestPlayWindow::ZoomByWheel(m_region, Clamp(pos), delta, Size(), smallestPart));
}

QSize COnScreenPtzController::Size() const { return m_picture->size().expandedTo({1, 1}); }

QPoint COnScreenPtzController::Clamp(const QPoint& pos) const
{
    return {qBound(0, pos.x(), Size().width() - 1), qBound(0, pos.y(), Size().height() - 1)};
}

void COnScreenPtzController::UpdateCursor()
{
    const ModeRow& mode = s_modes[m_mode];
    const char* cursor = m_mode == PTZControl ? GetPtzDirection(Clamp(m_to), Size()).cursor : mode.cursor;
    // Compares pointers, not letters, which is enough for names from the two tables. Equal names
    // may share one pointer, so rows with the same name need the same hot spot.
    if (cursor == m_cursor) return;
    m_cursor = cursor;
    if (!cursor) return m_picture->unsetCursor();
    const QString file = ":/Kest7310/PTZ/Images/Public/Component/PTZ/%1.png";
    m_picture->setCursor(QCursor(QPixmap(file.arg(cursor)), mode.hotSpot, mode.hotSpot));
}

void COnScreenPtzController::Draw()
{
    KestPlayWindow::Shapes shapes = m_marks;
    const auto add = [&shapes](int kind, const QPoint& from, const QPoint& to) {
        Mediora::Sharp shape;
        shape.kind = kind;
        shape.points = {{from.x(), from.y()}, {to.x(), to.y()}};
        shapes += shape;
    };
    const auto figure = m_isPressed ? s_modes[m_mode].figure : ModeRow::Nothing;
    const QPoint radius(13, 13);
    // A target is a frame when the mouse was dragged and a circle of 26 pixels when it was only
    // clicked. A frame without a drag shows nothing.
    if (figure == ModeRow::Point) add(KestPlayWindow::CrossShape, m_to, m_to);
    else if (figure != ModeRow::Nothing && m_from != m_to) add(KestPlayWindow::RectangleShape, m_from, m_to);
    else if (figure == ModeRow::Target) add(KestPlayWindow::EllipseShape, m_to - radius, m_to + radius);
    emit SignalDrawDigitalZoom(shapes);
}

void COnScreenPtzController::Steer()
{
    const int field = m_mode == PTZControl && m_isPressed ? GetPtzDirection(m_to, Size()).code : int(Key::AutoScan);
    // The new movement is noted before anything is sent, so a slot that calls back finds it. From
    // Left to UpLeft, Left is stopped and then UpLeft started; within one field nothing is sent.
    const int wanted = field == Key::AutoScan ? 0 : field, before = std::exchange(m_movement, wanted);
    if (before == wanted) return;
    // A slot of the first signal may delete this object; then the second is not sent.
    const QPointer<QObject> isAlive(this);
    if (before) emit SignalOnScreenPtzCtrl(before, true);
    if (wanted && isAlive) emit SignalOnScreenPtzCtrl(wanted, false);
}

void COnScreenPtzController::SetRegion(const QRectF& region)
{
    if (region == m_region) return;
    m_region = region;
    ApplyEZoom();
}

void COnScreenPtzController::ApplyEZoom()
{
    if (m_region == wholePicture) emit SignalEZoomCtrl(1, 1, 0, 0);
    else emit SignalEZoomCtrl(m_region.left(), m_region.top(), m_region.right(), m_region.bottom());
}

// Multiplies before it divides, in whole numbers: pixel 160 of 320 gives 127 of 255. The ends are
// not sorted, so a drag to the left has a start greater than its end.
void COnScreenPtzController::TellFrame(FrameSignal signal, int unit)
{
    const int width = Size().width(), height = Size().height();
    emit(this->*signal)(
        m_from.x() * unit / width, m_from.y() * unit / height, m_to.x() * unit / width, m_to.y() * unit / height);
}
