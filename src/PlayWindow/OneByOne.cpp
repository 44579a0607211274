#include "PlayWindow/OneByOne.h"
#include "PlayWindow/InBackground.h"
#include <algorithm>
#include <map>

namespace KestPlayWindow {

static std::map<std::string, std::shared_future<void>> s_last; // orders, by whom they were given to

static bool AreAllDone()
{
    return std::all_of(s_last.begin(), s_last.end(),
        [](const auto& order) { return order.second.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
}

std::shared_future<void> NoteEnd(const std::string& id, std::future<void> end)
{
    if (s_last.empty()) AwaitAtEnd(AreAllDone); // a door that was just closed would stay open
    return std::exchange(s_last[id], end.share());
}

} // namespace KestPlayWindow
