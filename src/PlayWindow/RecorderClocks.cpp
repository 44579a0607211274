#include "PlayWindow/RecorderClocks.h"
#include "Device/DeviceBlock.h"
#include "Device/Errors.h"
#include "PlayWindow/InBackground.h"
#include <QDateTime>
#include <cstring>
#include <ctime>

namespace KestPlayWindow {

static std::optional<int64_t> ReadClock(int login) // waits for the device
{
    const int noChannel = -1;
    const std::string block = device::ReadBlock(login, noChannel, device::clockBlock);
    if (block.empty()) return {};
    int32_t part[6]; // from the year to the second
    std::memcpy(part, block.data(), sizeof part);
    const QDateTime time({part[0], part[1], part[2]}, {part[3], part[4], part[5]});
    if (time.isValid()) return time.toSecsSinceEpoch();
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
    return answer->second.time + age / 1000;
}

void RecorderClocks::Keep(const std::string& deviceID, int login, const std::optional<int64_t>& time)
{
    if (time) m_answers[deviceID] = {login, *time, m_uptime()}; // one that fails is asked again
}

DeviceAnswer<int64_t> RecorderClocks::Ask(QWidget* parent, const kest7310::ICamera& camera)
{
    const std::string deviceID = camera.GetDeviceID();
    const int login = camera.GetUserID(0);
    if (const auto known = Find(deviceID, login)) return {known};
    const auto answer = AskDevice<int64_t>(parent, {}, [login](const std::atomic<bool>&) { return ReadClock(login); });
    Keep(deviceID, login, answer.content);
    return answer;
}

void RecorderClocks::AskEarly(const kest7310::ICamera& camera)
{
    const std::string deviceID = camera.GetDeviceID();
    const int login = camera.GetUserID(0);
    if (Find(deviceID, login) || !m_asked.insert(deviceID).second) return;
    InBackground(
        this, [login] { return ReadClock(login); },
        [=](const std::optional<int64_t>& time) {
            m_asked.erase(deviceID);
            Keep(deviceID, login, time);
        });
}

} // namespace KestPlayWindow
