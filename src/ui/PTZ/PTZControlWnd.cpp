#include "ui/PTZ/PTZControlWnd.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui_PTZControlWnd.h"
#include <QKeyEvent>

using kest7310::ICamera;
using kest7310::IPTZState;

static constexpr uint32_t light = 2, wiper = 3, scan = 29;

struct PtzKey {
    int keyCode;        // as play windows and keyboards ask for it
    uint32_t command;   // of the device SDK
    int section;        // of the pad
    int arrow;          // Qt's key
    const char* button; // of the lens
    const char* tip;
};
static constexpr PtzKey s_keys[] = {
    {1, 13, 0, 0, "m_pBtnFocusPointAdd", "Focus+"},
    {2, 14, 0, 0, "m_pBtnFocusPointSub", "Focus-"},
    {3, 11, 0, 0, "m_pBtnFocusDistanceAdd", "ZoomIn+"},
    {4, 12, 0, 0, "m_pBtnFocusDistanceSub", "ZoomOut-"},
    {5, 15, 0, 0, "m_pBtnApertureAdd", "IRIS+"},
    {6, 16, 0, 0, "m_pBtnApertureSub", "IRIS-"},
    {10, 21, CPTZCloud::TopMiddle, Qt::Key_Up, nullptr, nullptr},
    {11, 26, CPTZCloud::TopRight, 0, nullptr, nullptr},
    {12, 24, CPTZCloud::MiddleRight, Qt::Key_Right, nullptr, nullptr},
    {13, 28, CPTZCloud::BottomRight, 0, nullptr, nullptr},
    {14, 22, CPTZCloud::BottomMiddle, Qt::Key_Down, nullptr, nullptr},
    {15, 27, CPTZCloud::BottomLeft, 0, nullptr, nullptr},
    {16, 23, CPTZCloud::MiddleLeft, Qt::Key_Left, nullptr, nullptr},
    {17, 25, CPTZCloud::TopLeft, 0, nullptr, nullptr},
};

template <class Value> static const PtzKey* FindKey(Value PtzKey::*column, const Value& value)
{
    const auto* found =
        std::find_if(std::begin(s_keys), std::end(s_keys), [&](const PtzKey& key) { return key.*column == value; });
    return found == std::end(s_keys) ? nullptr : found;
}

CPTZControlWnd::CPTZControlWnd(QWidget* parent, bool, bool isFishEye, bool useAbilityCache)
    : QFrame(parent), m_ui(std::make_unique<Ui_CPTZControlClass>()), m_bFishEye(isFishEye),
      m_bUseAbilityCache(useAbilityCache)
{
    m_ui->setupUi(this);
    for (const PtzKey& key : s_keys) {
        if (!key.button) continue;
        auto* button = findChild<QPushButton*>(key.button);
        button->setToolTip(tr(key.tip));
        button->installEventFilter(this);
    }
    m_ui->m_pBtnLight->setToolTip(tr("Light"));
    m_ui->m_pBtnWiper->setToolTip(tr("Wiper"));
    setFocusPolicy(Qt::StrongFocus); // for the arrow keys

    connect(m_ui->m_pPTZCloud, &CPTZCloud::signalPressSection, this, [this](QMouseEvent*, int section) {
        if (section == CPTZCloud::Center) OnAutoTurn();
        else Start(FindKey(&PtzKey::section, section)->command, 0);
    });
    connect(m_ui->m_pPTZCloud, &CPTZCloud::signalReleaseSection, this, [this](QMouseEvent*, int section) {
        if (section == CPTZCloud::Center) OnAutoTurn();
        else Stop(FindKey(&PtzKey::section, section)->command);
    });
    connect(m_ui->m_pBtnLight, &QPushButton::clicked, this, &CPTZControlWnd::OnClickBtnLight);
    connect(m_ui->m_pBtnWiper, &QPushButton::clicked, this, &CPTZControlWnd::OnClickBtnWiper);
    connect(CPTZWndSyncManager::Instance(), &CPTZWndSyncManager::NotifyWnds, this, [this](const std::string& cameraID) {
        if (m_control.GetCamera() && m_control.GetCamera()->GetID() == cameraID) OnUpdateBtnsState();
    });
    SetPTZControlEnabled(false);
    SetPanelOpen(false);
}

CPTZControlWnd::~CPTZControlWnd() = default;

void CPTZControlWnd::SetCamera(ICamera* camera, const std::string& cloudSession)
{
    const auto before = m_control.GetLink().Now();
    if (before && &before->camera == camera && before->cloudSession == cloudSession) return;
    StopAll();
    m_control.SetCamera(camera, cloudSession);
    m_abilities = PtzAbilities();
    OnUpdateBtnsState();
    const auto now = m_control.GetLink().Now(); // null also for a camera that is steered elsewhere
    if (!now) return SetPTZControlEnabled(false);

    const int cloud = 1;
    const bool isCloud = now->device.accessMode == cloud;
    m_ui->m_pSliderSpeed->setRange(1, isCloud ? 2 : 7);
    if (isCloud) m_ui->m_pSliderSpeed->setValue(2);
    m_control.GetLink().Ask(
        this,
        [onlyCache = m_bUseAbilityCache](const PtzBinding& binding) { return PtzAbilities::Ask(binding, onlyCache); },
        [this](const PtzAbilities& abilities) {
            m_abilities = abilities;
            const QString name = QString::fromStdString(m_control.GetCamera()->GetName());
            for (const QString& failure : abilities.failures) KestPlayWindow::showInfo(this, name + ": " + failure);
        });
}

void CPTZControlWnd::SetPTZControlEnabled(bool enable)
{
    if (!enable) StopAll();
    setEnabled(enable);
}

void CPTZControlWnd::SetPanelOpen(bool open) { m_ui->m_pFrameButton->setVisible(open && !m_bFishEye); }

void CPTZControlWnd::KeyboardPTZControl(int keyCode, bool stop, int speed)
{
    const PtzKey* key = FindKey(&PtzKey::keyCode, keyCode);
    if (!key) return;
    if (stop) Stop(key->command);
    else Start(key->command, speed);
}

void CPTZControlWnd::Start(uint32_t command, int speed)
{
    if (speed < 1) speed = m_ui->m_pSliderSpeed->value();
    if (m_bFishEye) return emit SignalPTZControlStart(int(command), speed);
    if (m_abilities.isPanoramic) return emit SignalEagleControl(int(command), speed);
    const auto& binding = m_control.GetLink().Now();
    if (!binding) return;
    const int axes = PtzBinding::AxesOf(command);
    const auto held = m_holds.find(axes);
    if (held != m_holds.end() && held->second.command == command && held->second.speed == speed) return;
    if (held != m_holds.end()) m_holds.erase(held);
    StopRunningActions();
    m_holds.try_emplace(axes, binding, command, speed);
}

void CPTZControlWnd::Stop(uint32_t command)
{
    if (m_bFishEye) emit SignalPTZControlStop();
    else if (!m_holds.erase(PtzBinding::AxesOf(command)) && m_abilities.isPanoramic) emit SignalEagleControlStop();
}

void CPTZControlWnd::StopAll()
{
    m_holds.clear();
    if (m_bFishEye) emit SignalPTZControlStop();
    else if (m_abilities.isPanoramic) emit SignalEagleControlStop();
}

void CPTZControlWnd::StopRunningActions() const
{
    ICamera& camera = *m_control.GetCamera();
    const IPTZState& state = *camera.GetPTZState();
    const uint32_t stopPattern = 44, stopPatrol = 38;
    if (state.Get(IPTZState::PatternRunning))
        m_control.TrackEx(stopPattern, state.Get(IPTZState::RunningPattern),
            [&camera] { PtzBinding::SetState(camera, IPTZState::PatternRunning, false); });
    if (state.Get(IPTZState::PatrolRunning))
        m_control.Cruise(stopPatrol, state.Get(IPTZState::RunningPatrol),
            [&camera] { PtzBinding::SetState(camera, IPTZState::PatrolRunning, false); });
}

void CPTZControlWnd::Toggle(IPTZState::Item item, uint32_t command) const
{
    ICamera* camera = m_control.GetCamera();
    if (!camera) return;
    const bool on = camera->GetPTZState()->Get(item);
    m_control.Control(
        command, on, m_ui->m_pSliderSpeed->value(), [camera, item, on] { PtzBinding::SetState(*camera, item, !on); });
}

void CPTZControlWnd::OnAutoTurn()
{
    const int speed = m_ui->m_pSliderSpeed->value();
    if (m_bFishEye) return emit SignalPTZAutoScanClicked(speed);
    ICamera* camera = m_control.GetCamera();
    if (!camera) return;
    const bool on = camera->GetPTZState()->Get(IPTZState::AutoScan);
    if (!on) StopRunningActions();
    if (m_abilities.isPanoramic) {
        emit SignalEagleAutoScanClicked(on ? 0 : speed);
        PtzBinding::SetState(*camera, IPTZState::AutoScan, !on);
    } else {
        m_holds.erase(PtzBinding::PanAndTilt);
        Toggle(IPTZState::AutoScan, scan);
    }
}

void CPTZControlWnd::OnClickBtnLight() { Toggle(IPTZState::Light, light); }
void CPTZControlWnd::OnClickBtnWiper() { Toggle(IPTZState::Wiper, wiper); }

void CPTZControlWnd::OnUpdateBtnsState()
{
    ICamera* camera = m_control.GetCamera();
    const auto isOn = [&](IPTZState::Item item) { return camera && camera->GetPTZState()->Get(item); };
    const QString picture = ":/Kest7310/PTZ/Images/Public/Component/PTZ/%1.svg";
    m_ui->m_pPTZCloud->SetSectionChecked(CPTZCloud::Center, isOn(IPTZState::AutoScan));
    m_ui->m_pBtnLight->setIcon(QIcon(picture.arg(isOn(IPTZState::Light) ? "LightOn" : "LightOff")));
    m_ui->m_pBtnWiper->setIcon(QIcon(picture.arg(isOn(IPTZState::Wiper) ? "WiperRight" : "WiperLeft")));
}

bool CPTZControlWnd::eventFilter(QObject* watched, QEvent* event)
{
    const auto* button = static_cast<QWidget*>(watched);
    const uint32_t command = std::find_if(std::begin(s_keys), std::end(s_keys), [&](const PtzKey& key) {
        return key.button == button->objectName();
    })->command;
    const bool isLeft = (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick
                            || event->type() == QEvent::MouseButtonRelease)
        && static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton;
    if (isLeft && event->type() == QEvent::MouseButtonRelease) Stop(command);
    else if (isLeft && button->isEnabled()) Start(command, 0);
    return QFrame::eventFilter(watched, event);
}

bool CPTZControlWnd::event(QEvent* event)
{
    switch (event->type()) { // whoever held something does so no more
    case QEvent::FocusOut:
    case QEvent::WindowDeactivate:
    case QEvent::Hide: StopAll(); break;
    default: break;
    }
    return QFrame::event(event);
}

void CPTZControlWnd::keyPressEvent(QKeyEvent* event)
{
    const PtzKey* key = FindKey(&PtzKey::arrow, event->key());
    if (!key) return QFrame::keyPressEvent(event);
    if (!event->isAutoRepeat()) KeyboardPTZControl(key->keyCode, false, 0);
}

void CPTZControlWnd::keyReleaseEvent(QKeyEvent* event)
{
    const PtzKey* key = FindKey(&PtzKey::arrow, event->key());
    if (!key) return QFrame::keyReleaseEvent(event);
    if (!event->isAutoRepeat()) KeyboardPTZControl(key->keyCode, true, 0);
}
