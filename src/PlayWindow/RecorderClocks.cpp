/*
 * Estimates what a recorder's clock shows without asking it each time. An answer is kept for each
 * device with the uptime at which it came, and Find adds what has passed since. Ask returns such
 * an estimate or questions the device on behalf of a window; AskEarly does so in the background
 * and emits Answered. GetAhead and GetToday use the same answers, however old.
 */
#include "PlayWindow/RecorderClocks.h"
#include "Device/DeviceBlock.h"
#include "Device/Errors.h"
#include "Hubrix/Hubrix.h"
#include "PlayWindow/InBackground.h"
#include <QDateTime>
#include <cstring>
#include <ctime>

namespace KestPlayWindow {

// Recorders tell local time. One that keeps no summer time may tell an hour that is left out here.
static std::optional<int64_t> FindTime(const int32_t (&part)[6]) // from the year to the second
{
    // Checked beforehand, because mktime would turn 31 February into a day in March instead of
    // refusing it.
    const bool isSensible = part[0] >= 1970 && part[0] <= 2100 && QDate::isValid(part[0], part[1], part[2])
        && QTime::isValid(part[3], part[4], part[5]);
    if (!isSensible) return {};
    tm local{};
    local.tm_year = part[0] - 1900;
    local.tm_mon = part[1] - 1;
    local.tm_mday = part[2];
    local.tm_hour = part[3];
    local.tm_min = part[4];
    local.tm_sec = part[5];
    // Negative, so that mktime itself finds out whether summer time holds then.
    local.tm_isdst = -1;
    return std::mktime(&local);
}

// Touches no members, so it can run on another thread than the one that uses m_answers.
auto RecorderClocks::ReadDeviceTime(int login, const Clock& uptime) -> std::optional<Answer>
{
    const int noChannel = -1;
    const std::string block = device::ReadBlock(login, noChannel, device::clockBlock);
    if (block.empty()) return {};
    int32_t part[6];
    std::memcpy(part, block.data(), sizeof part);
    if (const auto time = FindTime(part))
        return Answer{login, *time, uptime(), *time - QDateTime::currentSecsSinceEpoch()};
    Fundo::Error::SetLastError(device::senselessAnswer);
    return {};
}

// Nobody can set it, as they can the computer's clock, and it goes on while the computer sleeps, as recorders do.
static int64_t GetUptime()
{
    timespec time;
    clock_gettime(CLOCK_BOOTTIME, &time);
    return int64_t(time.tv_sec) * 1000 + time.tv_nsec / 1'000'000;
}

static int FindLogin(const std::string& deviceID)
{
    return Fundo::CSingleton<hubrix::CDeviceUserIDManager>::Instance()->getDeviceUserID(deviceID);
}

RecorderClocks::RecorderClocks(Clock uptime) : m_uptime(std::move(uptime)) {}

RecorderClocks* RecorderClocks::Instance()
{
    static auto* const clocks = new RecorderClocks(GetUptime);
    return clocks;
}

std::optional<int64_t> RecorderClocks::Find(const std::string& deviceID, int login) const
{
    const int64_t keptMs = 5 * 60 * 1000; // somebody may set the recorder's clock
    const auto answer = m_answers.find(deviceID);
    if (answer == m_answers.end() || answer->second.login != login) return {};
    const int64_t age = m_uptime() - answer->second.uptime;
    if (age > keptMs) return {};
    // If 61,900 ms have passed since the answer, 61 s are added.
    return answer->second.time + age / 1000;
}

std::optional<int64_t> RecorderClocks::GetAhead(const std::string& deviceID) const
{
    // An answer that is too old for Find still counts here, as does one from an earlier login.
    const auto answer = m_answers.find(deviceID);
    return answer == m_answers.end() ? std::nullopt : std::optional(answer->second.ahead);
}

QDate RecorderClocks::GetToday(const std::string& deviceID) const
{
    // Without an answer this is the computer's date. If the recorder is an hour ahead, it is
    // tomorrow's from 23:00 on.
    return QDateTime::currentDateTime().addSecs(GetAhead(deviceID).value_or(0)).date();
}

DeviceAnswer<int64_t> RecorderClocks::Ask(QWidget* parent, const std::string& deviceID)
{
    const int login = FindLogin(deviceID);
    if (const auto known = Find(deviceID, login)) return {known};
    const int64_t asked = m_uptime();
    const auto [answer, isCancelled] = AskDevice<Answer>(
        parent, {}, [login, uptime = m_uptime](const std::atomic<bool>&) { return ReadDeviceTime(login, uptime); });
    if (!answer) return {{}, isCancelled}; // and the next window asks again
    m_answers[deviceID] = *answer;
    // The time at the moment of asking: if the answer came 3,500 ms later, 3 s are taken off. A
    // known answer gives the present time instead.
    return {answer->time - (answer->uptime - asked) / 1000, isCancelled};
}

void RecorderClocks::AskEarly(const std::string& deviceID)
{
    const int login = FindLogin(deviceID);
    // The insertion is tried only without a fresh answer, and fails while a question to this
    // device is under way.
    if (Find(deviceID, login) || !m_asked.insert(deviceID).second) return;
    InBackground(
        this, [login, uptime = m_uptime] { return ReadDeviceTime(login, uptime); },
        [=](const std::optional<Answer>& answer) {
            // Done after a failure as well, else this device would not be asked early again.
            m_asked.erase(deviceID);
            if (!answer) return;
            // Stored before the signal, so that its receivers already find the answer.
            m_answers[deviceID] = *answer;
            emit Answered();
        });
}

} // namespace KestPlayWindow
