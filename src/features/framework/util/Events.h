#pragma once

#include "engine/core/Event.h"

namespace features::framework {

class Events {
public:
    // Calls the listener when the event is raised next, and not again.
    template <class... Args, class Listener>
    static void AddOnce(Event<Args...>& event, Listener listener)
    {
        const auto owner = std::make_shared<Owner>();
        event.Add(owner.get(), [&event, owner, listener = std::move(listener)](Args... args) {
            event.RemoveAllOf(owner.get());
            if constexpr (std::is_invocable_v<Listener, Args...>)
                listener(args...);
            else
                listener();
        });
    }
};

}
