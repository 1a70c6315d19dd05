#pragma once

#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace common {

// Returns the first rich label, and prefers one that is shown.
Ref<ui::RichLabel> FindDeepChildText(const Ref<SceneObject>& parent);

class ViewUtils {
public:
    // Makes a button's caption half transparent while the button is not interactable.
    static void EnableDisableButtonText(const Ref<ui::Button>& button);
    // Also sets whether the button is interactable. A button without a rich caption is left unchanged.
    static void EnableDisableButtonText(const Ref<ui::Button>& button, bool isInteractable);
};

class ImageExtensions {
public:
    // Fades the image out, swaps its sprite, resets its colour to white and fades it in.
    static void SwitchFade(const Ref<ui::Image>& image, SpritePointer newSprite, float fadeOutDuration,
                           float fadeInDuration);
};

}
