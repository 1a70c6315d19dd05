#pragma once

#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

#include <string>

namespace common {

class ViewUtils {
public:
    // Makes a button's caption half transparent while the button is not interactable.
    static void EnableDisableButtonText(const Ref<ui::Button>& button);
    // Also sets whether the button is interactable. A button without a rich caption is left unchanged.
    static void EnableDisableButtonText(const Ref<ui::Button>& button, bool isInteractable);
};

class AssetBundleUtils {
public:
    // Writes into the object's label, whichever kind it is; only a rich one can show the coin.
    static void SetTextForTransform(const Ref<SceneObject>& node, const std::string& value,
                                    bool withCoinSymbol = false);
};

class ImageExtensions {
public:
    // Fades the image out, swaps its sprite, resets its colour to white and fades it in.
    static void SwitchFade(const Ref<ui::Image>& image, SpritePointer newSprite, float fadeOutDuration,
                           float fadeInDuration);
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
