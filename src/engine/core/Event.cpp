#include "engine/core/Event.h"

#include "engine/core/Subscriptions.h"

namespace engine {

namespace {

// Owns a handler, and links it into the list of all handlers.
struct Subscription {
    explicit Subscription(std::unique_ptr<const EventHandler> owned)
        : handler(std::move(owned)), older(newest)
    {
        if (older)
            older->newer = this;
        newest = this;
    }
    ~Subscription()
    {
        (newer ? newer->older : newest) = older;
        if (older)
            older->newer = newer;
    }

    static inline Subscription* newest = nullptr;
    std::unique_ptr<const EventHandler> handler;
    Subscription* older;
    Subscription* newer = nullptr;
};

std::shared_ptr<const EventHandler> Subscribe(std::unique_ptr<const EventHandler> handler)
{
    const auto subscription = std::make_shared<Subscription>(std::move(handler));
    return {subscription, subscription->handler.get()};
}

}

std::vector<const Owner*> OwnersOfSubscriptions()
{
    std::vector<const Owner*> owners;
    for (const Subscription* each = Subscription::newest; each; each = each->older)
        if (each->handler->IsAlive())
            owners.push_back(each->handler->GetOwner());
    return owners;
}

void EventBase::AddHandler(std::unique_ptr<const EventHandler> handler)
{
    // Remove the handlers of dead owners before the list grows, so that a long-lived event does not
    // accumulate them.
    Handlers& handlers = Own();
    if (handlers.size() == handlers.capacity())
        std::erase_if(handlers, [](const auto& each) { return !each->IsAlive(); });
    handlers.push_back(Subscribe(std::move(handler)));
}

void EventBase::AddBinding(std::unique_ptr<const EventHandler> handler)
{
    m_bindings.push_back(Subscribe(std::move(handler)));
}

void EventBase::RemoveAllOf(const Owner* owner)
{
    std::erase_if(Own(), [&](const auto& handler) { return handler->GetOwner() == owner; });
}

void EventBase::RemoveEqual(const EventHandler& handler)
{
    if (!m_handlers)
        return;
    for (size_t i = m_handlers->size(); i-- > 0;) {
        if ((*m_handlers)[i]->Equals(handler)) {
            auto& own = Own();
            own.erase(own.begin() + ptrdiff_t(i));
            return;
        }
    }
}

// Returns the list for writing. It is copied first if a raise is still iterating over it.
EventBase::Handlers& EventBase::Own()
{
    if (!m_handlers)
        m_handlers = std::make_shared<Handlers>();
    else if (m_handlers.use_count() > 1)
        m_handlers = std::make_shared<Handlers>(*m_handlers);
    return *m_handlers;
}

void EventBase::Walk(const Visitor& visit) const
{
    // A handler may destroy the event's owner, and both lists with it.
    const auto handlers = m_handlers;
    const auto bindings = m_bindings;
    for (const auto& binding : bindings)
        if (binding->IsAlive())
            visit(*binding);
    if (!handlers)
        return;
    for (const auto& handler : *handlers)
        if (handler->IsAlive())
            visit(*handler);
}

void EventBase::WalkGuarded(const Visitor& visit) const
{
    Walk([&](const EventHandler& handler) {
        const Owner* owner = handler.GetOwner();
        Guarded(owner ? &typeid(*owner) : nullptr, "event handler", [&] { visit(handler); });
    });
}

}
