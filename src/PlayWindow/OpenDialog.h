#pragma once
class QDialog;

namespace KestPlayWindow {

// Opens a dialog over a picture or the panel, and returns at once. Its window waits for it, others go on. It has the
// keyboard until it closes, whatever is clicked beside it; then its window has.
void OpenDialog(QDialog* dialog);

} // namespace KestPlayWindow
