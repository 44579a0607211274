#include "PlayWindow/Question.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "KestGUIToolkit/File.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include <QLabel>
#include <QPointer>
#include <QPushButton>
#include <QRegularExpression>
#include <QVBoxLayout>
#include <cmath>

namespace {
struct QuestionDialog : KestGUIToolkit::CBaseDialogWithBottom {
    QuestionDialog(QWidget* parent, const std::function<bool()>& hasWayBack)
        : CBaseDialogWithBottom(parent), m_hasWayBack(hasWayBack)
    {
    }
    void reject() override // by Escape, the cross or the window manager
    {
        if (m_hasWayBack()) CBaseDialogWithBottom::reject();
    }
    const std::function<bool()> m_hasWayBack;
};
}

// Names may have no spaces: a line ends within a long one, rather than behind the edge of the screen.
static QString Breakable(QString text) { return text.replace(QRegularExpression("((?:(?!\\s)\\X){30})"), "\\1\u200B"); }

// As narrow as its lines allow: no word stands alone in the last one. Many lines are wide, to stay on the screen.
static void FitWidth(QLabel* label)
{
    const int factor = quorvex::SizeFactor(), step = 8 * factor;
    label->ensurePolished();
    const int longestWord = label->minimumSizeHint().width(), least = qMax(288 * factor, longestWord);
    int width = qMax(432 * factor, longestWord);
    int height = label->heightForWidth(width);
    for (; 2 * height > width; height = label->heightForWidth(width)) // thousands of letters need long to be laid out
        width = qMax(width + step, int(std::sqrt(2.0 * width * height)));
    while (width - step >= least && label->heightForWidth(width - step) == height) width -= step;
    label->setMinimumSize(width, height); // Qt cuts what is higher than two thirds of the screen
}

static void FitWidth(QPushButton* button) // the sheets have one for all
{
    button->ensurePolished();
    const int width = button->fontMetrics().horizontalAdvance(button->text()) + 32 * quorvex::SizeFactor();
    if (width > button->minimumWidth()) button->setStyleSheet(QString("min-width: %1px; max-width: %1px;").arg(width));
}

question::Answer question::Ask(QWidget* window, const QString& title, const QString& text, const QString& yes,
    const QString& instead, const std::function<bool()>& hasWayBack)
{
    auto& dialog = *new QuestionDialog(window, hasWayBack);
    const QPointer<QDialog> rest(&dialog); // the window may take it along
    const QString sheet = KestGUIToolkit::CFile::ReadAll({"Quorvex.qss"}, ":/Quorvex/Qss/QuorixDetectionAlarm/");
    dialog.setStyleSheet(sheet + KestPlayWindow::VideoSheet()); // a host's window may have none
    dialog.SetTitle(title);
    auto* form = new QVBoxLayout(dialog.GetSetUpUiWidget());
    form->setContentsMargins(16, 16, 16, 24);
    auto* label = new QLabel(Breakable(text), &dialog);
    label->setTextFormat(Qt::PlainText); // names come from devices, too
    label->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    label->setWordWrap(true);
    FitWidth(label);
    form->addWidget(label);
    quorvex::SizeRoom(&dialog);

    Answer answer = No;
    if (auto* cross = dialog.findChild<QWidget*>("m_pBtnClose")) cross->setVisible(hasWayBack());
    dialog.GetConfirmBtn()->setText(yes);
    if (!instead.isEmpty()) {
        QPushButton* button = dialog.GetCancelBtn();
        button->setText(instead);
        button->disconnect(&dialog);
        QObject::connect(button, &QPushButton::clicked, &dialog, [&] {
            answer = Instead;
            dialog.done(QDialog::Rejected);
        });
    }
    if (instead.isEmpty() && hasWayBack()) dialog.GetCancelBtn()->setFocus(); // Return loses nothing
    for (QPushButton* button : {dialog.GetConfirmBtn(), dialog.GetCancelBtn()}) FitWidth(button);
    if (dialog.exec() == QDialog::Accepted) answer = Yes;
    delete rest;
    return answer;
}
