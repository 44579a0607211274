// A play window that finds everybody on the simulated site.
#pragma once
#include "Site/Site.h"
#include "ui/LiveView/LiveViewEventTip.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/LiveView/StreamPlayWindow.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include <QLabel>
#include <QPushButton>
#include <QScreen>

// What hosts don't see: its children, and what its parts share.
inline PlayPane& inside(const PaneWindow& window)
{
    return (PlayPane&)window; // no other cast reaches a base that isn't public
}

template <class Window> std::unique_ptr<Window> makePlayWindow(QWidget* parent = nullptr,
    const QList<CLiveViewMenuMgr::LiveViewActionType>& liveActions = {},
    const QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType>& playbackActions = {},
    CLiveViewPlaybackPlugin* playbackPlugin = nullptr)
{
    static struct : CLiveViewControllerPlugin {
        kest7310::IElement* FindElement(const std::string& id) override
        {
            return site::Site::Instance()->FindElement(id);
        }
    } cameras;
    auto window = std::make_unique<Window>(liveActions, playbackActions, &cameras, playbackPlugin, parent);
    window->resize(320, 178 + 2 * window->GetPictureMargin()); // all pictures have the same room
    window->show();
    return window;
}

inline bool isForMany = false; // the kind that is tested: one for many cameras on a page, or one that shows tasks, too

inline std::unique_ptr<PaneWindow> makePlayWindow(QWidget* parent = nullptr,
    const QList<CLiveViewMenuMgr::LiveViewActionType>& liveActions = {},
    const QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType>& playbackActions = {},
    CLiveViewPlaybackPlugin* playbackPlugin = nullptr)
{
    if (isForMany) return makePlayWindow<CStreamPlayWindow>(parent, liveActions, playbackActions, playbackPlugin);
    return makePlayWindow<CStreamPlayWindowWithTask>(parent, liveActions, playbackActions, playbackPlugin);
}

inline void setPlayWindows(CPlayWindowsPtzMgr& manager, const QVector<PaneWindow*>& windows)
{
    QVector<CStreamPlayWindow*> forMany;
    QVector<CStreamPlayWindowWithTask*> others;
    for (PaneWindow* window : windows)
        if (auto* one = qobject_cast<CStreamPlayWindow*>(window)) forMany += one;
        else others += static_cast<CStreamPlayWindowWithTask*>(window);
    manager.SetPlayWindows(forMany);
    manager.SetPlayWindowsWithTask(others);
}

inline QImage takePicture(const PaneWindow& window) // the live one, as it is on the screen
{
    const QWidget* live = inside(window).ui.live;
    return live->screen()->grabWindow(live->winId()).toImage().convertToFormat(QImage::Format_RGB32);
}
inline bool hasLabels(const PaneWindow& window) // each has a point in the colour of its kind
{
    const QImage image = takePicture(window);
    const auto* pixels = reinterpret_cast<const QRgb*>(image.constBits());
    return std::count(pixels, pixels + image.width() * image.height(), qRgb(50, 115, 250)) > 0;
}

inline QString findTip(const QWidget& window) // what it tells in place of a picture
{
    const auto* tip = window.findChild<CLiveViewEventTip*>();
    return tip && !tip->isHidden() ? tip->findChild<QLabel*>("m_pLabel_Info")->text().simplified() : QString();
}
