// How many pictures of simulated streams have reached each window: for tests and benchmarks.
#pragma once
#include <qwindowdefs.h>

namespace site {

void CountPicture(WId window);
int GetPictureCount(WId window); // since the program began; any thread

} // namespace site
