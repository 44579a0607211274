#include "PlayWindow/OneByOne.h"
#include <map>
#include <utility>

namespace KestPlayWindow {

std::shared_future<void> NoteEnd(const std::string& id, std::future<void> end)
{
    static std::map<std::string, std::shared_future<void>> last; // orders, by whom they were given to
    return std::exchange(last[id], end.share());
}

} // namespace KestPlayWindow
