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
    // Plays these files without a search. They are the caller's, and needed until Clear.
    bool StartPlaybackWithFiles(
        QWidget* window, kest7310::IElement* element, const Rewindo::PlaybackFiles& files, time_t play);
    void StopPlayback();           // stops and forgets the camera; the base only stops
    void SetPlayTime(time_t play); // of the next start; also in SignalReadyPlayState, when the files are known

    // What somebody orders with a button, an entry or a click, whatever the player does.
    // Play: what stands still goes on as it was, what plays does so at normal speed, a smaller picture becomes a full
    // one. After the last record newer ones are searched; on a day that is over it begins again.
    void Play(bool isReverse);
    void PlayOrPause(bool isReverse); // by a button that has both tasks
    void PlaySmaller(const SmallerPicture& picture);
    // To a place that somebody has chosen; SignalPlaceChosen tells of it first.
    void PlayFrom(time_t time); // a recording, a tag: forwards, whatever it did before
    // On a time line: it goes on there as it was; what has stopped plays. False: nothing is recorded so late.
    bool GoTo(time_t time);
    time_t FindRecorded(time_t time) const; // where GoTo leads: the time, or in a gap what comes next as it plays
    void Jump(time_t time);                 // as PlayFrom, but nobody has chosen it
    using CBaseCameraWithSearchController::Clear;
    void Clear() override;

    Rewindo::PlaybackFiles GetFiles() const;                  // what can be played, the oldest first; valid until Clear
    bool GetFileTimeRange(time_t& begin, time_t& end) const;  // first and last time of the files; false: no files
    static time_t EndOf(const Rewindo::PlaybackFiles& files); // an event may lie within a longer recording; 0: no files
    CSearchCameraFileController* GetSearch() const { return m_search; }
    CSearchLabelFileController* GetTags() const { return m_tags; } // finds tags in the files
    RuleSearch* GetRules() const { return m_rules; }               // finds who has broken a rule in the files

signals:
    void SignalSearchCameraFileFailed();    // raised also when the search was interrupted
    void SignalSignalStartPlaybackFailed(); // raised also when nothing was recorded, of which no message tells
    void SignalSearchFileSucc();
    void SignalPlaceChosen(time_t time);
    void SignalMomentsChanged(); // there are other tags, or other hits of a rule

protected:
    CInstantPlaybackController(QObject* parent, std::unique_ptr<Rewindo::CBasePlayback> player);

private:
    void OnSearchFileSucc();
    void OnNotFound();
    void SearchTags();
    void PlayOn(const PlayOrder& order);      // from where it stands
    bool SearchNewer(const PlayOrder& order); // false: none can come
    void PlayNewer(const PlayOrder& order);
    bool Play(kest7310::IElement* element, bool starts); // one signal tells of any failure

    CSearchCameraFileController* const m_search;
    CSearchLabelFileController* const m_tags;
    RuleSearch* const m_rules;
    time_t m_tmPlay = 0;
    bool m_isDay = true;              // what was asked for ends with its day, and so does what plays
    std::optional<PlayOrder> m_next;  // an order that waits for newer records
    time_t m_begin = 0;               // of all that can be played; newer records are searched by days of their own
    Rewindo::PlaybackFiles m_vsFiles; // given by StartPlaybackWithFiles, or found before newer ones are searched
};

} // namespace KestPlayWindow
