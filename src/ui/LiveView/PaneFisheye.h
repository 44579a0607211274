#pragma once
#include "Domeview/FishEyeModeFrame.h"
#include "ui/LiveView/PlayPane.h"
#include <QTimer>
#include <mutex>

class PaneHover;

// Unfolds the round picture of a fisheye camera into straight views, of which the panel turns the chosen one. The
// host's window for them covers the picture; m_pane.ui has it while it is open.
class PaneFisheye : public PanePart {
public:
    PaneFisheye(PlayPane& pane, PaneHover& hover);

private:
    using Mount = domeview::MountType::Type;
    struct Device {       // how the camera hangs, as its device keeps it
        std::mutex order; // nothing is written beside something else
        std::atomic<Mount> mount{domeview::MountType::Ceiling};
    };

    void SetPTZControlWnd(CPTZControlWnd* panel) override;
    bool Act(int entry, int, unsigned) override;
    void MenuOpens(const kest7310::ICamera&) override;
    void PreviewStops() override;
    void PreviewEnded(const kest7310::ICamera*) override { PreviewStops(); }
    void Close() override { CloseViews(); }

    void Ask(const kest7310::ICamera& camera);
    bool IsCycling() const; // cameras take turns, by this window or its host
    void Open();
    void TellMissing(); // the window may be gone afterwards
    void ConnectViews();
    void MakeModes();
    domeview::FisheyeStateInfo NameViews() const;
    void KeepAndClose(); // the window may be gone afterwards
    void CloseViews();
    void ChooseMode();
    void WriteMount(Mount mount);

    void Move(int command, int speed); // until Stop
    void Scan(int speed);
    void ShowInPanel();

    PaneHover& m_hover;
    QPointer<CPTZControlWnd> m_panel;
    std::unique_ptr<QObject> m_panelLink; // hears it
    QTimer m_repeat;
    int m_command = 0, m_speed = 0;
    kest7310::ICamera* m_camera = nullptr; // that was unfolded last; it lives as long as the host
    bool m_isOffered = false;              // of the camera that plays, as the next
    std::shared_ptr<Device> m_device;
};
