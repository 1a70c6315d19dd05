#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>

namespace common {

// Changes the drawing orders of all canvases and particles of a view, so that it can stand above or below
// others. Particles without an order of their own lie where their canvas does and stay so. All of them
// reach hidden objects too.
class PrefabUtils {
public:
    // "/Root/Panel/Title"
    static std::string GetGameObjectPath(const SceneObject& object);

    // Of those with that name: canvases get the order, particles rise by it.
    static void ResetSortingOrderToOriginal(SceneObject& node, std::string_view name, int sortOffset);
    static void SetExactSortingOffset(SceneObject& node, int sortingLayer);
    // Leaves alone what stands above 100 on purpose; the node itself only if it is limited.
    static void SetSortingOffset(SceneObject& node, int sortOffset, bool withLimitation);
    // Shifts all alike, so that the lowest or highest that is shown gets the order.
    static void SetMinimumSortingOrder(SceneObject& node, int minimumLayerOrder);
    static void SetMaximumSortingOrder(SceneObject& node, int maximumLayerOrder);
    static void RaiseAllSortingLayersByAmount(SceneObject& node, int amount, bool includeInactive);

    // Stops the animators and hides the particles.
    static void DisableAnimations(SceneObject& node);
};

}
