#pragma once

#include "engine/core/ErrorBoundary.h"
#include "engine/core/Ref.h"

#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>
#include <vector>

namespace engine {

// A callable together with the owner whose lifetime it shares.
class EventHandler {
public:
    explicit EventHandler(const Owner* owner) : m_owner(owner), m_life(owner ? owner->LifeToken() : Life()) {}
    virtual ~EventHandler() = default;
    virtual bool Equals(const EventHandler& other) const { return this == &other; }

    const Owner* GetOwner() const { return m_owner; }
    bool IsAlive() const { return !m_owner || m_life.IsAlive(); }

private:
    const Owner* m_owner;
    Life m_life;
};

// The part of an event that does not depend on its argument types. Keeping it out of the template saves
// compile time.
class EventBase {
public:
    void RemoveAllOf(const Owner* owner);
    // Drops all handlers but those bound by a template.
    void Clear() { m_handlers.reset(); }

    bool IsEmpty() const { return (!m_handlers || m_handlers->empty()) && !HasBindings(); }
    bool HasBindings() const { return !m_bindings.empty(); }

protected:
    // A non-owning reference to a callable that outlives the iteration.
    class Visitor {
    public:
        template <class Call>
        Visitor(const Call& call)
            : m_call(&call), m_run([](const void* callable, const EventHandler& handler) {
                  (*static_cast<const Call*>(callable))(handler);
              })
        {
        }
        void operator()(const EventHandler& handler) const { m_run(m_call, handler); }

    private:
        const void* m_call;
        void (*m_run)(const void*, const EventHandler&);
    };

    void AddHandler(std::unique_ptr<const EventHandler> handler);
    void AddBinding(std::unique_ptr<const EventHandler> handler);
    void RemoveEqual(const EventHandler& handler);
    void Walk(const Visitor& visit) const;
    void WalkGuarded(const Visitor& visit) const;

private:
    using Handlers = std::vector<std::shared_ptr<const EventHandler>>;
    Handlers& Own();

    std::shared_ptr<Handlers> m_handlers;
    Handlers m_bindings;
};

// An ordered list of handlers. A handler is an owner, a member function and optional bound values. Two
// handlers are equal when all of these are, so "remove, then add" leaves exactly one.
//
//     popups->OnLastPopupClosed.Add(this, &LobbyHeaderView::UpdateFunds);
//     button->OnClick.Add(this, &Shop::Buy, itemId);
//
// A handler takes either all of the event's arguments or none, and is dropped when its owner dies. Raising
// iterates over a snapshot of the list, so a handler may add, remove or destroy anything.
template <class... Args>
class Event : public EventBase {
public:
    template <class Object, class Result, class Class, class... Parameters, class... Bound>
        requires std::derived_from<Object, Class>
    void Add(Object* owner, Result (Class::*operation)(Parameters...), Bound... bound)
    {
        using Handler = MemberHandler<Object, decltype(operation), Bound...>;
        AddHandler(std::make_unique<Handler>(owner, operation, std::move(bound)...));
    }

    // Adds a callable. It can only be removed together with all other handlers of its owner.
    template <class Callable>
        requires std::is_class_v<Callable>
    void Add(const Owner* owner, Callable callable)
    {
        AddHandler(std::make_unique<CallableHandler<Callable>>(owner, std::move(callable)));
    }

    void Add(void (*function)(Args...)) { AddHandler(std::make_unique<FunctionHandler>(function)); }

    // Removes the last equal handler, if there is one.
    template <class Object, class Result, class Class, class... Parameters, class... Bound>
        requires std::derived_from<Object, Class>
    void Remove(Object* owner, Result (Class::*operation)(Parameters...), Bound... bound)
    {
        RemoveEqual(
            MemberHandler<Object, decltype(operation), Bound...>(owner, operation, std::move(bound)...));
    }
    void Remove(void (*function)(Args...)) { RemoveEqual(FunctionHandler(function)); }

    template <class... Handler>
    void Assign(Handler&&... handler)
    {
        Clear();
        Add(std::forward<Handler>(handler)...);
    }

    // Adds a template's binding. Bindings run first, and code can neither clear nor replace them.
    void Bind(const Owner* owner, std::function<void(Args...)> operation)
    {
        AddBinding(
            std::make_unique<CallableHandler<std::function<void(Args...)>>>(owner, std::move(operation)));
    }

    void Raise(Args... args) const
    {
        WalkGuarded([&](const EventHandler& handler) { static_cast<const Handler&>(handler).Call(args...); });
    }
    // Lets exceptions through to the caller. The first one skips the remaining handlers.
    void RaiseUnguarded(Args... args) const
    {
        Walk([&](const EventHandler& handler) { static_cast<const Handler&>(handler).Call(args...); });
    }

private:
    struct Handler : EventHandler {
        using EventHandler::EventHandler;
        virtual void Call(Args... args) const = 0;
    };

    template <class Callable, class... Bound>
    static void Invoke(Callable&& callable, const std::tuple<Bound...>& bound, Args... args)
    {
        std::apply(
            [&](const Bound&... values) {
                if constexpr (std::is_invocable_v<Callable, const Bound&..., Args...>)
                    std::invoke(callable, values..., args...);
                else
                    std::invoke(callable, values...);
            },
            bound);
    }

    template <class Object, class Operation, class... Bound>
    struct MemberHandler final : Handler {
        MemberHandler(Object* object, Operation operation, Bound... bound)
            : Handler(object), object(object), operation(operation), bound(std::move(bound)...)
        {
        }
        void Call(Args... args) const override
        {
            auto call = [this](auto&&... values)
                -> decltype(std::invoke(operation, object, std::forward<decltype(values)>(values)...)) {
                return std::invoke(operation, object, std::forward<decltype(values)>(values)...);
            };
            Invoke(call, bound, args...);
        }
        bool Equals(const EventHandler& other) const override
        {
            auto* same = dynamic_cast<const MemberHandler*>(&other);
            return same && same->object == object && same->operation == operation && same->bound == bound;
        }

        Object* object;
        Operation operation;
        std::tuple<Bound...> bound;
    };

    template <class Callable>
    struct CallableHandler final : Handler {
        CallableHandler(const Owner* owner, Callable callable) : Handler(owner), callable(std::move(callable))
        {
        }
        void Call(Args... args) const override { Invoke(callable, std::tuple<>(), args...); }

        mutable Callable callable;
    };

    struct FunctionHandler final : Handler {
        explicit FunctionHandler(void (*function)(Args...)) : Handler(nullptr), function(function) {}
        void Call(Args... args) const override { function(args...); }
        bool Equals(const EventHandler& other) const override
        {
            auto* same = dynamic_cast<const FunctionHandler*>(&other);
            return same && same->function == function;
        }

        void (*function)(Args...);
    };
};

}
