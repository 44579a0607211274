// The four play windows of the dashboard, and their steering: how many of them are seen, what the camera tree and
// alarms show there, and which cameras return after a restart. It leaves to the camera tree which cameras are chosen,
// and to mark those that play.
#pragma once
#include "Kest7310/Kest7310.h"
#include "ui/LiveView/PageWindows.h"
#include <memory>
#include <string>
#include <vector>

class QDateTime;
class QModelIndex;
class QWidget;
namespace KestPlayWindow {
class CLiveViewEvent;
}

namespace quorvex {

class AlarmSettings;
class CQuorixCameraModel;
class CQuorixCameraTreeWidget;
class CQuorvanLiveViewPlugin;
struct Moment;

class PreviewWindows : public QObject {
    Q_OBJECT

public:
    // The holders: top left, top right, bottom left, bottom right.
    PreviewWindows(const std::vector<QWidget*>& holders, const CQuorixCameraTreeWidget& tree,
        const AlarmSettings& settings, QWidget* dashboard);
    ~PreviewWindows() override;

    void ApplySettings(); // shows as many windows as the user has chosen, from the first one on
    void StopAllPreviews();
    std::vector<std::string> GetPreviewCameras() const;                  // wanted in the windows that are seen
    void RestorePreviewCameras(const std::vector<std::string>& cameras); // there
    void FocusSelected();                                                // the keys begin there
    // In a window that is selected then; what covers it makes way. The past comes over the live picture, which stays.
    void ShowMoment(Moment moment, bool isPast);

public slots:
    void OnCameraDClicked(void* pCamera);
    void OnGroupDoubleClicked(const QModelIndex& index);
    void OnCameraRemoved(kest7310::StrGUID idCamera);

signals:
    void signalUpdateGroupSelectState(std::string guidCamera);                           // of the selected window
    void SignalUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView); // of a camera, in all windows

private slots:
    void onUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView);

private:
    void ShowPlaces();
    void PlayMoment(PaneWindow* player, kest7310::ICamera* camera, const QDateTime& time);
    void OnDropped(PaneWindow* window, const std::string& cameraID, const std::string& groupID);

    const AlarmSettings& m_settings;
    const CQuorixCameraModel& m_site;
    const std::unique_ptr<CQuorvanLiveViewPlugin> m_liveViewPlugin;
    PageWindows m_page;
};

} // namespace quorvex
