#pragma once
#include "Rewindo/PlaybackFile.h"
#include <cstdint>

namespace KestPlayWindow {

// What was seen of a record since the player has jumped last, and at least as much as was looked back: so much is
// downloaded. The player also jumps by itself, to a scene that a search has found, or to the beginning.
class SeenSpan {
public:
    SeenSpan(int64_t begin, int64_t length) : m_length(length), m_begin(begin), m_end(begin + length), m_place(begin) {}
    void Choose(int64_t place) { *this = SeenSpan(place, m_length); }
    void Follow(int64_t place, const Rewindo::PlaybackFiles& files); // what plays, several times a second
    int64_t GetBegin() const { return m_begin; }
    int64_t GetEnd(const Rewindo::PlaybackFiles& files) const; // without the gap that it may end in

private:
    int64_t m_length, m_begin, m_end, m_place;
};

} // namespace KestPlayWindow
