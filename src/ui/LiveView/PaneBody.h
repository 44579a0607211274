/*
 * Ties the children of one play window to its slots and leads events through its parts. Connect
 * works for whatever window class it is given, while Each walks the parts in their stored order
 * and carries both the events and the calls that other classes pass in as lambdas. A part that
 * answers true ends the walk, so an earlier part can keep an event from those behind it. A lambda
 * that must reach the later parts as well has to answer false.
 */
#pragma once
#include "controller/LiveView/LiveViewController.h"
#include "controller/LiveView/TaskLiveViewController.h"
#include "controller/Playback/PlaybackMenuParam.h"
#include "ui/LiveView/OnScreenPtzController.h"
#include "ui/LiveView/PlayPane.h"
#include <QPointer>
#include <QPushButton>
#include <memory>
#include <vector>

struct CLiveViewPlaybackPlugin;

class PaneBody { // the children and the parts of one play window
public:
    using PlaybackActions = QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType>;
    PaneBody(PlayPane& pane, CLiveViewControllerPlugin* plugin,
        const QList<CLiveViewMenuMgr::LiveViewActionType>& liveActions, CLiveViewPlaybackPlugin* playbackPlugin,
        const PlaybackActions& playbackActions, bool withPlayback);
    ~PaneBody(); // closes the parts, last first; then the children are no longer heard

    // Window must have each of the slots and signals named here, with fitting parameters, or the
    // instantiation does not compile.
    template <class Window> void Connect(Window* window) // the children to the slots, once for every kind of window
    {
        const PaneWidgets& ui = m_pane.ui;
        QObject::connect(ui.close, &QPushButton::clicked, window, &Window::OnCloseBtnClicked);
        QObject::connect(window, &Window::signalBtnToPlay, window, &Window::onPlinqContinuePlay);
        QObject::connect(window, &Window::customContextMenuRequested, window, &Window::OnShowMenu);
        QObject::connect(
            ui.liveMenu, &CLiveViewMenuMgr::SignalLiveViewActionTriggered, window, &Window::OnLiveViewActionTriggered);
        QObject::connect(ui.liveMenu, &CLiveViewMenuMgr::siganlStreamTyperActionTriggered, window,
            &Window::onStreamTypeActionTriggered);
        QObject::connect(ui.gestures, &COnScreenPtzController::SignalEZoomCtrl, window, &Window::OnEZoomControl);
        QObject::connect(ui.gestures, &COnScreenPtzController::SignalDrawDigitalZoom, ui.preview,
            &CLiveViewController::OnDrawDigitalZoom);
        // Naming the base class as the element type lets one loop serve both previews, whatever
        // their own classes are.
        for (PreviewController* source : std::initializer_list<PreviewController*>{ui.preview, ui.taskPreview}) {
            QObject::connect(
                source, &PreviewController::SignalUpdateLiveViewState, window, &Window::OnUpdateLiveViewState);
            QObject::connect(source, &PreviewController::SignalShowErrorInfo, window, &Window::OnShowErrorInfo);
            QObject::connect(source, &PreviewController::signalPlaySucceed, window, &Window::signalPlayResult);
        }
        QObject::connect(
            ui.preview, &CLiveViewController::SignalUpdateCycleState, window, &Window::SignalUpdateSingalCycleState);
    }

    // Calls the parts in their order. True: one has answered true, or the window is gone.
    template <class Call> bool Each(Call call) const
    {
        // The guard is a local copy because this object may go together with the window. It is
        // asked right after each call, before the loop touches m_parts again.
        const QPointer<QFrame> window = m_pane.Frame();
        for (const auto& part : m_parts)
            if (call(*part) || !window) return true;
        return false;
    }
    bool Event(QEvent* event)
    {
        return Each([event](PanePart& part) { return part.Event(event); });
    }
    bool ChildEvent(QObject* child, QEvent* event)
    {
        return Each([=](PanePart& part) { return part.ChildEvent(child, event); });
    }
    // Gives the first part that is a Part or derived from it, or null if there is none. The part
    // stays owned by m_parts, so the pointer must not outlive this object.
    template <class Part> Part* Find() const
    {
        for (const auto& part : m_parts)
            if (auto* found = dynamic_cast<Part*>(part.get())) return found;
        return nullptr;
    }

private:
    template <class Part, class... Args> Part& Add(Args&&... args);

    PlayPane& m_pane;
    std::vector<std::unique_ptr<PanePart>> m_parts; // in the order in which events pass them
};
