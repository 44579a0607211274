#include "PlayWindow/AskDevice.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/WaitShowWid.h"
#include <QFutureWatcher>
#include <QTimer>

namespace KestPlayWindow {

using quorvex::CWaitShowWid;

bool WaitForDevice(QWidget* parent, const QString& text, std::function<void()> work)
{
    bool isCancelled = false;
    const QPointer<CWaitShowWid> dialog = new CWaitShowWid(parent, CWaitShowWid::s_loading, text);
    dialog->AddCancelButton();
    QObject::connect(dialog, &CWaitShowWid::SignalCancel, dialog, [&] {
        isCancelled = true;
        dialog->OnImmediatelyStopChase();
    });
    QFutureWatcher<void> watcher;
    QObject::connect(&watcher, &QFutureWatcher<void>::finished, dialog, &CWaitShowWid::OnImmediatelyStopChase);
    watcher.setFuture(QtConcurrent::run(DevicePool::Instance(), std::move(work)));
    dialog->setWindowOpacity(0); // most answers come before it could be read
    QTimer::singleShot(200, dialog, [dialog] { dialog->setWindowOpacity(1); });
    dialog->exec();
    delete dialog;
    return watcher.isFinished() && !isCancelled;
}

} // namespace KestPlayWindow
