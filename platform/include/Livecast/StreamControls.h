// What live view and playback do alike for whoever watches.
#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

namespace Livecast {

class Magnifier;

class PlayedStream { // what plays, live or recorded; every call may come from any thread
public:
    virtual ~PlayedStream() = default;
    virtual const std::string& GetElementID() const = 0;
    virtual Magnifier& GetMagnifier() = 0;
    virtual void Refresh() = 0; // draws the last picture again
    virtual void TellSound(bool isOpen) = 0;
    virtual void TellVolume() {}

    std::atomic<bool> isSoundOpen{false};
};

class StreamControls { // an answer of false: nothing plays, or the order is refused; the last error is set
public:
    bool OpenSound(); // stays open until the stream ends; the simulated host has no loudspeaker
    bool CloseSound();
    bool IsOpenSound() const;
    bool SetVolume(uint16_t volume); // stays from one start to the next
    uint16_t GetVolume() const { return m_volume; }

    // Shows a part of the picture, in fractions of it; (0, 0, 1, 1), (1, 1, 0, 0) and -1 four times: all of it.
    bool SetDisplayRegion(float left, float top, float right, float bottom);
    bool RefreshPlay(); // draws the last picture again

    // Hears of a complete file, on a thread of its own and also after the player has gone. An empty path: it failed,
    // the last error is set.
    using Written = std::function<void(const std::string& path)>;
    std::string GetLastSnapshotPath() const { return m_lastSnapshot->Get(); }        // empty until its file is complete
    void SetLastSnapshotPath(const std::string& path) { m_lastSnapshot->Set(path); } // somebody has renamed it

protected:
    virtual ~StreamControls() = default;
    virtual std::shared_ptr<PlayedStream> GetPlayed() const = 0;                   // null: nothing plays
    virtual std::shared_ptr<PlayedStream> GetShown() const { return GetPlayed(); } // or has played: its picture stays
    Written KeepPath(const Written& written) const; // of the last snapshot, before written hears of it

private:
    class LastSnapshot {
    public:
        std::string Get() const;
        int Begin(); // returns its number
        void Set(int number, const std::string& path);
        void Set(const std::string& path); // of the newest

    private:
        mutable std::mutex m_mutex; // guards the others
        int m_count = 0;
        std::string m_path;
    };

    const std::shared_ptr<LastSnapshot> m_lastSnapshot = std::make_shared<LastSnapshot>(); // shared with whoever writes
    std::atomic<uint16_t> m_volume{0x7FFF};                                                // half of the loudest
};

} // namespace Livecast
