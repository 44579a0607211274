// What lies over what in a play window. The picture is a native window, and so is all that lies over it: the screen
// stacks those in the order in which they come, whatever Qt thinks.
#pragma once
#include <QVector>
#include <QWidget>

namespace KestPlayWindow {

class StackLevel : public QObject { // keeps a widget at its level among its siblings, and belongs to the widget
    Q_OBJECT

public:
    enum Level { // the lowest first
        Live,
        Past,
        Views,      // of an unfolded fisheye
        RuleButton, // starts a search over the recorded picture
        Cover,      // stands in place of a picture, or shows a sound
        ToolBar,
        States,
        Title,
        Close
    };
    StackLevel(QWidget* widget, Level level);

private:
    QVector<QWidget*> FindAbove() const; // the lowest first
    void RaiseAbove() const;
    void FollowWindow(); // the native one
    bool eventFilter(QObject* widget, QEvent* event) override;

    QWidget* const m_widget;
    const Level m_level;
};

} // namespace KestPlayWindow
