#pragma once

#include "engine/scene/SceneObject.h"

namespace engine::ui {

// One object at a time is selected: the last control that was pressed, or one that code has chosen. It
// receives the keys, and is notified when it loses the selection.
class Selection {
public:
    static Ref<SceneObject> Selected();
    static void Select(const Ref<SceneObject>& object); // null clears the selection
};

}
