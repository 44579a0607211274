#include "ui/PTZ/PanelQuestion.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "ui/PTZ/PanelText.h"
#include <QLabel>
#include <QPointer>
#include <QPushButton>
#include <QVBoxLayout>

ptz::Answer ptz::Ask(
    const QWidget* panel, const QString& title, const QString& question, const char* yes, const char* instead)
{
    auto& dialog = *new KestGUIToolkit::CBaseDialogWithBottom(panel->window()); // never disabled, as the panel is
    const QPointer<QDialog> rest(&dialog);                                      // the window may take it along
    dialog.setStyleSheet(KestPlayWindow::VideoSheet());
    dialog.SetTitle(title);
    auto* form = new QVBoxLayout(dialog.GetSetUpUiWidget());
    form->setContentsMargins(16, 16, 16, 24);
    auto* text = new QLabel(question, &dialog);
    text->setTextFormat(Qt::PlainText); // names come from devices, too
    text->setWordWrap(true);
    text->setMinimumWidth(288 * quorvex::SizeFactor());
    form->addWidget(text);
    quorvex::SizeRoom(dialog.GetSetUpUiWidget());

    Answer answer = No;
    dialog.GetConfirmBtn()->setText(Text(yes));
    if (instead) {
        dialog.GetCancelBtn()->setText(Text(instead));
        QObject::connect(dialog.GetCancelBtn(), &QPushButton::clicked, &dialog, [&] { answer = Instead; });
    }
    if (dialog.exec() == QDialog::Accepted) answer = Yes;
    delete rest;
    return answer;
}
