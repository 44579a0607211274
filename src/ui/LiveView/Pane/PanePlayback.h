#pragma once
#include "PlayWindow/LiveViewPlaybackPlugin.h"
#include "controller/Playback/PlaybackMenuParam.h"
#include "ui/LiveView/Pane/LookBack.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include "ui/LiveView/Pane/SeenSpan.h"
#include <functional>
#include <memory>
#include <optional>

class PaneCover;
class PaneFisheye;
class PaneHover;
class PaneLive;
class PaneMedia;

// Plays what was recorded of a camera, in place of the live picture, which runs on unseen. Each look-back has a player:
// until the first picture comes, the one before plays on, and all that is told and offered is of what is seen. Another
// look-back takes the place of the one that is sought. The window may be gone after whatever is called here.
class PanePlayback : public PanePart {
public:
    using Entries = QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType>;
    PanePlayback(PlayPane& pane, PaneHover& hover, PaneCover& cover, PaneLive& live, PaneMedia& media,
        PaneFisheye& fisheye, const Entries& entries, CLiveViewPlaybackPlugin* plugin)
        : PanePart(pane), m_hover(hover), m_cover(cover), m_live(live), m_media(media), m_fisheye(fisheye),
          m_entries(entries), m_plugin(plugin)
    {
    }
    void ForgetPlugin() { m_plugin = nullptr; }
    void SetReturnToLiveViewOnFailure(bool returns) { m_returns = returns; }

    void StartInstantPlayback(kest7310::IElement* element, int secondsBack); // before now, or the plug-in's reference
    void StartInstantPlaybackAt(kest7310::ICamera* camera, int secondsBack, int64_t reference);
    void StartPlaybackFrom(kest7310::ICamera* camera, int64_t time);
    bool PlayByTime(kest7310::ICamera* camera, time_t begin, time_t end); // for cameras of access devices
    void ReturnToLiveView(bool stopsPlayback);
    void GiveUpSearch();           // the user has begun what would end when the past comes
    void StopPlayback();           // what is sought, too; the last picture stays
    void ForgetRememberedCamera(); // no live view begins after the past; the second time, the past ends
    void Download(const std::string& component);
    unsigned GetUses() const override;
    kest7310::IElement* GetShown() const { return m_shown ? m_shown->element : nullptr; } // null: no past is seen
    kest7310::IElement* GetSought() const { return m_sought ? m_sought->element : nullptr; }

private:
    using PlaySpan = KestPlayWindow::PlaySpan;
    using SeenSpan = KestPlayWindow::SeenSpan;
    using Player = KestPlayWindow::CInstantPlaybackDisplayWnd;
    using Span = std::optional<PlaySpan>;
    struct Past : QObject { // nobody hears for it, or waits, once it has gone
        explicit Past(kest7310::IElement* ofElement, const PlaySpan& ofSpan = {}, Player* by = nullptr);
        kest7310::IElement* const element;
        PlaySpan span;        // its position is the place that was chosen last
        SeenSpan seen;        // is downloaded
        Player* const player; // null: the recorder is still asked for its time
        std::string key;      // of the stream, as it was when it started
        bool startsAgain = false;
        bool hasFailed = false; // while the next one was sought: its last picture stays until that comes, or fails
    };

    bool Event(QEvent* event) override;
    bool Act(int entry, const EntryDetails& details) override;
    void MenuOpens(const kest7310::ICamera& camera) override;
    void PreviewStops() override;
    void Close() override;

    void Play(kest7310::IElement* element, const std::function<Span()>& find); // which may wait
    bool IsAllowed(const kest7310::IElement* element);                         // else it tells why not
    Span FindSpan(const kest7310::IElement& element, int secondsBack);
    void Start(kest7310::IElement* element, const PlaySpan& span);
    bool Start(kest7310::IElement* element, const PlaySpan& span, PaneKind kind);
    void Seek(std::unique_ptr<Past> past); // in place of what was sought; null: nothing
    Player* FindPlayer();                  // one that nobody sees
    void Hear(Past& past);                 // what becomes of its start, and of later ones
    void HearShown();                      // what concerns only who sees it
    bool MakeRoom(const Player* player);   // what is seen ends if the recorder has no stream for both
    void ShowSought();                     // in place of what was seen
    void Fail(const Past& past);
    void FollowPlayer();           // what it has shown until now
    void KeepPlace(int64_t place); // that was chosen
    std::pair<int64_t, int64_t> GetDownloadSpan() const;
    void TellDownloadSpan();
    void OnPlaybackMenu(int entry);
    void OnPlaybackStarted(const Past& past);
    void onPlaybckInputStreamKey(const Past& past);
    void Show(bool isPast);

    PaneHover& m_hover;
    PaneCover& m_cover;
    PaneLive& m_live;
    PaneMedia& m_media;
    PaneFisheye& m_fisheye;
    const Entries m_entries;
    CLiveViewPlaybackPlugin* m_plugin;
    std::unique_ptr<Past> m_sought, m_shown; // null: none
    bool m_goesOnLive = false;               // when the past ends
    bool m_isHeard = false;                  // the past is heard when it is shown
    bool m_returns = true;
};
