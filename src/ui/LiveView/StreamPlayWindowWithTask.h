// One video pane: the live picture of a camera.
#pragma once
#include "Livecast/Livecast.h"
#include "PlayWindow/LiveViewControllerPlugin.h"
#include "PlayWindow/PlayWindowEvents.h"
#include "ui/LiveView/LiveViewMenuMgr.h"
#include "ui/Playback/PlaybackMenuParam.h"
#include <QFrame>

class QDropEvent;
class QLabel;
class QPushButton;
class CLiveViewPlaybackPlugin;
class CPTZControlWnd;

class CStreamPlayWindowWithTask : public QFrame {
    Q_OBJECT

public:
    CStreamPlayWindowWithTask(const QList<CLiveViewMenuMgr::LiveViewActionType>& liveActions,
        const QList<KestPlayWindow::PlaybackMenuParam::PlaybackActionType>& playbackActions,
        CLiveViewControllerPlugin* liveViewPlugin, CLiveViewPlaybackPlugin* playbackPlugin, QWidget* parent,
        bool withPlayback, int windowType, bool toolButtonFlag);
    ~CStreamPlayWindowWithTask() override;

    int index = -1; // this and the next two are set by the owner
    bool dragOut = true;
    bool syncBallLinkage = true;
    QPushButton* GetCloseButton() const { return m_close; }

    void SetSelected(bool selected);
    void SetDisplayScale(int mode) { m_scaleMode = mode; } // 0 fill, 1 4:3, 2 16:9, 3 the picture's own size
    void SetPTZControlWnd(CPTZControlWnd* panel) { m_panel = panel; }

    bool StartPreview(const std::string& cameraID, int streamType, bool);
    void StopPreview();
    kest7310::ICamera* GetPreviewCamera() const; // null when nothing runs
    void ClearHostPlugins() { m_plugin = nullptr; }

signals:
    void SignalPlayWindowSelected();
    void SignalPlayClosedByBtn();
    void SignalDropEvent(QDropEvent* event);
    void SignalUpdateLiveViewState(const KestPlayWindow::CLiveViewEvent& event);

protected:
    void mousePressEvent(QMouseEvent* event) override;

private:
    Livecast::CPreviewICamera m_preview;
    CLiveViewControllerPlugin* m_plugin;
    CPTZControlWnd* m_panel = nullptr;
    QLabel* m_live;
    QPushButton* m_close;
    int m_scaleMode = 0;
};
