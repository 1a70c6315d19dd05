/*
 * Checks that a button and its rich caption are switched and dimmed together.
 */
#include "dormant/common/base/ViewUtils.h"

#include "engine/WorldTest.h"

using namespace common;
using engine::SceneObject;

using ViewUtilsTest = WorldTest;

TEST_F(ViewUtilsTest, ACaptionFadesWithItsButton)
{
    const auto object = SceneObject::Make("button");
    const auto button = object->Add<engine::ui::Button>();
    SceneObject::Make("plain", &*object)->Add<engine::ui::Label>();
    ViewUtils::EnableDisableButtonText(button, false);
    // A plain Label doesn't count as a caption, so the call leaves the button as it is.
    EXPECT_TRUE(button->IsInteractable());

    const auto caption = SceneObject::Make("caption", &*object)->Add<engine::ui::RichLabel>();
    ViewUtils::EnableDisableButtonText(button, false);
    EXPECT_FALSE(button->IsInteractable());
    EXPECT_EQ(caption->Alpha(), 0.5F);
    button->SetInteractable(true);
    // Without a second argument the caption follows the button's present state.
    ViewUtils::EnableDisableButtonText(button);
    EXPECT_EQ(caption->Alpha(), 1);
}
