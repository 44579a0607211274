/*
 * Drives the function buttons of the PTZ panel from a table with the tip, handler, task and
 * failure text of each. Click turns away what can't be done, and the handler then acts at once or
 * posts a task, whose answer arrives as a signal connected in ConnectAnswers. Two members link
 * clicks to answers: m_question holds the mouse mode still wanted, m_questions the questions not
 * to be sent twice. Both belong to one camera, so Reset has to run when the panel gets another.
 */
#include "ui/PTZ/FunctionButtons.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/OpenDialog.h"
#include "PlayWindow/Question.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/LightHouseConfig.h"
#include "ui/PTZ/PTZControlWnd.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include "ui_PTZControlWnd.h"
#include <QEvent>
#include <QStyle>

using kest7310::CameraDeviceData;
using kest7310::IPTZState;
using KestPlayWindow::CPTZControl;
using Buttons = FunctionButtons;
using Panel = CPTZControlWnd;
using Tasks = KestPlayWindow::CPTZCfgManager;
using Form = Ui_CPTZControlClass;

static bool IsCloud(const CameraDeviceData& device) { return device.accessMode == device::cloud; }
static bool HasNoRegions(const CameraDeviceData& device) { return device.category == kest7310::Device::NoRegion; }

static const char* const failed = "ControllingPTZFailed";

static void SetPicture(QPushButton* button, const char* name)
{
    button->setIcon(KestPlayWindow::FindIcon(QString(":/Kest7310/PTZ/Images/Public/Component/PTZ/%1.svg").arg(name)));
}

// The member pointers are applied to different objects: button to the form, click to this class,
// opens to the panel. A row without a task keeps -1, and one without isRefused is left to the
// camera to refuse.
struct FunctionButtons::Function {
    KestGUIToolkit::CPushButton* Form::*button;
    const char* tip;
    void (Buttons::*click)(const Function& function);
    int task = -1;                                               // posted by the click
    const char* failure = failed;                                // when the camera refuses it
    bool (*isRefused)(const CameraDeviceData& device) = nullptr; // without asking
    void (Panel::*opens)(bool) = nullptr;                        // the play window does it, and answers with the state
};

// Find takes the first row with a task, so a task may stand in one row only. A row with
// ChangeMouse needs opens, which is emitted unchecked; with task -1 its mode opens without asking
// the camera.
const FunctionButtons::Function FunctionButtons::functions[] = {
    {&Form::m_pBtn3D, "3DPositioning", &Buttons::ChangeMouse, -1, failed, IsCloud, &Panel::SignalOpen3DPos},
    {&Form::m_pBtnKeyFocus, "AuxiliaryFocus", &Buttons::Order, Tasks::OneKeyFocus, "AuxiliaryFocusFailed"},
    {&Form::m_pBtnResetPos, "LensInitialization", &Buttons::Order, Tasks::ResetPosition, "LensInitializationFailed"},
    {&Form::m_pBtnLight, "Light", &Buttons::OnClickBtnLight},
    {&Form::m_pBtnWiper, "Wiper", &Buttons::OnClickBtnWiper},
    {&Form::m_pBtnManualTrack, "ManualTracking", &Buttons::ChangeMouse, -1, failed, IsCloud,
        &Panel::SignalOpenManualTrack},
    {&Form::m_pBtnMenu, "Menu", &Buttons::OnClickBtnMenu, Tasks::Menu},
    {&Form::m_pBtnCurise, "One-touchPatrol", &Buttons::OnClickBtnCurise},
    {&Form::m_pBtnLighthouse, "One-touchPark", &Buttons::OnClickBtnLightHouse},
    {&Form::m_pBtnDeicing, "TheLensDeicingGEFgvJxE", &Buttons::Order, Tasks::ChangeDeicing,
        "LensDeicingFailedToOevwIEkfl", IsCloud},
    {&Form::m_pBtnManualFaceSnap, "ManualFaceCapture", &Buttons::OnClickBtnManualFaceSnap, Tasks::SetManualFaceSnap},
    {&Form::m_pBtnSynchronizeFOV, "SynchronizeFOV", &Buttons::Order, Tasks::SynchronizeFOV},
    {&Form::m_pBtnRegionalFocus, "RegionalFocus", &Buttons::ChangeMouse, Tasks::RegionalFocus, failed, HasNoRegions,
        &Panel::SignalOpenRegionalFocus},
    {&Form::m_pBtnRegionalExposure, "RegionalExposure", &Buttons::ChangeMouse, Tasks::RegionalExposure, failed,
        HasNoRegions, &Panel::SignalOpenRegionalExposure},
    {&Form::m_pBtnManualPersonTrack, "MonitorTheTrackingOZvmKmj", &Buttons::ChangeMouse, Tasks::ManualPersonTrack,
        failed, nullptr, &Panel::signalOpenManualPersonTrack},
    {&Form::m_pBtnPTDeicing, "YuntaiDeicingJpdpmDvE", &Buttons::Order, Tasks::ChangePTDeicing,
        "YuntaiDeicingFailedTnJJIwHrJ", IsCloud},
    {&Form::m_pBtnAutomaticCruise, "Kest-7310_Client.ajvndl0494.button", &Buttons::Order, Tasks::SetAutomaticCruise},
    {&Form::m_pBtnManualRanging, "ManualLaserRanging", &Buttons::Order, Tasks::ManualRanging},
};

// The task must stand in the table: the result of the search is dereferenced without a test for
// the end.
const FunctionButtons::Function& FunctionButtons::Find(Task task)
{
    return *std::find_if(std::begin(functions), std::end(functions), [=](const Function& f) { return f.task == task; });
}

FunctionButtons::FunctionButtons(Panel& panel) : m_panel(panel), m_ui(*panel.m_ui)
{
    for (const Function& function : functions) {
        QPushButton* button = m_ui.*function.button;
        button->setToolTip(Panel::tr(function.tip));
        if (button->focusPolicy() != Qt::NoFocus) button->setFocusPolicy(Qt::TabFocus); // a click leaves it to the keys
        // The row can be captured by reference because the table is static and outlives the
        // connection.
        connect(button, &QPushButton::clicked, this, [this, &function] { Click(function); });
    }
    ConnectAnswers();
    m_ui.m_pFrameButton->installEventFilter(this);
    // While the frame is hidden the timer goes on but asks nothing, so the polling resumes by
    // itself when the buttons are seen again.
    connect(&m_cruise, &QTimer::timeout, this, [this] {
        if (m_ui.m_pFrameButton->isVisible()) Post(Tasks::GetLock);
    });
    connect(&m_blink, &QTimer::timeout, this, &Buttons::Blink);
}

void FunctionButtons::ConnectAnswers()
{
    const Tasks* tasks = &m_panel.m_tasks;
    // From now on Post lets the same question through again.
    connect(tasks, &Tasks::SignalAnswered, this, [this](Task task) { m_questions.erase(task); });
    connect(tasks, &Tasks::signalAsyncResultFinished, this, &Buttons::onAsyncSetFinished);
    connect(tasks, &Tasks::signalShowErrorInfo, this, &Buttons::onShowLastErrorInfo);
    connect(tasks, &Tasks::signalSetManualPersonTrackFinished, this,
        [this](bool isPossible, const QString& reason) { OpenMode(Tasks::ManualPersonTrack, isPossible, reason); });
    connect(tasks, &Tasks::signalSetRegionalExposureFinished, this,
        [this](bool isPossible) { OpenMode(Tasks::RegionalExposure, isPossible, {}); });
    connect(tasks, &Tasks::signalRegionalFocusFinished, this,
        [this](bool isPossible) { OpenMode(Tasks::RegionalFocus, isPossible, {}); });
    connect(tasks, &Tasks::signalChangeDeicingFinished, this,
        [this](bool isOn, uint32_t error) { ChangeHeater(Tasks::ChangeDeicing, isOn, error); });
    connect(tasks, &Tasks::signalChangePTDeicingFinished, this,
        [this](bool isOn, uint32_t error) { ChangeHeater(Tasks::ChangePTDeicing, isOn, error); });
    connect(tasks, &Tasks::SignalHeaterSet, this, &Buttons::OnHeaterSet);
    connect(tasks, &Tasks::signalSetManualFaceSnapFinished, this, &Buttons::onSetManualFaceSnapFinished);
    connect(tasks, &Tasks::signalSetAutomaticCruiseFinished, this, &Buttons::onSetAutomaticCruiseFinished);

    connect(tasks, &Tasks::singalGetDeicingStateFinished, this, &Buttons::ShowLensHeater);
    connect(tasks, &Tasks::signalManualPTDeicingStatusFinished, this, &Buttons::ShowJointHeater);
    connect(tasks, &Tasks::signalManualFaceSnapStatusFinished, this, &Buttons::UpdateFaceSnapButtons);
    // The first answer starts the polling even if no cruise runs, so one that begins later is
    // noticed too. Only Reset stops it.
    connect(tasks, &Tasks::signalAutomaticCruiseStateFinished, this, [this](int state) {
        if (!m_cruise.isActive()) m_cruise.start(1000); // it may end by itself
        ShowCruise(state > 0);
    });
}

const std::shared_ptr<PtzConnection>& FunctionButtons::Now() const { return m_panel.m_control.Now(); }

void FunctionButtons::Click(const Function& function)
{
    QPushButton* button = m_ui.*function.button;
    // A copy, so the connection lives until the handler is done, even if the panel changes its
    // camera meanwhile.
    const std::shared_ptr<PtzConnection> connection = Now();
    if (!connection) {
        // Qt has toggled a checkable button before it reports the click, so a click that is turned
        // away must be undone here and in the next branch.
        button->setChecked(false);
        if (function.opens) emit(m_panel.*function.opens)(false);
    } else if (function.isRefused && function.isRefused(connection->device)) {
        button->setChecked(false);
        // Has to come before the message, which is shown with the last error.
        Fundo::Error::SetLastError(device::neverSupported);
        onShowLastErrorInfo(Panel::tr(failed));
    } else {
        (this->*function.click)(function);
    }
}

// The insertion is test and entry in one: a question clicked twice before its answer is sent once.
// Tasks that are no questions go out each time.
void FunctionButtons::Post(Task task, bool on)
{
    if (!Tasks::IsQuestion(task) || m_questions.insert(task).second) m_panel.m_tasks.Post(task, on);
}

void FunctionButtons::onShowLastErrorInfo(const QString& text) const
{
    KestPlayWindow::TellFailure(&m_panel, *m_panel.GetCamera(), text);
}

// Switching on a mode that has a task only asks the camera, and OpenMode emits the signal when the
// answer comes. Switching off, or a mode with task -1, needs no answer: m_question becomes -1 and
// the signal goes out at once. Either way a wish for an earlier mode is replaced, so its late
// answer opens nothing.
void FunctionButtons::ChangeMouse(const Function& function)
{
    QPushButton* button = m_ui.*function.button;
    const bool isWanted = button->isChecked();
    button->setChecked(false); // until it is done
    m_question = isWanted ? function.task : -1;
    if (m_question < 0) emit(m_panel.*function.opens)(isWanted);
    else Post(Task(m_question));
}

// Uses up the wish: after a match m_question is -1, and a second answer to the same question gets
// false. An answer to another question leaves the wish alone.
bool FunctionButtons::IsModeWanted(Task question)
{
    if (m_question != question) return false;
    ForgetMode();
    return true;
}

// A refusal that brings its own reason is told with that reason alone; without one, the general
// text is shown with the last error.
void FunctionButtons::OpenMode(Task question, bool isPossible, const QString& reason)
{
    if (!IsModeWanted(question)) return;
    if (!isPossible && reason.isEmpty()) return onShowLastErrorInfo(Panel::tr(failed));
    if (!isPossible) return m_panel.Tell(reason);
    emit(m_panel.*Find(question).opens)(true);
}

// The wish goes first, so that an answer still on its way can't open a mode again. setChecked
// doesn't emit clicked, so the play window gets no signal from here.
void FunctionButtons::CloseModes()
{
    ForgetMode();
    for (const Function& function : functions)
        if (function.opens) (m_ui.*function.button)->setChecked(false);
}

void FunctionButtons::Order(const Function& function) { Post(Task(function.task)); }

void FunctionButtons::OnClickBtnLight(const Function&)
{
    m_panel.m_control.Toggle(IPTZState::Light, PtzCommand::Light, m_ui.m_pSliderSpeed->value());
}

void FunctionButtons::OnClickBtnWiper(const Function&)
{
    m_panel.m_control.Toggle(IPTZState::Wiper, PtzCommand::Wiper, m_ui.m_pSliderSpeed->value());
}

void FunctionButtons::OnClickBtnMenu(const Function&)
{
    m_panel.m_control.EndRounds();
    emit m_panel.SignalOpen3DPos(false);
    Post(Tasks::Menu);
}

// Works as a switch between ending and beginning. The button's picture is not changed here but in
// ShowRunning.
void FunctionButtons::OnClickBtnCurise(const Function&)
{
    const CPTZControl& control = m_panel.m_control;
    if (control.GetRunning(CPTZControl::OneTouch)) control.End(CPTZControl::OneTouch);
    else control.Begin(CPTZControl::OneTouch, 1);
}

void FunctionButtons::OnClickBtnLightHouse(const Function&)
{
    // The window is never disabled, as the panel is.
    auto* dialog = new KestPlayWindow::CLightHouseConfig(m_panel.window());
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    // The control is captured when the dialog opens, not when it is accepted, so the order goes to
    // the camera it was opened for even if the panel has moved on. With this as context, the
    // connection ends with the buttons.
    connect(dialog, &QDialog::accepted, this,
        [dialog, control = m_panel.m_control.ForThisCamera()] { control.OneTouchLightHouse(dialog->GetParkTime()); });
    KestPlayWindow::OpenDialog(dialog);
}

void FunctionButtons::onAsyncSetFinished(Task task, bool isDone)
{
    if (!isDone) return onShowLastErrorInfo(Panel::tr(Find(task).failure));
    Now()->WriteLog();
}

static bool MayHeat(QWidget* window, const char* what)
{
    const char* const warning = "ConfirmToEnableTheDe-icingHeaterNoteEnableTheDe-icingHeaterWhenTheTemperatureIsLower"
                                "Than0DegreeOrTheDevicesTemperatureMayBeHighAndCauseException";
    const QString start = QObject::tr("Start heating");
    return question::Ask(window, Panel::tr(what), Panel::tr(warning), start) == question::Yes;
}

// The camera has answered whether the heater is on, and the opposite is ordered: on leads to a
// post with false at once, off to a post with true after the user has agreed. An error together
// with "off" means the state isn't known, so nothing is ordered.
void FunctionButtons::ChangeHeater(Task question, bool isOn, uint32_t error)
{
    if (!isOn && error)
        return m_panel.Tell(
            Panel::tr(Find(question).failure) + Panelstore::CErrorInfoMgr::GetErrorInfoByCode(50, int(error)));
    // While the user is being asked, the panel may be deleted or get another camera. The pointer
    // turns null in the first case and must be tested before Now, which reads members; the kept
    // connection shows the second.
    const QPointer<FunctionButtons> self(this);
    const auto connection = Now();
    if (!isOn && !MayHeat(m_panel.window(), Find(question).tip)) return;
    if (!self || connection != Now()) return; // the answer was for another camera
    Post(question == Tasks::ChangeDeicing ? Tasks::SetDeicing : Tasks::SetPTDeicing, !isOn);
}

void FunctionButtons::OnHeaterSet(bool on, int error)
{
    const int wrongPower = 3001, tooWarm = 3003;
    TellChange(); // also of a refusal: the camera may have obeyed
    if (!error) return;
    // Two codes have texts of their own. Otherwise a failed switching on is told with the error
    // manager's text, a failed switching off with the general one.
    if (error == wrongPower)
        m_panel.Tell(Panel::tr(on ? "ManualDe-icingHeaterIsNotSupportedSwitchPOEModeToPOE+24VACOr12VDCPowerSupplyMode"
                                  : "TheDe-icingHeaterIsOnlySupportedUnderPOE+24VACOr12VDCPowerSupply"));
    else if (error == tooWarm) m_panel.Tell(Panel::tr("TheCurrentTemperaturVpxWstJO"));
    else if (on)
        m_panel.Tell(Panel::tr("FailedToEnableManualDe-icingHeater") + Panelstore::CErrorInfoMgr::GetErrorInfo());
    else onShowLastErrorInfo(Panel::tr(failed));
}

// The answer says only whether the order was carried out, so what was ordered is kept in
// m_isCaptureWanted. Unlike in ChangeMouse, m_question is also set for switching off, because 3D
// positioning follows the capture both ways.
void FunctionButtons::OnClickBtnManualFaceSnap(const Function& function)
{
    const bool isWanted = m_ui.m_pBtnManualFaceSnap->isChecked();
    m_ui.m_pBtnManualFaceSnap->setChecked(!isWanted); // until it is done
    m_isCaptureWanted = isWanted;
    m_question = function.task;
    Post(Task(function.task), isWanted);
}

void FunctionButtons::onSetManualFaceSnapFinished(bool isDone)
{
    // Asked before the result is looked at, so that a refused order leaves no wish behind.
    const bool isModeWanted = IsModeWanted(Tasks::SetManualFaceSnap);
    if (!isDone) onShowLastErrorInfo(Panel::tr(failed));
    TellChange(); // also then: the camera may have obeyed
    if (!isDone) return;
    UpdateFaceSnapButtons(m_isCaptureWanted);
    // If another mouse mode was chosen while the camera was working, 3D positioning is left as it
    // is.
    if (isModeWanted) emit m_panel.SignalOpen3DPos(m_isCaptureWanted);
}

// On failure lockTime picks the text: one above 0, another at 0, and the general one below 0. A
// negative value also counts as true in the choice of reason, so the later test for it has to win.
void FunctionButtons::onSetAutomaticCruiseFinished(bool isDone, uint32_t error, int lockTime)
{
    const uint32_t notNow = 4502;
    if (isDone) {
        if (!lockTime) m_panel.m_control.ForgetRounds(); // the cruise has ended them
        TellChange();
    } else if (error == notNow) {
        m_panel.Tell(Panel::tr("Kest-7310_Client.pspadffkvb3434.msg"));
    } else {
        const char* const reason = lockTime ? "Kest-7310_Client.csknskasq22.msg" : "Kest-7310_Client.MVbddkf121zza.msg";
        onShowLastErrorInfo(Panel::tr(lockTime < 0 ? failed : reason));
    }
}

void FunctionButtons::TellChange() const
{
    emit CPTZWndSyncManager::Instance()->NotifyWnds(m_panel.GetCamera()->GetID());
}

// A question the former camera left unanswered would keep Post from asking the next one, so the
// set is emptied. The buttons show "off" until the new camera's state is known.
void FunctionButtons::Reset()
{
    CloseModes();
    m_questions.clear();
    ShowLensHeater(false);
    ShowJointHeater(false);
    UpdateFaceSnapButtons(false);
    ShowCruise(false);
    m_cruise.stop();
}

// Only listens: the base class returns false, so the frame still gets its event.
bool FunctionButtons::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Show) ShowRunning();
    return QObject::eventFilter(watched, event);
}

void FunctionButtons::ShowRunning()
{
    // Blink flips this first, so the bright picture appears at once and not after 500 ms.
    m_isBright = false;
    m_blink.start(500);
    Blink();
    const bool isPatrolling = m_panel.m_control.GetRunning(CPTZControl::OneTouch);
    SetPicture(m_ui.m_pBtnCurise, isPatrolling ? "OneTouchPatrol_sli" : "OneTouchPatrol");
    // Nothing is asked for buttons that can't be seen; the frame's show event brings control back
    // here.
    if (!m_ui.m_pFrameButton->isVisible()) return;
    // Goes to the task manager directly, because this class's own Post would drop a repeated
    // question.
    for (const Task task :
        {Tasks::GetDeicing, Tasks::GetPTDeicing, Tasks::GetManualFaceSnap, Tasks::GetAutomaticCruise})
        m_panel.m_tasks.Post(task); // also when an earlier one is unanswered: that was asked before the change
}

void FunctionButtons::Blink() // light and wiper do, in a frame, while they are on
{
    m_isBright = !m_isBright;
    bool isAnyOn = false;
    const auto& wiper = m_panel.m_abilities.ptz.wiperStatus.options;
    // A single option "false" makes the wiper's picture steady: while it is on, it keeps the "on"
    // picture instead of alternating.
    const bool isWiperSteady = wiper.size() == 1 && wiper.front() == "false"; // says the camera
    const auto show = [&](QPushButton* button, IPTZState::Item item, const char* on, const char* off, bool isSteady) {
        const bool isOn = m_panel.GetCamera() && m_panel.GetCamera()->GetPTZState()->Get(item);
        isAnyOn |= isOn;
        SetPicture(button, isOn && (m_isBright || isSteady) ? on : off);
        // The picture changes at each blink, but the style sheet is applied again only when the
        // state itself has changed.
        if (button->property("isOn").toBool() == isOn) return;
        button->setProperty("isOn", isOn); // for the style sheet
        quorvex::Repolish(button);
    };
    show(m_ui.m_pBtnLight, IPTZState::Light, "LightOn", "LightOff", false);
    show(m_ui.m_pBtnWiper, IPTZState::Wiper, "WiperRight", "WiperLeft", isWiperSteady);
    // With both off the timer ends itself; ShowRunning starts it again.
    if (!isAnyOn) m_blink.stop();
}

void FunctionButtons::ShowLensHeater(bool isOn) { SetPicture(m_ui.m_pBtnDeicing, isOn ? "Deicing" : "DeicingRight"); }
void FunctionButtons::ShowJointHeater(bool isOn)
{
    SetPicture(m_ui.m_pBtnPTDeicing, isOn ? "PTDeicingRight" : "PTDeicing");
}

void FunctionButtons::UpdateFaceSnapButtons(bool isOn) // while it captures faces, the camera follows nobody
{
    m_ui.m_pBtnManualFaceSnap->setChecked(isOn);
    m_ui.m_pBtnManualPersonTrack->setEnabled(!isOn);
    // Disabling a button doesn't uncheck it, so a tracking mode that is still open has to be
    // closed by signal.
    if (isOn && m_ui.m_pBtnManualPersonTrack->isChecked()) emit m_panel.signalOpenManualPersonTrack(false);
}

// The object name selects the look in the style sheet, and Qt doesn't restyle a widget when it is
// renamed, hence the polish. The early return spares this work when polling reports the same state
// again.
void FunctionButtons::ShowCruise(bool isOn)
{
    QPushButton* button = m_ui.m_pBtnAutomaticCruise;
    const QString name = isOn ? "m_pBtnAutomaticCruiseSel" : "m_pBtnAutomaticCruise"; // as style sheets know both looks
    if (button->objectName() == name) return;
    button->setObjectName(name);
    button->style()->polish(button);
}
