/*
 * Shows a fisheye camera's picture as one or several views that can be turned, zoomed, enlarged,
 * patrolled and saved. Input, timers and commands change the angles in m_views, mostly through
 * Turn, which keeps them within their limits; Arrange then converts them into lenses and hands
 * these to Pictures. The player's thread takes them from there with each picture that it shows.
 * Pictures is the only state that both threads share, under its own locks. Pan and tilt are in
 * degrees, and a positive tilt looks down.
 */
#include "Domeview/Domeview.h"
#include "KestGUIToolkit/Menu.h"
#include "Livecast/PlayPort.h"
#include "Livecast/Snapshot.h"
#include "Livecast/VideoSurface.h"
#include "Livecast/WidePicture.h"
#include "Livecast/Workers.h"
#include "Site/Recordings.h"
#include "Site/Site.h"
#include <QContextMenuEvent>
#include <QPainter>
#include <QtMath>

namespace domeview {

using Livecast::Lens;
using Livecast::PlayPort;
using Livecast::WidePart;

constexpr int mostViews = 9, edgeWidth = 2; // of the chosen view
// 25 steps a second, for both the scan and the patrol.
constexpr int tickMs = 40;
constexpr double widest = 70; // degrees that a view shows at zoom 1

// Shared by the widget and the callbacks given to the player, so that it lives on while a picture
// is still being painted after the widget has let go of it. The lock on the parts is held for a
// copy only, so turning a view never waits for painting, which has a lock of its own.
struct Domeview::Pictures {
    Pictures(const PlayPort& port, WId window) : cameraID(port.cameraID), surface(Livecast::VideoSurface::Open(window))
    {
    }

    void Show(const QDateTime& now) // on the thread that plays
    {
        const QSize size = surface->GetSize();
        if (size.isEmpty()) {
            surface->Refresh(); // asks whether the window is seen again
            return;
        }
        // Copies the parts and releases their lock before the other lock is taken; the two are
        // never held together.
        const auto [shown, chosen] = Get();
        std::lock_guard lock(painting);
        const QRegion changed = wide.Paint(picture, size, shown, now, [&](QPainter& painter) {
            QRegion edges;
            // A single view gets no frame. Among several, the chosen one gets 2 pixels and the
            // others 1.
            for (int i = 0; i < int(shown.size()) && shown.size() > 1; ++i) {
                const QRect area = Livecast::ToPixels(shown[size_t(i)].area, size);
                const int width = i == chosen ? edgeWidth : 1;
                const QRegion edge = QRegion(area) - area.adjusted(width, width, -width, -width);
                for (const QRect& line : edge) painter.fillRect(line, QColor(i == chosen ? "#C3D90A" : "#0C0E11"));
                edges += edge;
            }
            return edges;
        });
        surface->Show(picture, changed);
    }

    std::pair<std::vector<WidePart>, int> Get()
    {
        std::lock_guard lock(mutex);
        return {parts, selected};
    }

    const std::string cameraID;
    Livecast::WidePicture wide;
    Livecast::VideoSurface::Pointer surface;
    std::mutex mutex; // guards parts and selected
    std::vector<WidePart> parts;
    int selected = 0;
    std::mutex painting; // guards picture
    QImage picture;
};

Domeview::Domeview(int port, QWidget* parent) : QWidget(parent), m_port(port)
{
    // The windows are made once and used again in each mode. They show nothing themselves, but
    // give the views a geometry and let the mouse find them.
    for (int i = 0; i < mostViews; ++i) m_windows << new QWidget(this);
    SetMode({}, MountType::Ceiling);
    // A tenth of a degree per tick and unit of speed: speed 7 turns .7 degrees 25 times a second,
    // 17.5 degrees a second.
    connect(&m_scan, &QTimer::timeout, this, [this] { Turn(m_selected, m_scanSpeed * .1, 0); });
    connect(&m_patrol, &QTimer::timeout, this, &Domeview::Patrol);
}

Domeview::~Domeview() { stopAllLiveview(); }

bool Domeview::enableFishEye(int port)
{
    // Comes first, while m_port still names the old port, whose cover has to be removed. A failure
    // further down therefore leaves no fisheye picture on either port.
    stopAllLiveview();
    m_port = port;
    const auto played = PlayPort::Find(port);
    if (!played) return site::Site::Fail(site::invalidRequest);
    if (!site::Site::Instance()->ApplyHere("enableFishEye", played->cameraID)) return false;
    m_pictures = std::make_shared<Pictures>(*played, winId());
    // Fills the parts before the player can ask for them.
    Arrange();
    setUpdatesEnabled(false); // the pictures are all that is painted here
    played->SetCover({[pictures = m_pictures](const QDateTime& now) { pictures->Show(now); },
        [pictures = m_pictures] { return pictures->Get().first; }});
    return true;
}

bool Domeview::disableFishEye(int port)
{
    // A port that is no longer played has no cover to remove, and that counts as success.
    if (const auto played = PlayPort::Find(port)) played->SetCover({});
    return true;
}

void Domeview::refreshLiveview(int port, int) { enableFishEye(port); }

void Domeview::stopAllLiveview()
{
    StopRounds();
    // The cover goes before the pointer. A callback that still runs holds its own reference to the
    // pictures.
    if (m_pictures) disableFishEye(m_port);
    m_pictures.reset();
    setUpdatesEnabled(true);
}

void Domeview::setCapturePath(const std::string& folder, const std::string& prefix)
{
    m_captureFolder = folder;
    m_captureName = prefix;
}

bool Domeview::snapshot(const std::function<void(const QVector<QString>& files)>& written)
{
    if (!m_pictures || !site::Site::Instance()->ApplyHere("snapshot", m_pictures->cameraID)) return false;
    // QImage shares its pixels until one side writes, so the painting lock is held just for a
    // cheap copy.
    const QImage picture = [this] {
        std::lock_guard lock(m_pictures->painting);
        return m_pictures->picture;
    }();
    QVector<QRect> views;
    // Widgets belong to the GUI thread, so the places are collected here and not in the worker.
    // Two pixels, the width of the chosen view's frame, are cut off on each side.
    for (const QWidget* window : m_windows)
        if (!window->isHidden() && !picture.isNull())
            views << window->geometry().adjusted(edgeWidth, edgeWidth, -edgeWidth, -edgeWidth);
    const int64_t now = site::CameraTime(m_pictures->cameraID);
    // Works on copies alone and doesn't touch the widget, which may be gone by then. The callback
    // runs on the worker's thread and gets the files that could be written, perhaps none.
    Livecast::Workers().start([=, name = m_captureName, folder = m_captureFolder] {
        QVector<QString> files;
        for (const QRect& view : views) {
            const std::string file = Livecast::SaveSnapshot(picture.copy(view), name, now, folder);
            if (!file.empty()) files << QString::fromStdString(file);
        }
        written(files);
    });
    return true;
}

void Domeview::SetMode(const DisplayMode& mode, MountType::Type mount, const QVector<FisheyeCruiseInfo>& views)
{
    StopRounds();
    m_mode = mode;
    m_mount = mount;
    m_views = views;
    m_selected = 0;
    m_enlarged = -1;
    const int count = int(mode.views.size());
    // Views that match the mode in number are taken as they are, with the first one selected.
    // Otherwise each view gets a default place.
    if (views.size() != count) {
        m_views.fill({}, count);
        // Counts the views of one kind among the first ones, which gives a view its position among
        // its own kind.
        const auto countOf = [&](DisplayMode::Kind kind, int before) {
            return int(std::count_if(
                mode.views.begin(), mode.views.begin() + before, [kind](auto& view) { return view.kind == kind; }));
        };
        const double around = mount == MountType::Wall ? 180 : 360;
        for (int i = 0; i < count; ++i) { // side by side, what is ahead in the middle
            const DisplayMode::Kind kind = mode.views[size_t(i)].kind;
            if (kind == DisplayMode::Fisheye) continue;
            // Spreads a kind evenly around 0. Four views on a ceiling get -135, -45, 45 and 135
            // degrees; three get -120, 0 and 120.
            m_views[i].pan =
                float((countOf(kind, i) - (countOf(kind, count) - 1) / 2.) * around / countOf(kind, count));
            if (kind == DisplayMode::Ptz) m_views[i].tilt = mount == MountType::Floor ? -15 : 25;
            else m_views[i].zoom = float(countOf(kind, count));
        }
        // Runs backwards so that the first one wins; without one, view 0 stays selected.
        for (int i = count - 1; i >= 0; --i) // the panel can steer something at once: the first that turns
            if (mode.views[size_t(i)].kind == DisplayMode::Ptz) m_selected = i;
    }
    Arrange();
    emit signalSelWndChange();
}

void Domeview::onMountTypeChanged(MountType::Type type) { SetMode(m_mode, type); }

static double FindWidth(MountType::Type mount, const FisheyeCruiseInfo& view) // degrees that a panorama shows
{
    return (mount == MountType::Wall ? 180 : 360) / view.zoom;
}

// A panorama that is too high would show what lies straight below, and the other side upside down.
static QRectF CutPanorama(const QRectF& area, double width, double aspect)
{
    // Width divided by aspect is the height in degrees. 360 degrees at aspect 4 would be 90 high,
    // so 72 / 90 = .8 of the area is kept, around its middle.
    const double highest = 72, height = std::min(1., highest / (width / aspect)) * area.height();
    return {area.x(), area.center().y() - height / 2, area.width(), height};
}

static Lens FindLens(DisplayMode::Kind kind, MountType::Type mount, const FisheyeCruiseInfo& view, double aspect)
{
    switch (kind) {
    case DisplayMode::Fisheye:
        // Looks straight down from a ceiling, ahead from a wall and straight up from the floor.
        return {Lens::Round, view.pan, mount == MountType::Ceiling ? 90. : mount == MountType::Wall ? 0. : -90., 180};
    case DisplayMode::Panorama: {
        const double width = FindWidth(mount, view), height = width / aspect;
        // Puts the edge 6 degrees past the horizon. With a height of 72 a ceiling camera is tilted
        // to 30 and shows -6 to 66; one on the floor is tilted to -30 and shows -66 to 6.
        const double tilt = mount == MountType::Ceiling ? height / 2 - 6
            : mount == MountType::Wall                  ? 10
                                                        : 6 - height / 2;
        return {Lens::Wide, view.pan, tilt, width};
    }
    case DisplayMode::Ptz: break;
    }
    return {Lens::Flat, view.pan, view.tilt, widest / view.zoom};
}

void Domeview::Arrange()
{
    std::vector<WidePart> parts;
    for (int i = 0; i < m_windows.size(); ++i) {
        // Without an enlarged view the first windows show the views in order; else only the
        // enlarged one stays, over the whole widget.
        const bool isShown = m_enlarged < 0 ? i < m_views.size() : i == m_enlarged;
        m_windows[i]->setVisible(isShown);
        if (!isShown) continue;
        const DisplayMode::View& view = m_mode.views[size_t(i)];
        QRectF area = m_enlarged < 0 ? view.area : QRectF(0, 0, 1, 1);
        m_windows[i]->setGeometry(Livecast::ToPixels(area, size()));
        // Reads the area at the time of the call: first the full one, then the one that was cut,
        // which the lens must match. The lower bound of 1 keeps a widget without size from
        // dividing by zero.
        const auto findAspect = [&] {
            const QRect pixels = Livecast::ToPixels(area, size());
            return double(std::max(pixels.width(), 1)) / std::max(pixels.height(), 1);
        };
        if (view.kind == DisplayMode::Panorama && m_mount != MountType::Wall)
            area = CutPanorama(area, FindWidth(m_mount, m_views[i]), findAspect());
        const double aspect = findAspect();
        parts.push_back({area, FindLens(view.kind, m_mount, m_views[i], aspect)});
    }
    if (!m_pictures) return;
    std::lock_guard lock(m_pictures->mutex);
    m_pictures->parts = parts;
    // The index counts the parts, not the views. An enlarged view is the only part, so it is
    // number 0.
    m_pictures->selected = m_enlarged < 0 ? m_selected : 0;
}

// Changes a view by differences and redraws it. An index outside the views, such as the -1 of
// FindView, is ignored. Tilt and zoom act on Ptz views only; the others just turn.
void Domeview::Turn(int index, double right, double down, double zoom)
{
    if (index < 0 || index >= m_views.size()) return;
    FisheyeCruiseInfo& view = m_views[index];
    // Keeps the pan between -180 and 180: 170 + 20 becomes -170.
    view.pan = float(std::remainder(view.pan + right, 360));
    if (m_mode.views[size_t(index)].kind == DisplayMode::Ptz) {
        // Highest is the smaller number, since tilt grows downwards. A ceiling camera stays
        // between 5 and 85, one on the floor between -85 and -5.
        const double highest = m_mount == MountType::Ceiling ? 5 : -85, lowest = m_mount == MountType::Floor ? -5 : 85;
        view.tilt = float(std::clamp(view.tilt + down, highest, lowest));
        view.zoom = float(std::clamp(view.zoom * zoom, 1., 3.));
    }
    Arrange();
}

void Domeview::PTZControl(PTZCtrlCmd::Cmd command, int speed)
{
    static const struct {
        PTZCtrlCmd::Cmd command;
        int right, down, zoom;
    } steps[] = {{PTZCtrlCmd::ZoomIn, 0, 0, 1}, {PTZCtrlCmd::ZoomOut, 0, 0, -1}, {PTZCtrlCmd::Up, 0, -1, 0},
        {PTZCtrlCmd::Down, 0, 1, 0}, {PTZCtrlCmd::Left, -1, 0, 0}, {PTZCtrlCmd::Right, 1, 0, 0},
        {PTZCtrlCmd::UpLeft, -1, -1, 0}, {PTZCtrlCmd::UpRight, 1, -1, 0}, {PTZCtrlCmd::DownLeft, -1, 1, 0},
        {PTZCtrlCmd::DownRight, 1, 1, 0}};
    StopRounds();
    // One call is one step: speed 7 turns 1.05 degrees or zooms by 1.021. The exponent -1 divides
    // by the same factor, so zooming out undoes zooming in, and 0 leaves the zoom alone.
    const double angle = .15 * std::clamp(speed, 1, 7);
    for (const auto& step : steps)
        if (step.command == command)
            Turn(m_selected, step.right * angle, step.down * angle, std::pow(1 + angle / 50, step.zoom));
}

void Domeview::PTZAutoScan(int speed)
{
    // A speed of 0 or less just ends the scan.
    StopRounds();
    m_scanSpeed = std::min(speed, 7);
    if (speed > 0) m_scan.start(tickMs);
}

void Domeview::getPTZ(WndCtrlParam& param) const
{
    const FisheyeCruiseInfo& view = m_views[m_selected];
    param = {view.pan, view.tilt, view.zoom};
}

void Domeview::setPTZ(const WndCtrlParam& param)
{
    StopRounds();
    const FisheyeCruiseInfo& now = m_views[m_selected];
    // Absolute values become differences, and the zoom a ratio, so that the limits in Turn hold
    // here too: from zoom 2 to 3 is a factor of 1.5.
    Turn(m_selected, double(param.pan) - double(now.pan), double(param.tilt) - double(now.tilt),
        double(param.zoom) / double(now.zoom));
}

void Domeview::StopRounds()
{
    m_scan.stop();
    m_patrol.stop();
}

bool Domeview::startCurise(const QVector<FisheyeCruiseInfo>& points)
{
    const auto turns = [this](int view) { return m_mode.views[size_t(view)].kind == DisplayMode::Ptz; };
    int view = m_selected;
    // Keeps the selected view if it is a Ptz one, else takes the first that is. The refusal below
    // comes before StopRounds, so a scan or patrol that runs goes on.
    for (int other = 0; other < m_views.size() && !turns(view); ++other) view = other;
    if (points.isEmpty() || !turns(view)) return false;
    StopRounds();
    m_selected = view;
    Arrange();
    m_points = points;
    m_point = m_waited = 0;
    m_patrol.start(tickMs);
    return true;
}

void Domeview::Patrol()
{
    // The references follow what Turn changes, while before is a copy, to see afterwards whether
    // the view has moved.
    const FisheyeCruiseInfo &to = m_points[m_point], &now = m_views[m_selected], before = now;
    // The shorter way round: from 170 to -170 is 20 degrees to the right, not 340 to the left.
    const double right = std::remainder(double(to.pan - now.pan), 360), down = double(to.tilt - now.tilt);
    const double way = std::hypot(right, down), step = .1 * std::clamp<int>(to.speed, 1, 40);
    // At speed 20 a tick covers 2 degrees, so 10 degrees of way give a part of .2. When nothing is
    // left the part is 1, without a division by zero.
    const double part = way > step ? step / way : 1; // the part of the way that is left behind now
    // The zoom covers the same part of its ratio, so it arrives together with the angles.
    Turn(m_selected, right * part, down * part, std::pow(double(to.zoom / now.zoom), part));
    const bool isThere = part == 1 || (now.pan == before.pan && now.tilt == before.tilt); // or as close as it can get
    // Time is counted only after arrival: a dwell of 2 takes 50 ticks of 40 ms. Then the next
    // point follows, and after the last the first again.
    if (!isThere || (m_waited += tickMs) < to.dwell * 1000) return;
    m_waited = 0;
    m_point = (m_point + 1) % m_points.size();
}

bool Domeview::eventFilter(QObject* watched, QEvent* event)
{
    // Keeps this widget as large as its parent. The event is passed on, as the parent needs it
    // too.
    if (event->type() == QEvent::Resize && watched == parent()) resize(parentWidget()->size());
    return false;
}

int Domeview::FindView(QPoint position) const { return m_windows.indexOf(childAt(position)); }

void Domeview::mousePressEvent(QMouseEvent* event)
{
    emit signalMousePress();
    // Noted even if the view doesn't change, since a drag may start here.
    m_dragged = event->pos();
    const int view = FindView(event->pos());
    if (view < 0 || view == m_selected) return;
    // Scan and patrol turn whichever view is selected, so they end before another one is.
    StopRounds();
    m_selected = view;
    Arrange();
    emit signalSelWndChange();
}

void Domeview::mouseMoveEvent(QMouseEvent* event) // the view goes with the pointer
{
    if (!(event->buttons() & Qt::LeftButton)) return;
    if (isCurise()) {
        stopCurise();
        emit signalSelWndChange();
    }
    const QPoint moved = event->pos() - std::exchange(m_dragged, event->pos());
    // Degrees per pixel: at zoom 1 a window 700 pixels wide gives .1, so dragging 50 pixels to the
    // right pans by -5 and the picture follows the pointer.
    const double degrees = widest / m_views[m_selected].zoom / std::max(m_windows[m_selected]->width(), 1);
    Turn(m_selected, -moved.x() * degrees, -moved.y() * degrees);
}

void Domeview::mouseDoubleClickEvent(QMouseEvent* event)
{
    const int view = FindView(event->pos());
    if (view < 0 || m_views.size() < 2) return;
    // Enlarges the view under the pointer, or goes back to all of them.
    m_enlarged = m_enlarged < 0 ? view : -1;
    Arrange();
    if (m_enlarged < 0) emit signalNormal();
    else emit signalMaximized(m_windows[view]);
}

void Domeview::wheelEvent(QWheelEvent* event)
{
    // Zooms the view under the pointer, selected or not. One notch is 120 units and a factor of
    // 1.15, so 8 notches go from 1 to the limit of 3.
    Turn(FindView(event->position().toPoint()), 0, 0, std::pow(1.15, event->angleDelta().y() / 120.));
    event->accept();
}

void Domeview::contextMenuEvent(QContextMenuEvent* event)
{
    bool isFullScreen = false, isOnePicture = false;
    // The receiver fills both flags through the pointers before emit returns, so it must be
    // connected directly. Without a receiver they stay false.
    emit signalGetMaximized(&isFullScreen, &isOnePicture);
    auto* menu = new KestGUIToolkit::CMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->addAction(tr("Snapshot"), this, &Domeview::signalSnapshot);
    menu->addAction(
        isFullScreen || isOnePicture ? tr("ExitFullScreen") : tr("FullScreen"), this, &Domeview::signalFullScreen);
    menu->addAction(tr("CloseFisheye"), this, &Domeview::signalCloseFisheye);
    menu->popup(event->globalPos());
}

} // namespace domeview
