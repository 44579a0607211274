#pragma once
#include <QObject>
#include <QVector>

class CPTZControlWnd;
class CStreamPlayWindowWithTask;

class CPlayWindowsPtzMgr : public QObject { // binds play windows to the PTZ panel
    Q_OBJECT

public:
    explicit CPlayWindowsPtzMgr(QObject* parent);
    void SetPTZControlWnd(CPTZControlWnd* panel) { m_panel = panel; }
    void SetTaskPlayWindows(const QVector<CStreamPlayWindowWithTask*>& windows);

private:
    CPTZControlWnd* m_panel = nullptr;
};
