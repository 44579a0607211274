// A clip of what is played, in a file of its own.
#pragma once
#include "Mediora/Film.h"
#include "Rewindo/Footage.h"

namespace Rewindo {

class Clip { // used by one thread
public:
    Clip(const PlaybackFileRecord& camera, const PlaybackParam& param, const Livecast::PlayPort& played, int64_t begin);
    bool IsOpen() const { return m_film != nullptr; }
    void Add(int64_t time, double played); // played: ms since the last picture
    bool Close();                          // false: the file is not complete
    const Mediora::VideoFileInfo& GetInfo() const { return m_info; }

private:
    void Write(const std::function<void()>& write); // no more follows when it fails

    const Livecast::PlayPort& m_played;
    Footage m_footage;
    std::unique_ptr<Mediora::FilmWriter> m_film;
    Mediora::VideoFileInfo m_info;
    double m_length = 0; // ms
};

} // namespace Rewindo
