#include "Livecast/Stream.h"
#include "Livecast/Scene.h"
#include "Site/Site.h"

namespace Livecast {

using namespace std::chrono_literals;

enum Notice {
    Started = 0,
    Ended = 1,
    Restored = 6,
    Lost = 7,
    Failed = 8,
    Playing = 9,
    SizeKnown = 13,
    Information = 17
};

static StreamInfo Describe(int streamType)
{
    switch (streamType) {
    case 1:
    case 10: return {640, 360, 64 * 1024, 25, 0};
    case 2:
    case 11: return {1280, 720, 256 * 1024, 25, 0};
    default: return {1920, 1080, 512 * 1024, 25, 0};
    }
}

Stream::Stream(
    const std::string& cameraID, const std::string& name, int type, HWND window, int delayMs, const Tell& tell)
    : m_cameraID(cameraID), m_name(name), m_information(Describe(type)), m_tell(tell),
      m_surface(VideoSurface::Open(window)), m_thread(&Stream::Run, this, delayMs)
{
}

void Stream::Stop()
{
    {
        std::lock_guard lock(m_mutex);
        m_isStopping = true;
    }
    m_stopping.notify_all();
    std::lock_guard lock(m_joining);
    if (m_thread.joinable()) m_thread.join();
}

void Stream::Refresh()
{
    if (m_isShown) m_surface->Refresh();
}

void Stream::Display(bool on)
{
    m_isShown = on;
    Refresh();
}

void Stream::Run(int delayMs)
{
    try {
        Report(Started);
        WaitUntil(Clock::now() + std::chrono::milliseconds(delayMs));
        AskUntilAnswered("Connect", Failed);
        Scene scene(m_cameraID, m_name);
        while (true) {
            Play(scene);
            Report(Restored);
        }
    } catch (const Stopped&) {
    }
    Report(Ended);
}

void Stream::Play(Scene& scene)
{
    m_isSizeKnown = true;
    Report(SizeKnown);
    Draw(scene);
    m_hasPlayed = true;
    Report(Playing);

    auto nextPicture = Clock::now(), nextInformation = nextPicture;
    do {
        if (Clock::now() >= nextInformation) {
            Report(Information);
            nextInformation += 2s;
        }
        nextPicture = std::max(nextPicture + 40ms, Clock::now()); // none is made up for
        WaitUntil(nextPicture);
        Draw(scene);
    } while (AskUntilAnswered("Stream", Lost));
}

void Stream::Draw(Scene& scene)
{
    if (!m_isShown) return;
    const QSize size = m_surface->GetSize();
    if (size.isEmpty()) {
        m_surface->Refresh(); // asks whether the window is seen again
        return;
    }
    const QRegion changed = scene.Paint(size, QDateTime::currentDateTime());
    m_surface->Show(scene.GetPicture(), changed);
}

void Stream::WaitUntil(Clock::time_point time)
{
    std::unique_lock lock(m_mutex);
    if (m_stopping.wait_until(lock, time, [this] { return m_isStopping; })) throw Stopped();
}

bool Stream::Ask(const char* call)
{
    int delayMs = 0;
    const bool isAnswered = site::Site::Instance()->Apply(call, m_cameraID, &delayMs);
    if (delayMs) WaitUntil(Clock::now() + std::chrono::milliseconds(delayMs));
    return isAnswered;
}

bool Stream::AskUntilAnswered(const char* call, int failure)
{
    if (Ask(call)) return true;
    m_surface->Clear(); // an old picture must not look live
    Report(failure, Fundo::Error::GetLastError());
    do WaitUntil(Clock::now() + 1s);
    while (!Ask(call));
    return false;
}

void Stream::Report(int type, const Fundo::Error::ErrorCode& error)
{
    CPreviewObserver::Param param;
    param.type = type;
    param.elementID = m_cameraID;
    if (type == Information) param.streamInfo = m_information;
    param.error = error;
    m_tell(param);
}

} // namespace Livecast
