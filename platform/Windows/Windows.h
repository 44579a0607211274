// What the host's libraries take over from the window system.
#pragma once
#include <qwindowdefs.h>

using HWND = WId; // native handle of a widget
