/*
 * Brings a finished capture into a dialog where it is named, printed or mailed, without holding up
 * the window it came from. WhenWritten makes the callback that goes along with a capture; once the
 * picture is there, it runs Name, Print or Mail. TakePast feeds recorded pictures into the same
 * path, from a menu that Offer connects. The dialogs for naming and printing are made once and
 * filled anew, while each mail gets a dialog of its own, so a draft that is still open is kept.
 */
#include "ui/LiveView/PictureDialogs.h"
#include "KestGUIToolkit/PrintCaptureDialog.h"
#include "Panelstore/SendEmailDlg.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/VideoSheet.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/CustomCaptureDialog.h"
#include "ui/Playback/InstantPlaybackDisplayWnd.h"
#include "ui/Playback/PlaybackMenuManager.h"
#include <QFileInfo>

namespace KestPlayWindow {

// show() returns at once, where exec() would block. Raising and activating matter when a reused
// dialog is already open behind another window.
static void OpenBeside(QDialog* dialog)
{
    dialog->show();
    dialog->raise();
    dialog->activateWindow();
}

static QString ToText(const QDateTime& taken) { return DateText(taken.toSecsSinceEpoch()); }

// The window is held by a QPointer and looked at before this is touched, but this itself is a
// plain pointer: the object must live as long as its window can be visible.
PictureWritten PictureDialogs::WhenWritten(Show show, const QDateTime& taken)
{
    return [=, window = m_window](const PictureJob& picture) {
        auto* const filer = Fundo::CSingleton<MediaFiler>::Instance();
        // Print and Mail get a picture that needs no more filing. For Name it is still open, so if
        // the window has gone by then, the picture is filed here without a name.
        const bool isFiled = show != &PictureDialogs::Name;
        const auto open = [=] {
            if (window && window->isVisible()) (this->*show)(picture, taken);
            else if (!isFiled) filer->FilePicture(picture); // nobody names it
        };
        if (isFiled) CallOnGui(open);
        else filer->FilePictureUnless(picture, open);
    };
}

void PictureDialogs::Offer(CInstantPlaybackDisplayWnd& past)
{
    // Has no other owner: the lambdas of the two connections share it, and it goes when both are
    // gone.
    const auto dialogs = std::make_shared<PictureDialogs>(&past);
    QObject::connect(&past, &QObject::destroyed, [dialogs] {}); // a picture may come when there is another menu
    QObject::connect(past.GetPlayWndMenu(), &CPlaybackMenuManager::SignalPlaybackMenuTriggered, &past,
        [&past, dialogs](const PlaybackMenuParam& choice) {
            if (!past.GetPlayer().IsAudioElement()) dialogs->TakePast(choice.action, past.GetPlayer());
        });
}

void PictureDialogs::TakePast(int entry, CInstantPlaybackController& player)
{
    using Past = PlaybackMenuParam;
    const bool isMailed = entry == Past::SendCaptureFileEmail;
    if (!isMailed && entry != Past::CustomCapture && entry != Past::PrintSnapshot) return;
    if (isMailed && !HasRight({}, Right::Mail, m_window)) return; // nobody needs the picture
    // Read before the capture starts, since playback may have moved on by the time the picture is
    // written.
    const QDateTime taken = QDateTime::fromSecsSinceEpoch(player.GetOSDTime());
    m_past = player.GetPlayback();
    if (entry == Past::CustomCapture) player.TakePicture(WhenWritten(&PictureDialogs::Name, taken));
    else player.Capture(WhenWritten(isMailed ? &PictureDialogs::Mail : &PictureDialogs::Print, taken));
}

void PictureDialogs::Name(const PictureJob& picture, const QDateTime&)
{
    if (!m_naming) {
        m_naming = new CCustomCaptureDialog(m_window);
        m_naming->SetTitle(CLiveViewController::tr("CustomImageName"));
    }
    m_naming->SetCaptureInfo(picture);
    // Null unless TakePast has set it, so for a live picture no playback is told.
    m_naming->SetPlayback(m_past);
    OpenBeside(m_naming);
}

void PictureDialogs::Print(const PictureJob& picture, const QDateTime& taken)
{
    if (!m_printing) {
        m_printing = new KestGUIToolkit::CPrintCaptureDialog(m_window);
        m_printing->setStyleSheet(VideoSheet());
        quorvex::SizeRoom(m_printing);
    }
    // A second picture takes the place of the first in the same dialog, so everything is set again
    // before LoadPrint.
    m_printing->SetName(PlainText(picture.media.name));
    m_printing->SetPixmapPath(QString::fromStdString(picture.path));
    m_printing->SetTime(ToText(taken));
    m_printing->LoadPrint();
    m_printing->setProperty("shownPicture", QString::fromStdString(picture.path)); // needs no message
    OpenBeside(m_printing);
}

void PictureDialogs::Mail(const PictureJob& picture, const QDateTime& taken)
{
    const int limit = 5; // MB
    // Asked here too, as Mail can be reached without TakePast, and the right may have gone while
    // the picture was written.
    if (!HasRight({}, Right::Mail, m_window)) return;
    const QString file = QString::fromStdString(picture.path);
    // The shift binds before the comparison: 5 << 20 is 5,242,880 bytes, and a file of exactly
    // that size still passes.
    if (QFileInfo(file).size() > limit << 20)
        return ShowInfo(m_window, CLiveViewController::tr("TheFilesSizeCantBeLargerThan%1M").arg(limit));
    const QString camera = QString::fromStdString(picture.media.name), time = ToText(taken);
    const QString subject = CLiveViewController::tr("SendCaptureFileEmail") + ": " + PlainText(camera) + ", " + time;
    const QString body =
        CLiveViewController::tr("CameraName") + ' ' + camera + '\n' + CLiveViewController::tr("Created") + ' ' + time;
    // Without this, mails that were closed would gather as children of the window. findChildren
    // returns a list of its own, so deleting inside the loop doesn't disturb it.
    for (auto* before : m_window->findChildren<Panelstore::CSendEmailDlg*>())
        if (!before->isVisible()) delete before; // else somebody still writes it
    auto* mail = new Panelstore::CSendEmailDlg(m_window, {file}, subject, body);
    mail->setStyleSheet(VideoSheet());
    quorvex::SizeRoom(mail);
    mail->SetPicPath(file);
    mail->setProperty("shownPicture", file);
    OpenBeside(mail);
}

// Hides and doesn't delete, so the dialogs can be used again. Mails are in no field and have to be
// looked up among the children.
void PictureDialogs::Leave()
{
    if (m_naming) m_naming->Leave();
    if (m_printing) m_printing->hide();
    for (auto* mail : m_window->findChildren<Panelstore::CSendEmailDlg*>()) mail->hide();
}

} // namespace KestPlayWindow
