/*
 * Carries out the menu entries for snapshots, recording and sound of the live picture, and
 * silences the pane while it is hidden. Snapshots to be named, printed or mailed go to m_dialogs,
 * through a callback that the capture gets along.
 */
#include "ui/LiveView/Pane/PaneMedia.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"

using KestPlayWindow::PictureDialogs;

bool PaneMedia::Act(int entry, const EntryDetails&)
{
    PreviewController& preview = *m_pane.ui.source;
    switch (entry) {
    case CLiveViewMenuMgr::Screenshot: preview.CaptureToFile(); return true;
    case CLiveViewMenuMgr::CustomCapture: preview.Capture(m_dialogs.WhenWritten(&PictureDialogs::Name)); return true;
    case CLiveViewMenuMgr::PrintSnapshot:
        preview.CaptureToFile(m_dialogs.WhenWritten(&PictureDialogs::Print));
        return true;
    case CLiveViewMenuMgr::SendCaptureFileEmail:
        preview.CaptureToFile(m_dialogs.WhenWritten(&PictureDialogs::Mail));
        return true;
    case CLiveViewMenuMgr::StartRecording: preview.SwitchRecord(); return true;
    // The entry counts as handled in a pane of any kind, but records only in one for sound.
    case CLiveViewMenuMgr::RecordSound:
        if (m_pane.kind == PaneKind::Sound) preview.SwitchRecord();
        return true;
    case CLiveViewMenuMgr::AudioOn: preview.SwitchSound(); return true;
    default: return false;
    }
}

void PaneMedia::TakePast(int entry) { m_dialogs.TakePast(entry, m_pane.ui.playback->GetPlayer()); }

bool PaneMedia::Event(QEvent* event)
{
    if (event->spontaneous()) return false; // a minimised window goes on as it is
    // The exchange runs on a Show only, so the sound is opened once for each time it was closed by
    // hiding.
    if (event->type() == QEvent::Show && std::exchange(m_isHeardAgain, false)) m_pane.GetSeen().OpenSound();
    if (event->type() != QEvent::Hide) return false;
    // Asked before the sound is closed, or the answer would be lost.
    m_isHeardAgain = m_pane.GetSeen().IsOpenSound();
    if (m_isHeardAgain) m_pane.GetSeen().CloseSound();
    m_dialogs.Leave();
    return false;
}
