#include "PlayWindow/CallOnGui.h"
#include <QCoreApplication>

namespace KestPlayWindow {

void CallOnGui(std::function<void()> call)
{
    static QObject* const gui = [] { // never deleted: work that was left behind may end at any time
        auto* const made = new QObject;
        made->moveToThread(QCoreApplication::instance()->thread()); // whichever thread calls first
        return made;
    }();
    QMetaObject::invokeMethod(gui, std::move(call), Qt::QueuedConnection);
}

} // namespace KestPlayWindow
