#pragma once
#include <QThreadPool>

namespace Livecast {

// For files that nobody waits for. Not Qt's own pool: whoever scales a picture waits for that one.
QThreadPool& Workers();

} // namespace Livecast
