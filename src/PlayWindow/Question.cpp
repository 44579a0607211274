#include "PlayWindow/Question.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include <QLabel>
#include <QPointer>
#include <QPushButton>
#include <QVBoxLayout>

question::Answer question::Ask(
    QWidget* window, const QString& title, const QString& text, const QString& yes, const QString& instead)
{
    auto& dialog = *new KestGUIToolkit::CBaseDialogWithBottom(window);
    const QPointer<QDialog> rest(&dialog); // the window may take it along
    dialog.setStyleSheet(KestPlayWindow::VideoSheet());
    dialog.SetTitle(title);
    auto* form = new QVBoxLayout(dialog.GetSetUpUiWidget());
    form->setContentsMargins(16, 16, 16, 24);
    auto* label = new QLabel(text, &dialog);
    label->setTextFormat(Qt::PlainText); // names come from devices, too
    label->setWordWrap(true);
    label->setMinimumWidth(288 * quorvex::SizeFactor());
    form->addWidget(label);
    quorvex::SizeRoom(dialog.GetSetUpUiWidget());

    Answer answer = No;
    dialog.GetConfirmBtn()->setText(yes);
    if (!instead.isEmpty()) {
        dialog.GetCancelBtn()->setText(instead);
        QObject::connect(dialog.GetCancelBtn(), &QPushButton::clicked, &dialog, [&] { answer = Instead; });
    }
    if (dialog.exec() == QDialog::Accepted) answer = Yes;
    delete rest;
    return answer;
}
