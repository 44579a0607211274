// The dashboard: play windows, strips of alarm cards, title bar and camera tree, as large as its screen.
// QuorvexDlg.cpp builds it, QuorvexDlgLayout.cpp sizes it, QuorvexDlgPreviews.cpp looks after the play windows,
// QuorvexDlgAlarms.cpp after the cards and the tip, QuorvexDlgDetails.cpp after the windows that a click on them opens.
#pragma once
#include "Kest7310/Kest7310.h"
#include "Quorvex/AlarmCards.h"
#include "Quorvex/CardStrips.h"
#include <QPointer>
#include <QVector>
#include <QWidget>
#include <memory>

class QDropEvent;
class QModelIndex;
class CStreamPlayWindowWithTask;
class PaneWindow;
class Ui_QuorvexDlg;
namespace KestPlayWindow {
class CLiveViewEvent;
}
namespace hubrix {
struct CGroupManagerDeletage;
}
namespace hubstore {
struct CLocalDataManagerDelegate;
}

namespace quorvex {

class AlarmSettings;
class CLFPDAlarmReportTip;
class CQuorixCameraTreeWidget;
class CQuorixSetupWid;
class CQuorixTitle;
class CQuorvanLiveViewPlugin;
class CQuorvexListener;
class SizedWindow;
struct Moment;

class CQuorvexDlg : public QWidget, public kest7310::IVideoSystemConfigObserver {
    Q_OBJECT

public:
    explicit CQuorvexDlg(QWidget* parent);
    ~CQuorvexDlg() override;

    void SetScreenGeometry(const QRect& available, const QRect& screen);
    void StartAlarmListening();
    void StopAlarmListening();
    std::vector<std::string> GetPreviewCameras(); // wanted in each play window; stops them all
    void RestorePreviewCameras(const std::vector<std::string>& cameras);
    int GetSelectedPlace() const;
    void SelectPlace(int place); // which is seen then
    void FocusSelected();        // the keys begin there
    void OnVideoSystemConfigChanged(const Param& param) override;

signals:
    void SignalResizeEvent();
    void signalUpdateGroupSelectState(std::string guidCamera);

public slots:
    void OnBtnSetUp();
    void OnBtnCloseWnd();

protected:
    void resizeEvent(QResizeEvent* event) override;
    bool focusNextPrevChild(bool next) override;

private slots:
    void OnNewAlarmComing(const quorvex::AlarmPointer& alarm);
    void OnBtnShrinkCamera();
    void OnBtnMinWnd();
    void OnThisResized();
    void OnBottomContentResized();
    void OnPlayWindowSelected();
    void OnPlayWindowDropEvent(QDropEvent* pEvent);
    void OnCameraDClicked(void* pCamera);
    void OnGroupDoubleClicked(const QModelIndex& index);
    void OnCameraRemoved(kest7310::StrGUID idCamera);
    void OnSetupSaved();
    void OnClickedBtnF();
    void OnClickedBtnH();
    void OnLFPDAlarmShow();
    void onUpdateGroupTreeSelectedCamera(std::string idCamera);
    void onUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& eventLiveView);

private:
    void NamePreviewHolders();
    void CreateStrips();
    void StartHostServices();
    void CreatePlayWindows();
    void ConnectParts();

    void ApplyScreenClass();
    void ShowCounters();
    bool IsPlaceShown(int place) const; // of a play window, as the settings say
    void ShowPreviewWindows();
    void ApplyListenerFlags();
    void ShowFaceColumn();
    void ShowFacePage(bool faces);
    void ShowBottomRows();
    void MoveCameraTree();

    void ShowRareVisitorTip(const AlarmPointer& alarm);
    void PlaceRareVisitorTip();
    void ClearAllCards();
    void ShowDetails(CardContent card);
    void KeepFacesFree(SizedWindow* window) const; // it opens beside their strip
    void ShowMoment(Moment moment, bool isPast);   // in a play window, which is selected then
    QList<SizedWindow*> OpenWindows() const; // over the dashboard, the oldest first; not those that they have opened
    void UpdateTitleCounts();

    std::vector<QWidget*> PreviewHolders() const;
    void SelectPlayWindow(int index);
    void SelectFreeWindow(); // for the next camera; no other one if all that are seen have theirs
    // The selected one; if this camera would end its recording or talk, the one that loses least.
    CStreamPlayWindowWithTask* FindRoom(const kest7310::ICamera& camera) const;
    void ShowCamera(CStreamPlayWindowWithTask* window, const std::string& cameraID);
    void StopAllPreviews();
    void ApplyPictureScale();

    std::unique_ptr<Ui_QuorvexDlg> m_ui;

    QRect m_availableScreen, m_screen; // every fraction of the screen refers to the second
    bool m_layingOut = false;
    bool m_treeCollapsed = true;
    bool m_facePageShown = true; // else the page of frequent visitors

    CQuorvexListener* m_listener = nullptr;
    CQuorixCameraTreeWidget* m_cameraTree = nullptr;
    AlarmSettings* m_settings = nullptr;
    QPointer<CQuorixSetupWid> m_setup; // while it is open
    CQuorixTitle* m_title = nullptr;
    CLFPDAlarmReportTip* m_rareVisitorTip = nullptr; // from the first alarm for one on
    AlarmPointer m_rareVisitorAlarm;                 // that it tells of
    CardStrips m_strips;
    TargetCounts m_counts;

    std::shared_ptr<hubrix::CGroupManagerDeletage> m_groupManager;
    std::shared_ptr<hubstore::CLocalDataManagerDelegate> m_localData;
    std::unique_ptr<CQuorvanLiveViewPlugin> m_liveViewPlugin;
    QVector<CStreamPlayWindowWithTask*> m_playWindows; // top left, top right, bottom left, bottom right
    CStreamPlayWindowWithTask* m_currentWindow = nullptr;
};

} // namespace quorvex
