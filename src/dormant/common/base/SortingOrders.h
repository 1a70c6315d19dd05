#pragma once

#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>

namespace common {

// Changes the draw orders of all canvases and emitters of a view, to move it above or below other views.
// Emitters without an order of their own keep following their canvas. All operations include hidden objects.
class SortingOrders {
public:
    // "/Root/Panel/Title"
    static std::string GetGameObjectPath(const SceneObject& object);

    // Among the objects with that name, canvases get the value as their order, and emitters are raised by it.
    static void ResetSortingOrderToOriginal(SceneObject& node, std::string_view name, int sortOffset);
    static void SetExactSortingOffset(SceneObject& node, int sortingLayer);
    // Raises all orders of at most 100. Without `withLimitation`, the node's own order is raised even if it
    // is higher.
    static void SetSortingOffset(SceneObject& node, int sortOffset, bool withLimitation);
    // These shift all orders equally, so that the lowest or highest shown one gets the given order.
    static void SetMinimumSortingOrder(SceneObject& node, int minimumLayerOrder);
    static void SetMaximumSortingOrder(SceneObject& node, int maximumLayerOrder);
    static void RaiseAllSortingLayersByAmount(SceneObject& node, int amount, bool includeInactive);
};

}
