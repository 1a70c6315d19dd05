#pragma once

#include "engine/core/ErrorBoundary.h"
#include "engine/core/Ref.h"
#include "engine/scene/World.h"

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
        }
        s_current->m_components.push_back(component);
    }
    ~AwakeList() { s_current = nullptr; }

private:
    void Step()
    {
        // A component that wakes during this loop is first stepped in the next frame.
        for (size_t i = 0, count = m_components.size(); i < count; ++i)
            if (T* component = m_components[i].Get())
                Guarded(&typeid(T), "step", [&] { component->Step(); });
        std::erase_if(m_components,
                      [](const Ref<T>& component) { return !component || !component->StaysAwake(); });
    }

    static inline AwakeList* s_current = nullptr;
    std::vector<Ref<T>> m_components;
};

}
