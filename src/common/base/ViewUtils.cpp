#include "common/base/ViewUtils.h"

#include "common/base/FindDeepChild.h"
#include "engine/motion/Tween.h"

namespace common {

using ui::Button;

void ViewUtils::EnableDisableButtonText(const Ref<Button>& button)
{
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

void AssetBundleUtils::SetTextForTransform(const Ref<SceneObject>& node, const std::string& value,
                                           bool withCoinSymbol)
{
    if (!node)
        return;
    const auto plain = node->Get<ui::Label>();
    const auto rich = node->Get<ui::RichLabel>();
    if (plain)
        plain->SetText(value);
    if (rich && (withCoinSymbol || !plain))
        rich->SetText(withCoinSymbol ? "<sprite=coin>" + value : value);
}

void ImageExtensions::SwitchFade(const Ref<ui::Image>& image, SpritePointer newSprite, float fadeOutDuration,
                                 float fadeInDuration)
{
    motion::Fade(image, 0, fadeOutDuration).Then([image, newSprite, fadeInDuration] {
        image->SetSprite(newSprite);
        image->SetColour({1, 1, 1, 0});
        motion::Fade(image, 1, fadeInDuration);
    });
}

}
