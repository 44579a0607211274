/*
 * Plays recorded files on a thread of its own while other threads steer it. Callers put their
 * wishes down under the thread's lock and wake it; Play collects them with TakeCalls between two
 * pictures, so m_position and m_file need no lock. In normal playback NextStep says how far to go,
 * PlayOn and Locate find the file and the time, and Show and Display bring out the picture.
 * EndReached leaves Play behind the last record, and KeepLast then holds the last picture until
 * the player is stopped. Notices are reported with the lock released.
 */
#include "Rewindo/Player.h"
#include "Rewindo/Errors.h"
#include "Site/OpenStream.h"
#include <QTransform>
#include <cmath>

namespace Rewindo {

using namespace std::chrono_literals;

// The one answer besides {0, 0} that Open doesn't throw.
constexpr Fundo::Error::ErrorCode wrongStreamKey{65, 104};

struct EndReached {}; // thrown behind the last record

Player::Player(const PlayerJob& job, Livecast::Magnifier& magnifier, const Tell& tell, const Hear& hear)
    : m_job(job), m_magnifier(magnifier), m_tell(tell), m_hear(hear),
      m_surface(Livecast::VideoSurface::Open(job.window)), m_footage(job.camera, job.param),
      m_position(double(job.param.startTime) * 1000), m_busySince(Clock::now())
{
    m_state.hits = job.hits;
    m_state.further = job.further;
    for (const auto& [index, window] : job.further) window->WhenSeen([this] { Refresh(); });
    if (job.camera.elementType == kest7310::AudioElement) m_sound.emplace(job.camera.cameraID);
    m_surface->WhenSeen([this] { Refresh(); });
    const auto play = [this] {
        try {
            // EndReached is caught in here, so for m_thread the work goes on and IsSeen stays true
            // behind the last record.
            Play();
        } catch (const EndReached&) {
            KeepLast();
        }
    };
    // Started last, when the members it works with are set. With m_isOver, KeepLast has told the
    // end already, and a later stop must not tell it twice.
    m_thread.Start(play, [this](auto end, auto& error) {
        if (!m_isOver) TellEnd(end, error);
    });
}

Player::~Player() { Stop(false); }

void Player::Stop(bool isTold)
{
    m_surface->WhenSeen({});
    {
        const auto lock = m_thread.Lock();
        m_isStopTold = isTold;
    }
    LetGoOfFurther(); // the next player has them from now on, also when this one is deleted
    m_thread.Finish();
}

// WhenSeen is called on the swapped copy after the lock is released, because the callbacks it
// replaces take the same lock through Refresh.
void Player::LetGoOfFurther()
{
    FurtherWindows further;
    {
        const auto lock = m_thread.Lock();
        further.swap(m_state.further);
    }
    for (const auto& [index, window] : further) window->WhenSeen({});
}

bool Player::IsBusy() const
{
    const auto lock = m_thread.Lock();
    return IsWorking();
}

// Work that EndWork hasn't ended blocks other work for one second only: a seek ordered at 0 ms
// refuses another at 900 ms, but no longer at 1100 ms.
bool Player::IsWorking() const { return !HasEnded() && m_busySince && Clock::now() - *m_busySince < 1s; }

Player::State Player::GetState() const
{
    const auto lock = m_thread.Lock();
    return m_state;
}

// Change and notice are put down in one hold of the lock, so TakeCalls gets them together. The
// change runs with the lock held and must not call anything that takes it.
void Player::Change(const std::function<void(State&)>& change, std::optional<Notice> notice)
{
    {
        const auto lock = m_thread.Lock();
        if (change) change(m_state);
        if (notice) m_notices.push_back(*notice);
        m_isCalled = true;
    }
    m_thread.Wake();
}

bool Player::Work(const std::function<void()>& order)
{
    {
        const auto lock = m_thread.Lock();
        if (IsWorking()) return false;
        order();
        m_busySince = Clock::now();
        m_isCalled = true;
    }
    m_thread.Wake();
    return true;
}

bool Player::Seek(int64_t time)
{
    return Work([&] { m_target = time; });
}

bool Player::Step()
{
    return Work([this] {
        // isStepping stays set after the step, so Play leaves the picture standing until a Change
        // clears it; m_isStepAsked is what moves it on, once.
        m_isStepAsked = m_state.isStepping = true;
        m_state.isPaused = false;
    });
}

void Player::Refresh()
{
    Change([this](State&) { m_isRefreshed = true; });
}

void Player::TellEnd(site::DeviceThread::End end, const Fundo::Error::ErrorCode& error)
{
    using End = site::DeviceThread::End;
    // The clip goes first, so that what it has to tell comes before the end of the playback.
    StopClip();
    TellClips();
    auto lock = m_thread.Lock();
    const bool isTold = end != End::Stopped || m_isStopTold;
    lock.unlock();
    if (!isTold) return;
    const Notice done = m_areHitsOver ? HitsPlayed : Ended;
    const Notice notice = end == End::Done ? done : end == End::Failed ? Failure : StoppedByCall;
    Report(notice, [&](CPlaybackObserver::Param& param) {
        param.showNotice = end == End::Done;
        param.error = error;
    });
}

void Player::KeepLast()
{
    // Set before TellEnd stops the clip: StartClip checks HasEnded under the lock, so a clip has
    // either started by then and is stopped, or is refused.
    m_isOver = true;
    LetGoOfFurther();
    TellEnd(site::DeviceThread::End::Done, {4, 0});
    while (true) {
        Wait(Clock::now() + std::chrono::milliseconds(pictureMs), true);
        Follow(TakeCalls());
    }
}

void Player::Prepare()
{
    // Taken before the painting, whose time thus counts towards the delay: of 300 ms, 200 spent
    // painting leave 100 to wait.
    const auto answer = Clock::now() + std::chrono::milliseconds(m_job.delayMs);
    Locate(m_position);
    Livecast::LoadFigures();
    const QSize size = m_surface->GetWindowSize();
    if (!size.isEmpty()) m_footage.Paint(size, int64_t(m_position));
    Wait(answer, false);
}

void Player::Play()
{
    Report(Opening);
    Prepare();
    // It lives as long as Play, so it is gone before KeepLast starts.
    const site::OpenStream stream(m_job.camera.deviceID);
    if (!stream.IsOpen()) throw tooManyStreams;
    Open(m_job.error);
    Show(0);
    Report(SizeKnown);
    EndWork(Started);

    const int limit = site::Site::Instance()->Get<site::Recorder>(m_job.camera.deviceID).timeLimit;
    const auto pause = std::chrono::milliseconds(pictureMs);
    auto nextPicture = Clock::now() + pause, nextInformation = Clock::now();
    double played = 0; // in ms of ours
    while (true) {
        if (Clock::now() >= nextInformation) {
            Report(Information);
            nextInformation += 2s;
        }
        Wait(nextPicture, true);
        const Calls calls = TakeCalls();
        for (const Notice notice : calls.notices) Report(notice);
        TellClips();
        if (calls.target) {
            SeekTo(*calls.target);
        } else if (calls.isStep) {
            PlayOn(pictureMs);
            EndWork(SingleFrame);
        } else if (calls.state.isPaused || calls.state.isStepping) {
            Follow(calls);
        } else if (Clock::now() >= nextPicture) {
            Open(Ask("PlayRecord"));
            PlayOn(NextStep(calls.state));
            played += pictureMs;
            // The limit is in seconds, and played grows by the same amount at any speed: 60 is
            // reached after 60000 ms worth of pictures. Playback goes on and the count starts
            // anew; pauses and single steps add nothing.
            if (limit && played >= limit * 1000) {
                Report(TimeLimit);
                played = 0;
            }
        } else {
            // A call came before the next picture is due. nextPicture is left alone, so calls
            // don't shift the rhythm.
            if (calls.isRefresh && m_painted.isEmpty()) Display(m_shown); // the window has just been opened
            continue;
        }
        // With a pause of 40 ms, a picture due at 100 but ready at 170 puts the next one at 170,
        // not at 140.
        nextPicture = std::max(nextPicture + pause, Clock::now()); // none is made up for
    }
}

Player::Calls Player::TakeCalls()
{
    const auto lock = m_thread.Lock();
    // Cleared in the same hold of the lock that empties the rest, so a call that comes later wakes
    // the next Wait. The state is copied and stays; the other wishes are handed over once.
    m_isCalled = false;
    return {m_state, std::exchange(m_notices, {}), std::exchange(m_target, {}), std::exchange(m_isStepAsked, false),
        std::exchange(m_isRefreshed, false)};
}

void Player::EndWork(Notice notice)
{
    {
        const auto lock = m_thread.Lock();
        // A seek accepted meanwhile, after the second in IsWorking, is still to be done and stays
        // busy. Otherwise the reset comes before the notice, so whoever hears it can order the
        // next work at once.
        if (!m_target) m_busySince.reset();
    }
    Report(notice);
}

void Player::SeekTo(int64_t target)
{
    for (std::optional<int64_t> next = target; next;) {
        Open(Ask("SeekRecord", true)); // a newer one takes the place of one that the device leaves open
        Locate(double(*next));
        const auto lock = m_thread.Lock();
        next = std::exchange(m_target, {});
    }
    m_hits = nullptr; // whether there are hits is looked up anew
    Change([](State& state) { state.speed = 0; });
    Show(pictureMs);
    EndWork(NextPlays);
}

// Relies on the oldest file being first. With files from 100 to 200 s and from 300 to 400 s, a
// time of 250000 ms gives the second one forwards and the first one in reverse.
std::optional<size_t> FindRecord(const std::vector<site::Recording>& files, double time, bool isReverse)
{
    for (size_t i = 0; i < files.size(); ++i) {
        const size_t file = isReverse ? files.size() - 1 - i : i;
        if (isReverse ? double(files[file].begin) * 1000 < time : double(files[file].end) * 1000 > time) return file;
    }
    return {};
}

void Player::Locate(double time)
{
    const auto file = FindRecord(m_job.files, time, m_job.isReverse);
    if (!file) throw EndReached();
    m_file = *file;
    // A time in a gap moves to the edge of the file found: 250000 between files ending at 200 s
    // and beginning at 300 s becomes 300000 forwards and 200000 in reverse.
    m_position = m_job.isReverse ? std::min(time, double(m_job.files[m_file].end) * 1000)
                                 : std::max(time, double(m_job.files[m_file].begin) * 1000);
}

void Player::PlayOn(double ms)
{
    const size_t before = m_file;
    Locate(m_position + (m_job.isReverse ? -ms : ms));
    if (m_file == before) return Show(ms);
    Report(Switching);
    Open(Ask("OpenRecord"));
    Show(pictureMs);
    Report(NextPlays);
}

// Hits count only forwards. The first span that ends behind the position is the one being played
// or the next to come; how far its begin lies ahead decides between the two speeds.
double Player::NextStep(const State& state)
{
    const auto step = [](int speed) { return pictureMs * std::exp2(speed); };
    if (!state.hits->isOn || m_job.isReverse) return step(state.speed);
    const auto& spans = state.hits->spans;
    const auto hit = std::find_if(spans.begin(), spans.end(),
        [this](const site::Recording& span) { return double(span.end) * 1000 > m_position; });
    // A different Hits object, or the null that SeekTo leaves, counts as new. Only someone who was
    // already playing these hits and has passed the last one reaches the end here.
    const bool isAny = hit != spans.end(), isNew = std::exchange(m_hits, state.hits) != state.hits;
    m_areHitsOver = !isAny && !isNew;
    if (m_areHitsOver) throw EndReached();
    if (!isAny) m_hits = nullptr; // whoever starts behind the last one sees it as usual
    const double ahead = isAny ? double(hit->begin) * 1000 - m_position : 0;
    const bool isInHit = ahead <= 0;
    int speed = state.speed;
    // The speed is switched at the edges of a hit only, so one that a caller sets lasts until the
    // next edge.
    if (std::exchange(m_isInHit, isInHit) != isInHit || (isNew && isAny))
        speed = isInHit ? state.hits->speed : state.hits->speedBetween;
    if (speed != state.speed) Change([=](State& now) { now.speed = speed; }, SpeedChanged);
    // Between hits the step is cut to land on the begin: with pictures of 40 ms, level 4 makes 640
    // ms, but only 300 are taken if the hit is 300 ms ahead.
    return isInHit ? step(speed) : std::min(step(speed), ahead);
}

void Player::Open(const Fundo::Error::ErrorCode& answer)
{
    if (!answer.module && !answer.code) return;
    site::Site::Fail(answer);
    if (answer.module != wrongStreamKey.module || answer.code != wrongStreamKey.code) throw answer;
    Report(CheckStreamKey);
    while (true) Wait(Clock::now() + 1h, false); // there is no picture until it is started again
}

void Player::Show(double played)
{
    const auto time = int64_t(m_position);
    Display(time);
    // Comes after Display, which sets the m_shown that GetMoment reads. The copied pointer keeps
    // the clip alive even if StopClip takes it out meanwhile.
    if (const auto clip = GetState().clip) clip->Add(GetMoment(), played);
    if (m_sound)
        m_hear(Livecast::PlaceSound::GetLevel(m_sound->Listen(QDateTime::fromMSecsSinceEpoch(time), pictureMs)));
}

void Player::Display(int64_t time)
{
    m_shown = time;
    if (m_footage.GetPort().ShowCover(QDateTime::fromMSecsSinceEpoch(time))) return;
    const FurtherWindows further = GetState().further;
    m_painted = m_surface->GetSize();
    if (m_painted.isEmpty()) m_surface->Refresh(); // asks whether the window is seen again
    if (m_painted.isEmpty() && further.empty()) return;
    // With its own window hidden, the picture is still painted for the further ones, at the
    // recorded size.
    const QSize size = m_painted.isEmpty() ? recordedSize : m_painted;
    QRegion changed;
    const QImage whole = m_footage.Paint(m_magnifier.ChooseSize(recordedSize, size), time, &changed);
    QImage picture = m_magnifier.Show(whole, size, GetPort(), changed);
    const int turns = m_magnifier.quarterTurns % 4;
    // An odd number of quarter turns swaps the sides, 1920x1080 becoming 1080x1920, so the picture
    // is scaled back to fill the window.
    if (turns) picture = picture.transformed(QTransform().rotate(90 * turns)).scaled(size);
    // The changed region belongs to the unturned picture. After a turn, or on turning back,
    // everything has to be drawn.
    if (turns || m_turns != turns) changed = QRect(QPoint(), size);
    m_turns = turns;
    if (!m_painted.isEmpty()) m_surface->Show(picture, changed);
    for (const auto& [index, window] : further) {
        const QSize other = window->GetSize();
        if (other.isEmpty()) window->Refresh();
        else window->Show(picture.scaled(other), QRect(QPoint(), other));
    }
}

void Player::Follow(const Calls& calls)
{
    if (calls.isRefresh || m_surface->GetSize() != m_painted) Display(m_shown);
}

void Player::ShowIn(uint32_t further, HWND window)
{
    std::shared_ptr<Livecast::VideoSurface> surface;
    if (window) surface = Livecast::VideoSurface::Open(window);
    if (surface) surface->WhenSeen([this] { Refresh(); });
    Change([&](State& state) {
        if (surface) state.further[further] = surface;
        else state.further.erase(further);
    });
    // Change alone wakes the thread but paints nothing while paused; this makes Follow display the
    // picture in the new window.
    Refresh();
}

bool Player::StartClip(const Clip::Written& written)
{
    const Clip::Moment first = GetMoment();
    const auto lock = m_thread.Lock(); // the end of the playback stops it
    if (HasEnded()) return false;
    // A clip that is still running goes on, and the caller gets true although its own wishes
    // aren't used.
    if (!m_state.clip || !m_state.clip->IsRunning())
        m_state.clip = Clip::Start({m_job.camera, m_job.param, written, m_clipNotices}, first);
    return true;
}

void Player::StopClip()
{
    auto lock = m_thread.Lock();
    // Whoever takes the clip out under the lock stops it; a second caller finds null.
    const auto clip = std::exchange(m_state.clip, {});
    lock.unlock();
    if (clip) clip->Stop();
}

void Player::TellClips()
{
    for (const ClipNotices::Notice& notice : m_clipNotices->Take())
        Report(Notice(notice.state), [&](CPlaybackObserver::Param& param) {
            param.fileInfo = notice.file;
            param.error = notice.error;
        });
}

void Player::Wait(Clock::time_point time, bool untilCalled, bool untilSeek)
{
    // The endless loops of Play, KeepLast and Open have no exit of their own, so a stop has to
    // leave here as an exception.
    m_thread.WaitUntil(time, [&] { return (untilCalled && m_isCalled) || (untilSeek && m_target); });
}

Fundo::Error::ErrorCode Player::Ask(const char* call, bool untilSeek)
{
    const auto wait = [&](Clock::time_point answer) { Wait(answer, false, untilSeek); };
    const bool isAnswered = m_thread.Ask(call, m_job.camera.cameraID, wait);
    return isAnswered ? Fundo::Error::ErrorCode() : Fundo::Error::GetLastError();
}

void Player::Report(Notice state, const std::function<void(CPlaybackObserver::Param&)>& fill)
{
    CPlaybackObserver::Param param;
    param.state = state;
    if (m_job.task.taskID.empty()) param.record = m_job.camera;
    else param.taskRecord = m_job.task;
    param.reverse = m_job.isReverse;
    if (state == Information)
        param.streamInfo = {m_footage.GetSize().width(), m_footage.GetSize().height(), 256 * 1024, 1000 / pictureMs, 0};
    // Comes last, so a caller can overwrite what was filled in above.
    if (fill) fill(param);
    m_tell(param);
}

} // namespace Rewindo
