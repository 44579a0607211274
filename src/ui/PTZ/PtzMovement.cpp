#include "ui/PTZ/PtzMovement.h"
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QThread>

PtzMovement::PtzMovement(std::shared_ptr<PtzConnection> connection, uint32_t command, int speed)
    : QObject(qApp), m_connection(std::move(connection)), m_command(command), m_speed(speed)
{
    m_clock.start();
    m_nextStop.setSingleShot(true);
    connect(&m_nextStop, &QTimer::timeout, this, &PtzMovement::StopAgain);
    connect(qApp, &QCoreApplication::aboutToQuit, this, &PtzMovement::EndWithProgram);
    const int shortestPause = 10; // ms, between two taps
    QPointer<PtzMovement>& before = m_connection->queue.newest[PtzQueue::AxesOf(command)];
    if (before && before->m_isReleased) before->m_isReplaced = !before->m_clock.hasExpired(shortestPause);
    before = this;
    m_connection->queue.Enqueue([movement = QPointer<PtzMovement>(this)] {
        if (movement) movement->Begin();
    });
}

void PtzMovement::Control(bool isStop, int pause, PtzConnection::Answer answer)
{
    const auto control = [=, session = m_session, command = m_command, speed = m_speed](
                             const PtzConnection& connection) {
        QThread::msleep(pause);
        return connection.Control(session, command, isStop, speed);
    };
    m_connection->SendNow(control, [movement = QPointer<PtzMovement>(this), answer = std::move(answer)](bool isDone) {
        if (movement) answer(isDone);
    });
}

void PtzMovement::Begin()
{
    const int tooLate = 3000; // ms
    if (m_isReplaced || (m_isReleased && m_clock.hasExpired(tooLate))) return deleteLater();
    QPointer<PtzMovement>& last = m_connection->queue.movements[PtzQueue::AxesOf(m_command)];
    delete last; // this one takes its place, and stops for both
    last = this;
    for (const QPointer<PtzMovement>& other : m_connection->queue.movements)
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
    m_connection->WriteLog();
    m_connection->ForgetScan();
}

void PtzMovement::TellRefusal() // once: a drag over the picture and the wheel begin one movement after the other
{
    const int pause = 1000; // ms
    QElapsedTimer& last = m_connection->queue.refused;
    if (!last.isValid() || last.hasExpired(pause)) m_connection->ShowFailure("ControllingPTZFailed");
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
        m_session = m_connection->queue.cloudSession; // its own may have ended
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
    m_connection->queue.Enqueue([movement = QPointer<PtzMovement>(this)] {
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
        if (!m_isFailureTold) m_connection->ShowFailure("ControllingPTZFailed");
        return;
    }
    if (m_openStops < most && m_connection->camera.IsOnline()) SendStop();
    else m_nextStop.start(pause); // it may come back
}

void PtzMovement::EndWithProgram() // else the camera would go on turning
{
    if (m_start == Waits) return deleteLater();
    static const QDeadlineTimer longest(1000); // for all of them
    QEventLoop wait;
    connect(this, &QObject::destroyed, &wait, &QEventLoop::quit);
    QTimer::singleShot(int(longest.remainingTime()), &wait, &QEventLoop::quit);
    Release();
    wait.exec();
}
