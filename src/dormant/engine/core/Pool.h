/*
 * Lends out objects and keeps the returned ones in a list that works as a stack. Spawn takes from
 * its end or calls the creator, and Despawn checks the object, runs its hook and puts it back.
 * Lent objects are not tracked.
 */
#pragma once

#include "engine/core/Error.h"

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

namespace engine {

// An object pool. It reuses the most recently returned object first and creates a new one when none is
// free. T is a pointer or a Ref.
template <class T>
class Pool {
public:
    using Hook = std::function<void(const T&)>;

    explicit Pool(std::function<T()> create, int capacity = 0, Hook onSpawned = {}, Hook onDespawned = {})
        : m_create(std::move(create)),
          m_onSpawned(std::move(onSpawned)),
          m_onDespawned(std::move(onDespawned))
    {
        if (!m_create)
            throw ArgumentError("create");
        m_free.reserve(size_t(std::max(capacity, 0)));
    }

    int FreeCount() const { return int(m_free.size()); }
    void Prewarm(int targetCount)
    {
        // Counts free objects, not lent ones, and runs neither hook.
        while (FreeCount() < targetCount)
            m_free.push_back(m_create());
    }

    T Spawn()
    {
        T object{};
        if (m_free.empty()) {
            object = m_create();
        } else {
            object = std::move(m_free.back());
            m_free.pop_back();
        }
        if (m_onSpawned)
            m_onSpawned(object);
        return object;
    }
    void Despawn(T target)
    {
        if (!target)
            throw ArgumentError("target");
        // This catches only objects in the free list, and the search is linear in its length.
        if (std::ranges::find(m_free, target) != m_free.end())
            throw ArgumentError("Target is already despawned!");
        // The hook runs while the object is not yet free, so a Spawn inside it cannot hand out the
        // same object.
        if (m_onDespawned)
            m_onDespawned(target);
        m_free.push_back(std::move(target));
    }

private:
    std::function<T()> m_create;
    Hook m_onSpawned;
    Hook m_onDespawned;
    std::vector<T> m_free;
};

}
