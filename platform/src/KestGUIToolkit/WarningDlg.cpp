#include "KestGUIToolkit/WarningDlg.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "KestGUIToolkit/File.h"
#include <QApplication>
#include <QHBoxLayout>
#include <QLabel>
#include <QPointer>
#include <QPushButton>
#include <algorithm>

using namespace KestGUIToolkit;

namespace {
struct Warning : CBaseDialogWithBottom {
    using CBaseDialogWithBottom::CBaseDialogWithBottom;
    using CBaseDialogWithBottom::GetSizeFactor;
};

// Whose looks a dialog has that comes from no window: the program's sheets belong to its windows.
QWidget* FindWindow()
{
    QWidgetList windows = QApplication::topLevelWidgets();
    windows.prepend(QApplication::activeWindow());
    const auto found = std::find_if(windows.begin(), windows.end(), [](const QWidget* window) {
        return window && window->isVisible() && window->windowType() != Qt::Popup
            && window->windowType() != Qt::ToolTip;
    });
    return found == windows.end() ? nullptr : *found;
}

bool Ask(const QString& title, const QString& text, const QString& button, QWidget* parent, const QPixmap& picture,
    Qt::TextFormat format = Qt::PlainText)
{
    auto& dialog = *new Warning(parent ? parent : FindWindow());
    const QPointer<QDialog> rest(&dialog); // the parent may take it along
    dialog.setStyleSheet(CFile::ReadAll({"VideoClient.qss"}, ":/Kest7310/Qss/Qss/Video.C/"));
    dialog.SetTitle(title.isEmpty() ? QApplication::applicationDisplayName() : title);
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
    message->setWordWrap(true);
    message->setMinimumWidth(288 * dialog.GetSizeFactor());
    message->setOpenExternalLinks(true);
    row->addWidget(message, 1);
    for (QLayout* layout : dialog.findChildren<QLayout*>()) {
        layout->setContentsMargins(layout->contentsMargins() * dialog.GetSizeFactor());
        layout->setSpacing(layout->spacing() * dialog.GetSizeFactor());
    }
    dialog.GetCancelBtn()->hide();
    if (!button.isEmpty()) dialog.GetConfirmBtn()->setText(button);
    const bool isConfirmed = dialog.exec() == QDialog::Accepted;
    delete rest;
    return isConfirmed;
}
}

int KestGUIToolkit::CWarningDlg::ConfirmMessageInfo(
    const QString& title, const QString& text, const QString& button, QWidget* parent, const QPixmap& picture)
{
    return Ask(title, text, button, parent, picture);
}

void KestGUIToolkit::CWarningDlg::ShowMessageInfo(const QString& title, const QString& text, QWidget* parent)
{
    Ask(title, text, {}, parent, {});
}

int KestGUIToolkit::CWarningDlg::SkipWebMessageInfo(
    const QString& title, const QString& text, QWidget* parent, const QPixmap& picture)
{
    return Ask(title, text, {}, parent, picture, Qt::RichText);
}
