/*
 * Keeps a button's caption in step with its state, and swaps an image's sprite between two fades.
 */
#include "dormant/common/base/ViewUtils.h"

#include "engine/motion/Tween.h"

namespace common {

using ui::Button;

// Searches hidden labels only when no shown one is found. The parent must not be null.
Ref<ui::RichLabel> FindDeepChildText(const Ref<SceneObject>& parent)
{
    const auto shown = parent->GetBelow<ui::RichLabel>();
    return shown ? shown : parent->GetBelow<ui::RichLabel>(true);
}

void ViewUtils::EnableDisableButtonText(const Ref<Button>& button)
{
    // Passes the button's present state on, so that only the caption's look can change.
    if (button)
        EnableDisableButtonText(button, button->IsInteractable());
}

void ViewUtils::EnableDisableButtonText(const Ref<Button>& button, bool isInteractable)
{
    const auto caption = button ? FindDeepChildText(button->Object()) : nullptr;
    if (!caption)
        return;
    button->SetInteractable(isInteractable);
    caption->SetAlpha(isInteractable ? 1 : 0.5F);
}

void ImageExtensions::SwitchFade(const Ref<ui::Image>& image, SpritePointer newSprite, float fadeOutDuration,
                                 float fadeInDuration)
{
    // The second half runs after this call has returned, so it captures copies of its arguments.
    motion::Fade(image, 0, fadeOutDuration).Then([image, newSprite, fadeInDuration] {
        image->SetSprite(newSprite);
        // White removes any tint, and the zero alpha keeps the new sprite invisible until the
        // fade-in starts.
        image->SetColour({1, 1, 1, 0});
        motion::Fade(image, 1, fadeInDuration);
    });
}

}
