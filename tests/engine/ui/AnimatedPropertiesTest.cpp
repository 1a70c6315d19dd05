/*
 * Runs tweens on a scroll view and an image at the same time and checks that both hold the target
 * values once the time is up.
 */
#include "engine/ui/UiTest.h"

#include "engine/motion/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

using AnimatedPropertiesTest = UiTest;

TEST_F(AnimatedPropertiesTest, TweensReachThem)
{
    const auto list = Make(R"(<object size="100 100"><ScrollView content="Content" horizontal="true"/>
                                  <image name="Content" size="300 300"/>
                              </object>)");
    const auto scroll = list->Get<ui::ScrollView>();
    const auto image = list->Find("Content")->Get<ui::Image>();
    // Without an axis the tween moves the vertical position; the horizontal one runs beside it and
    // neither stops the other.
    motion::Scroll(list, 0.25, 0.1);
    motion::Scroll(list, motion::Axis::X, 0.75, 0.1);
    motion::Fill(image, 0.5, 0.1);
    motion::Tint(image, {1, 0, 0, 1}, 0.1);
    m_world.Run(0.1);
    EXPECT_NEAR(scroll->VerticalPosition(), 0.25, 0.01);
    EXPECT_NEAR(scroll->HorizontalPosition(), 0.75, 0.01);
    EXPECT_EQ(image->Fill(), 0.5);
    EXPECT_EQ(image->GetColour(), Colour({1, 0, 0, 1}));
}
