#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "Quorvex/SavePicToLocal/PictureWriter.h"

namespace quorvex {

QuorixSavePicMgr::~QuorixSavePicMgr()
{
    {
        std::lock_guard lock(m_mutex);
        m_stopping = true;
    }
    m_changed.notify_all();
    if (m_worker.joinable()) m_worker.join();
}

void QuorixSavePicMgr::SetSavePath(const QString& root)
{
    std::lock_guard lock(m_mutex);
    m_root = root;
}

QString QuorixSavePicMgr::GetSavePath() const
{
    std::lock_guard lock(m_mutex);
    return m_root;
}

void QuorixSavePicMgr::AddSavePicTask(const SavePicRequest& request)
{
    if (!m_enabled) return;
    if (!m_worker.joinable()) m_worker = std::thread(&QuorixSavePicMgr::WritePictures, this);
    std::unique_lock lock(m_mutex);
    m_changed.wait(lock, [this] { return m_waiting.size() < 100; });
    m_waiting.push_back(request);
    lock.unlock();
    m_changed.notify_all();
}

void QuorixSavePicMgr::WritePictures()
{
    PictureWriter writer;
    std::unique_lock lock(m_mutex);
    for (;;) {
        m_changed.wait(lock, [this] { return m_stopping || !m_waiting.empty(); });
        if (m_stopping) return;
        const SavePicRequest request = std::move(m_waiting.front());
        m_waiting.pop_front();
        lock.unlock();
        m_changed.notify_all();
        writer.Write(request, GetSavePath());
        lock.lock();
    }
}

} // namespace quorvex
