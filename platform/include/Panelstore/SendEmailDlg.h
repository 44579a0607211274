// Writes a mail with pictures. The simulated host has no mail server: a mail that could be sent is written to the log.
#pragma once
#include "KestGUIToolkit/BaseDialog.h"
#include <QStringList>

class QLineEdit;
class QPlainTextEdit;

namespace Panelstore {

class CSendEmailDlg : public KestGUIToolkit::CBaseDialogWithBottom {
    Q_OBJECT

public:
    CSendEmailDlg(QWidget* parent, const QStringList& attachments, const QString& title, const QString& body);
    void SetListPicture(const QStringList& attachments);
    void SetDefultContent(const QString& body);
    void SetPicPath(const QString& path); // the picture that the dialog shows
    void accept() override;

private:
    QLineEdit *const m_receiver, *const m_subject;
    QPlainTextEdit* const m_body;
    QLabel *const m_picture, *const m_names;
    QStringList m_attachments;
};

} // namespace Panelstore
