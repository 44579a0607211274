/*
 * Shows the live picture of an analysis task. A start turns the ID into a task, ends what ran,
 * hands the task to the preview and begins; a stop takes the task away again, and both are logged.
 */
#include "controller/LiveView/TaskLiveViewController.h"
#include "Device/Errors.h"
#include "PlayWindow/OperationLog.h"

namespace OperationLogStruct = kest7310::OperationLogStruct;

TaskLiveViewController::TaskLiveViewController(QWidget* parent, QWidget* video, CLiveViewControllerPlugin* plugin)
    : PreviewController(parent, video, m_taskPreview, plugin)
{
    // The base was given a reference to m_taskPreview before that was constructed; only here can
    // it be used.
    m_preview.RegisterObserver(this);
}

TaskLiveViewController::~TaskLiveViewController()
{
    StopLiveView();
    m_preview.AsyncUnregisterObserver(this);
}

bool TaskLiveViewController::StartLiveView(const std::string& elementID, int, bool)
{
    kest7310::IElement* element = FindElement(elementID);
    auto* channel = dynamic_cast<kest7310::IAnalyzeChannel*>(element);
    // The ID of a channel leads to its task; any other element has to be a task itself.
    auto* task = dynamic_cast<kest7310::ITask*>(channel ? FindElement(channel->GetTaskID()) : element);
    if (!task) {
        TellRefusal(device::noTask);
        return false;
    }
    StopLiveView();
    m_taskPreview.SetParamWithAnalyzeChannel(task, channel);
    if (!Start(fittingStream)) return false;
    KestPlayWindow::WriteElementLog(OperationLogStruct::LiveViewStart, kest7310::LocalLog::Task, *task);
    return true;
}

void TaskLiveViewController::ReleasePreview()
{
    Stop();
    m_taskPreview.SetParam(nullptr);
}

void TaskLiveViewController::StopLiveView()
{
    // Asked before Stop, since GetPreviewTask gives null once no preview runs, and the log entry
    // still needs the task.
    const kest7310::ITask* task = GetPreviewTask();
    if (!task) return;
    Stop();
    m_taskPreview.SetParam(nullptr);
    KestPlayWindow::WriteElementLog(OperationLogStruct::LiveViewStop, kest7310::LocalLog::Task, *task);
}
