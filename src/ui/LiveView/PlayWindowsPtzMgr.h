#pragma once
#include <QObject>
#include <QPointer>
#include <QTimer>
#include <QVector>
#include <functional>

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
    explicit CPlayWindowsPtzMgr(QObject* parent);
    void SetPTZControlWnd(CPTZControlWnd* panel);
    // Instead, where nobody sees it: it is made when there is the first picture to steer from.
    void SetMakePTZControlWnd(const std::function<CPTZControlWnd*()>& make) { m_makePanel = make; }
    // Windows take the place of those of their kind that were set before.
    void SetPlayWindows(const QVector<CStreamPlayWindow*>& windows);
    void SetPlayWindowsWithTask(const QVector<CStreamPlayWindowWithTask*>& windows);
    void ClearPlayWindows(); // of both kinds

signals:
    void SignalFollowed(const kest7310::ICamera* camera, bool isAllowed); // null: there is none to steer

private:
    using Windows = QVector<QPointer<PaneWindow>>;
    void Replace(Windows& old, const Windows& windows);
    void OnUpdateActiveState(PaneWindow* window);
    void UpdatePTZControlWnd();
    void ShowModes();
    bool MaySteer(const kest7310::ICamera* camera) const;

    std::function<CPTZControlWnd*()> m_makePanel;
    QPointer<CPTZControlWnd> m_panel;
    Windows m_windows, m_taskWindows;
    PaneWindow* m_selected = nullptr; // while it lives
    bool m_isAllowed = false;         // the user may steer the panel's camera
    QTimer m_nextLook;                // whether that has changed: no host tells it
};
