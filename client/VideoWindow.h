// "Live view and playback": the site's cameras, and the play windows with all that they can do.
#pragma once
#include <QJsonObject>
#include <QWidget>
#include <memory>
#include <set>

class CameraWall;
class CPTZControlWnd;
class RecordingsPage;
class Ui_VideoWindow;
namespace kest7310 {
struct ICamera;
}
namespace KestGUIToolkit {
class CSecondarySortFilterModel;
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
    void ShowCamera(const std::string& elementID); // or an analysis task, or a microphone

signals:
    void dashboardClicked();

private:
    void ShowTree();
    void CreatePtzPanel();
    void ShowWall();
    void ShowPage(QWidget* page);
    void FollowPage();
    std::string FindSelected() const; // the camera that is seen in the selected play window, or shall be
    void FollowSelected();            // in the camera tree
    void ScrollTo(const std::string& elementID);
    void ShowVolume();                       // of the selected play window
    void MarkCameras();                      // shows in the tree which cameras play
    std::set<std::string> FindShown() const; // on this page
    void KeepState();                        // for the next run
    void ShowSteered(const kest7310::ICamera* camera, bool isAllowed);
    void NameSteered();
    bool eventFilter(QObject* panel, QEvent* event) override;
    void closeEvent(QCloseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;

    const std::unique_ptr<Ui_VideoWindow> m_ui;
    Panelstore::CLogicModel* m_cameras;
    KestGUIToolkit::CSecondarySortFilterModel* m_found; // what the tree shows of them
    std::set<std::string> m_marked;
    const QWidget* m_searched; // the page that the search line above the cameras belongs to
    QString m_otherSearch;     // of the other page with cameras
    CameraWall* m_wall = nullptr;
    QJsonObject m_state; // of the wall, as it is stored
    CPTZControlWnd* m_ptzPanel = nullptr;
    std::unique_ptr<RecordingsPage> m_recordings;
    const kest7310::ICamera* m_steered = nullptr; // or just named, as its picture is seen; null: none is
    bool m_maySteer = false;
};
