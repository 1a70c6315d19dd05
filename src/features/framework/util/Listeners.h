#pragma once

#include "engine/core/Event.h"

#include <map>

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

// Listeners to several events that can be muted and removed together. They end with this object.
class Listeners {
public:
    template <class... Args>
    void Add(Event<Args...>& event, std::type_identity_t<std::function<void(Args...)>> listener)
    {
        m_slots.push_back(std::make_unique<Slot>(&event));
        event.Add(m_slots.back().get(), [this, listener = std::move(listener)](Args... args) {
            if (m_isEnabled)
                listener(args...);
        });
    }
    void Enable() { m_isEnabled = true; }
    void Disable() { m_isEnabled = false; }
    void Remove() { m_slots.clear(); }
    void Remove(const engine::EventBase& event)
    {
        std::erase_if(m_slots, [&](const auto& slot) { return slot->event == &event; });
    }

private:
    struct Slot : Owner {
        explicit Slot(const engine::EventBase* event) : event(event) {}
        const engine::EventBase* event;
    };

    std::vector<std::unique_ptr<Slot>> m_slots;
    bool m_isEnabled = true;
};

// Listeners that each wait for the next event with their key.
template <class Key, class Data>
class CallbackMap {
public:
    void AddCallback(const Key& key, const Owner* owner, std::function<void(const Data&)> callback)
    {
        m_callbacks[key].Add(owner, std::move(callback));
    }
    // Returns false if nobody waits for this key.
    bool Invoke(const Key& key, const Data& data)
    {
        const auto callbacks = m_callbacks.extract(key);
        if (callbacks)
            callbacks.mapped().Raise(data);
        return !callbacks.empty();
    }
    bool Contains(const Key& key) const { return m_callbacks.contains(key); }
    void Clear() { m_callbacks.clear(); }

private:
    std::map<Key, Event<const Data&>> m_callbacks;
};

// Turns any number of calls in one frame into a single one in the next.
class EventSync : public Owner {
public:
    explicit EventSync(std::function<void()> onEvent) : m_onEvent(std::move(onEvent)) {}

    void Invoke()
    {
        if (!std::exchange(m_isScheduled, true))
            OnSync();
    }

private:
    Task<> OnSync()
    {
        co_await NextFrame();
        m_isScheduled = false;
        m_onEvent();
    }

    std::function<void()> m_onEvent;
    bool m_isScheduled = false;
};

}
