#include "controller/Download/BaseDownloadController.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/ShowInfo.h"

namespace KestPlayWindow {

bool CBaseDownloadController::SetDownloadSpeed(uint32_t speed)
{
    QWidget* const window = KestGUIToolkit::GetParentWindow(this);
    if (!IsDownload()) {
        ShowInfo(window, tr("TheFlowControlCanOnlyBeSetWhenDownloading"));
        return false;
    }
    if (!m_pDownloader->SetDownloadSpeed(speed)) {
        TellFailure(window, {}, tr("FailedToConfigureTheFlowControl"));
        return false;
    }
    ShowInfo(window, tr("CompletedToConfigureTheFlowControl"));
    return true;
}

void CBaseDownloadController::PlinqPlayCallback(int iType, int iErrorModule, int iErrorCode)
{
    m_pDownloader->PlinqPlayCallback(iType, iErrorModule, iErrorCode);
}

void CBaseDownloadController::UpdateDownloadState(const Param& param)
{
    emit SignalPlaybackDownloadEvent(CPlaybackDownloadEvent(param));
}

} // namespace KestPlayWindow
