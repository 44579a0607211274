// What every program that shows the host's widgets does first: the client program, tests and benchmarks.
#pragma once

namespace site {

void InstallLook(); // style, colours, fonts and English texts; once there is a QApplication, before the first widget

} // namespace site
