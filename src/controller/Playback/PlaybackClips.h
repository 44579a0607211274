#pragma once
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "Rewindo/Playback.h"
#include <QTimer>

namespace KestPlayWindow {

// Clips of what a player plays: from their start to the file, which is kept also when the window has closed.
class PlaybackClips : public QObject, private Rewindo::CPlaybackObserver {
    Q_OBJECT

public:
    PlaybackClips(Rewindo::CBasePlayback& player, QObject* parent); // which has a window for messages
    ~PlaybackClips() override;
    bool Start(const kest7310::IElement& element); // whose they are; false: the user was told why
    void Stop() { m_player.StopClips(); }
    bool IsRunning() const { return m_player.IsClips(); }
    void Follow();                                       // after each event: a new start ends the old one's clip
    void TellFailure(const CPlaybackRemoteEvent& event); // one has not begun, or was not saved

signals:
    void SignalChanged(bool isRunning);

private:
    void UpdatePlaybackState(const Param& notice) override;
    void WatchDisk();
    QWidget* Window() const;

    Rewindo::CBasePlayback& m_player;
    QTimer m_watch;
    bool m_isRunning = false; // as it was told last
    bool m_isDiskAsked = false;
    std::mutex m_mutex; // guards m_job
    RecordJob m_job;    // the clip that was started last
};

} // namespace KestPlayWindow
