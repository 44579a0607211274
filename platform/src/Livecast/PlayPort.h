// A port of the player: one camera's picture, live or recorded. Whoever plays it owns the port; the host's functions
// find it by its number, to look at the picture in another way or to measure in it.
#pragma once
#include "Livecast/Scene.h"
#include "Livecast/WidePicture.h"
#include <functional>
#include <memory>
#include <mutex>

namespace Livecast {

class PlayPort {
public:
    static std::shared_ptr<PlayPort> Open(const std::string& cameraID, const std::string& name);
    static std::shared_ptr<PlayPort> Find(int number); // null: nothing is played there any more
    ~PlayPort();

    const int number; // never used again
    const std::string cameraID, name;
    const std::unique_ptr<Scene> scene; // painted by the thread that plays

    struct Cover { // shows each picture in place of the window: unfolded, for example
        std::function<void(const QDateTime& now)> show; // on the thread that plays
        std::function<std::vector<WidePart>()> parts;   // the shown ones
    };
    void SetCover(const Cover& cover);          // an empty one: the window shows the picture again
    bool ShowCover(const QDateTime& now) const; // on the thread that plays; false: there is none
    std::vector<WidePart> GetParts() const;     // of a wide picture, as it is shown now; empty: it is none

private:
    PlayPort(const std::string& cameraID, const std::string& name);

    Cover GetCover() const;

    mutable std::mutex m_mutex;
    Cover m_cover;
};

} // namespace Livecast
