// Work that the user waits for.
#pragma once
#include <functional>

class QDialog;

namespace KestPlayWindow {

// GUI thread. Runs the work on the DevicePool while the dialog is open and comes back when the work has ended, even if
// the dialog is deleted meanwhile. The user can't close the dialog: close does it, called once the work has ended.
void WaitFor(QDialog* dialog, const std::function<void()>& close, const std::function<void()>& work);

} // namespace KestPlayWindow
