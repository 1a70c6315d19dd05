#pragma once

#include "engine/scene/SceneObject.h"

namespace engine::ui {

// One object at a time is selected: the last control that was pressed, or what code has chosen. It
// hears the keys, and is told when it loses the selection.
class Selection {
public:
    static Ref<SceneObject> Selected();
    static void Select(const Ref<SceneObject>& object); // null: nothing
};

}
