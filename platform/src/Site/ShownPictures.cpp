/*
 * Counts pictures for each window behind one mutex, so that counting and asking may come from
 * different threads.
 */
#include "Site/ShownPictures.h"
#include <mutex>
#include <unordered_map>

namespace site {

static std::mutex s_countsMutex;
static std::unordered_map<WId, int> s_counts;

void CountPicture(WId window)
{
    std::lock_guard lock(s_countsMutex);
    ++s_counts[window];
}

int GetPictureCount(WId window)
{
    std::lock_guard lock(s_countsMutex);
    // Looks without operator[], so that asking adds no entry.
    const auto found = s_counts.find(window);
    return found == s_counts.end() ? 0 : found->second;
}

} // namespace site
