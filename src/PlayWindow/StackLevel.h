// What lies over what in a play window. Its picture is a native window, and so becomes whatever lies over that: Qt
// knows the order in which it paints, but the screen has one of its own, where a window that is new comes on top.
#pragma once
#include <QVector>
#include <QWidget>

namespace KestPlayWindow {

class StackLevel : public QObject { // of a widget among its siblings, as long as it lives
    Q_OBJECT

public:
    enum Level { Live, Past, Views, RuleButton, Cover, ToolBar, Turns, States, Title, Close }; // upwards
    StackLevel(QWidget* widget, Level level);

private:
    QVector<QWidget*> FindAbove() const; // the lowest first
    void RaiseAbove() const;
    bool eventFilter(QObject* widget, QEvent* event) override;

    QWidget* const m_widget;
    const Level m_level;
};

} // namespace KestPlayWindow
