#include "Rewindo/Clip.h"
#include "Site/HostDisk.h"
#include <cstdio>

namespace Rewindo {

Clip::Clip(
    const PlaybackFileRecord& camera, const PlaybackParam& param, const Livecast::PlayPort& played, int64_t begin)
    : m_played(played), m_footage(camera, param)
{
    m_info.path = site::CreateCaptureFile(camera.name, begin, ".mp4");
    m_info.begin = m_info.end = begin / 1000;
    Write([this] { m_film = Mediora::FilmLibrary::Instance().Write(m_info.path, m_footage.GetSize(), m_info.begin); });
    if (!m_film) std::remove(m_info.path.c_str()); // nobody would ever hear of it
    Add(begin, 0);
}

void Clip::Write(const std::function<void()>& write)
{
    try {
        write();
    } catch (const std::runtime_error& reason) {
        FUNDO_LOG(Warn, "%s: %s", m_info.path.c_str(), reason.what());
        m_film.reset();
    }
}

void Clip::Add(int64_t time, double played)
{
    m_length += played;
    m_info.begin = std::min(m_info.begin, time / 1000);
    m_info.end = std::max(m_info.end, time / 1000);
    m_footage.GetPort().scene->SetParts(m_played.GetParts());
    if (m_film) Write([&] { m_film->Add(m_footage.Paint(m_footage.GetSize(), time), int64_t(m_length)); });
}

bool Clip::Close()
{
    if (m_film) Write([this] { m_film->Close(); });
    return m_film != nullptr;
}

} // namespace Rewindo
