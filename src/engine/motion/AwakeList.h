#pragma once

#include "engine/core/ErrorBoundary.h"
#include "engine/core/Ref.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <vector>

namespace engine::motion {

// The components that have work in one phase of each frame. Idle ones are not listed and cost nothing. T
// provides Step() and StaysAwake(), and is removed when the latter returns false.
template <class T, Phase phase>
class AwakeList {
public:
    static void Add(T* component)
    {
        if (!s_current) {
            const auto list = std::make_shared<AwakeList>();
            s_current = list.get();
            World::Current().AddSystem(phase, [list] { list->Step(); });
            if constexpr (phase == Phase::Animators)
                World::Current().AddSystem(Phase::Woken, [list] { list->StepWoken(); });
        }
        s_current->m_components.push_back(component);
    }
    ~AwakeList() { s_current = nullptr; }

private:
    void Step()
    {
        const size_t count = m_components.size();
        StepFrom(0);
        const auto end = m_components.begin() + std::ptrdiff_t(count);
        const auto kept = std::remove_if(m_components.begin(), end, [](const Ref<T>& component) {
            return !component || !component->StaysAwake();
        });
        m_stepped = size_t(kept - m_components.begin());
        m_components.erase(kept, end);
    }

    // A view that is told to enter after its phase must not be drawn at rest first.
    void StepWoken() { StepFrom(m_stepped); }

    // A component that wakes during this loop has its first step later.
    void StepFrom(size_t first)
    {
        m_stepped = m_components.size();
        for (size_t i = first, count = m_stepped; i < count; ++i)
            if (T* component = m_components[i].Get())
                Guarded(&typeid(T), "step", [&] { component->Step(); });
    }

    static inline AwakeList* s_current = nullptr;
    std::vector<Ref<T>> m_components;
    size_t m_stepped = 0; // how many of them have had their step in this frame
};

}
