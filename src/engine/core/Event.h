#pragma once

#include "engine/core/Border.h"
#include "engine/core/Ref.h"

#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>
#include <vector>

namespace engine {

// An ordered list of handlers. A handler is an owner and an operation, with a bound value if need
// be; it is equal to another when all of these are, so that "remove, then add" leaves one.
//
//     popups->OnLastPopupClosed.Add(this, &LobbyHeaderView::UpdateFunds);
//     button->OnClick.Add(this, &Shop::Buy, itemId);
//
// Handlers take the event's values or none of them. They end silently with their owner. Raising
// walks the list as it was at the start: a handler may remove, add or destroy what it likes.
template <class... Args>
class Event {
public:
    template <class Object, class Result, class Class, class... Parameters, class... Bound>
    requires std::derived_from<Object, Class>
    void Add(Object* owner, Result (Class::*operation)(Parameters...), Bound... bound)
    {
        AddHandler(Make(owner, operation, std::move(bound)...));
    }

    // A callable of the owner's. It can be taken off only with all others of its owner.
    template <class Callable>
    requires std::is_class_v<Callable>
    void Add(const Owner* owner, Callable callable)
    {
        AddHandler(std::make_shared<CallableHandler<Callable>>(owner, std::move(callable)));
    }

    void Add(void (*function)(Args...)) { AddHandler(std::make_shared<FunctionHandler>(function)); }

    // Takes off the last equal handler, if there is one.
    template <class Object, class Result, class Class, class... Parameters, class... Bound>
    requires std::derived_from<Object, Class>
    void Remove(Object* owner, Result (Class::*operation)(Parameters...), Bound... bound)
    {
        RemoveEqual(*Make(owner, operation, std::move(bound)...));
    }
    void Remove(void (*function)(Args...)) { RemoveEqual(FunctionHandler(function)); }

    void RemoveAllOf(const Owner* owner)
    {
        std::erase_if(Own(), [&](const auto& handler) { return handler->owner == owner; });
    }

    // Drops all handlers but those bound by a template.
    void Clear() { m_handlers.reset(); }

    template <class... Handler>
    void Assign(Handler&&... handler)
    {
        Clear();
        Add(std::forward<Handler>(handler)...);
    }

    bool IsEmpty() const { return (!m_handlers || m_handlers->empty()) && !HasBindings(); }

    // Bindings made by a template: they run first, and code neither clears nor replaces them.
    void Bind(const Owner* owner, std::function<void(Args...)> operation)
    {
        m_bindings.push_back(
            std::make_shared<CallableHandler<std::function<void(Args...)>>>(owner, std::move(operation)));
    }
    bool HasBindings() const { return !m_bindings.empty(); }

    void Raise(Args... args) const
    {
        Walk([&](const Handler& handler) {
            Guarded(handler.owner ? &typeid(*handler.owner) : nullptr, "event handler",
                    [&] { handler.Call(args...); });
        });
    }
    // Leaves errors to the caller: the first one ends the walk.
    void RaiseUnguarded(Args... args) const
    {
        Walk([&](const Handler& handler) { handler.Call(args...); });
    }
    void operator()(Args... args) const { Raise(args...); }

private:
    struct Handler {
        explicit Handler(const Owner* owner) : owner(owner), life(owner ? owner->LifeToken() : Life()) {}
        virtual ~Handler() = default;
        virtual void Call(Args... args) const = 0;
        virtual bool Equals(const Handler& other) const = 0;

        const Owner* owner;
        Life life;
    };
    using Handlers = std::vector<std::shared_ptr<const Handler>>;

    template <class Call>
    void Walk(Call&& call) const
    {
        // Either list may go with the event's owner while a handler runs.
        const auto handlers = m_handlers;
        const auto bindings = m_bindings;
        for (const auto& binding : bindings)
            if (!binding->owner || binding->life.IsAlive())
                call(*binding);
        if (!handlers)
            return;
        for (const auto& handler : *handlers)
            if (!handler->owner || handler->life.IsAlive())
                call(*handler);
    }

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
        bool Equals(const Handler& other) const override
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
        bool Equals(const Handler& other) const override { return this == &other; }

        mutable Callable callable;
    };

    struct FunctionHandler final : Handler {
        explicit FunctionHandler(void (*function)(Args...)) : Handler(nullptr), function(function) {}
        void Call(Args... args) const override { function(args...); }
        bool Equals(const Handler& other) const override
        {
            auto* same = dynamic_cast<const FunctionHandler*>(&other);
            return same && same->function == function;
        }

        void (*function)(Args...);
    };

    template <class Object, class Operation, class... Bound>
    static auto Make(Object* owner, Operation operation, Bound... bound)
    {
        return std::make_shared<MemberHandler<Object, Operation, Bound...>>(owner, operation,
                                                                            std::move(bound)...);
    }

    void AddHandler(std::shared_ptr<const Handler> handler) { Own().push_back(std::move(handler)); }

    void RemoveEqual(const Handler& handler)
    {
        if (!m_handlers)
            return;
        for (size_t i = m_handlers->size(); i-- > 0;) {
            if ((*m_handlers)[i]->Equals(handler)) {
                auto& own = Own();
                own.erase(own.begin() + i);
                return;
            }
        }
    }

    // The list for writing: a copy of its own while a raise still walks the old one.
    Handlers& Own()
    {
        if (!m_handlers)
            m_handlers = std::make_shared<Handlers>();
        else if (m_handlers.use_count() > 1)
            m_handlers = std::make_shared<Handlers>(*m_handlers);
        return *m_handlers;
    }

    std::shared_ptr<Handlers> m_handlers;
    Handlers m_bindings;
};

}
