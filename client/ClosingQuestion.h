// Asks before a window closes and ends what is recorded in it, or ends the program with downloads that would be lost.
// It filters the events of all windows that keep the program running.
#pragma once
#include <QObject>
#include <string>
#include <vector>

class QWidget;

class ClosingQuestion : public QObject {
    Q_OBJECT

public:
    void Skip() { m_isSkipped = true; } // the program ends anyway, also while somebody is being asked

signals:
    void downloadsKept(const QWidget* window); // it stays open for their sake

private:
    bool eventFilter(QObject* window, QEvent* event) override;
    static bool IsLast(const QWidget* window);
    static int CountUnfinished();
    using Names = std::vector<std::string>;                                                       // of cameras
    static bool Ask(QWidget* window, const Names& recordings, const Names& clips, int downloads); // true: they may end

    bool m_isSkipped = false;
};
