#pragma once
#include "controller/Playback/PictureFinder.h"
#include "controller/Playback/PlayerOrders.h"
#include <optional>

namespace KestPlayWindow {

struct SmallerPicture { // codes: how the recorder transcodes what it plays
    int resolution = 0, bitRate = 0, frameRate = 0;
};

struct PlayOrder { // what a playback is to be like
    bool isReverse = false;
    bool standsStill = false; // paused, or in single frames
    bool isUnmasked = false;  // what the camera's privacy mask hides is shown
    int speed = 0;            // level
    std::optional<SmallerPicture> smaller;

    void Run(bool backwards) // at normal speed when it turns round
    {
        if (std::exchange(isReverse, backwards) != backwards) speed = 0;
        standsStill = false;
    }
};

// What was ordered last of a player, whole. It holds until something else is ordered: a player that is busy hears of it
// later, and one that forgets a part of it at a start or a seek hears of that again.
class OrderedPlayback {
public:
    struct Calls {                                                       // their owner may be gone afterwards
        std::function<bool(const PlayOrder& order, time_t place)> start; // of the player; returns its answer
        std::function<void(bool isDone)> sought, stepped;                // the player has taken an order, or refused it
        std::function<void(bool isStarted, bool isLate)> started;        // late: Start has answered true
        std::function<void(bool isHidden)> hide;                         // what the player shows from now on
        std::function<void()> leave;                                     // the player is about to seek
    };
    OrderedPlayback(Rewindo::CBasePlayback& player, const Calls& calls);

    const PlayOrder& Get() const { return m_order; }
    // False: the player still shows where it was, or something on the way to the picture that is wanted.
    bool ShowsWanted() const { return m_place == -1 && !IsRestarting(); }
    time_t GetPlace() const; // where it plays, or is to go on; -1: nowhere
    void SetPlace(time_t place) { m_place = place; }

    // False: the player has refused it at once, and plays on as before.
    bool Start(const PlayOrder& order, time_t place);
    // The same picture, or one further in the direction that is ordered. There it stands still.
    bool Restart(const PlayOrder& order, int further);
    bool Seek(time_t place);
    bool Pause(bool pause);
    bool Normal();
    bool SetSpeed(int level);
    bool ChangeSpeed(int levels);
    bool Step();
    void KeepStanding(bool stands) { Keep(&PlayOrder::standsStill, stands); } // the player was told so by others

    void SetFreeSpeed(bool isFree);                                // true: the player chooses it
    void GoFurther(int pictures) { m_finder.GoFurther(pictures); } // while it restarts
    bool IsRestarting() const { return m_finder.IsSearching(); }
    bool Take(const CPlaybackRemoteEvent& event); // before anybody else hears of it; true: nobody needs to
    void Arrive(); // the player has told that the picture of a start, a seek or a step is there
    void Forget(); // what the player hasn't taken yet, but not the place
    void End();    // it plays no more; the next start is as usual

private:
    bool GiveStart();
    void StayAsBefore(); // a start was refused
    template <class Value> void Keep(Value PlayOrder::*part, Value value) { m_order.*part = m_taken.*part = value; }
    bool Frame(const std::function<void(bool isDone)>& followUp);
    void StartUnseen(time_t second);
    void OnFound();
    void Obey();

    Rewindo::CBasePlayback& m_player;
    const Calls m_calls;
    PlayerOrders m_orders{m_player};
    PictureFinder m_finder;
    PlayOrder m_order, m_taken; // m_taken: what the player does until it takes the next start
    time_t m_place = -1;        // a place whose picture isn't there yet; -1: the one that is seen counts
    bool m_isStartDue = false, m_isSeekDue = false; // the player has still to take it
    int m_framesDue = 0;                            // single frames that were ordered, but not yet told
    bool m_isSpeedFree = false;
    bool m_wasPaused = false, m_pauses = false; // before it restarts, and then; else it is in single frames
};

} // namespace KestPlayWindow
