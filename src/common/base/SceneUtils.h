#pragma once

#include "engine/scene/Members.h"
#include "engine/scene/SceneObject.h"

#include <string_view>

namespace common {

// Finds components of the current screen by class, such as the lobby's header: first in the active scene,
// then among the objects that are kept across scenes. Hidden objects are included.
class SceneUtils {
public:
    // Matches exactly this class, not derived ones. If there is none, it logs an error and returns null.
    template <class T>
    static Ref<T> GetStoredComponent()
    {
        return static_cast<T*>(GetStoredComponent(T::StaticClass()));
    }
    static Ref<SceneObject> GetRootGameObject(std::string_view name);
    // Results are cached until they are destroyed. Call this after another scene has become the active one.
    static void RefreshComponents();

private:
    static Component* GetStoredComponent(const engine::ClassInfo& type);
};

}
