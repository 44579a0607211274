/*
 * Shows modal messages and questions and turns the user's answer into 1 or 0. Each dialog lives on
 * the stack and blocks its caller until it is closed.
 */
#include "KestGUIToolkit/WarningDlg.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "KestGUIToolkit/File.h"
#include <QHBoxLayout>
#include <QLabel>
#include <QMessageBox>
#include <QPushButton>

using namespace KestGUIToolkit;

int KestGUIToolkit::CWarningDlg::CheckMessageInfo(
    const QString& title, const QString& text, QWidget* parent, const QPixmap& picture)
{
    CBaseDialogWithBottom dialog(parent);
    dialog.setStyleSheet(CFile::ReadAll({"VideoClient.qss"}, ":/Kest7310/Qss/Qss/Video.C/"));
    dialog.SetTitle(title);
    // The row goes into the dialog's content widget, and the dialog owns the labels, so they go
    // with it on return.
    auto* const row = new QHBoxLayout(dialog.GetSetUpUiWidget());
    row->setContentsMargins(16, 16, 16, 24);
    row->setSpacing(16);
    auto* const icon = new QLabel(&dialog);
    icon->setPixmap(picture);
    // A hidden icon takes no room in the row, so the text starts at the left.
    icon->setVisible(!picture.isNull());
    row->addWidget(icon);
    row->addWidget(new QLabel(text, &dialog), 1);
    return dialog.exec() == QDialog::Accepted;
}

void KestGUIToolkit::CWarningDlg::ShowMessageInfo(const QString& title, const QString& text, QWidget* parent)
{
    QMessageBox(QMessageBox::NoIcon, title, text, QMessageBox::Ok, parent).exec();
}

int KestGUIToolkit::CWarningDlg::SkipWebMessageInfo(
    const QString& title, const QString& text, QWidget* parent, const QPixmap& picture)
{
    QMessageBox box(QMessageBox::NoIcon, title, text, QMessageBox::Ok, parent);
    if (!picture.isNull()) box.setIconPixmap(picture);
    box.setTextFormat(Qt::RichText);
    // This lets the user follow the links by mouse or keyboard.
    box.setTextInteractionFlags(Qt::TextBrowserInteraction);
    // With Ok as the only button, Qt lets Escape stand for it, so closing the box that way gives 1
    // as well.
    return box.exec() == QMessageBox::Ok;
}
