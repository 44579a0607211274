#include "controller/Download/BaseDownloadController.h"
#include "KestGUIToolkit/Windows.h"
#include "PlayWindow/ShowInfo.h"

namespace KestPlayWindow {

CBaseDownloadController::CBaseDownloadController(std::unique_ptr<Rewindo::CBaseDownloader> downloader, QObject* parent)
    : QObject(parent), m_pDownloader(std::move(downloader))
{
    m_pDownloader->RegisterObserver(this);
}

void CBaseDownloadController::Close()
{
    m_pDownloader->SyncUnregisterObserver(this);
    StopDownload(false, 4, 0);
}

void CBaseDownloadController::StopDownload(bool option, int module, int code)
{
    if (IsDownload()) m_pDownloader->StopDownload(option, module, code);
}

bool CBaseDownloadController::SetDownloadSpeed(uint32_t speed)
{
    QWidget* const window = KestGUIToolkit::GetParentWindow(this);
    if (!IsDownload()) {
        showInfo(window, tr("TheFlowControlCanOnlyBeSetWhenDownloading"));
        return false;
    }
    if (!m_pDownloader->SetDownloadSpeed(speed)) {
        Messages()->ShowLastErrorInfo(
            Panelstore::CErrorInfoMgr::GetErrorInfo(), {}, tr("FailedToConfigureTheFlowControl"), window);
        return false;
    }
    showInfo(window, tr("CompletedToConfigureTheFlowControl"));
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
