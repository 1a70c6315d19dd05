#pragma once

#include "engine/core/Error.h"

#include <atomic>
#include <concepts>
#include <functional>
#include <typeinfo>
#include <utility>

namespace engine {

// A shared token that tells whether an object is still alive. It may outlive the object.
class Life {
public:
    Life() = default;
    Life(const Life& other) : m_state(other.m_state)
    {
        if (m_state)
            m_state->users.fetch_add(1, std::memory_order_relaxed);
    }
    Life(Life&& other) noexcept : m_state(std::exchange(other.m_state, nullptr)) {}
    Life& operator=(Life other) noexcept
    {
        std::swap(m_state, other.m_state);
        return *this;
    }
    ~Life()
    {
        if (m_state && m_state->users.fetch_sub(1, std::memory_order_acq_rel) == 1)
            delete m_state;
    }

    static Life Begin()
    {
        Life life;
        life.m_state = new State;
        return life;
    }
    void End()
    {
        if (m_state)
            m_state->alive = false;
    }
    bool IsAlive() const { return m_state && m_state->alive; }
    bool IsSet() const { return m_state; }
    friend bool operator==(const Life&, const Life&) = default;

private:
    struct State {
        std::atomic<int> users = 1;
        bool alive = true;
    };
    State* m_state = nullptr;
};

// The base of every class that others refer to weakly or call back. The life of a scene object or component
// ends with Destroy, that of any other object with its destructor.
class Owner {
public:
    Owner() = default;
    Owner(const Owner&) {}
    Owner& operator=(const Owner&) { return *this; }
    virtual ~Owner() { m_life.End(); }

    const Life& LifeToken() const
    {
        if (!m_life.IsSet())
            m_life = Life::Begin();
        return m_life;
    }

protected:
    void EndLife()
    {
        LifeToken();
        m_life.End();
    }

private:
    mutable Life m_life;
};

// Wraps a callback so that it does nothing once its owner has died.
//
//     Post(WhileAlive(this, [this] { Refresh(); }));
template <class Callable>
auto WhileAlive(const Owner* owner, Callable callable)
{
    return [life = owner->LifeToken(), callable = std::move(callable)](auto&&... values) {
        if (life.IsAlive())
            callable(std::forward<decltype(values)>(values)...);
    };
}

// Names the type that the pointer type points to.
[[noreturn]] void ThrowEmptyReference(const std::type_info& pointer);

// A weak pointer to an Owner, or to an interface that an Owner implements. It reads as null from the moment
// the target is destroyed, and dereferencing it then throws.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_target(target)
    {
        if (!target)
            return;
        if constexpr (std::derived_from<T, Owner>)
            m_life = target->LifeToken();
        else if (auto* owner = dynamic_cast<const Owner*>(target))
            m_life = owner->LifeToken();
    }
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : m_target(other.m_target), m_life(other.m_life)
    {
    }

    T* Get() const { return m_life.IsAlive() ? m_target : nullptr; }
    explicit operator bool() const { return m_life.IsAlive(); }
    T* operator->() const
    {
        if (!m_life.IsAlive())
            ThrowEmptyReference(typeid(T*)); // T itself may be incomplete here
        return m_target;
    }
    T& operator*() const { return *operator->(); }

    // Casts dynamically. Returns null if the target is not a U.
    template <class U>
    Ref<U> As() const
    {
        T* target = Get();
        return target ? Ref<U>(dynamic_cast<U*>(target)) : Ref<U>();
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

private:
    template <class U>
    friend class Ref;

    T* m_target = nullptr;
    Life m_life;
};

template <class T>
Ref(T*) -> Ref<T>;

}

// Hashed by address, which stays unique while the reference keeps its life token.
template <class T>
struct std::hash<engine::Ref<T>> {
    size_t operator()(const engine::Ref<T>& reference) const
    {
        return std::hash<const void*>()(reference.Get());
    }
};
