#pragma once
#include <QFrame>

namespace KestGUIToolkit {

class CFancyTitle : public QFrame { // the title area of a frameless window, which it drags
    Q_OBJECT

public:
    explicit CFancyTitle(QWidget* parent = nullptr);
    void SetOpenWidgetMoveEnable(bool on);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;

private:
    bool m_moves = true;
    QPoint m_grip; // where the title was taken, in the window
};

} // namespace KestGUIToolkit
