#pragma once
class QString;
class QWidget;

namespace KestPlayWindow {

// Opens a file or a folder with whatever the desktop has for it. Nothing, or it has gone: the user is told
// where to look.
void OpenPath(QWidget* window, const QString& path, const QString& toldPath);

} // namespace KestPlayWindow
