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
    case CLiveViewMenuMgr::StartRecording:
    case CLiveViewMenuMgr::RecordSound: preview.SwitchRecord(); return true;
    case CLiveViewMenuMgr::AudioOn:
        if (preview.IsSoundOpen()) preview.CloseSound();
        else preview.OpenSound();
        return true;
    default: return false;
    }
}

void PaneMedia::TakePast(int entry) { m_dialogs.TakePast(entry, m_pane.ui.playback->GetPlayer()); }

bool PaneMedia::OpenSound()
{
    return m_pane.showsPast ? m_pane.ui.playback->GetPlayer().OpenSound() : m_pane.ui.source->OpenSound();
}

void PaneMedia::CloseSound()
{
    if (m_pane.showsPast) m_pane.ui.playback->GetPlayer().CloseSound();
    else m_pane.ui.source->CloseSound();
}

bool PaneMedia::IsSoundOpen() const
{
    return m_pane.showsPast ? m_pane.ui.playback->GetPlayer().IsOpenSound() : m_pane.ui.source->IsSoundOpen();
}

bool PaneMedia::Event(QEvent* event)
{
    if (event->spontaneous()) return false; // a minimised window goes on as it is
    if (event->type() == QEvent::Show && std::exchange(m_isHeardAgain, false)) OpenSound();
    if (event->type() != QEvent::Hide) return false;
    m_isHeardAgain = IsSoundOpen();
    if (m_isHeardAgain) CloseSound();
    m_dialogs.Leave();
    return false;
}
