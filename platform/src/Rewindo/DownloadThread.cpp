#include "Rewindo/DownloadThread.h"
#include "Site/Site.h"
#include <sys/resource.h>

namespace Rewindo {

using namespace std::chrono_literals;

bool DownloadThread::Start(const std::function<void()>& work)
{
    const auto run = [this, work] {
        setpriority(PRIO_PROCESS, 0, 10); // of this thread: live pictures and windows come first
        Tell(DownloadStarted);
        work();
    };
    return m_thread.Start(run, [this](auto end, auto& reason) { TellEnd(end, reason); });
}

void DownloadThread::Stop(const Error& error)
{
    {
        const auto lock = m_thread.Lock();
        if (!m_thread.IsStopping()) m_stopError = error;
    }
    m_thread.Finish();
}

void DownloadThread::TellEnd(site::DeviceThread::End end, const Error& error) const
{
    using End = site::DeviceThread::End;
    if (end != End::Stopped) return Tell(end == End::Done ? DownloadCompleted : DownloadFailed, error);
    auto lock = m_thread.Lock();
    const Error reason = m_stopError;
    lock.unlock();
    Tell(DownloadStopped, reason);
}

void DownloadThread::Ask(const char* call, const std::string& elementID, bool isFirst)
{
    if (m_thread.Ask(call, elementID)) return;
    const Error error = Fundo::Error::GetLastError();
    const QVariant patience = site::Site::Instance()->Setting("downloadPatience"); // in seconds
    const auto end =
        std::chrono::steady_clock::now() + std::chrono::seconds(patience.isValid() ? patience.toInt() : 30);
    do {
        if (isFirst || std::chrono::steady_clock::now() >= end) Fail(error);
        Wait(200ms);
    } while (!m_thread.Ask(call, elementID));
}

} // namespace Rewindo
