#include "logical/BaseDownloadTask.h"
#include "Panelstore/DownloadCentre.h"

namespace KestPlayWindow {

bool CBaseDownloadTask::Report(protocol::ProgressD progress, const char* updateType)
{
    progress.updateType = updateType;
    protocol::ShowDownloadProgressRequestData message;
    message.progressDList.push_back(progress);
    return Panelstore::DownloadComm::DownloadProgress(message);
}

} // namespace KestPlayWindow
