#pragma once
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PlayPane.h"

namespace KestGUIToolkit {
class CPrintCaptureDialog;
}
namespace KestPlayWindow {
class CCustomCaptureDialog;
}
namespace Panelstore {
class CSendEmailDlg;
}

class PaneMedia : public PanePart { // snapshots, records and sound of the live picture; what becomes of snapshots
public:
    using PanePart::PanePart;
    bool Act(int entry, int, unsigned) override;
    void TakePast(int entry); // of the playback menu: a picture that is printed, mailed or named
    // Of what is shown, live or recorded.
    bool OpenSound();
    void CloseSound();
    bool IsSoundOpen() const;

private:
    using MediaOwner = KestPlayWindow::MediaOwner;

    bool Event(QEvent* event) override;
    void PreviewStops() override { m_isHeardAgain = false; }
    unsigned GetUses() const override { return m_pane.ui.source->IsLocalRecording() ? Recording : Unused; }
    // Calls show once the picture is complete, unless the window has been closed.
    CLiveViewController::Written WhenWritten(void (PaneMedia::*show)(const MediaOwner& media, const std::string& path));
    void Name(const MediaOwner& media, const std::string& path)
    {
        OpenNaming(media, path, kest7310::OperationLogStruct::Capture);
    }
    void OpenNaming(const MediaOwner& media, const std::string& path, kest7310::OperationLogStruct::LogType log);
    void Print(const MediaOwner& media, const std::string& path);
    void Mail(const MediaOwner& media, const std::string& path);

    // Made when they are first needed; children of the window.
    KestPlayWindow::CCustomCaptureDialog* m_naming = nullptr;
    KestGUIToolkit::CPrintCaptureDialog* m_printing = nullptr;
    Panelstore::CSendEmailDlg* m_mailing = nullptr;

    bool m_isHeardAgain = false; // when the window is seen again
};
