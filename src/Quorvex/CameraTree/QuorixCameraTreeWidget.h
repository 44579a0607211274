// The camera tree at the left edge of the dashboard, with its search line and the strip that slides it in and out.
#pragma once
#include "Kest7310/Kest7310.h"
#include "PlayWindow/PlayWindowEvents.h"
#include <QWidget>
#include <memory>

class Ui_QuorixCameraTreeWidget;
namespace KestGUIToolkit {
class CSecondarySortFilterModel;
}

namespace quorvex {

class CQuorixCameraModel;

class CQuorixCameraTreeWidget : public QWidget {
    Q_OBJECT

public:
    explicit CQuorixCameraTreeWidget(QWidget* parent);
    ~CQuorixCameraTreeWidget() override;
    void ApplyScreenObjectNames();
    void SetOpen(bool isOpen); // else only the strip with its button is on the screen

    CQuorixCameraModel* GetCameraModel() const { return m_model; }
    QWidget* GetTreeView() const;                   // where cameras are dragged from
    void SelectCamera(const std::string& cameraID); // nothing happens when it is not in the tree
    void RefreshCameraPlayState(const KestPlayWindow::CLiveViewEvent& event);

signals:
    void SignalBtnShrink();
    void signalStartLiveView(const QModelIndex& miIndex); // of the tree view's model
    void SignalCameraDClicked(void* camera);              // a kest7310::IElement*
    void SignalCameraRemoved(kest7310::StrGUID idCamera); // also for each camera of a group that goes

protected:
    void keyPressEvent(QKeyEvent* event) override;

private slots:
    void OnCameraItemDClicked(const QModelIndex& index);
    void OnGroupRowsAboutToBeRemoved(const QModelIndex& miParent, int iFirst, int iLast);

private:
    std::unique_ptr<Ui_QuorixCameraTreeWidget> m_ui;
    CQuorixCameraModel* m_model;
    KestGUIToolkit::CSecondarySortFilterModel* m_filter; // what the tree view shows of the model
};

} // namespace quorvex
