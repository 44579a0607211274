#include "Rewindo/DownloadThread.h"
#include "Site/Site.h"
#include <sys/resource.h>

namespace Rewindo {

using namespace std::chrono_literals;

bool DownloadThread::Start(const std::function<void()>& work)
{
    std::lock_guard starting(m_starting);
    if (m_isRunning) return false;
    if (m_thread.joinable()) m_thread.join();
    {
        std::lock_guard lock(m_mutex);
        m_isStopping = false;
    }
    m_isRunning = true;
    m_thread = std::thread([this, work] { Run(work); });
    return true;
}

void DownloadThread::Stop(const Error& error)
{
    {
        std::lock_guard lock(m_mutex);
        if (!m_isStopping) m_stopError = error;
        m_isStopping = true;
    }
    m_stopping.notify_all();
    if (m_threadID == std::this_thread::get_id()) return;
    std::lock_guard starting(m_starting);
    if (m_thread.joinable()) m_thread.join();
}

void DownloadThread::Run(const std::function<void()>& work)
{
    m_threadID = std::this_thread::get_id();
    setpriority(PRIO_PROCESS, 0, 10); // of this thread: live pictures and windows come first
    End end{DownloadCompleted, {4, 0}};
    try {
        Tell(DownloadStarted);
        work();
    } catch (const End& early) {
        end = early;
    }
    m_isRunning = false;
    Tell(end.state, end.error);
    m_threadID = std::thread::id();
}

void DownloadThread::Wait(std::chrono::milliseconds time)
{
    std::unique_lock lock(m_mutex);
    if (m_stopping.wait_for(lock, time, [this] { return m_isStopping; })) throw End{DownloadStopped, m_stopError};
}

void DownloadThread::Fail(const Error& error) { throw End{DownloadFailed, error}; }

bool DownloadThread::Ask(const char* call, const std::string& elementID, bool isFirst)
{
    const auto isAnswered = [&] {
        int delayMs = 0;
        const bool answer = site::Site::Instance()->Apply(call, elementID, &delayMs);
        Wait(std::chrono::milliseconds(delayMs));
        return answer;
    };
    if (isAnswered()) return false;
    const Error error = Fundo::Error::GetLastError();
    const QVariant patience = site::Site::Instance()->Setting("downloadPatience"); // in seconds
    const auto end =
        std::chrono::steady_clock::now() + std::chrono::seconds(patience.isValid() ? patience.toInt() : 30);
    do {
        if (isFirst || std::chrono::steady_clock::now() >= end) Fail(error);
        Wait(200ms);
    } while (!isAnswered());
    return true;
}

} // namespace Rewindo
