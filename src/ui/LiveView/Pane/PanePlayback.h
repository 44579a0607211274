#pragma once
#include "PlayWindow/LiveViewPlaybackPlugin.h"
#include "controller/Playback/PlaybackMenuParam.h"
#include "ui/LiveView/Pane/LookBack.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include <functional>
#include <optional>

class PaneCover;
class PaneFisheye;
class PaneHover;
class PaneLive;
class PaneMedia;

// Plays what was recorded of a camera, in place of the live picture, which runs on unseen. Another look-back takes the
// place of the one that is searched or played. The window may be gone after whatever is called here.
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
    void GiveUpSearch();                         // the user has begun what would end when the past comes
    void ForgetRememberedCamera();               // no live view begins after the past; the second time, the past ends
    void Download(const std::string& component); // from the place that was chosen last, as long as the look back
    unsigned GetUses() const override;
    kest7310::IElement* GetElement() const { return m_element; } // null: there is no past

private:
    using PlaySpan = KestPlayWindow::PlaySpan;
    using Span = std::optional<PlaySpan>;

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
    void MakeWindow();
    void HearPlayer();
    void KeepPlace(int64_t place);
    std::pair<int64_t, int64_t> GetDownloadSpan() const;
    void TellDownloadSpan();
    void TellSearch(bool isLong);
    void OnPlaybackMenu(int entry);
    void OnPlaybackStarted();
    void OnPlaybackFailed();
    void OnStopped(); // the last picture stays
    void onPlaybckInputStreamKey();
    void Show(bool isPast);

    PaneHover& m_hover;
    PaneCover& m_cover;
    PaneLive& m_live;
    PaneMedia& m_media;
    PaneFisheye& m_fisheye;
    const Entries m_entries;
    CLiveViewPlaybackPlugin* m_plugin;
    int m_request = 0;                       // number of the newest request
    int m_questions = 0;                     // requests that wait for the recorder's clock
    kest7310::IElement* m_element = nullptr; // its past is searched or shown
    PlaySpan m_span{};                       // the last start's; its position is the place that was chosen last
    std::string m_key;
    bool m_isAwaited = false; // the result of the last start
    bool m_isHeard = false;   // the past is heard when it is shown
    bool m_returns = true;
};
