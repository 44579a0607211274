/*
 * Looks for the path in the background first, then hands it to the desktop or tells the user why
 * nothing opened.
 */
#include "PlayWindow/OpenPath.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ShowInfo.h"
#include <QCoreApplication>
#include <QDesktopServices>
#include <QDir>
#include <QFileInfo>
#include <QUrl>

namespace KestPlayWindow {

static void Open(QWidget* window, const QString& path, const QString& toldPath, bool isThere)
{
    // A missing path never reaches the desktop; one that exists but is refused falls through to
    // the first message.
    if (isThere && QDesktopServices::openUrl(QUrl::fromLocalFile(path))) return;
    const char* const reason =
        isThere ? "No program was found that opens this. It is here:" : "This was moved or deleted:";
    ShowInfo(window, QCoreApplication::translate("OpenPath", reason) + '\n' + QDir::toNativeSeparators(toldPath));
}

void OpenPath(QWidget* window, const QString& path, const QString& toldPath)
{
    // Both lambdas hold copies, so neither depends on the caller's strings.
    const auto isThere = [path] { return QFileInfo::exists(path); }; // a drive may take its time to answer
    InBackground(window, isThere, [=](bool answer) { Open(window, path, toldPath, answer); });
}

} // namespace KestPlayWindow
