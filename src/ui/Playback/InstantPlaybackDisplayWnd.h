#pragma once
#include "controller/Playback/InstantPlaybackController.h"
#include "controller/Playback/ParsePlaybackFile.h"
#include "ui/Playback/BasePlaybackDisplayWnd.h"

namespace KestPlayWindow {

// Lies over the live picture of a play window, hidden until it has a picture of the past. It has a player of its own.
class CInstantPlaybackDisplayWnd : public CBasePlaybackDisplayWnd {
    Q_OBJECT

public:
    // The menu's entries have been made. The player becomes the window's; null: one for cameras.
    CInstantPlaybackDisplayWnd(
        CPlaybackMenuManager* menu, QWidget* parent, CInstantPlaybackController* player = nullptr);
    CInstantPlaybackController& GetPlayer() const { return *m_player; }
    void SetPlaybackMenuManager(CPlaybackMenuManager* menu) override; // its entries have been made, too

    // Searches the span, and plays from a time in it, by the recorder's clock. Another start takes the place of one
    // that still searches.
    virtual bool StartPlayback(kest7310::IElement* element, time_t begin, time_t end, time_t play);
    // Of a microphone it plays these segments, of a camera what was recorded between the first and the last one.
    bool StartSegmentsPlayback(
        kest7310::IElement* element, const QList<CParsePlaybackFile::Segment>& segments, time_t play);
    void SetTellsOfNothing(bool tells) { m_tellsOfNothing = tells; }     // with a message, when nothing was recorded
    virtual bool IsPlaying() const { return m_player->IsPlaybacking(); } // also paused
    virtual void StopPlayback() { m_player->StopPlayback(); }
    // Queues what was recorded of a camera or a task in the span. This window may be gone afterwards.
    void DownloadPlaybackFiles(kest7310::IElement* element, time_t begin, time_t end, const std::string& component);
    QSize GetPictureSize() const { return m_pictureSize; } // empty: none yet
    void EndSearch();                                      // and takes its rule off the picture
    bool EndGesture(); // by Escape: what the mouse does in the picture; false: nothing

signals:
    void SignalStartPlaybackFailed(); // or what played has failed; the user was told why. Once for each start
    void SignalPlaybackStarted();     // also when it starts again, by itself or by the user
    void SignalPlaybackStopped();     // for whatever reason
    void SignalAutoStopPlay();        // everything has been played
    void SignalPlaySpeedChanged(int iSpeed);
    void SignalSoundChanged(bool bOpen);
    void SignalSoundValueChanged(uint uValue);
    void SignalSoundEnable(bool bEnable);
    void SignalRecordChanged(bool bRecord);                                      // a clip has begun, or ended
    void SignalScaleTypeChanged();                                               // the picture has another size
    void signalInputStreamKey(const std::string& strCameraGuid, bool bRejected); // false: one was entered

private:
    using Window = CInstantPlaybackDisplayWnd;
    using Player = CInstantPlaybackController;
    void OnPlaybackEvent(const CPlaybackRemoteEvent& event);
    void OnNotStarted();
    void OnPictureSize();

    CInstantPlaybackController* const m_player;
    std::vector<Rewindo::CAudioContinuousFile> m_vecContinuousFiles; // played in place of found ones
    QSize m_pictureSize;
    bool m_tellsOfNothing = true;
};

} // namespace KestPlayWindow
