#include "Livecast/Workers.h"
#include <QCoreApplication>

QThreadPool& Livecast::Workers()
{
    static QThreadPool* const pool = [] {
        // The program's end waits for the last pictures, but not for a disk that hangs.
        qAddPostRoutine([] { Workers().waitForDone(2000); });
        return new QThreadPool;
    }();
    return *pool;
}
