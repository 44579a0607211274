#include "PlayWindow/AskDevice.h"
#include "PlayWindow/CallOnGui.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/WaitShowWid.h"
#include "PlayWindow/WindowShape.h"
#include <QEventLoop>
#include <QFutureWatcher>
#include <QKeyEvent>
#include <QTimer>

using quorvex::CWaitShowWid;

namespace KestPlayWindow {

namespace {
class StayOpen : public QObject { // the filtered window ignores Escape and the window manager's close
    bool eventFilter(QObject*, QEvent* event) override
    {
        const bool closes = event->type() == QEvent::Close
            || (event->type() == QEvent::KeyPress && static_cast<QKeyEvent*>(event)->matches(QKeySequence::Cancel));
        if (closes) event->ignore();
        return closes;
    }
};
}

static QFuture<void> Run(const QPointer<CWaitShowWid>& dialog, const std::function<void()>& work,
    void (CWaitShowWid::*close)(), OnCancel onCancel)
{
    StayOpen stayOpen;
    if (onCancel == OnCancel::Await) dialog->installEventFilter(&stayOpen);
    QFutureWatcher<void> watcher;
    QObject::connect(&watcher, &QFutureWatcher<void>::finished, dialog, close);
    watcher.setFuture(QtConcurrent::run(DevicePool::Instance(), work));
    dialog->exec();
    delete dialog;
    if (onCancel == OnCancel::Await && !watcher.isFinished()) { // the dialog's parent has gone
        QEventLoop rest;
        QObject::connect(&watcher, &QFutureWatcher<void>::finished, &rest, &QEventLoop::quit);
        rest.exec();
    }
    return watcher.future();
}

bool WaitForDevice(QWidget* parent, const QString& text, const std::function<void()>& work,
    std::atomic<bool>& isCancelled, OnCancel onCancel)
{
    const QPointer<CWaitShowWid> dialog = new CWaitShowWid(parent, CWaitShowWid::s_loading, text);
    dialog->AddCancelButton();
    QObject::connect(dialog, &CWaitShowWid::SignalCancel, dialog, [&] {
        isCancelled = true;
        if (onCancel == OnCancel::Leave) dialog->OnImmediatelyStopChase();
    });
    SetShape(dialog, {}); // most answers come before it could be read
    QTimer::singleShot(200, dialog, [dialog] { dialog->clearMask(); });
    const bool isFinished = Run(dialog, work, &CWaitShowWid::OnImmediatelyStopChase, onCancel).isFinished();
    if (!isFinished) isCancelled = true; // also when the parent has gone
    return isFinished;
}

std::optional<bool> OrderDevice(QWidget* parent, const QString& text, const std::function<bool()>& order,
    const std::function<void(bool isDone)>& late)
{
    struct Job { // of the GUI thread, which alone knows what came first: the end or the cancel
        std::optional<bool> isDone;
        Fundo::Error::ErrorCode error;
        bool isLeft = false;
    };
    const auto job = std::make_shared<Job>();
    const auto work = [=] {
        const bool isDone = order();
        CallOnGui([=, error = Fundo::Error::GetLastError()] {
            job->isDone = isDone;
            job->error = error;
            if (!job->isLeft) return;
            Fundo::Error::SetLastError(error);
            late(isDone);
        });
    };
    std::atomic<bool> isCancelled{false};
    WaitForDevice(parent, text, work, isCancelled, OnCancel::Leave);
    job->isLeft = !job->isDone;
    if (job->isDone == false) Fundo::Error::SetLastError(job->error);
    return job->isDone;
}

QFuture<void> RunUnderDialog(CWaitShowWid* dialog, const std::function<void()>& work)
{
    return Run(dialog, work, &CWaitShowWid::OnStopChaseByAccept, OnCancel::Await);
}

} // namespace KestPlayWindow
