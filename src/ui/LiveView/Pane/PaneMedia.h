#pragma once
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include "ui/LiveView/PictureDialogs.h"

class PaneMedia : public PanePart { // snapshots, records and sound of the live picture; what becomes of snapshots
public:
    using PanePart::PanePart;
    bool Act(int entry, const EntryDetails&) override;
    void TakePast(int entry); // of the playback menu: a picture that is printed, mailed or named

private:
    bool Event(QEvent* event) override;
    void PreviewStops() override { m_isHeardAgain = false; }
    unsigned GetUses() const override { return m_pane.ui.source->IsLocalRecording() ? Recording : Unused; }

    KestPlayWindow::PictureDialogs m_dialogs{m_pane.Frame()};
    bool m_isHeardAgain = false; // when the window is seen again
};
