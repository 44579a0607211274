#pragma once
#include "controller/Playback/PlaybackMenuParam.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include <QPointer>
#include <memory>
#include <vector>

struct CLiveViewControllerPlugin;
struct CLiveViewPlaybackPlugin;

class PaneBody { // the children and the parts of one play window
public:
    using PlaybackActions = QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType>;
    PaneBody(PlayPane& pane, CLiveViewControllerPlugin* plugin,
        const QList<CLiveViewMenuMgr::LiveViewActionType>& liveActions, CLiveViewPlaybackPlugin* playbackPlugin,
        const PlaybackActions& playbackActions, bool withPlayback);
    ~PaneBody(); // closes the parts, last first; then the children are no longer heard

    // Calls the parts in their order. True: one has answered true, or the window is gone.
    template <class Call> bool Each(Call call) const
    {
        const QPointer<QFrame> window = m_pane.Frame();
        for (const auto& part : m_parts)
            if (call(*part) || !window) return true;
        return false;
    }
    // Tells all parts, in their order. False: the window is gone.
    template <class... Kinds, class... Values> bool Tell(void (PanePart::*notice)(Kinds...), Values&&... values) const
    {
        return !Each([&](PanePart& part) {
            (part.*notice)(values...);
            return false;
        });
    }
    bool Event(QEvent* event)
    {
        return Each([event](PanePart& part) { return part.Event(event); });
    }
    bool ChildEvent(QObject* child, QEvent* event)
    {
        return Each([=](PanePart& part) { return part.ChildEvent(child, event); });
    }
    unsigned GetUses() const
    {
        unsigned uses = 0;
        for (const auto& part : m_parts) uses |= part->GetUses();
        return uses;
    }
    template <class Part> Part* Find() const
    {
        for (const auto& part : m_parts)
            if (auto* found = dynamic_cast<Part*>(part.get())) return found;
        return nullptr;
    }

    template <class Part, class... Args> Part& Add(Args&&... args) // one that only some windows have comes last
    {
        auto part = std::make_unique<Part>(m_pane, std::forward<Args>(args)...);
        Part& added = *part;
        m_parts.push_back(std::move(part));
        return added;
    }

private:
    PlayPane& m_pane;
    std::vector<std::unique_ptr<PanePart>> m_parts; // in the order in which events pass them
};
