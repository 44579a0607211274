/*
 * Runs one piece of work at a time on a thread of its own and tells how it ended. Stop sets a flag
 * and wakes the waits, which throw Stopped; Try turns that, an Error or any other exception into
 * an End. m_joining lets just one caller at a time start or join the thread, and calls from the
 * thread itself turn back before it, as they would wait for themselves.
 */
#include "Site/DeviceThread.h"
#include "Site/Site.h"

namespace site {

static DeviceThread::End Try(const std::function<void()>& work, DeviceThread::Error& error)
{
    const auto fail = [&error](const char* reason) {
        FUNDO_LOG(Error, "A device's thread ends: %s", reason);
        error = {4, 574}; // an exception that nobody expected
        return DeviceThread::End::Failed;
    };
    try {
        work();
        return DeviceThread::End::Done;
    } catch (const DeviceThread::Stopped&) {
        return DeviceThread::End::Stopped;
    } catch (const DeviceThread::Error& reason) {
        error = reason;
        return DeviceThread::End::Failed;
    } catch (const std::exception& reason) {
        return fail(reason.what());
    } catch (...) {
        return fail("unknown exception");
    }
}

DeviceThread::~DeviceThread()
{
    Finish();
    if (m_isOver && m_thread.joinable()) m_thread.detach(); // its own work was the last to hold this object
}

bool DeviceThread::Start(
    const std::function<void()>& work, const std::function<void(End end, const Error& error)>& tell)
{
    if (IsCurrent()) return false;
    std::lock_guard joining(m_joining);
    if (m_isRunning) return false;
    // The former thread may still be telling its end; it must be joined before m_thread can take a
    // new one.
    Join();
    m_isStopping = m_isOver = false;
    m_isRunning = true;
    m_thread = std::thread([=] {
        m_id = std::this_thread::get_id();
        Error error{4, 0}, ignored;
        const End end = Try(work, error);
        if (end == End::Failed) Site::Fail(error); // whoever hears of it may ask for the last error
        m_isRunning = false;
        Try([&] { tell(end, error); }, ignored);
        m_isOver = true;
    });
    return true;
}

void DeviceThread::Stop()
{
    {
        // Without the lock, the flag could change between a wait's check and its sleep, and the
        // wake-up would be lost.
        const auto lock = Lock();
        m_isStopping = true;
    }
    Wake();
}

void DeviceThread::Finish()
{
    if (IsCurrent()) return Stop();
    std::lock_guard joining(m_joining);
    Stop();
    Join();
}

void DeviceThread::Join()
{
    if (m_thread.joinable()) m_thread.join();
    m_id = std::thread::id(); // another thread may get it now
}

bool DeviceThread::Ask(
    const char* call, const std::string& elementID, const std::function<void(Clock::time_point)>& wait)
{
    int delayMs = 0;
    const bool isAnswered = Site::Instance()->Apply(call, elementID, &delayMs);
    // Read before the wait, which may run other calls that replace the last error; Fail sets it
    // again.
    const Error error = Fundo::Error::GetLastError();
    const auto answer = Clock::now() + std::chrono::milliseconds(delayMs);
    if (wait) wait(answer);
    else WaitUntil(answer);
    return isAnswered || Site::Fail(error);
}

} // namespace site
