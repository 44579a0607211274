/*
 * Runs a panel's tasks against its camera and turns the results into signals. Post looks the task
 * up in a table, whose functions run in the background and return an Answer: a signal to emit
 * later, and whether the order succeeded. Questions go through the control's Ask, orders through
 * the connection's Send. Both come back to the manager, which emits SignalAnswered and then the
 * answer's own signal, if it has one. Plain commands take the way of the orders but skip the
 * table.
 */
#include "ui/PTZ/PTZCfgManager.h"
#include "ui/PTZ/PTZWndSyncManager.h"

namespace KestPlayWindow {

namespace {

using M = CPTZCfgManager;

// Made in the background and told later by the manager. An empty tell means that there is nothing
// to report beyond SignalAnswered.
struct Answer {
    std::function<void(M& manager)> tell;
    bool isDone = true; // the order; a question never fails here
};

struct Order {
    const PtzConnection& connection;
    Livecast::CPTZCtrlStream& camera;
    bool on;
};

// The values are copied into the function, since it is called after the task's own variables are
// gone.
template <class... Parameters, class... Values> Answer Tell(void (M::*signal)(Parameters...), const Values&... values)
{
    return {[=](M& manager) { emit(manager.*signal)(values...); }};
}

// Marks the outcome of an order, which Post hands to Send as its result.
Answer Finish(bool isDone, Answer answer)
{
    answer.isDone = isDone;
    return answer;
}

Answer End(M::Task task, bool isDone) { return Finish(isDone, Tell(&M::signalAsyncResultFinished, task, isDone)); }

Answer AskForPersonTrack(const Order& order)
{
    uint32_t error = 0;
    Featurix::ManualPersonTrackCap capability;
    // An empty text stands for success, so one helper serves all three outcomes: no reply from the
    // device, not supported, supported.
    const auto answer = [](const QString& failure) {
        return Tell(&M::signalSetManualPersonTrackFinished, failure.isEmpty(), failure);
    };
    if (!Featurix::ConfigCapXML::getManualPersonTrackCap(capability, error, order.connection.camera.GetUserID(0)))
        return answer(M::tr("FailedToGetDeviceFeaturix"));
    return answer(capability.supported ? QString() : M::tr("ItIsNotSupportedByTheDevice"));
}

Answer MeasureDistance(const Order& order)
{
    uint32_t error = 0;
    const int login = order.connection.camera.GetUserID(0), channel = order.connection.camera.GetChannelNo();
    const auto refuse = [](const char* why) { return Finish(false, Tell(&M::signalShowErrorInfo, M::tr(why))); };
    // Without a login there is nobody to ask, so the order fails before it reaches the device.
    if (login == -1) return refuse("ConnectionFailedDeviceOff-lineOrConnectionTimeout");
    // Success has no signal of its own: the empty answer counts as done, and the panel gets
    // SignalAnswered alone.
    if (Featurix::ConfigCapXML::SetManualRangingXML(order.on, error, login, channel)) return {};
    return refuse("Kest-7310_Client.56273f04728b47c8ab498605e029bc4f.msg");
}

Answer AskForLock(const Order& order)
{
    uint32_t error = 0;
    Featurix::LockPTZ lock;
    const kest7310::ICamera& camera = order.connection.camera;
    // If the lock can't be read, the state stays untold instead of being reported as off.
    if (!Featurix::ConfigCapXML::GetLockPTZXML(lock, error, camera.GetUserID(0), camera.GetChannelNo())) return {};
    // The signal takes a number, so a lock time of 30 is told as 1 and one of 0 as 0.
    return Tell(&M::signalAutomaticCruiseStateFinished, lock.lockTime > 0);
}

// Rows are found by their task, so their order is free, but Post counts on finding one for each
// task. The functions capture nothing and get all they need through the Order.
constexpr struct {
    M::Task task;
    Answer (*run)(const Order& order); // in the background
} tasks[] = {
    {M::OneKeyFocus, [](const Order& order) { return End(M::OneKeyFocus, order.camera.FocusOnePush()); }},
    {M::ResetPosition, [](const Order& order) { return End(M::ResetPosition, order.camera.ResetLens()); }},
    {M::Menu,
        [](const Order& order) { // some open it by a command, others by a preset
            // The preset is called only if the command has failed; either one is enough for
            // success.
            return End(M::Menu,
                order.camera.Control(PtzCommand::Menu, false, -1)
                    || order.camera.Preset(PtzCommand::CallPreset, PtzCommand::menuPreset));
        }},
    {M::SynchronizeFOV,
        [](const Order& order) {
            // A camera that can't do it gets no order, and the panel gets a message in place of
            // the usual result.
            if (order.camera.SupportSynchronizeFOV())
                return End(M::SynchronizeFOV, order.camera.SetSynchronizeFOV(false));
            return Finish(false, Tell(&M::signalShowErrorInfo, QObject::tr("ControllingPTZFailed")));
        }},
    {M::GetDeicing,
        [](const Order& order) {
            uint32_t error = 0;
            const bool isOn = order.camera.GetManualDeicingStatus(error) == 1;
            // After an error isOn would be false without meaning that the heater is off, so
            // nothing is told.
            return error ? Answer() : Tell(&M::singalGetDeicingStateFinished, isOn);
        }},
    {M::GetPTDeicing,
        [](const Order& order) {
            uint32_t error = 0;
            const bool isOn = order.camera.GetManualPTDeicingStatus(error) == 1;
            return error ? Answer() : Tell(&M::signalManualPTDeicingStatusFinished, isOn);
        }},
    {M::ChangeDeicing,
        [](const Order& order) {
            uint32_t error = 0;
            const bool isOn = order.camera.GetManualDeicingStatus(error) == 1;
            // Here the error goes along with the state, so the receiver hears of a failure too and
            // can tell it from a heater that is off.
            return Tell(&M::signalChangeDeicingFinished, isOn, error);
        }},
    {M::ChangePTDeicing,
        [](const Order& order) {
            uint32_t error = 0;
            const bool isOn = order.camera.GetManualPTDeicingStatus(error) == 1;
            return Tell(&M::signalChangePTDeicingFinished, isOn, error);
        }},
    {M::SetDeicing,
        [](const Order& order) {
            // This call returns its error, with 0 for success, while the one for SetPTDeicing
            // returns success and gives the error apart.
            const int error = order.camera.SetManualDeicingStatus(order.on);
            return Finish(!error, Tell(&M::SignalHeaterSet, order.on, error));
        }},
    {M::SetPTDeicing,
        [](const Order& order) {
            uint32_t error = 0;
            const bool isDone = order.camera.SetManualPTDeicingStatus(error, order.on);
            // SignalHeaterSet takes 0 as done, so a failure must never give 0: a failure with
            // error 7 tells 7, one without any error tells -1.
            return Finish(isDone, Tell(&M::SignalHeaterSet, order.on, isDone ? 0 : error ? int(error) : -1));
        }},
    {M::GetManualFaceSnap,
        [](const Order& order) {
            bool isOn = false;
            const bool isKnown = order.camera.GetManualFaceSnap(isOn);
            return isKnown ? Tell(&M::signalManualFaceSnapStatusFinished, isOn) : Answer();
        }},
    {M::SetManualFaceSnap,
        [](const Order& order) {
            const bool isDone = order.camera.SetManualFaceSnap(order.on);
            return Finish(isDone, Tell(&M::signalSetManualFaceSnapFinished, isDone));
        }},
    {M::GetAutomaticCruise,
        [](const Order& order) {
            uint32_t error = 0;
            const int state = order.camera.GetAutomaticCruiseState(error);
            // A negative state means that it couldn't be read; 0 and above are passed on as they
            // are.
            return state < 0 ? Answer() : Tell(&M::signalAutomaticCruiseStateFinished, state);
        }},
    {M::GetLock, AskForLock},
    {M::SetAutomaticCruise,
        [](const Order& order) {
            uint32_t error = 0;
            // Remains -1 if the call sets no lock time.
            int lockTime = -1;
            const bool isDone = order.camera.SetAutomaticCruise(error, lockTime);
            return Finish(isDone, Tell(&M::signalSetAutomaticCruiseFinished, isDone, error, lockTime));
        }},
    {M::RegionalExposure,
        [](const Order& order) {
            return Tell(&M::signalSetRegionalExposureFinished, order.camera.IsSupportRegionalExposure());
        }},
    {M::RegionalFocus,
        [](const Order& order) {
            return Tell(&M::signalRegionalFocusFinished, order.camera.IsSupportRegionalFocus());
        }},
    {M::ManualPersonTrack, AskForPersonTrack},
    {M::ManualRanging, MeasureDistance},
};

} // namespace

CPTZCfgManager::CPTZCfgManager(const CPTZControl& control) : m_control(control)
{
    qRegisterMetaType<Task>("KestPlayWindow::CPTZCfgManager::Task"); // for queued signals
}

void CPTZCfgManager::Post(Task task, bool on)
{
    // The functions below hold a copy of this pointer, so the connection lives on until the answer
    // has come, even if the panel changes its camera meanwhile.
    const std::shared_ptr<PtzConnection> connection = m_control.Now();
    if (!connection) return;
    const auto* row =
        std::find_if(std::begin(tasks), std::end(tasks), [=](const auto& each) { return each.task == task; });
    const auto run = [=](const PtzConnection& connection) {
        Fundo::Error::SetLastError({}); // else it is that of an earlier task
        return row->run({connection, connection.stream, on});
    };
    const auto tell = [=](const Answer& answer) {
        emit SignalAnswered(task);
        if (answer.tell) answer.tell(*this);
    };
    // Answers may overtake each other. If questions 4 and 5 have the same task and 5 is answered
    // first, m_told becomes 5 and the late answer to 4 is dropped. Questions of other tasks are
    // not affected, as each task has its own entry.
    if (IsQuestion(task))
        return m_control.Ask(this, run, [=, question = ++m_question](const Answer& answer) {
            if (question < m_told[task]) return;
            m_told[task] = question;
            tell(answer);
        });
    // Shared by the order, which fills it, and the callback, which reads it after this method has
    // returned.
    const auto answer = std::make_shared<Answer>();
    const auto order = [=](const PtzConnection& connection) {
        *answer = run(connection);
        return answer->isDone;
    };
    // The manager may be gone when the order is done, so self has to be checked before any member
    // is used. If it is gone or has another connection, the answer's signal is left out; a failure
    // is then shown through the connection itself.
    connection->Send(order, [=, self = QPointer<CPTZCfgManager>(this)](bool isDone) {
        if (self && connection == m_control.Now()) return tell(*answer);
        if (!isDone) connection->ShowFailure("ControllingPTZFailed");
        emit CPTZWndSyncManager::Instance()->NotifyWnds(connection->camera.GetID()); // the panel may have it again
    });
}

void CPTZCfgManager::PostPTZControl(uint32_t command, bool stop, int speed)
{
    if (m_control.Now()) PostPTZControlWithSerial(command, stop, speed, m_control.Now()->cloudSession);
}

void CPTZCfgManager::PostPTZControlWithSerial(uint32_t command, bool stop, int speed, const std::string& cloudSession)
{
    const std::shared_ptr<PtzConnection> connection = m_control.Now();
    if (!connection) return;
    // The result is told only to a manager that still has this connection; otherwise it is
    // dropped, with no message for a failure.
    connection->Send(
        [=](const PtzConnection& connection) { return connection.Control(cloudSession, command, stop, speed); },
        [=, self = QPointer<CPTZCfgManager>(this)](bool isDone) {
            if (self && connection == m_control.Now()) emit signalPTZControlFinished(isDone, stop);
        });
}

} // namespace KestPlayWindow
