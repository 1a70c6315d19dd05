/*
 * Checks how a FeatureSkin replaces the sprites of a screen and how two skins are merged.
 * PopulateDynamicImages goes through the objects below a root and looks in the skin for a sprite's
 * own name or for the one a FeatureDynamicImage asks for. Sprites are compared by pointer, so an
 * equal-looking copy would not pass.
 */
#include "features/framework/content/FeatureImages.h"

#include "engine/WorldTest.h"

namespace features {

namespace {

SpritePointer MakeSprite(const std::string& name)
{
    return std::make_shared<engine::render::Sprite>(
        name, R"(<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>)");
}

TEST_F(WorldTest, TheSkinReplacesSpritesByTheirNames)
{
    FeatureSkin skin;
    for (const char* name : {"dice", "boss", "pressed"})
        skin.sprites[name] = MakeSprite(name);
    const auto root = SceneObject::Make("Screen");
    const auto add = [&](const SpritePointer& shown, const std::string& wanted) {
        const auto object = SceneObject::Make("Image", root, false);
        if (!wanted.empty())
            object->Add<FeatureDynamicImage>()->spriteNameInAtlas = wanted;
        const auto image = object->Add<ui::Image>();
        image->SetSprite(shown);
        return image;
    };
    // The part after the slash counts: "thing/dice" is replaced by the skin's "dice", while
    // "thing/cup" finds nothing and stays.
    const auto placeholder = MakeSprite("thing/dice");
    const auto other = MakeSprite("thing/cup");
    const auto same = add(placeholder, "");
    const auto named = add(placeholder, "boss");
    const auto empty = add(nullptr, "boss");
    const auto unknown = add(other, "");
    const auto missing = add(other, "no such sprite");
    const auto button = SceneObject::Make("Button", root)->Add<ui::Button>();
    button->SetLook(ui::StateLook::Sprites);
    button->SetSprites(
        {.highlighted = placeholder, .pressed = other, .selected = other, .disabled = nullptr});
    button->Object()->Add<FeatureDynamicImage>()->spriteNameButtonPressed = "pressed";

    // The skin is copied, but the copy shares its sprites, so the pointers can be compared with
    // the local one.
    PopulateDynamicImages(root, std::make_shared<FeatureSkin>(skin));
    EXPECT_EQ(same->Sprite(), skin.sprites["dice"]);
    EXPECT_EQ(named->Sprite(), skin.sprites["boss"]);
    EXPECT_EQ(empty->Sprite(), skin.sprites["boss"]);
    EXPECT_EQ(unknown->Sprite(), other);
    EXPECT_EQ(missing->Sprite(), other);
    EXPECT_EQ(button->Sprites().highlighted, skin.sprites["dice"]);
    // It was set to "thing/cup", which the skin lacks, and still ends up with the same sprite as
    // the highlighted state.
    EXPECT_EQ(button->Sprites().selected, skin.sprites["dice"]);
    EXPECT_EQ(button->Sprites().pressed, skin.sprites["pressed"]);
    EXPECT_FALSE(button->Sprites().disabled);
}

TEST_F(WorldTest, ASkinKeepsItsOwnOfTwoSpritesWithOneName)
{
    const auto own = MakeSprite("own"), other = MakeSprite("other");
    FeatureSkin skin, added;
    skin.sprites["dice"] = own;
    added.sprites = {{"dice", other}, {"boss", other}};
    // The clash over "dice" keeps the sprite that was there and is logged by name; "boss" is new
    // and goes in silently.
    skin.AddFromAnotherSkin(added);
    EXPECT_EQ(skin.sprites["dice"], own);
    EXPECT_EQ(skin.sprites["boss"], other);
    EXPECT_TRUE(Logged("dice"));
    EXPECT_FALSE(Logged("boss"));
}

}

}
