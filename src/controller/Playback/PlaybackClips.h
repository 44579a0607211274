#pragma once
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "Rewindo/Playback.h"
#include <QTimer>

namespace KestPlayWindow {

// Clips of what a player plays: from their start to the file, which is kept also when the window has closed. A clip
// goes on over jumps and new starts, in another file: each holds what was recorded from its first picture to its last.
class PlaybackClips : public QObject {
    Q_OBJECT

public:
    PlaybackClips(Rewindo::CBasePlayback& player, QObject* parent); // messages belong to the parent's window
    ~PlaybackClips() override;
    bool Start(const kest7310::IElement& element); // clips of this element; false: the user was told why
    void Stop();
    bool IsRunning() const { return m_next.isActive() || m_player.IsClips(); }
    void EndFile();                                                       // before the player leaves the place
    void End() { m_next.stop(); }                                         // the playback has ended
    void TellEnds(const QString& reason) { m_notice->AddReason(reason); } // without its user's order
    void Follow();                                                        // after each event
    void TellLoss(const CPlaybackRemoteEvent& event);                     // one has not begun, or was not saved

signals:
    void SignalChanged(bool isRunning);

private:
    bool BeginFile(const MediaOwner& media);
    void BeginNext();
    void Leave(); // the file closes by itself
    void WatchDisk();
    QWidget* Window() const;

    Rewindo::CBasePlayback& m_player;
    QTimer m_watch;
    QTimer m_next;            // runs until the next file has begun
    bool m_isRunning = false; // as it was told last
    bool m_isDiskAsked = false;
    MediaOwner m_media;                                                               // the owner of the last clip
    std::weak_ptr<OpenRecord> m_record;                                               // the file that was begun last
    std::shared_ptr<RecordNotice> m_notice = std::make_shared<RecordNotice>(nullptr); // of that file
};

} // namespace KestPlayWindow
