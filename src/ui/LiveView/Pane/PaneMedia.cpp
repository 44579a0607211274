#include "ui/LiveView/Pane/PaneMedia.h"
#include "KestGUIToolkit/PrintCaptureDialog.h"
#include "Panelstore/SendEmailDlg.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/VideoSheet.h"
#include "ui/LiveView/CustomCaptureDialog.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include <QFileInfo>

namespace OperationLogStruct = kest7310::OperationLogStruct;
using KestPlayWindow::MediaFiler;
using KestPlayWindow::MediaOwner;
using KestPlayWindow::Right;

static void Open(QDialog* dialog)
{
    dialog->show();
    dialog->raise();
    dialog->activateWindow();
}

static QString ToText(const QDateTime& taken) { return taken.toString("yyyy-MM-dd hh:mm:ss"); }

bool PaneMedia::Act(int entry, int, unsigned)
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

CLiveViewController::Written PaneMedia::WhenWritten(Show show)
{
    return [=, taken = QDateTime::currentDateTime(), window = QPointer<QFrame>(m_pane.Frame())](
               const MediaOwner& media, const std::string& path) {
        auto* const filer = Fundo::CSingleton<MediaFiler>::Instance();
        const bool isFiled = show != &PaneMedia::Name;
        const auto open = [=] {
            if (window && window->isVisible()) (this->*show)({media, path, taken});
            else if (!isFiled) filer->FilePicture(media, path, OperationLogStruct::Capture, nullptr); // nobody names it
        };
        if (isFiled) KestPlayWindow::CallOnGui(open);
        else filer->FilePictureUnless(media, path, OperationLogStruct::Capture, open);
    };
}

void PaneMedia::TakePast(int entry)
{
    using Past = KestPlayWindow::PlaybackMenuParam;
    auto& player = m_pane.ui.playback->GetPlayer();
    // Asked first: it may play on while the file is written.
    const QDateTime taken = QDateTime::fromSecsSinceEpoch(player.GetOSDTime());
    if (entry == Past::CustomCapture) {
        const std::string path = player.TakePicture();
        if (!path.empty())
            OpenNaming({MediaOwner(*player.GetElement()), path, taken}, OperationLogStruct::PlaybackCapture);
        return;
    }
    const Show show = entry == Past::PrintSnapshot ? &PaneMedia::Print : &PaneMedia::Mail;
    if (player.Capture()) (this->*show)({MediaOwner(*player.GetElement()), player.GetLastSnapshotPath(), taken});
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
    if (m_mailing) m_mailing->hide();
    return false;
}

void PaneMedia::OpenNaming(const Picture& picture, OperationLogStruct::LogType log)
{
    if (!m_naming) {
        m_naming = new KestPlayWindow::CCustomCaptureDialog(m_pane.Frame());
        m_naming->SetTitle(CLiveViewController::tr("CustomImageName"));
    }
    m_naming->SetCaptureInfo(picture.owner, picture.path, log);
    Open(m_naming);
}

void PaneMedia::Print(const Picture& picture)
{
    if (!m_printing) {
        m_printing = new KestGUIToolkit::CPrintCaptureDialog(m_pane.Frame());
        m_printing->setStyleSheet(KestPlayWindow::VideoSheet());
    }
    m_printing->SetName(KestPlayWindow::plainText(picture.owner.name));
    m_printing->SetPixmapPath(QString::fromStdString(picture.path));
    m_printing->SetTime(ToText(picture.taken));
    m_printing->LoadPrint();
    Open(m_printing);
}

void PaneMedia::Mail(const Picture& picture)
{
    const int limit = 5; // MB
    if (!KestPlayWindow::HasRight({}, Right::Mail, m_pane.Frame())) return;
    const QString file = QString::fromStdString(picture.path);
    if (QFileInfo(file).size() > limit << 20)
        return KestPlayWindow::showInfo(
            m_pane.Frame(), CLiveViewController::tr("TheFilesSizeCantBeLargerThan%1M").arg(limit));
    const QString body = CLiveViewController::tr("CameraName") + ' ' + QString::fromStdString(picture.owner.name) + '\n'
        + CLiveViewController::tr("Created") + ' ' + ToText(picture.taken);
    if (!m_mailing) {
        m_mailing = new Panelstore::CSendEmailDlg(
            m_pane.Frame(), {file}, CLiveViewController::tr("SendCaptureFileEmail"), body);
        m_mailing->setStyleSheet(KestPlayWindow::VideoSheet());
    }
    m_mailing->SetListPicture({file});
    m_mailing->SetDefultContent(body);
    m_mailing->SetPicPath(file);
    Open(m_mailing);
}
