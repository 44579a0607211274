// What every program that shows the host's widgets does first: the client program, tests and benchmarks.
#pragma once

namespace site {

void InstallLook(); // style, colours, fonts and English texts; once there is a QApplication, before the first widget
int SizeFactor();   // how much larger widgets and marks are on a large screen. For the GUI thread

} // namespace site
