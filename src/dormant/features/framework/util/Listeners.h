#pragma once

#include "engine/scene/Members.h"
#include "features/framework/util/Events.h"

#include <map>
#include <ranges>

namespace features::framework {

// Finds an event of a component by the name that templates use for it. Throws an Error if there is none.
struct EventAccess {
    static const engine::EventInfo& Resolve(const Component& dispatcher, std::string_view name);
};

// Listeners to several events that can be muted and removed together or one by one. They end with this
// object.
class Listeners {
public:
    using Id = int;
    static constexpr Id all = 0;

    template <class... Args>
    Id Add(Event<Args...>& event, std::type_identity_t<std::function<void(Args...)>> listener)
    {
        const auto slot = AddSlot(&event);
        event.Add(slot.get(), [slot = slot.get(), listener = std::move(listener)](Args... args) {
            if (slot->isEnabled)
                listener(args...);
        });
        return slot->id;
    }
    // Is muted after the first call, and can be enabled for another one.
    template <class... Args>
    Id AddOnce(Event<Args...>& event, std::type_identity_t<std::function<void(Args...)>> listener)
    {
        const Id id = m_lastId + 1;
        return Add(event, [this, id, listener = std::move(listener)](Args... args) {
            Disable(id);
            listener(args...);
        });
    }
    // The same for an event that is found by its name.
    Id Add(Component& dispatcher, std::string_view event, std::function<void()> listener);

    void Enable(Id id = all) { SetEnabled(id, true); }
    void Disable(Id id = all) { SetEnabled(id, false); }
    void Remove(Id id = all);
    void Remove(const engine::EventBase& event);
    bool Contains(Id id) const;
    int ListenerCount() const { return int(m_slots.size()); } // muted ones too

private:
    struct Slot : Owner {
        Id id = 0;
        const engine::EventBase* event = nullptr;
        bool isEnabled = true;
    };

    std::shared_ptr<Slot> AddSlot(const engine::EventBase* event);
    void SetEnabled(Id id, bool isEnabled);

    std::vector<std::shared_ptr<Slot>> m_slots;
    Id m_lastId = 0;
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
    auto GetKeys() const { return std::views::keys(m_callbacks); }
    bool IsEmpty() const { return m_callbacks.empty(); }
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
