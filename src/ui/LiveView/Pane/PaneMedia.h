#pragma once
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PlayPane.h"
#include <QDateTime>

namespace KestGUIToolkit {
class CPrintCaptureDialog;
}
namespace KestPlayWindow {
class CCustomCaptureDialog;
}

class PaneMedia : public PanePart { // snapshots, records and sound of the live picture; what becomes of snapshots
public:
    using PanePart::PanePart;
    bool Act(int entry, const EntryDetails&) override;
    void TakePast(int entry); // of the playback menu: a picture that is printed, mailed or named
    // The sound of what is shown, live or recorded.
    bool OpenSound();
    void CloseSound();
    bool IsSoundOpen() const;

private:
    using Picture = KestPlayWindow::PictureJob;
    using Show = void (PaneMedia::*)(const Picture& picture, const QDateTime& taken);

    bool Event(QEvent* event) override;
    void PreviewStops() override { m_isHeardAgain = false; }
    unsigned GetUses() const override { return m_pane.ui.source->IsLocalRecording() ? Recording : Unused; }
    // Calls show once the picture is complete, unless the window has been closed.
    KestPlayWindow::PictureWritten WhenWritten(Show show, const QDateTime& taken = QDateTime::currentDateTime());
    void Name(const Picture& picture, const QDateTime&);
    void Print(const Picture& picture, const QDateTime& taken);
    void Mail(const Picture& picture, const QDateTime& taken);

    // Made when they are first needed; children of the window.
    KestPlayWindow::CCustomCaptureDialog* m_naming = nullptr;
    KestGUIToolkit::CPrintCaptureDialog* m_printing = nullptr;

    bool m_isHeardAgain = false; // when the window is seen again
};
