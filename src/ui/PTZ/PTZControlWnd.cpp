/*
 * Turns what the user holds (pad, lens buttons, arrow keys) and the key codes of play windows into
 * moves of the camera. One table maps these sources to commands. Presses and releases go through
 * Start and Stop, which note the command and pass it to a fisheye view, a panoramic view or,
 * through m_held, the camera. StopAll lets go of everything when focus, window activation or
 * visibility is lost. Functions such as light and wiper go by the click of their button instead,
 * and the scan by OnAutoTurn.
 */
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/FunctionButtons.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui/PTZ/PatrolPage.h"
#include "ui/PTZ/PatternPage.h"
#include "ui/PTZ/PresetPage.h"
#include "ui_PTZControlWnd.h"
#include <QApplication>
#include <QKeyEvent>
#include <QMetaMethod>

using kest7310::ICamera;
using kest7310::IPTZState;
using KestPlayWindow::CPTZControl;

using Key = CPTZControlWnd::PtzControlType;

// A 0 or null means that the row can't be reached that way: zoom has a button but no arrow key,
// and UpRight a section of the pad but no key.
struct PtzKey { // what moves the camera while it is held
    int keyCode;
    uint32_t command;
    int section;        // of the pad
    int key;            // of the keyboard, by Qt's number
    const char* button; // of the lens
    const char* tip;
};
static constexpr PtzKey s_keys[] = {
    {Key::FocusNear, PtzCommand::FocusNear, 0, 0, "m_pBtnFocusPointAdd", "Focus+"},
    {Key::FocusFar, PtzCommand::FocusFar, 0, 0, "m_pBtnFocusPointSub", "Focus-"},
    {Key::ZoomIn, PtzCommand::ZoomIn, 0, 0, "m_pBtnFocusDistanceAdd", "ZoomIn+"},
    {Key::ZoomOut, PtzCommand::ZoomOut, 0, 0, "m_pBtnFocusDistanceSub", "ZoomOut-"},
    {Key::IrisOpen, PtzCommand::IrisOpen, 0, 0, "m_pBtnApertureAdd", "IRIS+"},
    {Key::IrisClose, PtzCommand::IrisClose, 0, 0, "m_pBtnApertureSub", "IRIS-"},
    {Key::Up, PtzCommand::Up, CPTZCloud::TopMiddle, Qt::Key_Up, nullptr, nullptr},
    {Key::UpRight, PtzCommand::UpRight, CPTZCloud::TopRight, 0, nullptr, nullptr},
    {Key::Right, PtzCommand::Right, CPTZCloud::MiddleRight, Qt::Key_Right, nullptr, nullptr},
    {Key::DownRight, PtzCommand::DownRight, CPTZCloud::BottomRight, 0, nullptr, nullptr},
    {Key::Down, PtzCommand::Down, CPTZCloud::BottomMiddle, Qt::Key_Down, nullptr, nullptr},
    {Key::DownLeft, PtzCommand::DownLeft, CPTZCloud::BottomLeft, 0, nullptr, nullptr},
    {Key::Left, PtzCommand::Left, CPTZCloud::MiddleLeft, Qt::Key_Left, nullptr, nullptr},
    {Key::UpLeft, PtzCommand::UpLeft, CPTZCloud::TopLeft, 0, nullptr, nullptr},
};

// Finds a row by whichever column the caller names: section TopMiddle gives the row of Key::Up,
// and so does Qt::Key_Up in the key column. Null if there is none.
template <class Value> static const PtzKey* FindKey(Value PtzKey::*column, const Value& value)
{
    // Without this, an unknown key would match the first row, FocusNear, whose key is 0 as well.
    if (value == Value()) return nullptr; // Qt gives all keys that it doesn't know the number 0
    const auto* found =
        std::find_if(std::begin(s_keys), std::end(s_keys), [&](const PtzKey& key) { return key.*column == value; });
    return found == std::end(s_keys) ? nullptr : found;
}

CPTZControlWnd::CPTZControlWnd(QWidget* parent, bool, bool isFishEye, bool useAbilityCache)
    : QFrame(parent), m_ui(std::make_unique<Ui_CPTZControlClass>()), m_bUseAbilityCache(useAbilityCache),
      m_keys([this](int key, bool isPress) {
          // There is a row for each key that gets here, because TakeKey passes on no others. Keep
          // that check if keys are fed in from elsewhere.
          const uint32_t command = FindKey(&PtzKey::key, key)->command;
          if (isPress) Start(command, 0);
          else Stop(command);
      })
{
    m_ui->setupUi(this);
    for (const PtzKey& key : s_keys) {
        if (!key.button) continue;
        // The names in the table must be those of the buttons in the form, as the result is used
        // at once.
        auto* button = findChild<QPushButton*>(key.button);
        button->setToolTip(tr(key.tip));
        button->installEventFilter(this);
    }
    setFocusPolicy(Qt::StrongFocus); // for the arrow keys, which a click on the others leaves here
    m_ui->m_pSliderSpeed->setFocusPolicy(Qt::TabFocus);
    connect(qApp, &QApplication::focusChanged, this, [this](const QWidget* before) {
        // Null means that no widget had the focus, so no key can have been held here.
        if (before) StopAll(); // whoever held a key does so no more
    });

    connect(m_ui->m_pPTZCloud, &CPTZCloud::signalPressSection, this, [this](QMouseEvent*, int section) {
        if (section == CPTZCloud::Center) OnAutoTurn();
        else Start(FindKey(&PtzKey::section, section)->command, 0);
    });
    connect(m_ui->m_pPTZCloud, &CPTZCloud::signalReleaseSection, this, [this](QMouseEvent*, int section) {
        if (section == CPTZCloud::Center) OnAutoTurn();
        else Stop(FindKey(&PtzKey::section, section)->command);
    });
    // The notice goes out for whatever camera has changed, so the panel picks out its own by the
    // ID.
    connect(CPTZWndSyncManager::Instance(), &CPTZWndSyncManager::NotifyWnds, this, [this](const std::string& cameraID) {
        if (m_control.GetCamera() && m_control.GetCamera()->GetID() == cameraID) OnUpdateBtnsState();
    });
    m_functions = std::make_unique<FunctionButtons>(*this);
    m_wait = std::make_unique<PanelWait>(m_ui->m_pTabWidget, m_ui->m_pBtnFrame);
    ConnectPresets();
    ConnectRounds();
    SetPTZControlEnabled(false);
    SetPanelOpen(false);
    UpdatePatternTab(isFishEye);
}

CPTZControlWnd::~CPTZControlWnd()
{
    disconnect(qApp, nullptr, this, nullptr); // the focus goes when the members have gone
}

int CPTZControlWnd::KeyboardPTZControl(
    int keyCode, bool stop, int number, int speed, bool prefer3D, const std::string& cloudSession)
{
    if (!m_control.GetCamera()) return 0;
    // A start with a session binds the same camera anew with it; a stop leaves the binding as it
    // is.
    if (!stop && !cloudSession.empty()) SetCamera(m_control.GetCamera(), cloudSession);
    const std::pair<int, QPushButton*> functions[] = {{Light, m_ui->m_pBtnLight}, {Wiper, m_ui->m_pBtnWiper},
        {AutoFocus, m_ui->m_pBtnKeyFocus}, {ResetLens, m_ui->m_pBtnResetPos}};
    for (const auto& [code, button] : functions) {
        if (code != keyCode) continue;
        if (!stop) emit button->clicked(); // also of a panel that nobody sees
        // A switch has nothing to release, so a stop reports 0, nothing done.
        return !stop;
    }
    if (keyCode == AutoScan) { // the camera's state decides between start and stop
        if (!stop) OnAutoTurn();
        return !stop;
    }

    const PtzKey* key = FindKey(&PtzKey::keyCode, keyCode);
    if (!key) return !stop && cloudSession.empty() && RunByNumber(keyCode, number);
    const int axes = PtzQueue::AxesOf(key->command);
    const bool isTurned = axes == PtzQueue::PanAndTilt || axes == PtzQueue::Zoom;
    if (stop) Stop(key->command);
    else if (!prefer3D || !isTurned || !m_abilities.has3D) Start(key->command, speed);
    return 1;
}

std::vector<QWidget*> CPTZControlWnd::FindLensButtons() const
{
    std::vector<QWidget*> found;
    for (const PtzKey& key : s_keys)
        if (key.button && PtzQueue::AxesOf(key.command) != PtzQueue::Zoom)
            found.push_back(findChild<QWidget*>(key.button));
    return found;
}

void CPTZControlWnd::StepSpeed(bool up)
{
    // The slider's own action keeps the speed within its range: a step up at the maximum changes
    // nothing.
    m_ui->m_pSliderSpeed->triggerAction(up ? QSlider::SliderSingleStepAdd : QSlider::SliderSingleStepSub);
}

// If nobody listens to the signal, Start moves a panoramic camera itself, like an ordinary one.
bool CPTZControlWnd::TurnsView(const QMetaMethod& signal) const // if somebody is there who does
{
    return m_abilities.isPanoramic && isSignalConnected(signal);
}

void CPTZControlWnd::Start(uint32_t command, int speed)
{
    if (speed < 1) speed = m_ui->m_pSliderSpeed->value();
    // Noted before the ways part, so that moves of a view count as held too.
    m_pressed.insert(command);
    if (m_bFishEye) return emit SignalPTZControlStart(int(command), speed);
    if (TurnsView(QMetaMethod::fromSignal(&CPTZControlWnd::SignalEagleControl)))
        return emit SignalEagleControl(int(command), speed);
    m_held.Press(command, speed);
}

void CPTZControlWnd::Stop(uint32_t command)
{
    m_pressed.erase(command);
    if (m_bFishEye) emit SignalPTZControlStop();
    else if (m_abilities.isPanoramic) emit SignalEagleControlStop();
    // Released whichever way Start has gone, so that a command can still end if the camera or the
    // listeners have changed since the press.
    m_held.Release(command);
}

void CPTZControlWnd::StopAll()
{
    m_pressed.clear();
    m_held.LetGo();
    m_ui->m_pPTZCloud->LetGo();
    if (m_bFishEye) emit SignalPTZControlStop();
    else if (m_abilities.isPanoramic) emit SignalEagleControlStop();
}

void CPTZControlWnd::OnAutoTurn()
{
    const int speed = m_ui->m_pSliderSpeed->value();
    if (m_bFishEye) return emit SignalPTZAutoScanClicked(speed);
    ICamera* camera = m_control.GetCamera();
    if (!camera) return;
    const bool on = camera->GetPTZState()->Get(IPTZState::AutoScan);
    // Only before a start: patrols and patterns would go on turning the camera against the scan.
    if (!on) m_control.EndRounds();
    if (TurnsView(QMetaMethod::fromSignal(&CPTZControlWnd::SignalEagleAutoScanClicked))) {
        // Noted before the signal, so that a listener who can't scan can take it back; set
        // afterwards, it would overwrite that. With the slider at 5, a first click sends 5 and the
        // next one 0, which stops.
        PtzConnection::SetState(*camera, IPTZState::AutoScan, !on); // whoever cannot scan takes it back
        emit SignalEagleAutoScanClicked(on ? 0 : speed);
    } else {
        // Held moves end first, so that none of them goes on beside the scan.
        StopAll();
        m_control.Toggle(IPTZState::AutoScan, PtzCommand::Scan, speed);
    }
    emit SignalPTZAutoScanClicked(0); // a view that still turns by itself is to stop
}

void CPTZControlWnd::OnUpdateBtnsState()
{
    ICamera* camera = m_control.GetCamera();
    // Without a camera this is false, which clears the centre button.
    const bool isScanning = camera && camera->GetPTZState()->Get(IPTZState::AutoScan);
    m_ui->m_pPTZCloud->SetSectionChecked(CPTZCloud::Center, isScanning);
    m_functions->ShowRunning();
    m_patrols->MarkRunningPatrolRow();
    m_patterns->ShowRunning();
}

bool CPTZControlWnd::eventFilter(QObject* watched, QEvent* event)
{
    const auto* button = static_cast<QWidget*>(watched);
    // The constructor installs this filter on the buttons of the table and no others, so the
    // search finds a row and its command can be read at once.
    const uint32_t command = std::find_if(std::begin(s_keys), std::end(s_keys), [&](const PtzKey& key) {
        return key.button == button->objectName();
    })->command;
    // Qt sends a double click in place of the second of two quick presses. Left out, that press
    // would move nothing although the button is held.
    const bool isLeft = (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick
                            || event->type() == QEvent::MouseButtonRelease)
        && static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton;
    // Only a press asks whether the button is enabled: one that is disabled while held must still
    // stop the camera.
    if (isLeft && event->type() == QEvent::MouseButtonRelease) Stop(command);
    else if (isLeft && button->isEnabled()) Start(command, 0);
    return QFrame::eventFilter(watched, event);
}

bool CPTZControlWnd::event(QEvent* event)
{
    switch (event->type()) { // whoever held something does so no more
    case QEvent::WindowDeactivate:
    case QEvent::Hide: StopAll(); break;
    default: break;
    }
    return QFrame::event(event);
}

bool CPTZControlWnd::TakeKey(const QKeyEvent& event)
{
    // Only the four arrow keys have a row. Others, and all keys while the panel is disabled, go on
    // to QFrame.
    if (!FindKey(&PtzKey::key, event.key()) || !isEnabled()) return false;
    m_keys.Take(event);
    return true;
}

void CPTZControlWnd::keyPressEvent(QKeyEvent* event)
{
    if (!TakeKey(*event)) QFrame::keyPressEvent(event);
}

void CPTZControlWnd::keyReleaseEvent(QKeyEvent* event)
{
    if (!TakeKey(*event)) QFrame::keyReleaseEvent(event);
}
