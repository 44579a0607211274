#include "ui/LiveView/Pane/PaneMedia.h"
#include "KestGUIToolkit/PrintCaptureDialog.h"
#include "Panelstore/SendEmailDlg.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "ui/LiveView/CustomCaptureDialog.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QFileInfo>

using KestPlayWindow::MediaFiler;
using KestPlayWindow::Right;

// Its window goes on, unlike with OpenDialog: the user may take more pictures, and look at the camera while writing.
static void OpenBeside(QDialog* dialog)
{
    dialog->show();
    dialog->raise();
    dialog->activateWindow();
}

static QString ToText(const QDateTime& taken) { return KestPlayWindow::DateText(taken.toSecsSinceEpoch()); }

bool PaneMedia::Act(int entry, const EntryDetails&)
{
    PreviewController& preview = *m_pane.ui.source;
    switch (entry) {
    case CLiveViewMenuMgr::Screenshot: preview.CaptureToFile(); return true;
    case CLiveViewMenuMgr::CustomCapture: preview.Capture(WhenWritten(&PaneMedia::Name)); return true;
    case CLiveViewMenuMgr::PrintSnapshot: preview.CaptureToFile(WhenWritten(&PaneMedia::Print)); return true;
    case CLiveViewMenuMgr::SendCaptureFileEmail: preview.CaptureToFile(WhenWritten(&PaneMedia::Mail)); return true;
    case CLiveViewMenuMgr::StartRecording:
    case CLiveViewMenuMgr::RecordSound: preview.SwitchRecord(); return true;
    case CLiveViewMenuMgr::AudioOn:
        if (preview.IsSoundOpen()) preview.CloseSound();
        else preview.OpenSound();
        return true;
    default: return false;
    }
}

KestPlayWindow::PictureWritten PaneMedia::WhenWritten(Show show, const QDateTime& taken)
{
    return [=, window = QPointer<QFrame>(m_pane.Frame())](const Picture& picture) {
        auto* const filer = Fundo::CSingleton<MediaFiler>::Instance();
        const bool isFiled = show != &PaneMedia::Name;
        const auto open = [=] {
            if (window && window->isVisible()) (this->*show)(picture, taken);
            else if (!isFiled) filer->FilePicture(picture); // nobody names it
        };
        if (isFiled) KestPlayWindow::CallOnGui(open);
        else filer->FilePictureUnless(picture, open);
    };
}

void PaneMedia::TakePast(int entry)
{
    using Past = KestPlayWindow::PlaybackMenuParam;
    const bool isMailed = entry == Past::SendCaptureFileEmail;
    if (isMailed && !KestPlayWindow::HasRight({}, Right::Mail, m_pane.Frame())) return; // nobody needs the picture
    auto& player = m_pane.ui.playback->GetPlayer();
    const QDateTime taken = QDateTime::fromSecsSinceEpoch(player.GetOSDTime());
    if (entry == Past::CustomCapture) player.TakePicture(WhenWritten(&PaneMedia::Name, taken));
    else player.Capture(WhenWritten(isMailed ? &PaneMedia::Mail : &PaneMedia::Print, taken));
}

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
    if (m_naming) m_naming->Leave();
    if (m_printing) m_printing->hide();
    for (auto* mail : m_pane.Frame()->findChildren<Panelstore::CSendEmailDlg*>()) mail->hide();
    return false;
}

void PaneMedia::Name(const Picture& picture, const QDateTime&)
{
    if (!m_naming) {
        m_naming = new KestPlayWindow::CCustomCaptureDialog(m_pane.Frame());
        m_naming->SetTitle(CLiveViewController::tr("CustomImageName"));
    }
    m_naming->SetCaptureInfo(picture);
    if (m_pane.showsPast) m_naming->SetPlayback(m_pane.ui.playback->GetPlayer().GetPlayback());
    OpenBeside(m_naming);
}

void PaneMedia::Print(const Picture& picture, const QDateTime& taken)
{
    if (!m_printing) {
        m_printing = new KestGUIToolkit::CPrintCaptureDialog(m_pane.Frame());
        m_printing->setStyleSheet(KestPlayWindow::VideoSheet());
        quorvex::SizeRoom(m_printing);
    }
    m_printing->SetName(KestPlayWindow::PlainText(picture.media.name));
    m_printing->SetPixmapPath(QString::fromStdString(picture.path));
    m_printing->SetTime(ToText(taken));
    m_printing->LoadPrint();
    m_printing->setProperty("shownPicture", QString::fromStdString(picture.path)); // needs no message
    OpenBeside(m_printing);
}

void PaneMedia::Mail(const Picture& picture, const QDateTime& taken)
{
    const int limit = 5; // MB
    if (!KestPlayWindow::HasRight({}, Right::Mail, m_pane.Frame())) return;
    const QString file = QString::fromStdString(picture.path);
    if (QFileInfo(file).size() > limit << 20)
        return KestPlayWindow::ShowInfo(
            m_pane.Frame(), CLiveViewController::tr("TheFilesSizeCantBeLargerThan%1M").arg(limit));
    const QString camera = QString::fromStdString(picture.media.name), time = ToText(taken);
    const QString subject =
        CLiveViewController::tr("SendCaptureFileEmail") + ": " + KestPlayWindow::PlainText(camera) + ", " + time;
    const QString body =
        CLiveViewController::tr("CameraName") + ' ' + camera + '\n' + CLiveViewController::tr("Created") + ' ' + time;
    for (auto* before : m_pane.Frame()->findChildren<Panelstore::CSendEmailDlg*>())
        if (!before->isVisible()) delete before; // else somebody still writes it
    auto* mail = new Panelstore::CSendEmailDlg(m_pane.Frame(), {file}, subject, body);
    mail->setStyleSheet(KestPlayWindow::VideoSheet());
    quorvex::SizeRoom(mail);
    mail->SetPicPath(file);
    mail->setProperty("shownPicture", file);
    OpenBeside(mail);
}
