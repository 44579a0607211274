// The host's window for fisheye pictures: it covers a play window and unfolds what its port plays into straight views.
#pragma once
#include <QRectF>
#include <QTimer>
#include <QVector>
#include <QWidget>
#include <functional>
#include <memory>
#include <string>

namespace domeview {

struct MountType {
    enum Type { Ceiling = 0, Wall = 1, Floor = 2 };
};
struct PTZCtrlCmd {
    enum Cmd { ZoomIn = 11, ZoomOut = 12, Up = 21, Down, Left, Right, UpLeft, UpRight, DownLeft, DownRight };
};
struct FisheyeCruiseInfo {             // where a view looks
    float pan = 0, tilt = 0, zoom = 1; // degrees to the right, and below the horizon
    uint8_t dwell = 0, speed = 0;      // in a patrol: seconds that it stays; speed of the way there, 1 to 40
};
static_assert(sizeof(FisheyeCruiseInfo) == 16);

struct WndCtrlParam { // where the chosen view looks, in degrees to the right and below the horizon
    float pan = 0, tilt = 0, zoom = 1;
};

struct DisplayMode { // how the window is divided
    enum Kind { Fisheye, Panorama, Ptz };
    struct View {
        Kind kind;
        QRectF area; // in fractions of the window
    };
    int number = 2; // modes from 7 to 16 have views that turn and zoom
    std::vector<View> views{{Fisheye, {0, 0, 1, 1}}};
};

class Domeview : public QWidget {
    Q_OBJECT

public:
    Domeview(int port, QWidget* parent); // follows the parent's size once it filters the parent's events
    ~Domeview() override;
    bool enableFishEye(int port);         // the player's pictures come here from now on
    static bool disableFishEye(int port); // the player's pictures go to its own window again
    static bool setDecodeTypeFishEye(int port, int type) { return port >= 0 && type > 0; }
    void refreshLiveview(int port, int type); // after a new start of the preview
    void stopAllLiveview();
    void getAllWnd(QVector<QWidget*>& windows) const { windows = m_windows; }

    void setCapturePath(const std::string& folder, const std::string& prefix);
    // Takes a picture of each view, and comes back at once. Written hears of the complete files on a thread of its own,
    // also after this has gone: fewer when some could not be written; the last error is set. False: none was taken.
    bool snapshot(const std::function<void(const QVector<QString>& files)>& written);

    // Steers the chosen view: PTZControl moves it one step, a scan goes on until speed 0 or the next step.
    void PTZControl(PTZCtrlCmd::Cmd command, int speed); // speeds from 1 to 7
    void PTZAutoScan(int speed);
    bool isAutoScan() const { return m_scan.isActive(); }
    void getPTZ(WndCtrlParam& param) const;
    void setPTZ(const WndCtrlParam& param); // goes as far as the view can turn and zoom
    // Patrols from point to point, until something else turns the view. False: the mode has no view that turns and
    // zooms.
    bool startCurise(const QVector<FisheyeCruiseInfo>& points);
    void stopCurise() { m_patrol.stop(); }
    bool isCurise() const { return m_patrol.isActive(); }

    // What FishEyeModeFrame chooses.
    void SetMode(const DisplayMode& mode, MountType::Type mount, const QVector<FisheyeCruiseInfo>& views = {});
    const DisplayMode& GetMode() const { return m_mode; }
    const QVector<FisheyeCruiseInfo>& GetViews() const { return m_views; }

signals:
    void signalFullScreen();
    void signalSnapshot();
    void signalCloseFisheye();
    void signalGetMaximized(bool* fullScreen, bool* onePicture);
    void signalMousePress();
    void signalSelWndChange(); // another view is chosen, or the user has ended the scan or patrol of this one
    void signalNormal();
    void signalMaximized(QWidget* window); // one view fills all

public slots:
    void onMountTypeChanged(MountType::Type type);

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void resizeEvent(QResizeEvent*) override { Arrange(); }
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;

    int FindView(QPoint position) const; // -1: there is no view
    void Turn(int view, double right, double down, double zoom = 1);
    void StopRounds();
    void Patrol();
    void Arrange();

    struct Pictures; // shared with the thread that plays
    std::shared_ptr<Pictures> m_pictures;
    int m_port;
    DisplayMode m_mode;
    MountType::Type m_mount = MountType::Ceiling;
    QVector<FisheyeCruiseInfo> m_views; // where each view of the mode looks
    QVector<QWidget*> m_windows;        // one for each view; those that the mode doesn't use are hidden
    int m_selected = 0, m_enlarged = -1;
    QPoint m_dragged;
    QTimer m_scan, m_patrol;
    int m_scanSpeed = 0;
    QVector<FisheyeCruiseInfo> m_points; // where the patrol goes
    int m_point = 0, m_waited = 0;       // the patrol's present point; ms that it has been there
    std::string m_captureFolder, m_captureName;
};

} // namespace domeview
