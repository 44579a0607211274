#include "ui/PTZ/PtzBinding.h"
#include "Device/Errors.h"
#include "PlayWindow/OperationLog.h"
#include "PlayWindow/ShowInfo.h"
#include "ui/PTZ/PTZWndSyncManager.h"
#include <QApplication>
#include <QDeadlineTimer>
#include <QEventLoop>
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

void PtzBinding::Send(Call call, Answer answer)
{
    SendIf([] { return true; }, std::move(call), std::move(answer));
}

void PtzBinding::SendIf(std::function<bool()> isWanted, Call call, Answer answer)
{
    road.Enqueue([self = shared_from_this(), isWanted = std::move(isWanted), call = std::move(call),
                     answer = std::move(answer)] {
        if (isWanted()) self->SendNow(call, answer);
    });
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
        m_repeat.setInterval(100);
        connect(&m_repeat, &QTimer::timeout, this, &PtzMovement::StopAgain);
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

private:
    void Begin();
    void OnBegun(bool isDone);
    void SendStop();
    void StopAgain();
    void TellRefusal();
    void EndWithProgram();
    void Control(bool isStop, PtzBinding::Answer answer); // at once

    const std::shared_ptr<PtzBinding> m_binding;
    std::string m_session = m_binding->cloudSession;
    const uint32_t m_command;
    const int m_speed;
    enum { Waits, IsSent, IsAnswered } m_start = Waits;
    bool m_isReleased = false, m_isFailureTold = false;
    bool m_isReplaced = false;  // the hand went on to another direction, and waits for that
    bool m_isUnknown = false;   // says the camera, which may have begun all the same
    bool m_isStopTaken = false; // one that may have overtaken the start
    int m_openStops = 0;
    device::Error m_stopError = device::noAnswer; // of the last stop that was refused
    QElapsedTimer m_clock;                        // since the release
    QTimer m_repeat;
};

void PtzMovement::Control(bool isStop, PtzBinding::Answer answer)
{
    m_binding->SendNow([=, session = m_session, command = m_command, speed = m_speed](
                           const PtzBinding& binding) { return binding.Control(session, command, isStop, speed); },
        [movement = QPointer<PtzMovement>(this), answer = std::move(answer)](bool isDone) {
            if (movement) answer(isDone);
        });
}

void PtzMovement::Begin()
{
    const int tooLate = 2000; // ms: the hand has gone long since, and waits for nothing but the end of a scan
    const bool isScanning = m_binding->camera.GetPTZState()->Get(IPTZState::AutoScan);
    if (m_isReplaced || (m_isReleased && m_clock.hasExpired(tooLate) && !isScanning)) return deleteLater();
    QPointer<PtzMovement>& last = m_binding->road.movements[PtzRoad::AxesOf(m_command)];
    delete last; // this one takes its place, and stops for both
    last = this;
    m_start = IsSent;
    Control(false, [this](bool isDone) { OnBegun(isDone); });
    if (m_isReleased) SendStop();
}

void PtzMovement::OnBegun(bool isDone)
{
    m_start = IsAnswered;
    m_isUnknown = !isDone && Fundo::Error::GetLastError() == device::notSupported;
    m_isFailureTold = !isDone;
    m_isStopTaken = false;
    if (m_isReleased) SendStop();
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
    m_isReleased = true;
    m_clock.start();
    if (m_start != Waits) SendStop();
}

void PtzMovement::SendStop()
{
    ++m_openStops;
    m_repeat.start();
    Control(true, [this, isLast = m_start == IsAnswered](bool isTaken) {
        --m_openStops;
        if (!isTaken) {
            m_stopError = Fundo::Error::GetLastError();
            m_session = m_binding->road.cloudSession; // its own may have ended
        }
        const bool isUnknown = !isTaken && m_isUnknown && m_stopError == device::notSupported;
        if ((isTaken || isUnknown) && isLast) deleteLater();
        else if (isTaken && m_start != IsAnswered) m_isStopTaken = true;
    });
}

void PtzMovement::StopAgain()
{
    const int most = 5; // at once: a camera that hangs is not buried under them
    if (m_stopError == device::elementRemoved) return deleteLater();
    if (m_clock.hasExpired(30'000)) {
        deleteLater();
        Fundo::Error::SetLastError(m_stopError);
        if (!m_isFailureTold) m_binding->ShowFailure("ControllingPTZFailed");
        return;
    }
    if (!m_isStopTaken && m_openStops < most && m_binding->camera.IsOnline()) SendStop(); // it may come back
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

PtzHold::PtzHold(const std::shared_ptr<PtzBinding>& binding, uint32_t heldCommand, int heldSpeed)
    : command(heldCommand), speed(heldSpeed), m_movement(new PtzMovement(binding, heldCommand, heldSpeed))
{
}

PtzHold::~PtzHold()
{
    if (m_movement) m_movement->Release();
}
