#include "Panelstore/SendEmailDlg.h"
#include "Fundo/Fundo.h"
#include "KestGUIToolkit/Label.h"
#include "KestGUIToolkit/LineEdit.h"
#include "KestGUIToolkit/PushButton.h"
#include "KestGUIToolkit/ToolTip.h"
#include "Livecast/Workers.h"
#include <QApplication>
#include <QFileInfo>
#include <QFormLayout>
#include <QImageReader>
#include <QPlainTextEdit>
#include <QPointer>
#include <QRegularExpression>

namespace Panelstore {

CSendEmailDlg::CSendEmailDlg(QWidget* parent, const QStringList& attachments, const QString& title, const QString& body)
    : CBaseDialogWithBottom(parent), m_receiver(new KestGUIToolkit::CLineEdit(GetSetUpUiWidget())),
      m_subject(new KestGUIToolkit::CLineEdit(title, GetSetUpUiWidget())),
      m_body(new QPlainTextEdit(GetSetUpUiWidget())), m_picture(new QLabel(GetSetUpUiWidget())),
      m_names(new KestGUIToolkit::CLabel(GetSetUpUiWidget()))
{
    SetTitle(tr("MailSnapshot"));
    GetConfirmBtn()->setText(tr("Send"));
    m_receiver->setObjectName("receiver");
    m_body->setTabChangesFocus(true);
    auto* const form = new QFormLayout(GetSetUpUiWidget());
    form->setContentsMargins(16, 16, 16, 16);
    form->setSpacing(12);
    form->addRow(tr("Receiver"), m_receiver);
    form->addRow(tr("Subject"), m_subject);
    form->addRow(tr("Text"), m_body);
    form->addRow(tr("Attachment"), m_names);
    form->addRow(QString(), m_picture);
    setMinimumWidth(480 * GetSizeFactor());
    SetListPicture(attachments);
    SetDefultContent(body);
}

void CSendEmailDlg::SetListPicture(const QStringList& attachments)
{
    m_attachments = attachments;
    QStringList names;
    for (const QString& path : attachments) names += QFileInfo(path).fileName();
    m_names->setText(names.join(", "));
    m_receiver->setFocus();
}

void CSendEmailDlg::SetDefultContent(const QString& body) { m_body->setPlainText(body); }

void CSendEmailDlg::SetPicPath(const QString& path)
{
    const QSize room = QSize(320, 180) * GetSizeFactor();
    m_picture->setFixedHeight(room.height()); // else the dialog would grow when the picture comes
    Livecast::Workers().start([=, label = QPointer<QLabel>(m_picture)] {
        QImageReader reader(path);
        reader.setScaledSize(reader.size().scaled(room, Qt::KeepAspectRatio));
        const auto show = [=, picture = reader.read()] {
            if (label) label->setPixmap(QPixmap::fromImage(picture));
        };
        QMetaObject::invokeMethod(qApp, show, Qt::QueuedConnection);
    });
}

void CSendEmailDlg::accept()
{
    static const QRegularExpression address("^[^@\\s]+@[^@\\s]+$");
    if (!address.match(m_receiver->text().trimmed()).hasMatch()) {
        m_receiver->setFocus();
        return KestGUIToolkit::CToolTip::ShowText(m_receiver->mapToGlobal(QPoint()), tr("NoMailAddress"), m_receiver);
    }
    FUNDO_LOG(Info, "mail to %s: \"%s\", %d attachments", qUtf8Printable(m_receiver->text().trimmed()),
        qUtf8Printable(m_subject->text()), m_attachments.size());
    CBaseDialogWithBottom::accept();
}

} // namespace Panelstore
