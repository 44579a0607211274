#pragma once
#include "ui/LiveView/Pane/PlayPane.h"
#include "ui/Playback/EagleEyeController.h"
#include <QTimer>

class PaneHover;

// The view in the picture of a panoramic camera: the mouse, fingers and the panel turn it. That of a recorded picture
// is its own window's; only the panel turns it from here.
class PaneEagleEye : public PanePart {
public:
    PaneEagleEye(PlayPane& pane, PaneHover& hover);

private:
    bool Event(QEvent* event) override;
    bool ChildEvent(QObject* child, QEvent* event) override;
    void SetPTZControlWnd(CPTZControlWnd* panel) override;
    bool Act(int entry, const EntryDetails&) override;
    void PreviewStarted(const kest7310::ICamera&) override;
    void PreviewStops() override;
    void PreviewEnded(const kest7310::ICamera*) override { PreviewStops(); }

    const KestPlayWindow::CEagleEyeController::View& GetView() const; // of the picture that is shown
    void Switch(bool on);
    void ShowState();
    bool TakeGesture(QEvent* event);
    void RotateEagleEye(const KestPlayWindow::PanoramaStep& step);
    void ShowFailure(const char* text);
    void OnEagleControl(uint32_t command, int speed); // until something ends it
    void OnEagleEagleAutoScan(int speed);
    void OnEagleControlStop();

    PaneHover& m_hover;
    KestPlayWindow::CEagleEyeController m_view;
    std::unique_ptr<QObject> m_panel; // hears the panel; goes with it
    QTimer m_repeat;
    uint32_t m_command = 0; // repeated while it is held; 0: none
    int m_speed = 0;
    bool m_turnsPast = false;     // the view that it began with
    bool m_isFailureTold = false; // since something last turned it
};
