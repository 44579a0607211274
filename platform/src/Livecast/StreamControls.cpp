/*
 * Applies sound, volume, region and refresh to the stream that GetPlayed or GetShown returns at
 * that moment. Where there is none, Need sets the last error and the call fails; IsOpenSound just
 * says no. The path of the last snapshot is kept apart behind its own lock, because the callback
 * from KeepPath may set it later.
 */
#include "Livecast/StreamControls.h"
#include "Livecast/Magnifier.h"
#include "Site/Site.h"

namespace Livecast {

static std::shared_ptr<PlayedStream> Need(std::shared_ptr<PlayedStream> stream) // null: the last error is set
{
    if (!stream) site::Site::Fail({54, 1});
    return stream;
}

bool StreamControls::OpenSound()
{
    const auto stream = Need(GetPlayed());
    int delayMs = 0; // nobody waits for the first tone
    if (!stream || !site::Site::Instance()->Apply("OpenSound", stream->GetElementID(), &delayMs)) return false;
    // The exchange lets only the call that changes the flag send a notice: opening twice succeeds
    // twice but tells once.
    if (!stream->isSoundOpen.exchange(true)) stream->TellSound(true);
    return true;
}

bool StreamControls::CloseSound()
{
    const auto stream = Need(GetPlayed());
    if (stream && stream->isSoundOpen.exchange(false)) stream->TellSound(false);
    return stream != nullptr;
}

bool StreamControls::IsOpenSound() const
{
    const auto stream = GetPlayed();
    return stream && stream->isSoundOpen;
}

bool StreamControls::SetVolume(uint16_t volume)
{
    const auto stream = Need(GetPlayed());
    if (!stream) return false;
    m_volume = volume;
    stream->TellVolume();
    return true;
}

bool StreamControls::SetDisplayRegion(float left, float top, float right, float bottom)
{
    const auto stream = Need(GetShown());
    if (!stream) return false;
    QRectF region(QPointF(left, top), QPointF(right, bottom));
    // QRectF takes a width and a height here, so the arguments 1, 1, 0, 0 and -1, -1, -1, -1 are
    // those that mean the whole picture.
    if (region == QRectF(1, 1, -1, -1) || region == QRectF(-1, -1, 0, 0)) region = {0, 0, 1, 1};
    if (region.isEmpty() || !QRectF(0, 0, 1, 1).contains(region)) return site::Site::Fail(site::invalidRequest);
    stream->GetMagnifier().SetRegion(region);
    stream->Refresh();
    return true;
}

bool StreamControls::RefreshPlay()
{
    const auto stream = Need(GetShown());
    if (stream) stream->Refresh();
    return stream != nullptr;
}

StreamControls::Written StreamControls::KeepPath(const Written& written) const
{
    // The number is taken now, not when the file is written, and Get returns an empty path until
    // then.
    return [last = m_lastSnapshot, number = m_lastSnapshot->Begin(), written](const std::string& path) {
        last->Set(number, path);
        if (written) written(path);
    };
}

std::string StreamControls::LastSnapshot::Get() const
{
    std::lock_guard lock(m_mutex);
    return m_path;
}

int StreamControls::LastSnapshot::Begin()
{
    std::lock_guard lock(m_mutex);
    m_path.clear();
    return ++m_count;
}

void StreamControls::LastSnapshot::Set(int number, const std::string& path)
{
    std::lock_guard lock(m_mutex);
    // If snapshot 2 began before 1 was written, the late path of 1 is dropped.
    if (number == m_count) m_path = path;
}

void StreamControls::LastSnapshot::Set(const std::string& path)
{
    std::lock_guard lock(m_mutex);
    m_path = path;
}

} // namespace Livecast
