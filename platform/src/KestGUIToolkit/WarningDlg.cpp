#include "KestGUIToolkit/WarningDlg.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "KestGUIToolkit/File.h"
#include <QApplication>
#include <QHBoxLayout>
#include <QLabel>
#include <QMessageBox>
#include <QPointer>
#include <QPushButton>

using namespace KestGUIToolkit;

// Button: the only one, "" by its usual name; null: yes or no.
static bool Ask(const QString& title, const QString& text, const QString& button, QWidget* parent,
    const QPixmap& picture, Qt::TextFormat format = Qt::PlainText)
{
    auto& dialog = *new CBaseDialogWithBottom(parent);
    const QPointer<QDialog> rest(&dialog); // the parent may take it along
    dialog.setStyleSheet(CFile::ReadAll({"VideoClient.qss"}, ":/Kest7310/Qss/Qss/Video.C/"));
    dialog.SetTitle(title);
    auto* const row = new QHBoxLayout(dialog.GetSetUpUiWidget());
    row->setContentsMargins(16, 16, 16, 24);
    row->setSpacing(16);
    auto* const icon = new QLabel(&dialog);
    icon->setPixmap(picture);
    icon->setVisible(!picture.isNull());
    row->addWidget(icon);
    auto* const message = new QLabel(&dialog);
    message->setTextFormat(format);
    message->setText(text);
    message->setOpenExternalLinks(true);
    row->addWidget(message, 1);
    dialog.GetCancelBtn()->setVisible(button.isNull());
    if (!button.isEmpty()) dialog.GetConfirmBtn()->setText(button);
    const bool isConfirmed = dialog.exec() == QDialog::Accepted;
    delete rest;
    return isConfirmed;
}

int KestGUIToolkit::CWarningDlg::CheckMessageInfo(
    const QString& title, const QString& text, QWidget* parent, const QPixmap& picture)
{
    return Ask(title, text, {}, parent, picture);
}

int KestGUIToolkit::CWarningDlg::ConfirmMessageInfo(
    const QString& title, const QString& text, const QString& button, QWidget* parent, const QPixmap& picture)
{
    return Ask(title, text, button, parent, picture);
}

void KestGUIToolkit::CWarningDlg::ShowMessageInfo(const QString& title, const QString& text, QWidget* parent)
{
    QMessageBox message(QMessageBox::NoIcon, title, {}, QMessageBox::Ok, parent);
    message.setTextFormat(Qt::PlainText);
    message.setText(text);
    message.exec();
}

int KestGUIToolkit::CWarningDlg::SkipWebMessageInfo(
    const QString& title, const QString& text, QWidget* parent, const QPixmap& picture)
{
    return Ask(
        title.isEmpty() ? QApplication::applicationDisplayName() : title, text, "", parent, picture, Qt::RichText);
}
