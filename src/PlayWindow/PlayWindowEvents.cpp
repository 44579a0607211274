/*
 * Builds the events from what the libraries' observers are given. The base class copies the whole
 * parameter, while the state goes through a table into the numbers of our enums; live view types
 * pass unchanged. Two more constructors take a type or state of ours directly.
 */
#include "PlayWindow/PlayWindowEvents.h"

namespace KestPlayWindow {
namespace {

// Our states, in the order of the library's; whatever lies beyond is 0.
constexpr int8_t playbackStates[]{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 27, 28, 30, 26, 15, 16, 17, 17, 18, 19,
    20, 21, 22, 23, 25, 29, 14, 31, 34, 35};
// State 12 becomes 5, and 4 to 11 become 0.
constexpr int8_t searchStates[]{1, 2, 3, 4, 0, 0, 0, 0, 0, 0, 0, 0, 5, 6, 7};
constexpr int8_t recordDownloadStates[]{0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
constexpr int8_t downloadStates[]{0, 1, 2, 3, 4, 5, 6};

// Count is the table's length, so a longer table widens the range by itself. A negative state is
// caught before the cast. In playbackStates, 14 gives 27 and 34 gives 0.
template <size_t Count> int32_t Translate(const int8_t (&states)[Count], int32_t state)
{
    return state >= 0 && size_t(state) < Count ? states[state] : 0;
}

} // namespace

CLiveViewEvent::CLiveViewEvent(const Livecast::CPreviewObserver::Param& param) : PlayWindowEvent(param.type, param) {}
CLiveViewEvent::CLiveViewEvent(
    int32_t type, const std::string& cameraID, const std::string& text, int32_t firstErrorCode, int32_t secondErrorCode)
    : CLiveViewEvent({type, cameraID, text, true, 0, {}, {firstErrorCode, secondErrorCode}})
{
}

CPlaybackRemoteEvent::CPlaybackRemoteEvent(const Rewindo::CPlaybackObserver::Param& param)
    : PlayWindowEvent(Translate(playbackStates, param.state), param)
{
    // The task's name replaces the record's, in the copy that the base class has already made.
    if (!param.taskRecord.taskID.empty()) m_param.record.name = param.taskRecord.name;
}
// The state is one of our enum already, so no table is asked.
CPlaybackRemoteEvent::CPlaybackRemoteEvent(int32_t state) : PlayWindowEvent(state) { m_param.showNotice = true; }

CSearchFileEvent::CSearchFileEvent(const Rewindo::CSearchObserver::Param& param)
    : PlayWindowEvent(Translate(searchStates, param.state), param)
{
    if (!param.taskRecord.taskID.empty()) m_param.record.name = param.taskRecord.name;
}
CPlaybackDownloadEvent::CPlaybackDownloadEvent(const Rewindo::CDownloaderObserver::Param& param)
    : RecordDownloadEvent(Translate(recordDownloadStates, param.state), param)
{
}
CTaskPlaybackDownloadEvent::CTaskPlaybackDownloadEvent(const Rewindo::CTaskDownloaderObserver::Param& param)
    : RecordDownloadEvent(Translate(downloadStates, param.state), param)
{
}
CPictureDownloadEvent::CPictureDownloadEvent(const Rewindo::CPictureDownloaderObserver::Param& param)
    : PlayWindowEvent(Translate(downloadStates, param.state), param)
{
}
CEventDownloadEvent::CEventDownloadEvent(const Rewindo::CEventDownloaderObserver::Param& param)
    : PlayWindowEvent(Translate(downloadStates, param.state), param)
{
}

} // namespace KestPlayWindow
