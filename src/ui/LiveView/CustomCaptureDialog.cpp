/*
 * Keeps a picture until it is saved under a typed name, deleted, or filed under the name it has. A
 * filled m_path means that this is still open, and each way out empties it first, so that no
 * second one acts on the same picture. To save, accept checks the name, renames and files the
 * picture in the background, and OnRenamed then closes the dialog or hands the path back for
 * another try.
 */
#include "ui/LiveView/CustomCaptureDialog.h"
#include "Device/Errors.h"
#include "KestGUIToolkit/PushButton.h"
#include "KestGUIToolkit/RegExpValidator.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/Hints.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "Rewindo/Playback.h"
#include "ui_CustomCaptureDialog.h"
#include <QFileInfo>
#include <QImageReader>
#include <QKeyEvent>

namespace KestPlayWindow {

static const int longest = 64; // bytes, and so characters

namespace {
struct NameValidator : KestGUIToolkit::CRegExpValidator {
    using CRegExpValidator::CRegExpValidator;
    State validate(QString& text, int& cursor) const override // a name must not lead to another folder
    {
        return text.contains('/') || text.contains('\\') ? Invalid : CRegExpValidator::validate(text, cursor);
    }
};
}

CCustomCaptureDialog::CCustomCaptureDialog(QWidget* parent)
    : CBaseDialogWithBottom(parent), m_ui(std::make_unique<Ui_CCustomCaptureDialog>())
{
    setStyleSheet(VideoSheet());
    m_ui->setupUi(GetSetUpUiWidget());
    quorvex::SizeRoom(this);
    GetConfirmBtn()->setText(tr("Save"));
    m_ui->m_pEditName->setValidator(new NameValidator(longest, this));
    m_ui->m_pLabelPic->setFixedSize(QSize(416, 234) * quorvex::SizeFactor()); // of most pictures' shape
    m_layout->setSizeConstraint(QLayout::SetFixedSize);
}

CCustomCaptureDialog::~CCustomCaptureDialog() { FilePicture(); }

void CCustomCaptureDialog::SetCaptureInfo(const PictureJob& picture)
{
    // The picture before must be filed first, as FilePicture reads m_picture, which the next line
    // overwrites.
    FilePicture();
    m_picture = picture;
    // The player belongs to the picture before, so SetPlayback has to be called after this method,
    // not ahead of it.
    m_playback = nullptr;
    m_path = QString::fromStdString(picture.path);
    // The dialog may still be disabled by accept, if the picture before is just being renamed.
    setEnabled(true);
    m_ui->m_pEditName->setText(QFileInfo(m_path).completeBaseName());
    m_ui->m_pEditName->selectAll();
    m_ui->m_pEditName->setFocus();
    m_ui->m_pLabelPic->clear();
    InBackground(
        this,
        [path = m_path, room = m_ui->m_pLabelPic->size()] {
            return QImageReader(path).read().scaled(room, Qt::KeepAspectRatio, Qt::SmoothTransformation);
        },
        [this, path = m_path](const QImage& picture) {
            // By now another picture may have come, or this one may have been saved or deleted;
            // its image must not appear then.
            if (path == m_path) m_ui->m_pLabelPic->setPixmap(QPixmap::fromImage(picture));
        });
}

QString CCustomCaptureDialog::GetName() const { return m_ui->m_pEditName->text().trimmed(); }
void CCustomCaptureDialog::SetName(const QString& name) { m_ui->m_pEditName->setText(name); }

void CCustomCaptureDialog::FilePicture()
{
    if (!std::exchange(m_path, {}).isEmpty()) Fundo::CSingleton<MediaFiler>::Instance()->FilePicture(m_picture);
}

void CCustomCaptureDialog::Leave()
{
    FilePicture();
    hide();
}

void CCustomCaptureDialog::keyPressEvent(QKeyEvent* event)
{
    switch (event->key()) { // of remote controls, too
    case Qt::Key_Select: return accept();
    case Qt::Key_Exit: return reject();
    default: CBaseDialogWithBottom::keyPressEvent(event);
    }
}

void CCustomCaptureDialog::reject()
{
    // Once m_path is empty there is nothing to delete: a picture that is being renamed stays, and
    // the destructor won't file one that was deleted here.
    if (!m_path.isEmpty()) InBackground([path = std::exchange(m_path, {})] { QFile::remove(path); });
    CBaseDialogWithBottom::reject();
}

QString CCustomCaptureDialog::FileName() const
{
    QString name = GetName();
    const QString ending = '.' + QFileInfo(m_path).suffix();
    // The length is taken as typed, before the ending is chopped. With ".jpg", 65 bytes are
    // refused, while 62 pass and CutName gets a limit of 60, which leaves room for the ending.
    // "a.jpg" becomes "a" and then "a.jpg" again, not "a.jpg.jpg", and ".jpg" alone counts as
    // empty.
    const bool isTooLong = name.toUtf8().size() > longest;
    if (name.endsWith(ending)) name.chop(ending.size());
    const QString start = isTooLong ? QString() : CutName(name, longest - ending.size());
    if (name.isEmpty()) Refuse(m_ui->m_pEditName, tr("TheInputCannotBeEmpty"));
    else if (start.isEmpty()) Refuse(m_ui->m_pEditName, tr("NoMoreThan%1CharactersCanBeInput").arg(longest));
    // The field's validator has the last word, so a text with a slash in it yields no name even if
    // its length is right.
    return start.isEmpty() || !m_ui->m_pEditName->hasAcceptableInput() ? QString() : start + ending;
}

void CCustomCaptureDialog::accept()
{
    const QString name = m_path.isEmpty() ? QString() : FileName();
    if (name.isEmpty()) return;
    setEnabled(false); // while the disk takes its time
    // From here on the job below owns the picture: with m_path empty, Leave, reject or a new
    // picture can neither file nor delete it while it is being renamed.
    const QString path = std::exchange(m_path, {}), named = QFileInfo(path).path() + '/' + name;
    // The job works on copies, since the dialog may be deleted or given another picture before it
    // ends; the QPointer tells whether it still exists.
    InBackground([=, dialog = QPointer<CCustomCaptureDialog>(this), picture = m_picture] {
        auto* const filer = Fundo::CSingleton<MediaFiler>::Instance();
        // A name left as it was needs no renaming, and would otherwise be found to exist already.
        const bool isDone = path == named || RenameFile(path, named);
        const QString problem = isDone ? QString()
            : QFile::exists(named)
            ? tr("TheImageFileAlreadyExistsPleaseEditTheName")
            : Panelstore::CErrorInfoMgr::GetErrorInfoByCode(device::fileNotWritten.module, device::fileNotWritten.code);
        const auto answer = [=] {
            const bool isWaiting = dialog && dialog->isVisible() && dialog->m_path.isEmpty(); // no other picture came
            // If nobody waits for the answer any more, a picture that couldn't be renamed is filed
            // under its old name, or it would be lost to the rest of the program.
            if (isWaiting) dialog->OnRenamed(isDone ? named : path, problem);
            else if (!isDone) filer->FilePicture(picture);
        };
        if (!isDone) return filer->FilePictureUnless(picture, answer);
        PictureJob renamed = picture;
        renamed.path = named.toStdString();
        filer->FilePicture(renamed);
        CallOnGui(answer);
    });
}

void CCustomCaptureDialog::OnRenamed(const QString& path, const QString& problem)
{
    setEnabled(true);
    if (problem.isEmpty()) {
        // This must come before m_picture.path changes, as the old path shows whether the player's
        // last snapshot is still this picture; a later one keeps its own path.
        if (m_playback && m_playback->GetLastSnapshotPath() == m_picture.path)
            m_playback->SetLastSnapshotPath(path.toStdString());
        m_picture.path = path.toStdString();
        return CBaseDialogWithBottom::accept();
    }
    // The picture is open again, so the user can try another name, delete it or leave. After
    // success m_path stays empty, as the job has filed the picture.
    m_path = path;
    Refuse(m_ui->m_pEditName, problem);
}

} // namespace KestPlayWindow
