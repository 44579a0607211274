#include "logical/BaseDownloadTask.h"
#include "Panelstore/DownloadCentre.h"

namespace KestPlayWindow {

void CBaseDownloadTask::Report(protocol::ProgressD progress, const char* updateType) const
{
    if (!m_isReported) return;
    progress.updateType = updateType;
    protocol::ShowDownloadProgressRequestData message;
    message.progressDList.push_back(progress);
    Panelstore::DownloadComm::DownloadProgress(message);
}

} // namespace KestPlayWindow
