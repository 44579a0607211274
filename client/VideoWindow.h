// "Live view and playback": the site's cameras, and the play windows with all that they can do.
#pragma once
#include "Domeview/FishEyeModeFrame.h"
#include <QWidget>
#include <map>
#include <memory>

class CPTZControlWnd;
class CStreamPlayWindowWithTask;
class QDropEvent;
class RecordingsPage;
class Ui_VideoWindow;
struct CLiveViewControllerPlugin;
namespace kest7310 {
struct ICamera;
}
namespace KestGUIToolkit {
class CSecondarySortFilterModel;
}
namespace KestPlayWindow {
class CLiveViewEvent;
}
namespace Panelstore {
class CLogicModel;
}

class VideoWindow : public QWidget {
    Q_OBJECT

public:
    VideoWindow();
    ~VideoWindow() override;
    void Open();
    void ShowCamera(const std::string& elementID); // or an analysis task

private:
    void ShowTree();
    void CreatePlayWindow();
    void CreatePtzPanel();
    void FillWithPicture(bool on); // it alone is seen
    void FollowPage();
    void FollowSettings();
    void OnDropped(QDropEvent* event);
    void ShowInTurns(const QString& groupID);
    void MarkCamera(const KestPlayWindow::CLiveViewEvent& event);
    void ShowSteered(const kest7310::ICamera* camera, bool isAllowed);
    bool eventFilter(QObject* panel, QEvent* event) override;
    void closeEvent(QCloseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;

    const std::unique_ptr<Ui_VideoWindow> m_ui;
    Panelstore::CLogicModel* m_cameras;
    KestGUIToolkit::CSecondarySortFilterModel* m_found; // what the tree shows of them
    std::unique_ptr<CLiveViewControllerPlugin> m_plugin;
    CStreamPlayWindowWithTask* m_playWindow = nullptr;
    CPTZControlWnd* m_ptzPanel = nullptr;
    std::map<std::pair<int, std::string>, domeview::FisheyeStateInfo> m_fisheyes; // by window and camera
    std::unique_ptr<RecordingsPage> m_recordings;
};
