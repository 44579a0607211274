#pragma once
#include "ui/LiveView/Pane/PlayPane.h"
#include <optional>

class PaneHover;
class QMouseEvent;

class PaneDrag : public PanePart { // lets the window be dragged onto another one, and takes in what is dropped
public:
    PaneDrag(PlayPane& pane, PaneHover& hover) : PanePart(pane), m_hover(hover) {}
    void SetGroupWidgets(const QList<QWidget*>& widgets) { m_groupWidgets = widgets; } // cameras may come from them

private:
    bool IsGroupMember(const QObject* object) const;
    bool Event(QEvent* event) override;
    void Close() override; // a drag without its source would never end
    bool DragOut(const QMouseEvent* move);
    void Drop(QDropEvent* event);
    void MarkTarget(bool isTarget);

    PaneHover& m_hover;
    QList<QWidget*> m_groupWidgets;                // only compared
    std::optional<QPoint> m_press;                 // a drag may start there
    bool m_isDragged = false, m_isEntered = false; // itself; by something else
};
