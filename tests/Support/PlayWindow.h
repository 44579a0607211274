// A play window that finds everybody on the simulated site.
#pragma once
#include "Site/Site.h"
#include "ui/LiveView/LiveViewEventTip.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include <QLabel>

template <class Window = CStreamPlayWindowWithTask> std::unique_ptr<Window> makePlayWindow(QWidget* parent = nullptr,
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
    auto window =
        std::make_unique<Window>(liveActions, playbackActions, &cameras, playbackPlugin, parent, true, 1, false);
    window->resize(320, 180);
    window->show();
    return window;
}

inline QString findTip(const QWidget& window) // what it tells in place of a picture
{
    const auto* tip = window.findChild<CLiveViewEventTip*>();
    return tip && !tip->isHidden() ? tip->findChild<QLabel*>("m_pLabel_Info")->text().simplified() : QString();
}
