#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/SceneObject.h"

#include <memory>

namespace engine::ui {

// One gesture of a finger or of the mouse. All receivers share this object, and may keep it beyond the end of
// the gesture.
struct PointerEvent {
    int pointer = 0; // the mouse and the first finger are 0
    bool touch = false;
    Vector2 position; // in canvas units, from the lower left corner of the screen
    Vector2 pressPosition;
    Vector2 movement; // since the last event
    Vector2 wheel;    // in notches, up and right
    int clickCount = 0;
    bool dragging = false;
    bool mayClick = true; // a receiver clears this to suppress the click
    // The topmost object under the pointer. A receiver may replace it for the receivers that follow.
    Ref<SceneObject> hit;
};
using PointerEventPointer = std::shared_ptr<PointerEvent>;

}
