#pragma once
#include "controller/LiveView/PreviewController.h"

class TaskLiveViewController : public PreviewController { // what an analysis task sees, or one of its channels
    Q_OBJECT

public:
    TaskLiveViewController(QWidget* parent, QWidget* video, CLiveViewControllerPlugin* plugin);
    ~TaskLiveViewController() override;

    bool StartLiveView(const std::string& elementID, int, bool) override;
    void StopLiveView() override;
    void ReleasePreview(); // ends it, and nobody is told
    kest7310::ITask* GetPreviewTask() const { return m_preview.IsPreview() ? m_taskPreview.GetPreviewTask() : nullptr; }
    kest7310::IElement* GetElement() const override { return GetPreviewTask(); }

private:
    Livecast::CPreviewITask m_taskPreview;
};
