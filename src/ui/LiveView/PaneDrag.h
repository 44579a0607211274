#pragma once
#include "ui/LiveView/PlayPane.h"

class PaneHover;

class PaneDrag : public PanePart { // takes in what is dropped on the window
public:
    PaneDrag(PlayPane& pane, PaneHover& hover) : PanePart(pane), m_hover(hover) {}
    void SetGroupWidgets(const QList<QWidget*>& widgets) { m_groupWidgets = widgets; } // cameras may come from them
    bool IsGroupMember(const QObject* object) const;

private:
    bool Event(QEvent* event) override;
    void Drop(QDropEvent* event);
    void MarkTarget(bool isTarget);

    PaneHover& m_hover;
    QList<QWidget*> m_groupWidgets; // only compared
};
