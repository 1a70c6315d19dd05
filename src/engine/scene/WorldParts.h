#pragma once

#include "engine/core/Clock.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/World.h"

#include <array>
#include <string>
#include <vector>

namespace engine {

// The components that have a per-frame hook, in creation order. The list may change during iteration; a
// component that is added then is first called in the next pass.
class HookList {
public:
    void Add(Component* component) { m_coming.push_back(component); }
    void Remove(Component* component);
    template <class Call>
    void Walk(Call&& call)
    {
        Merge();
        for (size_t i = 0; i < m_components.size(); ++i)
            if (Component* component = m_components[i])
                call(*component);
    }

private:
    void Merge();

    std::vector<Component*> m_components; // null where one was removed
    std::vector<Component*> m_coming;
    bool m_hasGaps = false;
};

struct DelayedCall {
    Ref<Component> component;
    std::string operation;
    double due;
    int64_t frame;
};

// The world's internal state.
struct World::Parts {
    std::vector<std::unique_ptr<Scene>> scenes; // the first holds the kept objects
    Scene* activeScene = nullptr;
    Scene* announcedScene = nullptr; // the active one that listeners know of
    Event<Scene*> ActiveSceneChanged;
    Scheduler scheduler;
    std::array<std::vector<std::function<void()>>, 5> systems;
    HookList frame;
    HookList lateFrame;
    std::vector<Component*> firstFrames;
    std::vector<DelayedCall> delayedCalls;
    std::vector<std::unique_ptr<SceneObject>> deadObjects;
    std::vector<std::unique_ptr<Component>> deadComponents;
    uint64_t componentsMade = 0;
    bool isInFrame = false;
    bool quitsAfterFrame = false;

    void RunFirstFrames();
    void RunDelayedCalls();
    void FreeDead();
};

}
