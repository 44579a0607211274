#include "controller/Playback/OrderedPlayback.h"

namespace KestPlayWindow {

OrderedPlayback::OrderedPlayback(Rewindo::CBasePlayback& player, const Calls& calls)
    : m_player(player), m_calls(calls),
      m_finder({[this] { Frame([](bool) {}); }, [this](time_t second) { StartUnseen(second); },
          [this](time_t second) {
              if (!m_player.SetPlaybackTime(second, false, false)) m_finder.Cancel();
          },
          [this] { OnFound(); }})
{
}

time_t OrderedPlayback::GetPlace() const
{
    if (m_finder.IsSearching()) return m_finder.GetSecond();
    return m_place != -1 ? m_place : time_t(m_player.GetOSDTime());
}

bool OrderedPlayback::Start(const PlayOrder& order, time_t place)
{
    m_finder.Cancel();
    m_order = order;
    m_place = place;
    return GiveStart();
}

bool OrderedPlayback::Restart(const PlayOrder& order, int further)
{
    const time_t second = GetPlace();
    const bool isSeen = m_place == -1 && (m_framesDue || !m_player.IsAbortToPlayback());
    m_finder.Cancel();
    m_order = order;
    m_order.standsStill = true;
    if (isSeen) {
        m_wasPaused = m_player.IsPause();
        m_pauses = m_wasPaused && !further;
        m_calls.hide(true);
        m_finder.Find(second, m_player.IsReversePlaybacking(), order.isReverse, further, m_framesDue);
        return true;
    }
    m_place = second + order.isReverse; // backwards, nothing of a second comes after its begin
    const bool isStarted = GiveStart();
    for (int i = 0; i < further && isStarted; ++i) Step();
    return isStarted;
}

void OrderedPlayback::StartUnseen(time_t second)
{
    m_place = second;
    GiveStart();
}

void OrderedPlayback::OnFound()
{
    if (std::exchange(m_pauses, false)) m_player.Pause(true);
    else if (!m_order.standsStill) m_player.Pause(false); // at the speed that it had
    m_calls.hide(false);
}

bool OrderedPlayback::Take(const CPlaybackRemoteEvent& event)
{
    if (event.GetState() == CPlaybackRemoteEvent::SingleFrame) m_framesDue = std::max(0, m_framesDue - 1);
    return m_finder.Take(event, time_t(m_player.GetOSDTime()));
}

bool OrderedPlayback::GiveStart()
{
    m_isStartDue = true;
    m_framesDue = 0;
    const auto start = [this] { // as it is ordered when the player can take it
        if (!m_calls.start(m_order, m_place)) return false;
        if (m_order.standsStill) m_player.Pause(true); // before another picture comes
        return true;
    };
    const auto isLate = std::make_shared<bool>(false);
    const auto followUp = [=](bool isStarted) {
        m_isStartDue = m_isSeekDue = false;
        if (isStarted) m_taken = m_order;
        else StayAsBefore();
        m_calls.started(isStarted, *isLate);
    };
    const bool isTaken = m_orders.Replace({start, followUp});
    *isLate = true;
    return isTaken;
}

void OrderedPlayback::StayAsBefore()
{
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    m_order = m_taken;
    m_pauses = m_wasPaused;
    if (m_player.IsPlaybacking()) m_place = -1;
    if (m_order.standsStill) m_finder.Return();
    else m_finder.Cancel(); // it plays on
    Fundo::Error::SetLastError(error);
}

bool OrderedPlayback::Seek(time_t place)
{
    if (m_finder.IsCounting()) return Start(m_order, place);
    m_finder.Cancel();
    const time_t before = std::exchange(m_place, place);
    if (m_isStartDue) return true; // it starts there
    m_isSeekDue = true;
    m_framesDue = 0;
    const auto seek = [this] {
        m_calls.leave();
        return m_player.SetPlaybackTime(m_place, false, false);
    };
    const auto followUp = [=](bool isSought) {
        m_isSeekDue = false;
        if (!isSought) m_place = m_player.IsAbortToPlayback() ? before : -1;
        m_calls.sought(isSought);
    };
    return m_orders.Replace({seek, followUp, true});
}

bool OrderedPlayback::Pause(bool pause)
{
    if (!m_player.Pause(pause)) return false;
    Keep(&PlayOrder::standsStill, pause);
    if (!pause) Obey();
    return true;
}

bool OrderedPlayback::Normal()
{
    if (!m_player.Normal()) return false;
    Keep(&PlayOrder::standsStill, false);
    Keep(&PlayOrder::speed, 0);
    return true;
}

bool OrderedPlayback::SetSpeed(int level)
{
    if (!m_player.SetSpeedTo(level, true)) return false;
    Keep(&PlayOrder::speed, level);
    return true;
}

bool OrderedPlayback::ChangeSpeed(int levels)
{
    return SetSpeed((m_isSpeedFree ? m_player.GetPlaybackSpeed() : m_order.speed) + levels);
}

bool OrderedPlayback::Step()
{
    if (IsRestarting()) {
        GoFurther(1);
        return true;
    }
    m_order.standsStill = true;
    if (!m_isStartDue) m_taken.standsStill = true;
    return Frame([this](bool isDone) {
        if (!isDone) m_finder.Cancel(); // it may wait for this picture
        m_calls.stepped(isDone);
    });
}

bool OrderedPlayback::Frame(const std::function<void(bool isDone)>& followUp)
{
    ++m_framesDue;
    // One that has ended tells so, and that is the answer.
    return m_orders.Add({[this] { return !m_player.IsPlaybacking() || m_player.Frame(); },
        [=](bool isDone) {
            if (!isDone) m_framesDue = 0;
            followUp(isDone);
        }});
}

void OrderedPlayback::SetFreeSpeed(bool isFree)
{
    if (std::exchange(m_isSpeedFree, isFree) && !isFree) Keep(&PlayOrder::speed, m_player.GetPlaybackSpeed());
}

void OrderedPlayback::Arrive()
{
    if (m_isStartDue || m_isSeekDue || m_player.IsAbortToPlayback()) return; // it isn't the picture that is wanted
    m_place = -1;
    Obey();
}

void OrderedPlayback::Obey()
{
    if (m_order.standsStill && !m_player.IsPause() && !m_player.IsFrame()) m_player.Pause(true);
    if (!m_isSpeedFree && m_player.GetPlaybackSpeed() != m_order.speed) m_player.SetSpeedTo(m_order.speed, true);
}

void OrderedPlayback::Forget()
{
    m_finder.Cancel();
    m_orders.Forget();
    m_framesDue = 0;
    m_isStartDue = m_isSeekDue = false;
}

void OrderedPlayback::End()
{
    m_taken = {};
    if (!m_isStartDue) m_order = {};
}

} // namespace KestPlayWindow
