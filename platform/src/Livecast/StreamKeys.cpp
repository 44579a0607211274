/*
 * Checks the key that somebody enters for a stream against the key its device has. The calls
 * belong in this order: createOrReset, connect with the key, wait for the device's answer, then
 * isStreamKeyCorrect. The state of each stream is in m_checks, guarded by the mutex.
 */
#include "Livecast/StreamKeys.h"
#include "Site/LiveStream.h"
#include "Site/Site.h"
#include <QCryptographicHash>
#include <thread>

namespace Livecast {

int SHAEncrypt(std::string& digest, const std::string& text, int mode)
{
    // Only mode 1 is known: it gives 64 lowercase hex digits and returns 1. Otherwise the digest
    // stays as it was.
    if (mode != 1) return 0;
    digest =
        QCryptographicHash::hash(QByteArray::fromStdString(text), QCryptographicHash::Sha256).toHex().toStdString();
    return 1;
}

// The camera's ID is whatever follows the prefix; null without the prefix.
static const kest7310::ICamera* FindCamera(const std::string& streamGUID)
{
    const std::string start = "stream-";
    if (streamGUID.compare(0, start.size(), start) != 0) return nullptr;
    return site::Site::Instance()->FindCamera(streamGUID.substr(start.size()));
}

bool CPlinqDataMgr::findTackStreamPlinq(const std::string& streamGUID) const { return FindCamera(streamGUID); }

void CPlinqDataMgr::createOrReset(const std::string& streamGUID)
{
    std::lock_guard lock(m_mutex);
    m_checks[streamGUID] = {};
}

bool CPlinqDataMgr::connect(const std::string& streamGUID, const std::string& key, int)
{
    std::lock_guard lock(m_mutex);
    const auto check = m_checks.find(streamGUID);
    // Only notes the key, and only after createOrReset; the comparison is left to wait.
    if (check == m_checks.end()) return false;
    check->second.key = key;
    return true;
}

bool CPlinqDataMgr::wait(const std::string& streamGUID, int milliseconds)
{
    const auto* const camera = FindCamera(streamGUID);
    if (!camera) return false;
    int delayMs = 0;
    const bool isAnswered = site::Site::Instance()->Apply("CPlinqDataMgr", camera->GetID(), &delayMs);
    // Sleeps without the lock, so other streams can go on. With an answer due after 800 ms and a
    // limit of 500, it sleeps 500 and returns false.
    std::this_thread::sleep_for(std::chrono::milliseconds(std::min(delayMs, milliseconds)));
    if (!isAnswered || delayMs > milliseconds) return false;
    const std::string key = site::Site::Instance()->Get<site::LiveStream>(camera->GetDeviceID()).key;
    std::lock_guard lock(m_mutex);
    Check& check = m_checks[streamGUID];
    check.isCorrect = check.key == key;
    // True means that the device answered, not that the key fits.
    return true;
}

bool CPlinqDataMgr::isStreamKeyCorrect(const std::string& streamGUID) const
{
    std::lock_guard lock(m_mutex);
    const auto check = m_checks.find(streamGUID);
    return check != m_checks.end() && check->second.isCorrect;
}

} // namespace Livecast

template <> Livecast::CPlinqDataMgr* Fundo::CSingleton<Livecast::CPlinqDataMgr>::Instance()
{
    static Livecast::CPlinqDataMgr* const manager = new Livecast::CPlinqDataMgr;
    return manager;
}
