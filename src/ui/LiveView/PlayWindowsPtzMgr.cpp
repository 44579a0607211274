#include "ui/LiveView/PlayWindowsPtzMgr.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"

CPlayWindowsPtzMgr::CPlayWindowsPtzMgr(QObject* parent) : QObject(parent) {}

void CPlayWindowsPtzMgr::SetTaskPlayWindows(const QVector<CStreamPlayWindowWithTask*>& windows)
{
    for (CStreamPlayWindowWithTask* window : windows) window->SetPTZControlWnd(m_panel);
}
