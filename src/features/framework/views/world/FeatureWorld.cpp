/*
 * Converts between canvas positions and positions relative to the world's root, which is the
 * object of the camera view found above a given object. Every conversion goes through RootOf, so
 * an object outside such a world makes each of these methods throw.
 */
#include "features/framework/views/world/FeatureWorld.h"

#include "features/framework/views/world/BaseFeatureCameraView.h"

namespace features::framework {

Ref<SceneObject> FeatureWorld::RootOf(const Ref<SceneObject>& object)
{
    const auto camera = object->GetAbove<BaseFeatureCameraView>();
    if (!camera)
        throw Error(Format("\"{0}\" is in no world with a camera", object->Name()));
    return camera->Object();
}

Vector3 FeatureWorld::PositionOf(const Ref<SceneObject>& object)
{
    return RootOf(object)->ToLocal(object->Position());
}

void FeatureWorld::SetPositionOf(const Ref<SceneObject>& object, Vector3 position)
{
    object->SetPosition(RootOf(object)->ToWorld(position));
}

motion::TweenPlan FeatureWorld::Move(const Ref<SceneObject>& object, Vector3 position,
                                     const motion::Timing& timing)
{
    const auto root = RootOf(object);
    // The target goes from the root to the canvas and then into the parent's space, in which the
    // tween moves the object.
    return motion::Move(object, object->Parent()->ToLocal(root->ToWorld(position)), timing);
}

Rect FeatureWorld::AreaOf(const Ref<SceneObject>& object)
{
    const auto root = RootOf(object);
    const Rect own = object->Rectangle();
    Vector2 low = root->ToLocal(object->ToWorld({own.x, own.y})).Flat();
    Vector2 high = low;
    // All corners count, since a turned object can have its extremes at any of them: 100 by 20
    // turned by 90 degrees gives 20 by 100.
    for (const Vector2 corner : {Vector2{own.Right(), own.y}, {own.x, own.Top()}, {own.Right(), own.Top()}}) {
        const Vector3 place = root->ToLocal(object->ToWorld(Vector3(corner)));
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}
