/*
 * Opens a path with whatever program the desktop has for it, and if that fails tells the user
 * where it is, by toldPath.
 */
#include "OpenPath.h"
#include "PlayWindow/ShowInfo.h"
#include <QCoreApplication>
#include <QDesktopServices>
#include <QDir>
#include <QUrl>

void OpenPath(QWidget* window, const QString& path, const QString& toldPath)
{
    if (QDesktopServices::openUrl(QUrl::fromLocalFile(path))) return;
    KestPlayWindow::showInfo(window,
        QCoreApplication::translate("OpenPath", "No program was found that opens this. It is here:") + '\n'
            + QDir::toNativeSeparators(toldPath));
}
