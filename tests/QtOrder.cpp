// Tells the thread sanitizer how Qt, which is not built with it, hands work from one thread to another. The functions
// of Qt that are defined here are found before Qt's own, and call them.
#include <QCoreApplication>
#include <QFutureInterface>
#include <QThreadPool>
#include <dlfcn.h>
#include <sanitizer/tsan_interface.h>

// Whoever takes an object sees all that was done before somebody gave it.
static void Give(const void* object) { __tsan_release(const_cast<void*>(object)); }
static void Take(const void* object) { __tsan_acquire(const_cast<void*>(object)); }

static const char s_futures = 0; // all in one: an event doesn't tell whose end it is

template <class Result = void, class... Arguments> static Result InQt(const char* symbol, Arguments... arguments)
{
    return reinterpret_cast<Result (*)(Arguments...)>(dlsym(RTLD_NEXT, symbol))(arguments...);
}

void QCoreApplication::postEvent(QObject* receiver, QEvent* event, int priority)
{
    Give(event);
    InQt("_ZN16QCoreApplication9postEventEP7QObjectP6QEventi", receiver, event, priority);
}

void QMetaObject::activate(QObject* sender, const QMetaObject* type, int signal, void** arguments)
{
    Give(sender);
    InQt("_ZN11QMetaObject8activateEP7QObjectPKS_iPPv", sender, type, signal, arguments);
}

bool QMetaObject::invokeMethodImpl(
    QObject* receiver, QtPrivate::QSlotObjectBase* slot, Qt::ConnectionType type, void* result)
{
    Give(receiver);
    const char* symbol = "_ZN11QMetaObject16invokeMethodImplEP7QObjectPN9QtPrivate15QSlotObjectBaseEN2Qt"
                         "14ConnectionTypeEPv";
    return InQt<bool>(symbol, receiver, slot, type, result);
}

void QObject::deleteLater()
{
    Give(this);
    InQt("_ZN7QObject11deleteLaterEv", this);
}

static bool Deliver(void** call) // hears of every event before its receiver does
{
    struct Call : QEvent { // as Qt 5 queues it
        int signal;
        const QObject* sender; // of the signal; none: invokeMethod
    };
    const void* const receiver = call[0];
    const auto event = static_cast<const QEvent*>(call[1]);
    Take(event);
    if (event->type() == QEvent::DeferredDelete) Take(receiver);
    if (event->type() == QEvent::FutureCallOut) Take(&s_futures);
    if (event->type() != QEvent::MetaCall) return false;
    const QObject* const sender = static_cast<const Call*>(event)->sender;
    Take(sender ? sender : receiver);
    return false; // it goes on to its receiver
}
static const bool s_isHearing = QInternal::registerCallback(QInternal::EventNotifyCallback, Deliver);

void QThreadPool::start(QRunnable* work, int priority)
{
    QRunnable* const ordered = QRunnable::create([this, work] {
        Take(work);
        const bool isOwn = work->autoDelete();
        work->run();
        if (isOwn) delete work;
        Give(this);
    });
    Give(work);
    InQt("_ZN11QThreadPool5startEP9QRunnablei", this, ordered, priority);
}

void QThreadPool::start(std::function<void()> work, int priority) { start(QRunnable::create(work), priority); }

bool QThreadPool::waitForDone(int ms)
{
    const bool isDone = InQt<bool>("_ZN11QThreadPool11waitForDoneEi", this, ms);
    Take(this);
    return isDone;
}

void QFutureInterfaceBase::reportFinished()
{
    Give(&s_futures);
    InQt("_ZN20QFutureInterfaceBase14reportFinishedEv", this);
}

void QFutureInterfaceBase::waitForResult(int index)
{
    InQt("_ZN20QFutureInterfaceBase13waitForResultEi", this, index);
    Take(&s_futures);
}
