#include "ClosingQuestion.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "KestGUIToolkit/File.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include <QApplication>
#include <QEvent>
#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>

using Panelstore::CDownloadCentre;

bool ClosingQuestion::eventFilter(QObject* object, QEvent* event)
{
    const bool isSessionEnding = qApp->isSavingSession(); // it closes all windows, and would wait for the answer
    if (event->type() != QEvent::Close || m_isSkipped || isSessionEnding) return false;
    auto* window = static_cast<QWidget*>(object);
    auto* filer = Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance();
    const int recordings = filer->CountRunning(window, false), clips = filer->CountRunning(window, true);
    int downloads = CountUnfinished();
    if (downloads && !IsLast(window)) downloads = 0; // they go on
    const bool isIdle = !recordings && !clips && !downloads;
    if (isIdle || Ask(window, recordings, clips, downloads) || m_isSkipped) return false;
    event->ignore();
    if (downloads) emit downloadsKept(window);
    return true;
}

bool ClosingQuestion::IsLast(const QWidget* window) // as Qt sees it, which ends the program
{
    const QWidgetList windows = QApplication::topLevelWidgets();
    return std::none_of(windows.begin(), windows.end(), [=](const QWidget* other) {
        return other != window && other->isVisible() && !other->parentWidget()
            && other->testAttribute(Qt::WA_QuitOnClose);
    });
}

int ClosingQuestion::CountUnfinished()
{
    const CDownloadCentre* centre = CDownloadCentre::Instance();
    int count = 0; // with those that have failed, as the page "Downloads" has it
    bool isAnyLeft = false;
    for (int row = 0; row < centre->rowCount(); ++row) {
        const int state = centre->index(row).data(CDownloadCentre::StateRole).toInt();
        count += state != CDownloadCentre::Done;
        isAnyLeft |= state <= CDownloadCentre::Paused;
    }
    return isAnyLeft ? count : 0;
}

bool ClosingQuestion::Ask(QWidget* window, int recordings, int clips, int downloads)
{
    QStringList texts, running;
    if (recordings) running += recordings == 1 ? tr("1 recording") : tr("%1 recordings").arg(recordings);
    if (clips) running += clips == 1 ? tr("1 clip") : tr("%1 clips").arg(clips);
    const QString what = running.join(' ' + tr("and") + ' ');
    if (recordings + clips == 1) texts += tr("%1 is running. It ends if you close the window").arg(what);
    if (recordings + clips > 1) texts += tr("%1 are running. They end if you close the window").arg(what);
    if (downloads == 1) texts += tr("1 download isn't finished. It is lost if you close the program");
    if (downloads > 1)
        texts += tr("%1 downloads aren't finished. They are lost if you close the program").arg(downloads);

    window->setProperty("screen", quorvex::ScreenSizes()); // for the sheets
    KestGUIToolkit::CBaseDialogWithBottom dialog(window);
    dialog.setStyleSheet(KestGUIToolkit::CFile::ReadAll({"Quorvex.qss"}, ":/Quorvex/Qss/QuorixDetectionAlarm/")
        + KestPlayWindow::VideoSheet());
    dialog.SetTitle(tr("Not finished yet"));
    auto* row = new QHBoxLayout(dialog.GetSetUpUiWidget());
    row->setContentsMargins(16, 16, 16, 24);
    row->addWidget(new QLabel(texts.join('\n'), &dialog));
    quorvex::SizeRoom(&dialog);
    bool isLossAccepted = false; // by this button only: Return, Escape and the cross go on
    connect(dialog.GetCancelBtn(), &QPushButton::clicked, &dialog, [&] { isLossAccepted = true; });
    dialog.GetConfirmBtn()->setText(running.isEmpty() ? tr("Keep downloading")
            : !downloads                              ? tr("Keep recording")
                                                      : tr("Go on"));
    dialog.GetCancelBtn()->setText(downloads ? tr("Close anyway") : tr("Close"));
    for (QPushButton* button : {dialog.GetConfirmBtn(), dialog.GetCancelBtn()}) {
        button->ensurePolished();
        const int margin = 16 * quorvex::SizeFactor();
        const int width = button->fontMetrics().horizontalAdvance(button->text()) + 2 * margin;
        button->setStyleSheet(QString("min-width: %1px; max-width: %1px;").arg(width)); // else the sheets choose it
    }
    dialog.GetConfirmBtn()->setFocus();
    dialog.exec();
    return isLossAccepted;
}
