#include "KestGUIToolkit/WarningDlg.h"
#include <QMessageBox>

int KestGUIToolkit::CWarningDlg::SkipWebMessageInfo(
    const QString& title, const QString& text, QWidget* parent, const QPixmap& picture)
{
    QMessageBox box(QMessageBox::NoIcon, title, text, QMessageBox::Ok, parent);
    if (!picture.isNull()) box.setIconPixmap(picture);
    box.setTextFormat(Qt::RichText);
    box.setTextInteractionFlags(Qt::TextBrowserInteraction);
    return box.exec() == QMessageBox::Ok;
}
