#include "ui/PTZ/PtzBinding.h"
#include "Device/Errors.h"
#include "PlayWindow/OperationLog.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include <QApplication>
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QThread>
#include <QTimer>

using kest7310::IPTZState;
using KestPlayWindow::InBackground;

static kest7310::CameraDeviceData WithoutSecrets(kest7310::CameraDeviceData device)
{
    device.password.clear();
    device.streamKey.clear();
    return device;
}

PtzBinding::PtzBinding(kest7310::ICamera& boundCamera, const std::string& session)
    : camera(boundCamera), device(WithoutSecrets(boundCamera.GetDeviceData())), cloudSession(session),
      road(PtzRoad::To(boundCamera))
{
    stream.SetStream(&camera);
    fisheye.SetStream(&camera);
    if (!session.empty()) road.cloudSession = session;
}

bool PtzBinding::Control(const std::string& session, uint32_t command, bool isStop, int speed) const
{
    return session.empty() ? stream.Control(command, isStop, speed) : stream.Control(session, command, isStop, speed);
}

void PtzBinding::SendNow(Call call, Answer answer)
{
    road.Sent();
    InBackground(
        qApp, [self = shared_from_this(), call = std::move(call)] { return call(*self); },
        [self = shared_from_this(), answer = std::move(answer)](bool isDone) {
            answer(isDone);
            self->road.Answered();
        });
}

void PtzBinding::ShowFailure(const char* text, const char* context) const
{
    KestPlayWindow::TellFailure(QApplication::activeWindow(), camera, QCoreApplication::translate(context, text));
}

void PtzBinding::WriteLog() const
{
    KestPlayWindow::WriteCameraLog(kest7310::OperationLogStruct::PTZControl, device, camera);
}

void PtzBinding::ForgetScan() const
{
    if (camera.GetPTZState()->Get(IPTZState::AutoScan)) SetState(camera, IPTZState::AutoScan, false);
}

void PtzBinding::SetState(kest7310::ICamera& camera, IPTZState::Item item, int value)
{
    camera.GetPTZState()->Set(item, value);
    emit CPTZWndSyncManager::Instance()->NotifyWnds(camera.GetID());
}

class PtzMovement : public QObject { // from the press until the camera stands still; on the GUI thread
public:
    PtzMovement(std::shared_ptr<PtzBinding> binding, uint32_t command, int speed)
        : QObject(qApp), m_binding(std::move(binding)), m_command(command), m_speed(speed)
    {
        m_clock.start();
        m_nextStop.setSingleShot(true);
        connect(&m_nextStop, &QTimer::timeout, this, &PtzMovement::StopAgain);
        connect(qApp, &QCoreApplication::aboutToQuit, this, &PtzMovement::EndWithProgram);
        const int shortestPause = 10; // ms, between two taps
        QPointer<PtzMovement>& before = m_binding->road.newest[PtzRoad::AxesOf(command)];
        if (before && before->m_isReleased) before->m_isReplaced = !before->m_clock.hasExpired(shortestPause);
        before = this;
        m_binding->road.Enqueue([movement = QPointer<PtzMovement>(this)] {
            if (movement) movement->Begin();
        });
    }
    void Release();
    void MakeSure() // that the camera stands still, before it gets another order
    {
        if (m_isUnsure) SendStop();
    }

private:
    void Begin();
    void OnBegun(bool isDone);
    void SendStop(int pause = 0); // ms, before it
    void OnStopped(bool isTaken, bool isLast);
    void StopAfterAll();
    void StopAgain();
    void TellRefusal();
    void EndWithProgram();
    void Control(bool isStop, int pause, PtzBinding::Answer answer); // not in its turn

    const std::shared_ptr<PtzBinding> m_binding;
    std::string m_session = m_binding->cloudSession;
    const uint32_t m_command;
    const int m_speed;
    enum { Waits, IsSent, IsAnswered } m_start = Waits;
    bool m_isReleased = false, m_isFailureTold = false;
    bool m_isReplaced = false; // the hand went on to another direction, and waits for that
    bool m_isUnsure = false;   // the stop that was taken may have overtaken the start
    int m_openStops = 0;
    device::Error m_stopError = device::noAnswer; // of the last stop that was refused
    QElapsedTimer m_clock;                        // since the press, then since the release
    int m_tap = 0;                                // ms from one to the other: so long it moves when it comes later
    QTimer m_nextStop;
};

void PtzMovement::Control(bool isStop, int pause, PtzBinding::Answer answer)
{
    const auto control = [=, session = m_session, command = m_command, speed = m_speed](const PtzBinding& binding) {
        QThread::msleep(pause);
        return binding.Control(session, command, isStop, speed);
    };
    m_binding->SendNow(control, [movement = QPointer<PtzMovement>(this), answer = std::move(answer)](bool isDone) {
        if (movement) answer(isDone);
    });
}

void PtzMovement::Begin()
{
    const int tooLate = 3000; // ms
    if (m_isReplaced || (m_isReleased && m_clock.hasExpired(tooLate))) return deleteLater();
    QPointer<PtzMovement>& last = m_binding->road.movements[PtzRoad::AxesOf(m_command)];
    delete last; // this one takes its place, and stops for both
    last = this;
    for (const QPointer<PtzMovement>& other : m_binding->road.movements)
        if (other) other->MakeSure();
    m_start = IsSent;
    Control(false, 0, [this](bool isDone) { OnBegun(isDone); });
    if (m_isReleased) SendStop(m_tap);
}

void PtzMovement::OnBegun(bool isDone)
{
    m_start = IsAnswered;
    m_isFailureTold = !isDone;
    if (m_isReleased && !m_openStops) StopAfterAll();
    if (!isDone) return TellRefusal();
    m_binding->WriteLog();
    m_binding->ForgetScan();
}

void PtzMovement::TellRefusal() // once: a drag over the picture and the wheel begin one movement after the other
{
    const int pause = 1000; // ms
    QElapsedTimer& last = m_binding->road.refused;
    if (!last.isValid() || last.hasExpired(pause)) m_binding->ShowFailure("ControllingPTZFailed");
    last.start();
}

void PtzMovement::Release()
{
    const int longestTap = 100; // ms
    m_isReleased = true;
    m_tap = int(qMin<qint64>(m_clock.restart(), longestTap));
    if (m_start != Waits) SendStop();
}

void PtzMovement::SendStop(int pause)
{
    const int overdue = 1000; // ms
    m_isUnsure = false;
    ++m_openStops;
    m_nextStop.start(overdue);
    Control(true, pause, [this, isLast = m_start == IsAnswered](bool isTaken) { OnStopped(isTaken, isLast); });
}

void PtzMovement::OnStopped(bool isTaken, bool isLast)
{
    const int pause = 100; // ms
    --m_openStops;
    if (!isTaken) {
        m_stopError = Fundo::Error::GetLastError();
        m_session = m_binding->road.cloudSession; // its own may have ended
    }
    const bool canTurn = isTaken || !(m_stopError == device::notSupported);
    if ((isTaken || !canTurn) && isLast) deleteLater();
    else if (!isTaken) m_nextStop.start(pause);
    else if (m_start == IsAnswered) StopAfterAll();
    else m_nextStop.stop(); // until the start is answered
}

void PtzMovement::StopAfterAll() // unless the next movement begins at once, and stops for both
{
    const int longest = 100; // ms, while the camera leaves something else unanswered
    m_isUnsure = true;
    m_nextStop.start(longest);
    m_binding->road.Enqueue([movement = QPointer<PtzMovement>(this)] {
        if (movement) movement->MakeSure();
    });
}

void PtzMovement::StopAgain()
{
    const int most = 5, pause = 100; // at once: a camera that hangs is not buried under them; ms
    if (m_isUnsure) return SendStop();
    if (m_stopError == device::elementRemoved) return deleteLater();
    if (m_clock.hasExpired(30'000)) {
        deleteLater();
        Fundo::Error::SetLastError(m_stopError);
        if (!m_isFailureTold) m_binding->ShowFailure("ControllingPTZFailed");
        return;
    }
    if (m_openStops < most && m_binding->camera.IsOnline()) SendStop();
    else m_nextStop.start(pause); // it may come back
}

void PtzMovement::EndWithProgram() // which would leave the camera turning
{
    if (m_start == Waits) return deleteLater();
    static const QDeadlineTimer longest(1000); // for all of them
    QEventLoop wait;
    connect(this, &QObject::destroyed, &wait, &QEventLoop::quit);
    QTimer::singleShot(int(longest.remainingTime()), &wait, &QEventLoop::quit);
    Release();
    wait.exec();
}

void PtzBinding::Send(Call call, Answer answer)
{
    SendIf([] { return true; }, std::move(call), std::move(answer));
}

void PtzBinding::SendIf(std::function<bool()> isWanted, Call call, Answer answer)
{
    road.Enqueue([self = shared_from_this(), isWanted] {
        for (const QPointer<PtzMovement>& movement : self->road.movements)
            if (movement && isWanted()) movement->MakeSure();
    });
    road.Enqueue([self = shared_from_this(), isWanted, call = std::move(call), answer = std::move(answer)] {
        if (isWanted()) self->SendNow(call, answer);
    });
}

PtzHold::PtzHold(const std::shared_ptr<PtzBinding>& binding, uint32_t heldCommand, int heldSpeed)
    : command(heldCommand), speed(heldSpeed), m_movement(new PtzMovement(binding, heldCommand, heldSpeed))
{
}

PtzHold::~PtzHold()
{
    if (m_movement) m_movement->Release();
}
