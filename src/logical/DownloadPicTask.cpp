#include "logical/DownloadPicTask.h"
#include "Device/Errors.h"
#include "Panelstore/Messages.h"
#include "controller/Download/PictureDownloadController.h"

namespace KestPlayWindow {

using Controller = CPictureDownloadController;

static constexpr DownloadKind pictures{"KestPlayWindow::DownloadPicTask", 0};

DownloadPicTask::DownloadPicTask(const DownloadJob& job, const Rewindo::PictureDownloadParam& param)
    : DownloadTaskBase(job, pictures, param.cameraRecord, std::make_unique<Controller>(nullptr)), m_param(param)
{
    const auto update = [this](const CPictureDownloadEvent& event) {
        onUpdateDownload(event.GetState(), {event.GetFirstErrorCode(), event.GetSecondErrorCode()}, {});
    };
    connect(&GetController<Controller>(), &Controller::SignalPlaybackDownloadEvent, this, update, Qt::DirectConnection);
}

protocol::ProgressD DownloadPicTask::getProgress() const
{
    protocol::ProgressD progress = DownloadTaskBase::getProgress();
    progress.filePath = m_param.folder + '/';
    return progress;
}

bool DownloadPicTask::Begin() { return GetController<Controller>().StartDownload(m_param); }

void DownloadPicTask::OnFileFinished(const File&)
{
    WriteLog(kest7310::OperationLogStruct::DownloadFile, m_param.folder);
    emit signalShowInfoAtScreenRightBottomForFolder(QString::fromStdString(m_param.folder) + '/');
}

void DownloadPicTask::TellFailure(const Error& error) // a full disk, too: it may be another one
{
    TellStopped(error == device::diskFull ? Text("InsufficientDiskSpacevbnDqtcm")
                                          : Panelstore::CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code),
        " ");
}

} // namespace KestPlayWindow
