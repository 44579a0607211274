// The camera tree at the left edge of the dashboard, with its search line and the strip that slides it in and out.
#pragma once
#include "PlayWindow/PlayWindowEvents.h"
#include "Quorvex/Public/ScreenSized.h"
#include <QWidget>
#include <memory>

class QTreeView;
class Ui_QuorixCameraTreeWidget;

namespace quorvex {

class CQuorixCameraModel;

class CQuorixCameraTreeWidget : public QWidget, public ScreenSized<CQuorixCameraTreeWidget> {
    Q_OBJECT

public:
    explicit CQuorixCameraTreeWidget(QWidget* parent);
    ~CQuorixCameraTreeWidget() override;
    static void SetScreenClass(int screenClass) { SetScreenSizeType(screenClass); }
    void ApplyScreenObjectNames();

    CQuorixCameraModel* GetCameraModel() const { return m_model; }
    QTreeView* GetTreeView() const;
    void SelectCamera(const std::string& cameraID); // nothing happens when it is not in the tree
    void RefreshCameraPlayState(const KestPlayWindow::CLiveViewEvent& event);

signals:
    void SignalBtnShrink();

private:
    std::unique_ptr<Ui_QuorixCameraTreeWidget> m_ui;
    CQuorixCameraModel* m_model;
};

} // namespace quorvex
