// The four play windows of the dashboard: how many of them are seen, which one is selected, into which one the next
// camera comes, and which cameras return after a restart. It owns the windows' choice of cameras, and their steering.
// It leaves to each window what happens inside, and to the camera tree which cameras are chosen, and to mark those that
// play.
#pragma once
#include "Kest7310/Kest7310.h"
#include <QObject>
#include <QVector>
#include <memory>
#include <string>
#include <vector>

class QDateTime;
class QDropEvent;
class QModelIndex;
class QWidget;
class CStreamPlayWindowWithTask;
namespace KestPlayWindow {
class CLiveViewEvent;
}

namespace quorvex {

class AlarmSettings;
class CQuorixCameraModel;
class CQuorixCameraTreeWidget;
class CQuorvanLiveViewPlugin;
struct Moment;

class PreviewWindows : public QObject, public kest7310::IVideoSystemConfigObserver {
    Q_OBJECT

public:
    // The holders: top left, top right, bottom left, bottom right.
    PreviewWindows(const std::vector<QWidget*>& holders, const CQuorixCameraTreeWidget& tree,
        const AlarmSettings& settings, QWidget* dashboard);
    ~PreviewWindows() override;

    void ApplySettings(); // shows as many windows as the user has chosen, from the first one on
    void ApplyScreenClass();
    void StopAllPreviews();
    std::vector<std::string> GetPreviewCameras(); // wanted in each window; stops them all
    void RestorePreviewCameras(const std::vector<std::string>& cameras);
    void FocusSelected(); // the keys begin there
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
    void OnPlayWindowSelected();
    void OnPlayWindowDropEvent(QDropEvent* pEvent);
    void onUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView);

private:
    void OnVideoSystemConfigChanged(const Param& param) override;
    void ApplyPictureScale();
    bool IsPlaceShown(int place) const; // as the settings say: the selected one, and its row
    void ShowPlaces();
    void SelectPlayWindow(CStreamPlayWindowWithTask* window);
    void PlayMoment(CStreamPlayWindowWithTask* player, kest7310::ICamera* camera, const QDateTime& time);
    void SelectFreeWindow(); // for the next camera; no other one if all that are seen have theirs
    // The selected one; if this camera would end its recording or talk, the one that loses least. Where nobody has
    // chosen a place, one that shows this camera or is free comes first.
    CStreamPlayWindowWithTask* FindRoom(const kest7310::ICamera& camera, bool isPlaceChosen) const;

    const AlarmSettings& m_settings;
    const CQuorixCameraModel& m_site;
    const std::unique_ptr<CQuorvanLiveViewPlugin> m_liveViewPlugin;
    QVector<CStreamPlayWindowWithTask*> m_playWindows; // by place
    CStreamPlayWindowWithTask* m_currentWindow = nullptr;
};

} // namespace quorvex
