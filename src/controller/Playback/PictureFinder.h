#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include <ctime>

namespace KestPlayWindow {

// Finds the picture again at which a player stands, or one beside it, after another start. Players start at whole
// seconds only: how far the picture is from one is counted first, in single frames, and gone again afterwards.
class PictureFinder {
public:
    struct Calls {
        std::function<void()> step;               // one picture further
        std::function<void(time_t second)> start; // the player, which then stands still there
        std::function<void(time_t second)> seek;  // moves the player there, if it need not start anew
        std::function<void()> end;                // the picture is there, or it can't be had
    };
    explicit PictureFinder(const Calls& calls) : m_calls(calls) {}

    // The second of the picture, and the player's directions before and after. Further: pictures in the new direction.
    // Due: single frames that were ordered before and lead to the picture.
    void Find(time_t second, bool wasReverse, bool isReverse, int further, int due);
    void GoFurther(int pictures); // meanwhile
    void Return();                // to the picture that was seen: the player can't start anew
    void Cancel();
    bool IsSearching() const { return m_stage != Idle; }
    bool IsCounting() const { return m_stage == Counting; } // the player has still to start anew
    time_t GetSecond() const { return m_second; }           // of the picture that is searched
    // To be told of each event, with the second of the player's picture. True: nobody else needs to hear of it.
    bool Take(const CPlaybackRemoteEvent& event, time_t second);

private:
    bool Count(const CPlaybackRemoteEvent& event, time_t second);
    void Approach(bool isReverse, int further, const std::function<void(time_t second)>& go);
    void Start(int pictures, const std::function<void(time_t second)>& go);
    bool GoOn(); // true: the picture isn't there yet

    const Calls m_calls;
    enum { Idle, Counting, Starting, Stepping } m_stage = Idle;
    time_t m_second = 0;
    bool m_wasReverse = false, m_isReverse = false;
    int m_rate = 25;                // pictures in a second
    int m_due = 0;                  // pictures that still come before the one that is searched
    int m_further = 0, m_count = 0; // pictures to the next second, in the old direction
    int m_left = 0, m_gone = 0;     // pictures to go, and those that have come since the start, in the new direction
};

} // namespace KestPlayWindow
