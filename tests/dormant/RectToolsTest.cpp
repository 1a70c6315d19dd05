/*
 * Checks rectangle arithmetic on plain values, and then the tools that move scene objects, which
 * need a world. The plain tests share one field, 100 wide and 50 high, with its corner at the
 * origin. The world test takes one object through a chain of steps, so a step starts from the
 * placement that the one before it left.
 */
#include "engine/WorldTest.h"

#include "dormant/foundation/RectTools.h"
#include "engine/scene/Screen.h"

namespace foundation {

constexpr Rect field{0, 0, 100, 50};

TEST(RectTools, CutALineAtTheEdges)
{
    using Line = std::array<Vector2, 2>;
    EXPECT_EQ(RectTools::IntersectsLine(field, {-50, 25}, {150, 25}), (Line{{{0, 25}, {100, 25}}}));
    EXPECT_EQ(RectTools::IntersectsLine(field, {10, 10}, {20, 10}), (Line{{{10, 10}, {20, 10}}}));
    EXPECT_EQ(RectTools::IntersectsLine(field, {50, 25}, {50, 75}), (Line{{{50, 25}, {50, 50}}}));
    EXPECT_FALSE(RectTools::IntersectsLine(field, {-10, 60}, {200, 60}));
    // The boxes around the line and the field overlap, yet the line misses: at x = 0 it is already
    // at y = 45 + 10 · 50 / 30 ≈ 61.7, above the top edge.
    EXPECT_FALSE(RectTools::IntersectsLine(field, {-10, 45}, {20, 95}));
}

TEST(RectTools, CompareRectangles)
{
    EXPECT_TRUE(RectTools::Covers(field, field, 0));
    EXPECT_FALSE(RectTools::Contains(field, field)) << "the upper right corner doesn't belong to it";
    EXPECT_FALSE(RectTools::Covers(field, {0, 0, 101, 50}, 0.5F));
    EXPECT_EQ(RectTools::GetEdges(field, {100, 50}), (RectTools::Edges{.top = true, .right = true}));
    EXPECT_EQ(RectTools::InViewportCoordinatesOf({25, 25, 50, 25}, field), (Rect{0.25F, 0.5F, 0.5F, 0.5F}));
    using enum RectTools::Adjustment;
    // Of the rectangle's width, 100 − 90 = 10 lies inside the field. Asking for 10 needs no
    // change, 20 needs one, and a height of 60 can't be had in a field 50 high.
    EXPECT_EQ(RectTools::AdjustmentOf({90, 0, 50, 50}, field, {10, 10}), None);
    EXPECT_EQ(RectTools::AdjustmentOf({90, 0, 50, 50}, field, {20, 10}), Adjusted);
    EXPECT_EQ(RectTools::AdjustmentOf({90, 0, 50, 50}, field, {20, 60}), TooSmall);
}

TEST_F(WorldTest, AnObjectKeepsOrTakesAPlaceOnTheScreen)
{
    const auto object = SceneObject::Make("Object");
    object->SetSize({200, 100});
    object->SetAnchoredPosition({300, 40});
    // The direction counts in half sizes from the middle: 300 + 200 / 2 = 400 and 40 − 100 / 2 =
    // −10.
    EXPECT_EQ(RectTransformTools::GetSpriteBoundsPosition(*object, {1, -1}), Vector3(400, -10, 0));
    const Rect before = engine::Screen::BoundsOf(*object);
    RectTransformTools::SetAnchorsWithCurrentScreenRect(*object, {0, 0}, {1, 0});
    EXPECT_TRUE(RectTools::Approximately(engine::Screen::BoundsOf(*object), before, 0.1F));

    const auto frame = SceneObject::Make("Frame");
    RectTransformTools::BecomeParentAndDriverOf(*frame, *object);
    EXPECT_EQ(object->Parent(), frame);
    EXPECT_TRUE(RectTools::Approximately(engine::Screen::BoundsOf(*object), before, 0.1F));
    frame->SetSize({400, 400});
    EXPECT_EQ(object->Size(), Vector2(400, 400)) << "it fills the frame";

    const auto other = SceneObject::Make("Other");
    RectTransformTools::FillSpaceOf(*other, *frame);
    EXPECT_TRUE(
        RectTools::Approximately(engine::Screen::BoundsOf(*other), engine::Screen::BoundsOf(*frame), 0.1F));
    RectTransformTools::ScaleToScreenHeight(*other, 100);
    EXPECT_NEAR(engine::Screen::BoundsOf(*other).height, 100, 0.1);
}

}
