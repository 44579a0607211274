#include "Quorvex/Public/AskDevice.h"
#include "KestGUIToolkit/Singletons.h"
#include "PlayWindow/CallOnGui.h"
#include "Quorvex/Public/WaitShowWid.h"
#include <QCoreApplication>
#include <QFutureWatcher>
#include <QPointer>
#include <QTimer>
#include <QtConcurrentRun>

namespace quorvex {

DevicePool::DevicePool(QObject* parent) : QThreadPool(parent)
{
    KestPlayWindow::PrepareCallOnGui(); // for the work
    setMaxThreadCount(64);              // they only wait, and a device that hangs keeps some of them for a while
}

DevicePool* DevicePool::Instance() { return KestGUIToolkit::CObjectSingleton<DevicePool>::Instance(qApp); }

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

} // namespace quorvex
