#pragma once
#include "Device/FisheyeDevice.h"
#include "Domeview/FishEyeModeFrame.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include <QPointer>
#include <QTimer>
#include <optional>

class PaneBody;
class PaneHover;

// Unfolds the round picture of a fisheye camera, live or recorded, into straight views, of which the panel turns the
// chosen one. The host's window for them covers the picture; m_pane.ui has it while it is open.
class PaneFisheye : public PanePart {
public:
    PaneFisheye(PlayPane& pane, PaneBody& body, PaneHover& hover);
    void onCloseFisheye(); // shows the picture as it was

private:
    using Mount = domeview::MountType::Type;
    struct Source {                          // what is shown in the window
        kest7310::ICamera* camera = nullptr; // null: no picture
        int port = -1;
        Mount mount = domeview::MountType::Ceiling;
    };

    void SetPTZControlWnd(CPTZControlWnd* panel) override;
    bool Act(int entry, const EntryDetails&) override;
    void MenuOpens(const kest7310::ICamera&) override;
    void PreviewStops() override;
    void PreviewEnded(const kest7310::ICamera*) override;
    void Close() override { CloseViews(); }

    void FollowPreview(int state);
    void Ask(const kest7310::ICamera& camera);
    bool IsCycling() const; // cameras take turns, by this window or its host
    Source FindSource() const;
    void onShowFisheye(); // the window may be gone afterwards
    void TellMissing();   // the window may be gone afterwards
    void ConnectViews();
    void ConnectPlayer();
    void MakeModes(Mount mount);
    void onRefreshFisheye();
    void CloseViews();
    void onFisheyeSnapshot();
    void onFisheyeModeBtnClicked();
    void onDeviceMountTypeChanged(Mount mount);

    // PaneFisheyePanel.cpp
    void onFishEyePtzControl(int command, int speed); // until the panel's stop
    void onFishEyePTZ();
    void onFishEyePtzAutoScan(int speed);
    void onFishEyeCallPreset(int place); // in the panel's list
    void onFishEyeSetPreset(int number); // the panel keeps it
    void onFishEyeRunPratrol();          // the window may be gone afterwards
    void TellPatrolModes();              // the window may be gone afterwards
    void onFishEyeStopPratrol();
    void ShowInPanel();

    PaneBody& m_body;
    PaneHover& m_hover;
    QPointer<CPTZControlWnd> m_panel;
    std::unique_ptr<QObject> m_panelLink; // hears it
    QTimer m_repeat;
    int m_command = 0, m_speed = 0;
    kest7310::ICamera* m_camera = nullptr; // the camera that was unfolded last
    int m_port = -1;                       // the player's port of m_camera
    bool m_isOffered = false;              // the live camera's picture can be unfolded
    std::optional<Mount> m_mount;          // the live camera's
};
