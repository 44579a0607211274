#pragma once
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/PlayPane.h"
#include <QPushButton>
#include <memory>
#include <vector>

class PaneBody { // the children and the parts of one play window
public:
    PaneBody(PlayPane& pane, CLiveViewControllerPlugin* plugin);
    ~PaneBody(); // closes the parts, last first; then the children are no longer heard

    template <class Window> void Connect(Window* window) // the children to the slots, once for every kind of window
    {
        const PaneWidgets& ui = m_pane.ui;
        QObject::connect(ui.close, &QPushButton::clicked, window, &Window::OnCloseBtnClicked);
        QObject::connect(
            ui.preview, &CLiveViewController::SignalUpdateLiveViewState, window, &Window::OnUpdateLiveViewState);
        QObject::connect(ui.preview, &CLiveViewController::SignalShowErrorInfo, window, &Window::OnShowErrorInfo);
        QObject::connect(ui.preview, &CLiveViewController::signalPlaySucceed, window, &Window::signalPlayResult);
    }

    bool Event(QEvent* event); // true: a part has taken it, or the window is gone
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
