// Orders to a device that must not overtake each other: a slow one would undo the next.
#pragma once
#include <future>
#include <memory>
#include <string>

namespace KestPlayWindow {

// GUI thread. Notes when this order ends, and tells when the one before does; invalid: there was none.
std::shared_future<void> NoteEnd(const std::string& deviceID, std::future<void> end);

// GUI thread. Work for another thread, which waits until all orders that were given to the device before have ended.
template <class Order> auto OneByOne(const std::string& deviceID, Order order)
{
    const auto end = std::make_shared<std::promise<void>>(); // it ends, too, when nobody carries it out
    return [order, end, before = NoteEnd(deviceID, end->get_future())] {
        if (before.valid()) before.wait();
        const auto answer = order();
        end->set_value();
        return answer;
    };
}

} // namespace KestPlayWindow
