/*
 * Helpers that change buttons, labels and images for views. The button and text helpers do nothing
 * when given a null reference, while SwitchFade needs an image.
 */
#include "common/utils/ViewUtils.h"

#include "common/utils/FindDeepChild.h"
#include "engine/motion/Tween.h"

using engine::Ref;
using engine::ui::Button;

namespace common::utils {

void ViewUtils::EnableDisableButtonText(const Ref<Button>& button)
{
    if (button)
        EnableDisableButtonText(button, button->IsInteractable());
}

void ViewUtils::EnableDisableButtonText(const Ref<Button>& button, bool isInteractable)
{
    // A button without a caption is left entirely unchanged, its interactable state included.
    const auto caption = button ? FindDeepChildText(button->Object()) : nullptr;
    if (!caption)
        return;
    button->SetInteractable(isInteractable);
    caption->SetAlpha(isInteractable ? 1 : 0.5F);
}

void AssetBundleUtils::SetTextForTransform(const Ref<engine::SceneObject>& node, const std::string& value,
                                           bool withCoinSymbol)
{
    if (!node)
        return;
    const auto plain = node->Get<engine::ui::Label>();
    const auto rich = node->Get<engine::ui::RichLabel>();
    if (plain)
        plain->SetText(value);
    // If the node has both labels, the rich one is written only with the coin symbol, which the
    // plain one never gets.
    if (rich && (withCoinSymbol || !plain))
        rich->SetText(withCoinSymbol ? "<sprite=1>" + value : value);
}

void ImageExtensions::SwitchFade(const Ref<engine::ui::Image>& image, engine::render::SpritePointer newSprite,
                                 float fadeOutDuration, float fadeInDuration)
{
    // The sprite changes while the image is invisible. The values are captured by copy because the
    // step runs after this call has returned.
    engine::motion::Fade(image, 0, fadeOutDuration).Then([image, newSprite, fadeInDuration] {
        image->SetSprite(newSprite);
        image->SetColour({1, 1, 1, 0});
        engine::motion::Fade(image, 1, fadeInDuration);
    });
}

}
