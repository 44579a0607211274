#include "ui/Playback/BasePlayDisplayWnd.h"
#include <QMouseEvent>

namespace KestPlayWindow {

static bool IsAttached(const CAbstractDrawDelegate* delegate) { return delegate->IsAttached(); }

void CBasePlayDisplayWnd::AttachDrawDelegate(int kind)
{
    for (CAbstractDrawDelegate* delegate : qAsConst(m_delegates))
        if (delegate->GetType() != kind) delegate->Detach();
    for (CAbstractDrawDelegate* delegate : qAsConst(m_delegates))
        if (delegate->GetType() == kind && !delegate->IsAttached()) delegate->Attach(this);
}

bool CBasePlayDisplayWnd::IsDrawDelegateAttached(int kind) const
{
    return std::any_of(m_delegates.begin(), m_delegates.end(),
        [=](const CAbstractDrawDelegate* delegate) { return delegate->GetType() == kind && delegate->IsAttached(); });
}

void CBasePlayDisplayWnd::mouseMoveEvent(QMouseEvent* event)
{
    // What a delegate has taken must not drag the play window out, too.
    event->setAccepted(std::any_of(m_delegates.begin(), m_delegates.end(), IsAttached));
}

} // namespace KestPlayWindow
