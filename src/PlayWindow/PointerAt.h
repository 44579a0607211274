#pragma once
#include <QCursor>
#include <QElapsedTimer>
#include <QWidget>

namespace KestPlayWindow {

class PointerAt { // a pointer that was left there and rests means nobody
public:
    bool Is(const QWidget& widget) // asked again and again
    {
        const int rest = 10'000; // ms
        const bool isThere = widget.underMouse();
        const QPoint now = isThere ? QCursor::pos() : QPoint(); // only then: it waits for the display's answer
        if (std::exchange(m_place, now) != now) m_moved.start();
        return isThere && !m_moved.hasExpired(rest);
    }

private:
    QPoint m_place; // on the screen
    QElapsedTimer m_moved;
};

} // namespace KestPlayWindow
