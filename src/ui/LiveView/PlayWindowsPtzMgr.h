#pragma once
#include <QObject>
#include <QPointer>
#include <QVector>

class CPTZControlWnd;
class CStreamPlayWindowWithTask;
class PlayPane;
namespace kest7310 {
struct ICamera;
}

class CPlayWindowsPtzMgr : public QObject { // keeps the PTZ panel with the play window that was selected last
    Q_OBJECT

public:
    explicit CPlayWindowsPtzMgr(QObject* parent) : QObject(parent) {}
    void SetPTZControlWnd(CPTZControlWnd* panel); // first
    void SetPlayWindowsWithTask(const QVector<CStreamPlayWindowWithTask*>& windows);

signals:
    void SignalFollowed(const kest7310::ICamera* camera, bool isAllowed); // null: there is none to steer

private:
    template <class Window> void Replace(QVector<QPointer<Window>>& old, const QVector<Window*>& windows);
    void Select(PlayPane* pane);
    void Follow();
    void ShowModes();

    QPointer<CPTZControlWnd> m_panel;
    QVector<QPointer<CStreamPlayWindowWithTask>> m_taskWindows;
    PlayPane* m_selected = nullptr; // while it lives
};
