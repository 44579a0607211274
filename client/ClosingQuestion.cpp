#include "ClosingQuestion.h"
#include "KestGUIToolkit/BaseDialog.h"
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
    const int recordings = Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance()->CountRunning(window);
    int downloads = CountUnfinished();
    if (downloads && !IsLast(window)) downloads = 0; // they go on
    if ((!recordings && !downloads) || Ask(window, recordings, downloads) || m_isSkipped) return false;
    event->ignore();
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
    int count = 0;
    for (int row = 0; row < centre->rowCount(); ++row)
        count += centre->index(row).data(CDownloadCentre::StateRole).toInt() <= CDownloadCentre::Paused;
    return count;
}

bool ClosingQuestion::Ask(QWidget* window, int recordings, int downloads)
{
    QStringList texts;
    if (recordings == 1) texts += tr("1 recording is running. It ends if you close the window");
    if (recordings > 1) texts += tr("%1 recordings are running. They end if you close the window").arg(recordings);
    if (downloads == 1) texts += tr("1 download isn't finished. It is lost if you close the program");
    if (downloads > 1)
        texts += tr("%1 downloads aren't finished. They are lost if you close the program").arg(downloads);

    window->setProperty("screen", quorvex::ScreenSizes()); // for the sheets
    KestGUIToolkit::CBaseDialogWithBottom dialog(window);
    dialog.setStyleSheet(KestGUIToolkit::CFile::ReadAll({"Quorvex.qss"}, ":/Quorvex/Qss/QuorixDetectionAlarm/")
        + KestPlayWindow::VideoSheet());
    dialog.SetTitle(!recordings ? tr("Downloads") : !downloads ? tr("Recordings") : tr("Recordings and downloads"));
    auto* row = new QHBoxLayout(dialog.GetSetUpUiWidget());
    row->setContentsMargins(16, 16, 16, 24);
    row->addWidget(new QLabel(texts.join('\n'), &dialog));
    quorvex::SizeRoom(&dialog);
    bool isLossAccepted = false; // by this button only: Return, Escape and the cross go on
    connect(dialog.GetCancelBtn(), &QPushButton::clicked, &dialog, [&] { isLossAccepted = true; });
    dialog.GetConfirmBtn()->setText(!recordings ? tr("Go on downloading") : !downloads ? tr("Record on") : tr("Go on"));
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
