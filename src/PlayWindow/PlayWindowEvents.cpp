#include "PlayWindow/PlayWindowEvents.h"

namespace KestPlayWindow {

// Queued signals look their argument up by name: the first event makes it known.
CLiveViewEvent::CLiveViewEvent(const Livecast::CPreviewObserver::Param& param) : QEvent(QEvent::User), m_param(param)
{
    qMetaTypeId<CLiveViewEvent>();
}

CLiveViewEvent::CLiveViewEvent(
    int32_t type, const std::string& cameraID, const std::string& text, int32_t firstErrorCode, int32_t secondErrorCode)
    : CLiveViewEvent({type, cameraID, text, true, 0, {}, {firstErrorCode, secondErrorCode}})
{
}

} // namespace KestPlayWindow
