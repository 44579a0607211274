#include "ui/Playback/BasePlayDisplayWnd.h"
#include <QMouseEvent>

namespace KestPlayWindow {

static bool IsAttached(const CAbstractDrawDelegate* delegate) { return delegate && delegate->IsAttached(); }

void CBasePlayDisplayWnd::AttachDrawDelegate(int kind)
{
    for (const auto& delegate : qAsConst(m_delegates))
        if (delegate && delegate->GetType() != kind) delegate->Detach();
    for (const auto& delegate : qAsConst(m_delegates))
        if (delegate && delegate->GetType() == kind && !delegate->IsAttached()) delegate->Attach(this);
}

void CBasePlayDisplayWnd::DetachDrawDelegate(int kind)
{
    if (CAbstractDrawDelegate* delegate = GetDrawDelegate(kind)) delegate->Detach();
}

void CBasePlayDisplayWnd::ResetDrawDelegate(int kind)
{
    if (CAbstractDrawDelegate* delegate = GetDrawDelegate(kind)) delegate->Reset();
}

CAbstractDrawDelegate* CBasePlayDisplayWnd::GetDrawDelegate(int kind) const
{
    const auto found = std::find_if(m_delegates.begin(), m_delegates.end(),
        [=](const CAbstractDrawDelegate* delegate) { return delegate && delegate->GetType() == kind; });
    return found == m_delegates.end() ? nullptr : found->data();
}

bool CBasePlayDisplayWnd::IsDrawDelegateAttached(int kind) const { return IsAttached(GetDrawDelegate(kind)); }

void CBasePlayDisplayWnd::mouseMoveEvent(QMouseEvent* event)
{
    // What a delegate has taken must not drag the play window out, too.
    event->setAccepted(std::any_of(m_delegates.begin(), m_delegates.end(), IsAttached));
}

} // namespace KestPlayWindow
