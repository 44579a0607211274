// Tells whether a widget has the focus by the keys, and is to show it: who has clicked there knows where the hand is.
#pragma once
#include <QFocusEvent>

namespace KestPlayWindow {

class KeyFocus {
public:
    bool IsSeen() const { return m_isHere && m_isByKey; }
    void Come(const QFocusEvent& event)
    {
        m_isHere = true;
        const Qt::FocusReason reason = event.reason();
        if (reason == Qt::ActiveWindowFocusReason || reason == Qt::PopupFocusReason) return; // it is back, as it was
        m_isByKey = reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason;
    }
    void Go() { m_isHere = false; }
    void TakeKey() { m_isByKey = true; }
    void TakeClick() { m_isByKey = false; }

private:
    bool m_isHere = false, m_isByKey = false;
};

} // namespace KestPlayWindow
