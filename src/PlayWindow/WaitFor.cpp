#include "PlayWindow/WaitFor.h"
#include <QDialog>
#include <QFutureWatcher>
#include <QKeyEvent>
#include <QtConcurrentRun>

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
    watcher.setFuture(QtConcurrent::run(work));
    dialog->exec();
    watcher.waitForFinished(); // the dialog may have been deleted, or the application told to quit
}

} // namespace KestPlayWindow
