// The way from any thread to the GUI thread.
#pragma once
#include <functional>

namespace KestPlayWindow {

void CallOnGui(std::function<void()> call); // any thread; the calls arrive in order, each from the event loop

} // namespace KestPlayWindow
