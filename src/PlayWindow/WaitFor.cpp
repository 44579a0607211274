#include "PlayWindow/WaitFor.h"
#include "PlayWindow/InBackground.h"
#include <QDialog>
#include <QEventLoop>
#include <QFutureWatcher>
#include <QKeyEvent>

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

void WaitFor(QDialog* dialog, const std::function<void()>& close, const std::function<void()>& work)
{
    StayOpen stayOpen;
    dialog->installEventFilter(&stayOpen);
    QFutureWatcher<void> watcher;
    QObject::connect(&watcher, &QFutureWatcher<void>::finished, dialog, close);
    watcher.setFuture(QtConcurrent::run(DevicePool::Instance(), work));
    dialog->exec();
    if (!watcher.isFinished()) { // the dialog has been deleted
        QEventLoop rest;
        QObject::connect(&watcher, &QFutureWatcher<void>::finished, &rest, &QEventLoop::quit);
        rest.exec();
    }
    watcher.waitForFinished(); // the application may have been told to quit
}

} // namespace KestPlayWindow
