// Orders to a device, or to one of its cameras, that must not overtake each other: a slow one would undo the next.
#pragma once
#include <future>
#include <memory>
#include <string>

namespace KestPlayWindow {

// GUI thread. Notes when this order ends, and tells when the one before does; invalid: there was none.
std::shared_future<void> NoteEnd(const std::string& id, std::future<void> end);

// GUI thread. Work for another thread, which waits until all orders that were given to the same one before have ended.
template <class Order> auto OneByOne(const std::string& id, Order order)
{
    const auto end = std::make_shared<std::promise<void>>(); // it ends, too, when nobody carries it out
    return [order, end, before = NoteEnd(id, end->get_future())] {
        if (before.valid()) before.wait();
        const auto answer = order();
        end->set_value();
        return answer;
    };
}

} // namespace KestPlayWindow
