#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/SceneObject.h"

namespace features::framework {

// Positions in the world that a feature's camera shows. They are relative to the root of the world, so they
// stay the same while the camera moves. SceneObject::Position and motion::MoveInWorld are on the canvas,
// where everything in the world moves with the camera: use them only for what flies between the world and the
// controls around it.
//
//     co_await FeatureWorld::Move(character, FeatureWorld::PositionOf(tile), 0.4);
class FeatureWorld {
public:
    // The root has the camera. Throws an Error for an object that is in no world.
    static Ref<SceneObject> RootOf(const Ref<SceneObject>& object);

    static Vector3 PositionOf(const Ref<SceneObject>& object);
    static void SetPositionOf(const Ref<SceneObject>& object, Vector3 position);
    static motion::TweenPlan Move(const Ref<SceneObject>& object, Vector3 position,
                                  const motion::Timing& timing);
    // Returns the bounding box of an object's rectangle.
    static Rect AreaOf(const Ref<SceneObject>& object);
};

}
