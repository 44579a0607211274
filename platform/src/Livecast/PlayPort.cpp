/*
 * Gives each port a number under which it can be found while somebody owns it. The map holds weak
 * pointers, so it keeps no port alive, and the destructor takes the entry out.
 */
#include "Livecast/PlayPort.h"
#include "Livecast/MakeScene.h"
#include <map>

namespace Livecast {

static std::mutex s_mutex; // guards s_next and s_ports
static int s_next = 0;
static std::map<int, std::weak_ptr<PlayPort>> s_ports;

static int TakeNumber()
{
    std::lock_guard lock(s_mutex);
    return s_next++;
}

PlayPort::PlayPort(const std::string& cameraID, const std::string& name)
    : number(TakeNumber()), cameraID(cameraID), name(name), scene(MakeScene(cameraID, name))
{
}

std::shared_ptr<PlayPort> PlayPort::Open(const std::string& cameraID, const std::string& name)
{
    std::shared_ptr<PlayPort> port(new PlayPort(cameraID, name));
    std::lock_guard lock(s_mutex);
    s_ports[port->number] = port;
    return port;
}

std::shared_ptr<PlayPort> PlayPort::Find(int number)
{
    std::lock_guard lock(s_mutex);
    const auto found = s_ports.find(number);
    // Null also when the last owner has just let go and the destructor still waits for this mutex.
    return found == s_ports.end() ? nullptr : found->second.lock();
}

PlayPort::~PlayPort()
{
    std::lock_guard lock(s_mutex);
    s_ports.erase(number);
}

void PlayPort::SetCover(const Cover& cover)
{
    std::lock_guard lock(m_mutex);
    m_cover = cover;
}

PlayPort::Cover PlayPort::GetCover() const
{
    std::lock_guard lock(m_mutex);
    return m_cover;
}

bool PlayPort::ShowCover(const QDateTime& now) const
{
    // Works on a copy, so the function runs without the mutex and may itself call SetCover.
    const Cover cover = GetCover();
    if (cover.show) cover.show(now);
    return cover.show != nullptr;
}

std::vector<WidePart> PlayPort::GetParts() const
{
    const Cover cover = GetCover();
    return cover.parts ? cover.parts() : scene->GetParts();
}

} // namespace Livecast
