/*
 * Keeps a slot for each subscription, which serves the event as owner and the handler as its mute
 * switch. Erasing the slot ends the subscription, while disabling it just makes the handler skip
 * the listener.
 */
#include "dormant/features/framework/util/Listeners.h"

namespace features::framework {

const engine::EventInfo& EventAccess::Resolve(const Component& dispatcher, std::string_view name)
{
    const engine::EventInfo* event = dispatcher.Class().FindEvent(name);
    if (!event)
        throw Error(Format("{0} has no event {1}", dispatcher.Class().shortName, name));
    return *event;
}

Listeners::Id Listeners::Add(Component& dispatcher, std::string_view event, std::function<void()> listener)
{
    const engine::EventInfo& info = EventAccess::Resolve(dispatcher, event);
    // Comes after Resolve, so that an unknown name throws before a slot is added. Without an event
    // pointer, this slot can be removed by its id but not by event.
    const auto slot = AddSlot(nullptr);
    // The handler holds a plain pointer, because a shared one would keep its own slot alive after
    // Remove.
    info.bind(dispatcher, slot.get(), [slot = slot.get(), listener = std::move(listener)](const auto&) {
        if (slot->isEnabled)
            listener();
    });
    return slot->id;
}

std::shared_ptr<Listeners::Slot> Listeners::AddSlot(const engine::EventBase* event)
{
    const auto slot = std::make_shared<Slot>();
    // Ids begin at 1, as 0 means all. AddOnce relies on this step when it predicts its id.
    slot->id = ++m_lastId;
    slot->event = event;
    m_slots.push_back(slot);
    return slot;
}

void Listeners::SetEnabled(Id id, bool isEnabled)
{
    for (const auto& slot : m_slots)
        if (id == all || slot->id == id)
            slot->isEnabled = isEnabled;
}

void Listeners::Remove(Id id)
{
    std::erase_if(m_slots, [id](const auto& slot) { return id == all || slot->id == id; });
}

void Listeners::Remove(const engine::EventBase& event)
{
    std::erase_if(m_slots, [&event](const auto& slot) { return slot->event == &event; });
}

bool Listeners::Contains(Id id) const
{
    return std::ranges::any_of(m_slots, [id](const auto& slot) { return slot->id == id; });
}

}
