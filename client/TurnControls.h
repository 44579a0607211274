// Over a play window whose cameras take turns: who is next, and when. It shows under the mouse, as the tool bar does.
#pragma once
#include "ui/LiveView/PaneWindow.h"

class QToolButton;

class TurnControls : public QFrame {
    Q_OBJECT

public:
    static constexpr int usualSeconds = 10;
    explicit TurnControls(PaneWindow& window);

private:
    template <class Click> QToolButton* AddButton(const char* name, const QString& toolTip, Click click);
    void AddTimes();
    void SetSeconds(int seconds);
    void Follow(CLiveViewController::CycleState state);
    void ShowUnderMouse();
    bool eventFilter(QObject* window, QEvent* event) override;

    PaneWindow& m_window;
    QToolButton *m_pause, *m_seconds;
};
