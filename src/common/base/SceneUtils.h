#pragma once

#include "engine/scene/Members.h"
#include "engine/scene/SceneObject.h"

#include <string_view>

namespace common {

// Finds the parts of the present screen by their class, such as the lobby's header: in the active
// scene first, then among what is kept across scenes. Hidden ones count.
class SceneUtils {
public:
    // Exactly of this class, not derived from it. Null, with an error in the log, if there is none.
    template <class T>
    static Ref<T> GetStoredComponent()
    {
        return static_cast<T*>(GetStoredComponent(T::StaticClass()));
    }
    static Ref<SceneObject> GetRootGameObject(std::string_view name);
    // Components are remembered until they die. After another scene has become the active one they
    // have to be looked for again.
    static void RefreshComponents();

private:
    static Component* GetStoredComponent(const engine::ClassInfo& type);
};

}
