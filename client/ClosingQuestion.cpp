/*
 * Filters the close events of windows and asks before recordings, clips or downloads are cut
 * short. eventFilter gathers what is running, Ask puts it into words, and the answer decides
 * whether the event goes on to the window. Downloads matter only for the last window, since
 * closing it ends the program.
 */
#include "ClosingQuestion.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/Question.h"
#include "PlayWindow/ScreenClass.h"
#include <QApplication>
#include <QEvent>

using Panelstore::CDownloadCentre;

bool ClosingQuestion::eventFilter(QObject* object, QEvent* event)
{
    const bool isSessionEnding = qApp->isSavingSession(); // it closes all windows, and would wait for the answer
    if (event->type() != QEvent::Close || m_isSkipped || isSessionEnding) return false;
    auto* window = static_cast<QWidget*>(object);
    auto* filer = Fundo::CSingleton<KestPlayWindow::MediaFiler>::Instance();
    const Names recordings = filer->FindRunning(window, false), clips = filer->FindRunning(window, true);
    int downloads = CountUnfinished();
    if (downloads && !IsLast(window)) downloads = 0; // they go on
    const bool isIdle = recordings.empty() && clips.empty() && !downloads;
    // With nothing running, no question is asked. m_isSkipped is read again because it may be set
    // while the question is open, and then the window closes whatever the answer.
    if (isIdle || Ask(window, recordings, clips, downloads) || m_isSkipped) return false;
    // Ignoring the event tells Qt that the window stays open; returning true keeps it from the
    // window's own handler.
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
        // This rests on the order of the states. One paused download and two beyond Paused that
        // aren't Done count as 3, but those two alone give 0 and raise no question.
        isAnyLeft |= state <= CDownloadCentre::Paused;
    }
    return isAnyLeft ? count : 0;
}

bool ClosingQuestion::Ask(QWidget* window, const Names& recordings, const Names& clips, int downloads)
{
    QStringList texts, running, cameras;
    if (!recordings.empty())
        running += recordings.size() == 1 ? tr("1 recording") : tr("%1 recordings").arg(recordings.size());
    if (!clips.empty()) running += clips.size() == 1 ? tr("1 clip") : tr("%1 clips").arg(clips.size());
    for (const Names& names : {recordings, clips})
        for (const std::string& name : names) cameras += KestPlayWindow::PlainText(name);
    const QString what = running.join(' ' + tr("and") + ' '), whose = cameras.join(", ");
    // Both texts are put in by one call, so a percent sign in a camera's name isn't taken for a
    // placeholder.
    if (cameras.size() == 1) texts += tr("%1 is running: %2. It ends if you close the window").arg(what, whose);
    if (cameras.size() > 1) texts += tr("%1 are running: %2. They end if you close the window").arg(what, whose);
    if (downloads == 1) texts += tr("1 download isn't finished. It is lost if you close the program");
    if (downloads > 1)
        texts += tr("%1 downloads aren't finished. They are lost if you close the program").arg(downloads);
    const QString goOn = running.isEmpty() ? tr("Keep downloading") : !downloads ? tr("Keep recording") : tr("Go on");
    const QString close = downloads ? tr("Close anyway") : tr("Close");
    window->setProperty("screen", quorvex::ScreenSizes()); // for the sheets
    // Any answer but Instead keeps the window open.
    return question::Ask(window, tr("Not finished yet"), texts.join('\n'), goOn, close) == question::Instead;
}
