#include "PlayWindow/OneByOne.h"
#include <map>
#include <utility>

namespace KestPlayWindow {

std::shared_future<void> NoteEnd(const std::string& deviceID, std::future<void> end)
{
    static std::map<std::string, std::shared_future<void>> last; // orders, by device
    return std::exchange(last[deviceID], end.share());
}

} // namespace KestPlayWindow
