#pragma once
#include "controller/Playback/BaseCameraWithSearchController.h"
#include "controller/Playback/RuleSearch.h"
#include "controller/Playback/SearchCameraFileController.h"
#include "controller/Playback/SearchLabelFileController.h"

namespace KestPlayWindow {

// Searches what was recorded of a camera, and plays it; what is derived does so for others. Times are seconds since
// 1970, by the recorder's clock.
class CInstantPlaybackController : public CBaseCameraWithSearchController {
    Q_OBJECT

public:
    explicit CInstantPlaybackController(QObject* parent);
    // Looks through the days from begin to end. Another start takes the place of one that still searches.
    bool StartPlayback(QWidget* window, kest7310::IElement* camera, time_t begin, time_t end, time_t play);
    // These in place of a search. They are the caller's, and needed until Clear.
    bool StartPlaybackWithFiles(
        QWidget* window, kest7310::IElement* element, const Rewindo::PlaybackFiles& files, time_t play);
    void StopPlayback();                               // and forgets the camera; the base only stops
    void SetPlayTime(time_t play) { m_tmPlay = play; } // in SignalReadyPlayState: what was found is known by then
    void PlayFrom(time_t time);                        // forwards, whatever it did before
    using CBaseCameraWithSearchController::Clear;
    void Clear() override;

    Rewindo::PlaybackFiles GetFiles() const;                  // what can be played, the oldest first; valid until Clear
    bool GetFileTimeRange(time_t& begin, time_t& end) const;  // within the days that were searched; false: no files
    static time_t EndOf(const Rewindo::PlaybackFiles& files); // an event may lie within a longer recording; 0: no files
    CSearchCameraFileController* GetSearch() const { return m_search; }
    CSearchLabelFileController* GetTags() const { return m_tags; } // of these files, if the recorder keeps tags
    RuleSearch* GetRules() const { return m_rules; }               // in these files

signals:
    void SignalSearchCameraFileFailed();    // or it was interrupted
    void SignalSignalStartPlaybackFailed(); // also when nothing was recorded, of which no message tells
    void SignalSearchFileSucc();
    void SignalMomentsChanged(); // tags, or hits of a rule

protected:
    CInstantPlaybackController(QObject* parent, std::unique_ptr<Rewindo::CBasePlayback> player);

private:
    void OnSearchFileSucc();
    void SearchTags();
    bool Play(kest7310::IElement* element, bool starts); // one signal tells of any failure

    CSearchCameraFileController* const m_search;
    CSearchLabelFileController* const m_tags;
    RuleSearch* const m_rules;
    time_t m_tmPlay = 0;
    Rewindo::PlaybackFiles m_vsFiles; // that were given
};

} // namespace KestPlayWindow
