/*
 * Exchanges the sprites a view was built with for those of a skin. PopulateDynamicImages goes
 * through the images and then the controls below a root; for each, a Populate function asks
 * FindSprite for the replacement and keeps the old sprite if there is none.
 */
#include "features/framework/content/FeatureImages.h"

#include "engine/data/Collections.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

REGISTER_COMPONENT(FeatureDynamicImage, spriteNameInAtlas, spriteNameButtonHighlight, spriteNameButtonPressed,
                   spriteNameButtonDisabled, setNativeSize)

namespace {

// Returns the skin's sprite with the given name, or with that of the current sprite. Null if it has neither.
SpritePointer FindSprite(const FeatureSkin& skin, const std::string& name, const SpritePointer& current)
{
    // A given name is final: if the skin lacks it, the current sprite's name isn't tried here.
    if (!name.empty() || !current)
        return engine::data::GetOrDefault(skin.sprites, name);
    const std::string& path = current->Name(); // such as "thing/dice"
    // "thing/dice" gives "dice". Without a slash, rfind returns npos, which wraps to 0 when 1 is
    // added, so the whole name is used.
    return engine::data::GetOrDefault(skin.sprites, path.substr(path.rfind('/') + 1));
}

void Populate(ui::Image& image, const FeatureSkin& skin)
{
    const auto dynamic = image.Get<FeatureDynamicImage>();
    const auto sprite = FindSprite(skin, dynamic ? dynamic->spriteNameInAtlas : "", image.Sprite());
    // The size stays untouched as well.
    if (!sprite)
        return;
    image.SetSprite(sprite);
    if (dynamic && dynamic->setNativeSize)
        image.SetNativeSize();
}

void Populate(ui::Control& control, const FeatureSkin& skin)
{
    const auto dynamic = control.Get<FeatureDynamicImage>();
    const auto replace = [&](SpritePointer& sprite, std::string FeatureDynamicImage::* name) {
        // The current sprite's own name is tried first and the component's name second, so the
        // latter wins if the skin has both, and the former remains if it doesn't.
        for (const std::string& wanted : {std::string(), dynamic ? (*dynamic).*name : std::string()})
            if (const auto found = FindSprite(skin, wanted, sprite))
                sprite = found;
    };
    ui::StateSprites sprites = control.Sprites();
    replace(sprites.highlighted, &FeatureDynamicImage::spriteNameButtonHighlight);
    replace(sprites.pressed, &FeatureDynamicImage::spriteNameButtonPressed);
    replace(sprites.disabled, &FeatureDynamicImage::spriteNameButtonDisabled);
    // Selected has no name of its own and follows highlighted, so this must come after the
    // replacement.
    sprites.selected = sprites.highlighted;
    // The sprites were changed in a copy, which takes effect only here.
    control.SetSprites(sprites);
}

}

void PopulateDynamicImages(const Ref<SceneObject>& root, const FeatureSkinPointer& skin)
{
    if (!skin)
        return TollgroveLogger::Error("A view wants its images before the skin has arrived");
    for (const auto& image : root->GetAllBelow<ui::Image>(true))
        Populate(*image, *skin);
    for (const auto& control : root->GetAllBelow<ui::Control>(true))
        if (control->Look() == ui::StateLook::Sprites)
            Populate(*control, *skin);
}

}
