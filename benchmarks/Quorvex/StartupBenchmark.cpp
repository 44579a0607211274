// How long a host waits for the dashboard, and what four live pictures there need.
#include "../ClientSite.h"
#include "../Figures.h"
#include "../Memory.h"
#include "../Pulse.h"
#include "Hubstore/Hubstore.h"
#include "Site/Host.h"
#include <QApplication>
#include <QElapsedTimer>
#include <QFile>
#include <QProcess>
#include <dlfcn.h>

// So that only the library's own loading is timed.
static void LoadDependencies(const QString& library)
{
    // Opens each library that ldd gives a path for and never closes it, so it is already in memory
    // when the dashboard's library is timed.
    QProcess ldd;
    ldd.start("ldd", {library});
    ldd.waitForFinished();
    while (ldd.canReadLine()) {
        const QByteArrayList words = ldd.readLine().simplified().split(' '); // libX.so => /lib/libX.so (0x7f...)
        // Lines without an arrow have no path to open. For one that is "not found", dlopen gets
        // "not" and fails, which is ignored here.
        if (words.value(1) == "=>") dlopen(words.value(2), RTLD_NOW);
    }
}

class FirstPaint : public QObject { // of the widget that it filters the events of
public:
    bool isOver = false;

private:
    bool eventFilter(QObject*, QEvent* event) override
    {
        // The filter sees the event before the widget does. Returning false lets the widget paint
        // as usual.
        isOver |= event->type() == QEvent::Paint;
        return false;
    }
};

int main(int argc, char** argv)
{
    QApplication app(argc, argv);
    site::InstallLook();
    LoadClientSite();

    const QString file = QCoreApplication::applicationDirPath() + "/libQuorvex.so";
    LoadDependencies(file);
    QElapsedTimer timer;
    timer.start();
    // RTLD_NOW resolves all functions during this call, so that cost is part of the figure and not
    // put off to the first calls.
    void* library = dlopen(QFile::encodeName(file), RTLD_NOW);
    const qint64 loaded = timer.nsecsElapsed();
    if (!library) qFatal("%s", dlerror());
    Tell("loading the library", loaded / 1e6, "ms", AtMost(5));

    const auto getAIInterface = reinterpret_cast<hubstore::IAIInterface* (*)()>(dlsym(library, "getAIInterface"));
    const std::unique_ptr<hubstore::IAIInterface> plugin(getAIInterface());
    QWidget window;
    FirstPaint firstPaint;
    // Starts anew: the figure covers creating the dashboard, showing it, reading its state and its
    // first paint.
    timer.start();
    hubstore::IAIWidget* dashboard = plugin->getAIWidget(&window);
    // Installed before the window is shown, so the first paint cannot be missed.
    dashboard->installEventFilter(&firstPaint);
    window.showFullScreen();
    dashboard->readState();
    while (!firstPaint.isOver) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    Tell("first dashboard on the screen", timer.nsecsElapsed() / 1e6, "ms", AtMost(110));

    dashboard->saveState(); // as a host does before it gives the dashboard its cameras
    // Replaces the saved cameras by the first four that are online, or fewer if there aren't as
    // many. The readState() below hands them to the dashboard.
    dashboard->m_vecState.clear();
    for (const site::Group& group : site::Site::Instance()->Groups())
        for (const kest7310::ICamera* camera : site::Site::Instance()->Cameras(group.id))
            if (camera->IsOnline() && dashboard->m_vecState.size() < 4)
                dashboard->m_vecState.push_back({camera->GetID(), {}});
    dashboard->readState();
    RunFor(5000);
    Tell("memory with four live pictures", MemoryInUse(), "MB", AtMost(140));
    // Ends without destructors or any teardown of the running streams. Tell has already flushed
    // its output.
    std::_Exit(0);
}
