#pragma once
#include <QObject>
#include <QPointer>
#include <QVector>

class CPTZControlWnd;
class CStreamPlayWindow;
class CStreamPlayWindowWithTask;
class PaneWindow;
namespace kest7310 {
struct ICamera;
}

class CPlayWindowsPtzMgr : public QObject { // keeps the PTZ panel with the play window that was selected last
    Q_OBJECT

public:
    explicit CPlayWindowsPtzMgr(QObject* parent) : QObject(parent) {}
    void SetPTZControlWnd(CPTZControlWnd* panel); // to be called first
    // Windows take the place of those of their kind that were set before.
    void SetPlayWindows(const QVector<CStreamPlayWindow*>& windows);
    void SetPlayWindowsWithTask(const QVector<CStreamPlayWindowWithTask*>& windows);

signals:
    void SignalFollowed(const kest7310::ICamera* camera, bool isAllowed); // null: there is none to steer

private:
    using Windows = QVector<QPointer<PaneWindow>>;
    void Replace(Windows& old, const Windows& windows);
    void Select(PaneWindow* window);
    void Follow();
    void ShowModes();

    QPointer<CPTZControlWnd> m_panel;
    Windows m_windows, m_taskWindows;
    PaneWindow* m_selected = nullptr; // while it lives
};
