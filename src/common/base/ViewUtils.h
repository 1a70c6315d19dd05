#pragma once

#include "engine/scene/SceneObject.h"

#include <string>

namespace common {

class AssetBundleUtils {
public:
    // Writes into the object's label, whichever kind it is; only a rich one can show the coin.
    static void SetTextForTransform(const Ref<SceneObject>& node, const std::string& value,
                                    bool withCoinSymbol = false);
};

// Distances from the edges of the parent, along stretched anchors.
class RectTransformExtensions {
public:
    static void SetLeft(SceneObject& rect, float left) { rect.SetOffsetMin({left, rect.OffsetMin().y}); }
    static void SetRight(SceneObject& rect, float right) { rect.SetOffsetMax({-right, rect.OffsetMax().y}); }
    static void SetTop(SceneObject& rect, float top) { rect.SetOffsetMax({rect.OffsetMax().x, -top}); }
    static void SetBottom(SceneObject& rect, float bottom)
    {
        rect.SetOffsetMin({rect.OffsetMin().x, bottom});
    }
};

}
