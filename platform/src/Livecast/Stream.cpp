/*
 * Plays a camera's scene into a window, a picture about every 40 ms, and tells an observer how the
 * stream fares. Run connects, waits for the right key and plays; after a loss it goes back to the
 * key. Post only queues a notice, which the stream's thread tells while it waits. The endless
 * loops have no exit of their own: a stop ends them by an exception out of the thread's wait, and
 * TellEnd then tells what is still queued and, last, Ended.
 */
#include "Livecast/Stream.h"
#include "Site/LiveStream.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <optional>
#include <utility>

namespace Livecast {

using namespace std::chrono_literals;

// By the type of the stream: 0 main, 1 sub, 2 third, 3 to 5 and 7 to 9 the user's own; of a cloud device 12, 10, 11.
StreamInfo Stream::GetInformation() const
{
    const int streamType = m_type;
    static constexpr struct {
        uint32_t width, height;
    } sizes[] = {{1920, 1080}, {640, 360}, {1280, 720}, {960, 540}, {480, 270}, {320, 180}, {1920, 1080}, {1600, 900},
        {1024, 576}, {800, 450}, {640, 360}, {1280, 720}, {1920, 1080}};
    // A type outside the table gets the size of type 0. Type 1 gives 640 x 360 and, as the third
    // value, 230400 / 4 = 57600.
    const auto& size = sizes[streamType >= 0 && streamType < int(std::size(sizes)) ? streamType : 0];
    return {size.width, size.height, size.width * size.height / 4, 25, 0};
}

Stream::Stream(const std::string& elementID, const std::string& cameraID, const std::string& name, int type,
    HWND window, int delayMs, const Tell& tell)
    : m_elementID(elementID), m_cameraID(cameraID), m_name(name), m_tell(tell), m_port(PlayPort::Open(cameraID, name)),
      m_drawings(cameraID), m_surface(VideoSurface::Open(window)), m_type(type)
{
    m_surface->WhenSeen([this] {
        {
            const auto lock = m_thread.Lock();
            m_isSeenAgain = true;
        }
        m_thread.Wake();
    });
    m_thread.Start([=] { Run(delayMs); }, [this](auto end, auto& error) { TellEnd(end, error); });
}

void Stream::Stop()
{
    // The callback holds a bare this, so it is taken back before the thread is finished.
    m_surface->WhenSeen({});
    m_thread.Finish();
}

void Stream::Post(Notice notice, const std::string& text, const Fundo::Error::ErrorCode& error)
{
    {
        const auto lock = m_thread.Lock();
        m_posted.emplace_back();
        m_posted.back().type = int32_t(notice);
        m_posted.back().elementID = m_elementID;
        m_posted.back().text = text;
        m_posted.back().error = error;
        // Read now, so the notice carries the size at the time of posting, even if the type
        // changes before it is told.
        if (notice == Notice::Information) m_posted.back().streamInfo = GetInformation();
    }
    m_thread.Wake();
}

void Stream::SetType(int type)
{
    if (m_type.exchange(type) == type || !m_isPlaying) return; // else it is told when the picture comes
    Post(Notice::SizeKnown);
    Post(Notice::Information);
}

void Stream::Refresh()
{
    if (m_isShown) m_surface->Refresh();
}

void Stream::Display(bool on)
{
    m_isShown = on;
    if (on) Refresh();
    else m_surface->Clear(); // an old picture must not look live
}

void Stream::Run(int delayMs)
{
    Report(Notice::Started);
    WaitUntil(Clock::now() + std::chrono::milliseconds(delayMs));
    AskUntilAnswered("Connect", Notice::Failed);
    while (true) {
        WaitForKey();
        Play(*m_port->scene);
        // Play returns only after a loss, once the stream has answered again.
        Report(Notice::Restored);
    }
}

void Stream::TellEnd(site::DeviceThread::End end, const Fundo::Error::ErrorCode& error)
{
    if (end == site::DeviceThread::End::Failed) {
        m_isPlaying = false;
        m_surface->Clear();
        Report(Notice::Failed, error);
    }
    TellPosted();
    Report(Notice::Ended);
}

void Stream::WaitForKey()
{
    site::Site* const site = site::Site::Instance();
    const kest7310::ICamera* const camera = site->FindCamera(m_cameraID);
    if (!camera) return;
    // The key last complained of, so that the same one isn't reported every 40 ms; none at first,
    // so an empty key counts as new. With "b" needed, an empty key gives KeyNeeded, "a" then gives
    // KeyWrong, and "b" returns.
    std::optional<std::string> refused;
    while (true) {
        const std::string needed = site->Get<site::LiveStream>(camera->GetDeviceID()).key;
        const std::string known = camera->GetChannelData().streamKey;
        if (needed.empty() || known == needed) return;
        if (known != refused) Report(known.empty() ? Notice::KeyNeeded : Notice::KeyWrong);
        refused = known;
        WaitUntil(Clock::now() + 40ms);
    }
}

void Stream::Play(Scene& scene)
{
    m_isSizeKnown = true;
    Report(Notice::SizeKnown);
    Draw(scene);
    m_hasPlayed = m_isPlaying = true;
    Report(Notice::Playing);

    const auto ordered = site::Site::Instance()->Get<site::LiveStream>(m_cameraID);
    // Notices that are listed already are skipped: with three there at the start, the fourth is
    // the first to be told.
    size_t told = ordered.notices.size();
    auto nextPicture = Clock::now(), nextInformation = nextPicture;
    const auto end = nextPicture + std::chrono::seconds(ordered.timeLimit);
    do {
        if (Clock::now() >= nextInformation) {
            Report(Notice::Information);
            nextInformation += 2s;
        }
        TellOrdered(told);
        nextPicture = std::max(nextPicture + 40ms, Clock::now()); // none is made up for
        // Comes back early when the window is seen again, so that it is redrawn without waiting
        // for the next picture's turn.
        WaitUntil(nextPicture, true);
        if (ordered.timeLimit && nextPicture >= end) {
            m_isPlaying = false;
            m_surface->Clear();
            // The limit is in seconds, the notice in whole minutes: 300 is told as 5.
            Report(Notice::TimeLimit, {4, 0}, ordered.timeLimit / 60);
            while (true) WaitUntil(Clock::now() + 1h); // until it is stopped
        }
        Draw(scene);
    } while (AskUntilAnswered("Stream", Notice::Lost));
}

void Stream::TellOrdered(size_t& told)
{
    const auto notices = site::Site::Instance()->Get<site::LiveStream>(m_cameraID).notices;
    for (; told < notices.size(); ++told) {
        CPreviewObserver::Param param;
        param.type = notices[told].type;
        param.elementID = m_elementID;
        param.value = notices[told].value;
        param.error = notices[told].error;
        m_tell(param);
    }
}

void Stream::Draw(Scene& scene)
{
    const auto now = QDateTime::fromMSecsSinceEpoch(site::CameraTime(m_cameraID));
    if (!m_isShown || m_port->ShowCover(now)) return;
    const QSize size = m_surface->GetSize();
    if (size.isEmpty()) {
        m_surface->Refresh(); // asks whether the window is seen again
        return;
    }
    // On a busy computer it takes its time.
    std::this_thread::sleep_for(std::chrono::milliseconds(site::Site::Instance()->Setting("drawingMs").toInt()));
    const StreamInfo information = GetInformation();
    const QSize camera(int(information.width), int(information.height));
    const QSize wanted = m_magnifier.ChooseSize(camera, size);
    // When the wanted size goes from 640 x 360 to 1280 x 720 in a window of 640 x 360, this
    // picture is still painted at 640 x 360 and the next one at 1280 x 720.
    const bool isReady = std::exchange(m_wanted, wanted) == wanted; // else whoever zooms sees the coarse picture first
    QRegion changed = scene.Paint(isReady ? wanted : size, now);
    // Marks go into the picture before the magnifier gets it. Targets are drawn on its result, so
    // they need the region that it shows.
    const QImage& marked = m_drawings.DrawMarks(scene, changed);
    const QImage& shown = m_magnifier.Show(marked, size, m_port->number, changed);
    const FRAME_INFO frame{camera.width(), camera.height()};
    const QImage& picture =
        m_drawings.DrawTargets(scene, shown, m_magnifier.GetRegion(), m_port->number, frame, changed);
    m_surface->Show(picture, changed);
}

void Stream::WaitUntil(Clock::time_point time, bool untilSeen)
{
    const auto isCalled = [=] { return !m_posted.empty() || (untilSeen && m_isSeenAgain); };
    // Notices don't shorten the wait, as the time is absolute; being seen again does, but only if
    // asked for. Otherwise the flag stays set for the next wait that asks.
    while (m_thread.WaitUntil(time, isCalled)) {
        TellPosted();
        const auto lock = m_thread.Lock();
        if (untilSeen && std::exchange(m_isSeenAgain, false)) return;
    }
}

void Stream::TellPosted()
{
    auto lock = m_thread.Lock();
    // Swapped out and unlocked before the calls, so that an observer can post again, for instance
    // through SetType, without meeting a lock held here.
    const auto posted = std::exchange(m_posted, {});
    lock.unlock();
    for (const auto& param : posted) m_tell(param);
}

bool Stream::Ask(const char* call)
{
    // The wait for the answer goes through WaitUntil, so posted notices are told meanwhile.
    return m_thread.Ask(call, m_elementID, [this](Clock::time_point answer) { WaitUntil(answer); });
}

bool Stream::AskUntilAnswered(const char* call, Notice failure)
{
    // True only if the first call succeeds. False means that the failure was reported once and a
    // later call was answered, so a caller that was playing has to begin anew.
    if (Ask(call)) return true;
    m_isPlaying = false;
    m_surface->Clear(); // an old picture must not look live
    Report(failure, Fundo::Error::GetLastError());
    const QVariant pause = site::Site::Instance()->Setting("retryMs");
    do WaitUntil(Clock::now() + std::chrono::milliseconds(pause.isValid() ? pause.toInt() : 1000));
    while (!Ask(call));
    return false;
}

void Stream::Report(Notice notice, const Fundo::Error::ErrorCode& error, int value)
{
    CPreviewObserver::Param param;
    param.type = int32_t(notice);
    param.elementID = m_elementID;
    if (notice == Notice::Information) param.streamInfo = GetInformation();
    param.error = error;
    param.value = value;
    m_tell(param);
}

} // namespace Livecast
